/*
 * Gathers key numbers into a try, compares them with the code and either solves the lock or
 * empties the try after a pause. Touches and outside callers both end in Enter, so the same checks
 * hold for both. The pending Clear marks a wrong try that is still on show; typed is the present
 * try, while last reaches back over earlier ones.
 */
#include "levelkit/locks/code_entry.h"

#include <set>

#include "engine/drawing/image.h"
#include "engine/system/log.h"
#include "levelkit/hints/help_mgr.h"

COMPONENT(CodeEntry, "codeEntry", "code");

namespace {
constexpr float keyDownTime = 0.05f;
}

std::vector<int> CodeEntry::FindSteps(const EnumNames& steps) {
  Lock::FindSteps(steps);
  // With twice off, Enter refuses the second 4 of a code 4, 4, 1, so no single try could hold the
  // whole code.
  if (!twice && std::set(code.begin(), code.end()).size() < code.size())
    LogError("the code of \"", node.Name(), "\" has a key twice, which counts only once");
  if (!slots.empty() && slots.size() < code.size())
    LogError("the code of \"", node.Name(), "\" is longer than its display");
  step = stepName.In(steps, node);
  if (step >= 0)
    for (const Ref<Node>& key : keys) Bind(*key, TouchType::Click, step);
  return {step};
}

void CodeEntry::Created() {
  for (size_t i = code.size(); i < slots.size(); ++i) slots[i]->SetActive(false);
  ShowTyped();
}

void CodeEntry::Enabled() {
  // Half a try may be kept, but a wrong one still waiting for its Clear goes at once.
  if (!keeps || IsPending(&CodeEntry::Clear)) Clear();
  if (!keeps) last.clear();
}

void CodeEntry::HintShown(int hinted) {
  if (hinted == step) Clear();  // the finger shows the code from its start
}

void CodeEntry::DoStep(int, const Ref<InputItem>& touched, InputType) {
  if (const int number = NumberOf(touched->node); number >= 0) Enter(number);
}

bool CodeEntry::Enter(int number) {
  if (anyStart && IsPending(&CodeEntry::Clear)) Clear();  // a tune does not wait
  // A full try takes no more keys, which is what blocks them after a wrong one until Clear has
  // run.
  if (!TakesInput() || typed.size() == code.size() || (!twice && std::ranges::count(typed, number)))
    return false;
  // Under its hint only the code itself can be typed, or one who copies the finger would never be in step
  // with it again after a stray key.
  if (step >= 0 && Hints().isHelping && Hints().helpStep == step && !LeadsOn(number)) return false;
  typed.push_back(number);
  last.push_back(number);
  if (last.size() > code.size()) last.pop_front();
  PlayKey(number, keyClip);
  held.push_back(number);
  After(keyDownTime, &CodeEntry::Light);
  ShowTyped();
  pressed(number);
  // With anyStart a right ending counts at once, even if this try is still short.
  if (typed.size() == code.size() || (anyStart && IsRight())) Judge();
  return true;
}

// Needs a try shorter than the code, which Enter has checked before. In any order, a code 4, 4, 1
// lets a second 4 through (1 < 2) but not a third.
bool CodeEntry::LeadsOn(int number) const {
  if (!anyOrder) return number == code[typed.size()];
  return std::ranges::count(typed, number) < std::ranges::count(code, number);
}

// Compares last, which equals typed when a first try is full. With anyStart and the code 3, 1, 2,
// the keys 5, 3, 1 fail; a following 2 begins a new try, but last is now 3, 1, 2 and opens the
// lock.
bool CodeEntry::IsRight() const {
  return anyOrder ? std::ranges::is_permutation(last, code) : std::ranges::equal(last, code);
}

void CodeEntry::Judge() {
  if (IsRight()) {
    if (step >= 0) Hints().DoStep(step);
    return Solve();
  }
  Play(*body, wrongClip, 0);
  After(wrongTime, &CodeEntry::Clear);
  wrong();
}

void CodeEntry::Clear() {
  // Once solved, the right code stays on the display.
  if (IsSolved() || typed.empty()) return;
  Cancel(&CodeEntry::Clear);
  // The loop below lights the held keys itself; a timer left over would find held empty.
  Cancel(&CodeEntry::Light);
  while (!held.empty()) Light();
  for (const int number : std::exchange(typed, {})) PlayKey(number, clearClip);
  ShowTyped();
  cleared();
}

void CodeEntry::Light() {
  PlayKey(held.front(), litClip);
  held.pop_front();
}

void CodeEntry::PlayKey(int number, const std::string& clip) {
  if (const Ref<Node> key = KeyOf(number)) Play(*key, clip, number == 0 ? 10 : number);
}

void CodeEntry::ShowTyped() {
  for (int i = 0; i < std::ssize(marks); ++i) marks[i]->SetActive(std::ranges::count(typed, first + i) > 0);
  for (int i = 0; i < std::ssize(slots); ++i) {
    Image& digit = *slots[i]->Child(0)->Get<Image>();
    digit.node.SetActive(i < std::ssize(typed));
    // An empty place has no entry in typed to read.
    if (!digit.node.IsActive()) continue;
    digit.SetSprite(PictureOf(typed[i], i));
    digit.SetNativeSize();
  }
}
