#include "screens/parts/people_row.h"

void ShowPeople(Ref<Node> row, const std::vector<PeopleType>& looks, AnimationType clip) {
  constexpr float step = 220;
  const size_t count = std::min<size_t>(looks.size(), 4);
  for (size_t i = 0; i < count; ++i) {
    const Ref<People> one = Build("Game/People", row)->Get<People>();
    one->SetOutSide();
    one->ChangePeople(looks[i]);
    one->Play(clip);
    one->SetScaleX(true);
    one->node.SetLocalPosition({(static_cast<float>(i) - static_cast<float>(count - 1) / 2) * step, 0});
  }
}
