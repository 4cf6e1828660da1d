/*
 * Keeps a code together with the keys and pictures of its numbers, carries out what follows when
 * it is solved, and lets clues show it. Keys, listed pictures and colours are all found by a
 * number's distance from first. A clue reads the code once, when it is created.
 */
#include "levelkit/locks/lock.h"

#include "engine/drawing/image.h"
#include "engine/drawing/text.h"
#include "engine/system/log.h"
#include "levelkit/locks/panel.h"

COMPONENT(Lock, "lock", "code");
COMPONENT(Clue, "clue", "of");

void FromScene(const SceneItem& item, Symbols& out) {
  if (item.IsList())
    FromScene(item, out.paths);
  else
    out.prefix = item.Text();
}

SpriteRef Symbols::Of(int number, int first) const {
  std::string path = Join(prefix, number);
  // In a list that begins with 1, number 2 takes paths[1]. A number outside it keeps the path made
  // above.
  if (prefix.empty() && number >= first && number < first + Count()) path = paths[number - first];
  // A blank leaves before the load, so it brings no error line.
  if (path.empty()) return nullptr;
  const SpriteRef sprite = LoadSprite(path);
  if (!sprite) LogError("a code has no picture \"", path, "\"");
  return sprite;
}

// -- Lock

std::vector<int> Lock::FindSteps(const EnumNames&) {
  for (const int number : code)
    if (!keys.empty() && !KeyOf(number))
      LogError("\"", node.Name(), "\" has no key ", number, " for its code");
  return {};
}

Ref<Node> Lock::KeyOf(int number) const {
  // With first at 1 and three keys, number 3 is keys[2], and 0 or 4 finds none.
  return number >= first && number - first < std::ssize(keys) ? keys[number - first] : none;
}

int Lock::NumberOf(const Node& key) const {
  for (int i = 0; i < std::ssize(keys); ++i)
    if (keys[i] == &key) return first + i;
  return -1;
}

bool Lock::TakesInput() const {
  const Ref<Panel> panel = node.GetAbove<Panel>();
  return !isSolved && (!panel || panel->IsOpen());
}

void Lock::Solve() {
  // Set before the delays, so that no further input counts while they run.
  isSolved = true;
  if (closes) closeDelay > 0 ? After(closeDelay, &Lock::ClosePanel) : ClosePanel();
  // Runs apart from the closing: by default the panel closes at once and right follows 0.3 seconds
  // later.
  After(rightDelay, &Lock::TellRight);
}

void Lock::ClosePanel() {
  if (const Ref<Panel> panel = node.GetAbove<Panel>()) panel->CloseForGood();
}

// -- Clue

void Clue::Created() {
  // A place beyond the code throws here.
  const std::vector<int> numbers = place < 0 ? lock->code : std::vector{lock->code.at(place)};
  if (shows != ClueChildren::None) return ShowChildren(numbers);
  const Ref<Text> text = node.Get<Text>();
  // Without a text only one picture fits, so a clue for the whole code shows its first number.
  if (!text) return ShowPicture(numbers.at(0));
  text->text.clear();
  for (const int number : numbers) text->text += std::to_string(number);
}

void Clue::ShowChildren(const std::vector<int>& numbers) {
  const bool counts = shows == ClueChildren::Count;
  // Needs at least one number. Keys with first at 1 and three children reach up to 3; Count needs
  // as many children as the number says.
  if (std::ranges::max(numbers) > (counts ? node.ChildCount() : lock->first + node.ChildCount() - 1))
    LogError("the clue \"", node.Name(), "\" has too few children for its code");
  for (int i = 0; i < node.ChildCount(); ++i)
    node.Child(i)->SetActive(counts ? i < numbers[0] : std::ranges::count(numbers, lock->first + i) > 0);
}

void Clue::ShowPicture(int number) {
  Image& image = *node.Get<Image>();
  if (!colors.empty()) {
    image.color = colors.at(number - lock->first);
    return;
  }
  // The clue's own pictures come first; the lock's depend on the place, and a clue for the whole
  // code asks for place 0.
  image.SetSprite(pictures.Count() > 0 ? pictures.Of(number, lock->first)
                                       : lock->PictureOf(number, std::max(place, 0)));
  // A size given in the scene is kept.
  if (node.Size() == Vec2{}) image.SetNativeSize();
}
