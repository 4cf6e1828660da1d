/*
 * Adds typed text to the one field that typedInto names, from a click on it until Return or until
 * it is disabled, and copies the text to the label each frame.
 */
#include "engine/widgets/input_field.h"

#include <SDL.h>

#include "engine/widgets/pointer.h"

COMPONENT(InputField, "input", "label");

namespace {
Ref<InputField> typedInto;
}

void InputField::OnPointer(PointerEvent, const PointerData&) {
  typedInto = this;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StartTextInput();
}

void InputField::Leave() {
  // Disabling one field must not end the typing in another.
  if (typedInto != this) return;
  typedInto = none;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}

void InputField::EveryFrame() {
  const bool isTypedInto = typedInto == this;
  if (isTypedInto) {
    text += Pointer::Typed();
    if (Pointer::WentDown(SDLK_BACKSPACE)) text = FirstLetters(text, Letters(text).size() - 1);
    if (Pointer::WentDown(SDLK_RETURN)) Leave();
  }
  // The bar marks the cursor in the label only and never enters text.
  label->text = isTypedInto ? text + "|" : text;
}
