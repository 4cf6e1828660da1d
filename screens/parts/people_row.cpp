/*
 * Builds the people from a template and centres the row on its object.
 */
#include "screens/parts/people_row.h"

void ShowPeople(Ref<Node> row, const std::vector<std::string>& rigs, AnimationType clip) {
  constexpr float step = 220;
  const size_t count = std::min<size_t>(rigs.size(), 4);
  for (size_t i = 0; i < count; ++i) {
    const Ref<People> one = Build("Game/People", row)->Get<People>();
    one->SetOutSide();
    one->peopleSpine->SetRig(rigs[i]);
    one->Play(clip);
    one->SetScaleX(true);
    // Four people stand at -330, -110, 110 and 330; a single one stands at 0.
    one->node.SetLocalPosition({(static_cast<float>(i) - static_cast<float>(count - 1) / 2) * step, 0});
  }
}
