/*
 * Creates the screen from "UI/ActionGotUI" and does nothing more.
 */
#include "screens/action_got_view.h"

void ActionGotView::Init() { Create("UI/ActionGotUI"); }
