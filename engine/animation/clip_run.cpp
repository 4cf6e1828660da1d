/*
 * Plays a clip on the objects below a root node. The constructor pairs each channel with a target,
 * which holds the object it found, what that object shows now and the curves to follow. MoveTo
 * moves the time on and has MoveTarget read the curves and Write put the numbers on the objects;
 * after that Do carries out the moments that were passed. Channels and targets share their
 * indexes, so a channel whose object is not there still takes up a target. Check goes over a whole
 * set with the same lookups and logs what they cannot find.
 */
#include "engine/animation/clip_run.h"

#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "engine/system/log.h"

namespace {
using Numbers = std::array<float, 3>;

/// The object of that name below another; a path leads on from there.
Ref<Node> FindTarget(Node& root, const std::string& path) {
  // An empty path means the root itself. For "arm/hand", Find looks for "arm" and FindPath goes on
  // from there with "hand"; without a slash the whole path is one name.
  if (path.empty()) return root;
  const size_t slash = path.find('/');
  const Ref<Node> first = root.Find(path.substr(0, slash));
  return first && slash != std::string::npos ? first->FindPath(path.substr(slash + 1)) : first;
}

/// What fades an object: with a group on it all that hangs below fades, too.
float* AlphaOf(const Node& object) {
  if (const Ref<Group> group = object.Get<Group>()) return &group->alpha;
  const Ref<Graphic> graphic = object.Get<Graphic>();
  return graphic ? &graphic->color.a : nullptr;
}

// By and the two switches have nothing to read and give zeros, so a shift that is open at its
// start begins at 0.
Numbers Read(const Node& object, Clip::Value value) {
  const Ref<Graphic> graphic = object.Get<Graphic>();
  const Color color = graphic ? graphic->color : Color{};
  const Vec2 at = object.AnchoredPosition(), scale = object.Scale(), size = object.Size();
  switch (value) {
    case Clip::Value::Turn:
      return {object.LocalRotation()};
    case Clip::Value::At:
      return {at.x, at.y};
    case Clip::Value::Scale:
      return {scale.x, scale.y};
    case Clip::Value::Size:
      return {size.x, size.y};
    case Clip::Value::Color:
      return {color.r, color.g, color.b};
    case Clip::Value::Alpha:
      return {AlphaOf(object) ? *AlphaOf(object) : 1};
    default:
      return {};
  }
}

void Write(Node& object, Clip::Value value, const Numbers& to, const ClipSet& set) {
  const Ref<Graphic> graphic = object.Get<Graphic>();
  switch (value) {
    case Clip::Value::Turn:
      return object.SetLocalRotation(to[0]);
    case Clip::Value::At:
      return object.SetAnchoredPosition({to[0], to[1]});
    case Clip::Value::By:
      return object.SetAnchoredPosition(object.AnchoredPosition() + Vec2{to[0], to[1]});
    case Clip::Value::Scale:
      return object.SetScale(Vec2{to[0], to[1]});
    case Clip::Value::Size:
      return object.SetSize({to[0], to[1]});
    case Clip::Value::Color:
      if (graphic) graphic->color = {to[0], to[1], to[2], graphic->color.a};
      return;
    case Clip::Value::Alpha:
      // An object with neither a group nor a graphic gets a group here, so that the second AlphaOf
      // has something to point to.
      if (!AlphaOf(object)) object.Add<Group>();
      *AlphaOf(object) = to[0];
      return;
    case Clip::Value::Active:
      return object.SetActive(to[0] > 0);
    case Clip::Value::Picture:
      if (const Ref<Image> image = graphic.As<Image>())
        image->SetSprite(LoadSprite(set.pictures[static_cast<size_t>(to[0])]));
      return;
  }
}

bool IsSwitch(Clip::Value value) { return value == Clip::Value::Active || value == Clip::Value::Picture; }

/// The handler of that name on the object or the nearest one above it.
Callback<> FindHandler(const Node& object, const std::string& name) {
  for (const Node* at = &object; at; at = at->Parent().Get())
    for (const ComponentRegistry::Offer& offer : ComponentRegistry::Offers()) {
      // The cast gives null for a member of another signature, so a handler that takes arguments
      // is passed over even if its name fits.
      const auto* member = std::any_cast<void (Object::*)()>(&offer.member);
      if (!member || offer.name != name) continue;
      if (const Handle found = at->PartOfKind(offer.isFrom); found != Handle{})
        return Callback<>(Ref<Object>(found, "call"), *member);
    }
  return {};
}

// A skeleton goes before a clip player on the same object, and only the skeleton is told whether
// to loop. An object with neither ignores the moment.
void Do(const Clip::Moment& moment, Node& root, const std::string& path) {
  const Ref<Node> target = FindTarget(root, path);
  if (!target) return;
  if (moment.kind == Clip::Moment::Call) {
    if (const Callback<> handler = FindHandler(*target, moment.what)) return handler();
    LogError("a clip of \"", root.Name(), "\" calls \"", moment.what, "\", which nothing there offers");
  } else if (const Ref<Skeleton> skeleton = target->Get<Skeleton>()) {
    skeleton->Play(moment.what, moment.kind == Clip::Moment::Loop);
  } else if (const Ref<ClipPlayer> player = target->Get<ClipPlayer>()) {
    player->Play(moment.what);
  }
}
}  // namespace

ClipRun::ClipRun(const ClipSet& set, const Clip& clip, Node& root, float fade)
    : set(&set), clip(&clip), root(root), fade(fade) {
  for (const Clip::Channel& channel : clip.channels) {
    Target& target = targets.emplace_back();
    target.object = FindTarget(root, set.targets[channel.target]);
    if (!target.object) continue;
    target.parts = channel.parts;
    if (IsSwitch(channel.value)) continue;
    target.before = Read(*target.object, channel.value);
    if (channel.value == Clip::Value::Turn) {
      // The short way round.
      const float first = channel.parts[0].Keys()[channel.isOpen].value;
      // With 350 degrees now and a first key at 10, remainder(340, 360) is -20 and before becomes
      // -10, so the fade turns 20 degrees on and not 340 back. An open channel is measured against
      // its second key, because its first is replaced below.
      target.before[0] = first + std::remainder(target.before[0] - first, 360.0f);
    }
    if (!channel.isOpen) continue;
    for (size_t i = 0; i < target.parts.size(); ++i)
      target.parts[i] = target.parts[i].StartingFrom(target.before[i]);
  }
}

void ClipRun::MoveTo(float to, float seconds) {
  faded += seconds;
  const float from = std::exchange(time, to);
  for (size_t i = 0; i < targets.size(); ++i) MoveTarget(clip->channels[i], targets[i], from);
  // What is called now may start another clip in the place of this one.
  const Clip& its = *clip;
  Node& at = *root;
  // The span leaves out its start and takes in its end, so calls that follow on each other do a
  // moment once. As time begins at -1, a moment at 0 belongs to the first call.
  for (const Clip::Moment& moment : its.moments)
    if (moment.time > from && moment.time <= to) Do(moment, at, set->targets[moment.target]);
}

void ClipRun::MoveTarget(const Clip::Channel& channel, const Target& target, float from) {
  if (!target.object) return;
  // A switch leaves the object alone until its first key, where the other curves would already
  // give their first value.
  if (IsSwitch(channel.value) && time < target.parts[0].Keys().front().at) return;
  Numbers now;
  for (size_t i = 0; i < now.size(); ++i) now[i] = target.parts[i](time);
  // Only the step since the last call is added, which leaves other movements of the object in
  // place. If the curve gave 5 at the last time and gives 8 now, the object moves by 3.
  if (channel.value == Clip::Value::By) {
    for (size_t i = 0; i < now.size(); ++i) now[i] -= target.parts[i](from);
  } else if (faded < fade && !IsSwitch(channel.value)) {
    // The condition above also keeps fade from being a zero divisor. After 0.1 of 0.4 seconds the
    // object is a quarter of the way from its old value to the curve, which runs on meanwhile.
    for (size_t i = 0; i < now.size(); ++i) now[i] = Lerp(target.before[i], now[i], faded / fade);
  }
  Write(*target.object, channel.value, now, *set);
}

namespace {
/// Whether what a moment asks for can be done.
bool CanDo(const Clip::Moment& moment, const Node& target) {
  // Chooses in the same order as Do: where there is a skeleton, it alone answers and a clip player
  // beside it is not asked.
  if (moment.kind == Clip::Moment::Call) return !!FindHandler(target, moment.what);
  if (const Ref<Skeleton> skeleton = target.Get<Skeleton>()) return skeleton->HasClip(moment.what);
  const Ref<ClipPlayer> player = target.Get<ClipPlayer>();
  return player && player->HasClip(moment.what);
}
}  // namespace

void ClipRun::Check(const ClipSet& set, Node& root) {
  // A shared set may name objects that this root does not have, so their absence is logged only
  // for the others.
  for (const std::string& target : set.targets)
    if (!set.isShared && !FindTarget(root, target))
      LogError("a clip of \"", root.Name(), "\" moves \"", target, "\", which is not below it");
  for (const std::string& picture : set.pictures)
    if (!picture.empty() && !LoadSprite(picture))
      LogError("a clip of \"", root.Name(), "\" shows \"", picture, "\", which is no picture");
  for (const auto& clip : set.clips)
    for (const Clip::Moment& moment : clip->moments) {
      const Ref<Node> target = FindTarget(root, set.targets[moment.target]);
      if (target && !CanDo(moment, *target))
        LogError("clip \"", clip->name, "\" of \"", root.Name(), "\" asks \"", target->Name(), "\" for \"",
                 moment.what, "\", which it cannot do");
    }
}

void ClipRun::CutOff() {
  for (size_t i = 0; i < targets.size(); ++i) {
    const Clip::Channel& channel = clip->channels[i];
    const auto& [x, y, unused] = targets[i].parts;
    if (channel.value != Clip::Value::By || !targets[i].object) continue;
    // The steps written so far add up to the curve's value now if it started at 0. A shake that
    // runs 0, 6, 0 and is cut off at 4 gets -4 and is back in its place, while a shift that would
    // end at 50 stays where it has got to.
    if (x(clip->length) == 0 && y(clip->length) == 0)
      Write(*targets[i].object, channel.value, {-x(time), -y(time)}, *set);
  }
}
