/*
 * Rolls strips of number pictures and judges the lock by the numbers on which they rest. A swipe
 * or an outside call only starts a slide; EveryFrame waits out the delay, moves the strip and
 * passes it to Land, which fixes the new number, checks the lock and then tells the hints and the
 * level. While a wheel rolls, its shown is still the old number.
 */
#include "levelkit/locks/code_wheels.h"

#include "engine/drawing/image.h"
#include "engine/system/log.h"
#include "levelkit/hints/help_mgr.h"

COMPONENT(CodeWheels, "codeWheels", "code");

namespace {
/// So near to its place a wheel snaps into it.
constexpr float snap = 5;
}  // namespace

// Fills wheels, which must stay the last field, since this reads the code, windows, strips and
// start numbers.
std::vector<CodeWheels::Wheel> CodeWheels::AtStart() const {
  if (windows.size() < code.size()) LogError("\"", node.Name(), "\" has too few wheels for its code");
  // The smaller count, so that an index into wheels also fits code and windows.
  std::vector<Wheel> all(std::min(code.size(), windows.size()));
  for (int i = 0; i < std::ssize(all); ++i) {
    all[i].shown = i < std::ssize(start) ? start[i] : first;
    if (all[i].shown == code[i]) LogError("wheel ", i, " of \"", node.Name(), "\" starts on its answer");
    if (Wrapped(i, code[i]) != code[i]) LogError("wheel ", i, " of \"", node.Name(), "\" has no ", code[i]);
  }
  return all;
}

// Goes round in both directions. With six pictures from 1, number 0 gives -1 % 6 = -1, then 5, and
// so 6; number 7 gives 1. An empty strip counts as one, as a remainder by 0 is undefined.
int CodeWheels::Wrapped(int wheel, int number) const {
  const int count = std::max(1, StripOf(wheel).Count());
  return first + ((number - first) % count + count) % count;
}

// Lists of different length are never equal, so a lock with too few wheels cannot be solved.
bool CodeWheels::AreAllRight() const { return std::ranges::equal(wheels, code, {}, &Wheel::shown); }

// -- Steps

std::vector<int> CodeWheels::FindSteps(const EnumNames& steps) {
  firstStep = stepName.In(steps, node);
  std::vector<int> own;
  for (int i = 0; firstStep >= 0 && i < std::ssize(wheels); ++i) {
    Bind(*windows[i], TouchType::Swipe, firstStep + i);
    own.push_back(firstStep + i);
  }
  return own;
}

void CodeWheels::DoStep(int step, const Ref<InputItem>&, InputType way) {
  if (way == (sideways ? InputType::Left : InputType::Up)) Slide(step - firstStep, 1);
  if (way == (sideways ? InputType::Right : InputType::Down)) Slide(step - firstStep, -1);
}

bool CodeWheels::Stands(int step) const {
  const int wheel = step - firstStep;
  // Steps of others, or a lock without steps, hold nothing up.
  if (firstStep < 0 || wheel < 0 || wheel >= std::ssize(wheels)) return true;
  return wheel + 1 < std::ssize(wheels) ? IsRight(wheel) : AreAllRight();
}

// -- Rolling

void CodeWheels::Slide(int index, int direction) {
  Wheel& wheel = wheels.at(index);
  if (!TakesInput() || (wheel.direction != 0 && !restarts)) return;
  // The shift stays, so a wheel that is turned round in mid-roll goes on from where it is.
  wheel.direction = direction;
  wheel.wait = slideDelay;
}

void CodeWheels::Set(int index, int number) {
  Wheel& wheel = wheels.at(index);
  wheel.shown = Wrapped(index, number);
  wheel.direction = 0;
  wheel.shift = 0;
  Show(index);
}

void CodeWheels::EveryFrame() {
  for (int i = 0; i < std::ssize(wheels); ++i) {
    Wheel& wheel = wheels[i];
    if (wheel.direction == 0 || (wheel.wait -= Time::Delta()) > 0) continue;
    const float target = wheel.direction * PwdLength;
    // Each frame covers a share of the way left, so the wheel slows down and needs the snap to
    // arrive. With the defaults and frames of 0.02 seconds the share is 0.4: from 159 to go to
    // 95.4, then 57.2.
    wheel.shift = Lerp(wheel.shift, target, pwdMoveSpeed * Time::Delta());
    std::abs(target - wheel.shift) <= snap ? Land(i) : Show(i);
  }
}

void CodeWheels::Land(int wheel) {
  Set(wheel, wheels[wheel].shown + wheels[wheel].direction);
  // Before the hints, so that IsSolved below already knows about this landing.
  if (judges) CheckPwdRight();
  if (firstStep >= 0 && IsRight(wheel)) {
    // Read first, as DoStep may change it.
    const bool wasHelping = Hints().isHelping;
    Hints().DoStep(firstStep + wheel);
    if (wasHelping && leadsOn && !IsSolved()) Hints().Help();
  }
  landed(wheel);
}

void CodeWheels::CheckPwdRight() {
  // Keeps a solved lock from being solved again by a later landing.
  if (IsSolved() || !AreAllRight()) return;
  for (int i = 0; i < std::ssize(wheels); ++i) Set(i, code[i]);  // one may be about to roll off
  Solve();
}

// -- The look

void CodeWheels::Created() {
  for (size_t i = wheels.size(); i < windows.size(); ++i) windows[i]->SetActive(false);
  for (int i = 0; i < std::ssize(wheels); ++i) {
    const float extent = sideways ? windows[i]->Size().x : windows[i]->Size().y;
    // A window as long as one step gives 0.5 + 1.5 = 2 on either side, five pictures in all; one
    // of three steps gives 3, so seven.
    const int beside = static_cast<int>(extent / 2 / PwdLength + 1.5f);  // fill it at any shift
    for (int made = 0; made <= 2 * beside; ++made) {
      const Ref<Image> image = Node::Create("Num", windows[i])->Add<Image>();
      image->node.SetIndex(0);
      image->catchesTouches = false;
      wheels[i].images.push_back(image);
    }
    Show(i);
  }
}

// The number of pictures is odd, so the middle one has offset 0 and shows the resting number. At a
// shift of one whole PwdLength the picture with offset 1 stands in the middle, which is why Land
// can change the number and reset the shift without a visible jump.
void CodeWheels::Show(int index) {
  const Wheel& wheel = wheels[index];
  int offset = -static_cast<int>(wheel.images.size() / 2);
  for (const Ref<Image>& image : wheel.images) {
    const SpriteRef picture = PictureOf(Wrapped(index, wheel.shown + offset), index);
    // Moves offset on as well, so the picture must be chosen before this.
    const float along = wheel.shift - PwdLength * offset++;
    image->node.SetActive(picture != nullptr);
    image->node.SetLocalPosition(sideways ? Vec2{-along, 0} : Vec2{0, along});
    if (!picture) continue;
    image->SetSprite(picture);
    image->SetNativeSize();
  }
}
