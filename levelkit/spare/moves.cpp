/*
 * Moves a person straight to a height, and a cloud over and over along a line.
 */
#include "levelkit/spare/moves.h"

COMPONENT(Action7_PeopleUp);
COMPONENT(CloudMove);

void Action7_PeopleUp::Init(Vec3 EndPos, float moveSpeed, Callback<> callBack) {
  const Vec3 here = node.Position();
  // Only the height comes from the goal; x and z stay as they are.
  InitMoveNullSpine({here.x, EndPos.y, here.z}, moveSpeed, std::move(callBack));
}

void CloudMove::Created() {
  const float length = Distance(beginPos, endPos);
  // The pass begins where the scene put the object: 30 units along a line of 120 gives 0.25.
  // Without a length it begins at 0.
  if (length > 0) timer = Distance(node.LocalPosition(), beginPos) / length;
}

void CloudMove::EveryFrame() {
  timer += Time::Delta() * moveSpeed / 30;
  if (timer <= 1) {
    node.SetLocalPosition(Lerp(beginPos, endPos, timer));
  } else {
    timer = 0;
  }
}
