/*
 * Works out where the parts of a rig stand. SetToRest comes first, then Apply lays clips over each
 * other, MixWith may pull the result towards another pose, and Place turns the joints into
 * matrices, colours and visibility. Place needs parentsFirst in order, as each part builds on its
 * parent's finished result.
 */
#include "engine/animation/pose.h"

void Pose::SetToRest(const Rig& rig) {
  joints.resize(rig.parts.size());
  for (size_t i = 0; i < joints.size(); ++i) {
    joints[i] = {};
    // Activity and picture are absolute, so they start from the part's own. Turn, shift and scale
    // only count from rest, and Place brings in the part's values.
    joints[i].isActive = rig.parts[i].isActive;
    joints[i].picture = rig.parts[i].picture;
  }
}

void Pose::Apply(const Clip& clip, float time) {
  for (const Clip::Channel& channel : clip.channels) {
    // Until its first key an open channel keeps what the rest pose or an earlier clip has put
    // there.
    if (channel.isOpen && time < channel.parts[0].Keys().front().at) continue;
    Joint& joint = joints[channel.target];
    const float first = channel.parts[0](time);
    const auto both = [&] { return Vec2{first, channel.parts[1](time)}; };
    switch (channel.value) {
      case Clip::Value::Turn:
        joint.turn = first;
        break;
      case Clip::Value::By:
        joint.shift = both();
        break;
      case Clip::Value::Scale:
        joint.scale = both();
        break;
      case Clip::Value::Color:
        joint.color = {first, channel.parts[1](time), channel.parts[2](time), joint.color.a};
        break;
      case Clip::Value::Alpha:
        joint.color.a = first;
        break;
      case Clip::Value::Active:
        joint.isActive = first > 0;
        break;
      case Clip::Value::Picture:
        joint.picture = static_cast<int>(first);
        break;
      default:
        break;
    }
  }
}

void Pose::MixWith(const Pose& other, float share) {
  for (size_t i = 0; i < std::min(joints.size(), other.joints.size()); ++i) {
    Joint& joint = joints[i];
    const Joint& from = other.joints[i];
    // From 170 to -170 the remainder is 20, so half a share gives 180 and not 0. Activity and
    // picture are not mixed and change at once.
    joint.turn += std::remainder(from.turn - joint.turn, 360.0f) * share;
    joint.shift = Lerp(joint.shift, from.shift, share);
    joint.scale = Lerp(joint.scale, from.scale, share);
    joint.color = Lerp(joint.color, from.color, share);
  }
}

void Pose::Place(const Rig& rig) {
  for (const int i : rig.parentsFirst) {
    const Rig::Part& part = rig.parts[i];
    Joint& joint = joints[i];
    // A part that hangs on an arm turned by 30 degrees but is steady against the body gets a lean
    // of 30. Taking that off its turn, and turning its shift back by as much, keeps both level
    // while its joint still goes with the arm.
    const float lean = part.steady < 0 ? 0 : TurnBetween(rig, part.steady, part.parent);
    const float turn = part.turn + joint.turn - lean;
    const Vec2 shift = lean == 0 ? joint.shift : Matrix::Of({}, -lean, {1, 1}) * joint.shift;
    const Vec2 at = part.at + shift, scale = part.scale * joint.scale;
    const Matrix own = turn == 0 ? Matrix{scale.x, 0, 0, scale.y, at.x, at.y} : Matrix::Of(at, turn, scale);
    if (i == 0) {
      joint.matrix = own;
      joint.shownColor = joint.color;
      joint.isShown = joint.isActive;
      continue;
    }
    const Joint& parent = joints[part.parent];
    // The figure's own matrix is left out here, since the last loop puts it before all parts;
    // otherwise it would count twice.
    joint.matrix = part.parent == 0 ? own : parent.matrix * own;
    joint.shownColor = parent.shownColor * part.color * joint.color;
    joint.isShown = parent.isShown && joint.isActive;
  }
  // The figure as a whole moves last, with its lowest foot on its ground.
  Matrix figure = joints[0].matrix;
  // Measured before the figure's matrix is applied: a lowest point of -12 lifts the parts by 12,
  // one of 5 lowers them by 5.
  if (!rig.feet.empty()) figure = figure * Matrix{1, 0, 0, 1, 0, -LowestFoot(rig)};
  for (size_t i = 1; i < joints.size(); ++i) joints[i].matrix = figure * joints[i].matrix;
}

/// How far a part is turned against one that it hangs on.
float Pose::TurnBetween(const Rig& rig, int upper, int part) const {
  float sum = 0;
  // The turn of the upper part itself is not counted. If it is not among the parents, the sum runs
  // up to the figure.
  for (int at = part; at != upper && at != 0; at = rig.parts[at].parent)
    sum += rig.parts[at].turn + joints[at].turn;
  return sum;
}

float Pose::LowestFoot(const Rig& rig) const {
  float lowest = std::numeric_limits<float>::max();
  for (const Rig::Foot& foot : rig.feet)
    lowest = std::min(lowest, (joints[foot.part].matrix * foot.at).y - foot.radius);
  return lowest;
}
