/*
 * Creates the win screen from "UI/WinUI" when it is initialised.
 */
#include "screens/win_view.h"

void WinView::Init() { Create("UI/WinUI"); }
