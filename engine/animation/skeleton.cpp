/*
 * Plays the clips of a rig on numbered tracks and draws the result. Play, Queue and HoldAt fill
 * the tracks, Animate moves their times on once a frame, and UpdatePose works out the pose only
 * when someone needs it. Whatever changes the outcome clears isPosed, or drawing would go on with
 * the old pose. An entry that is replaced waits in a list until TellReplaced hands it to the
 * listeners. A follower moves its skeleton on first and then places itself at one of its parts.
 */
#include "engine/animation/skeleton.h"

#include "engine/animation/pose.h"
#include "engine/system/log.h"

COMPONENT(Skeleton, "skeleton", "rig");
COMPONENT(BoneFollower, "follow", "bone");

float ClipEntry::ShownTime() const {
  const float span = end - start;
  // With a span of 2 and a time of 5, a looped clip shows 1 second after its start and any other
  // its end. A held clip has no span, and fmod by zero would give no number.
  if (!isLooped || span <= 0) return std::min(time + start, end);
  return start + std::fmod(time, span);
}

struct Skeleton::Track {
  struct Next {
    const Clip* clip;
    bool isLooped;
  };
  int number;
  std::unique_ptr<ClipEntry> entry;
  const Clip* clip = nullptr;
  std::vector<Next> queue;
};

struct Skeleton::State {
  std::shared_ptr<const Rig> rig;
  std::vector<Track> tracks;  // by number
  std::vector<std::unique_ptr<ClipEntry>> replaced;
  std::vector<Callback<ClipEntry&>> listeners;

  Pose pose, before;
  float blend = 0;  // seconds until the pose before is forgotten
  bool isPosed = false;
  int64_t frame = -1;  // that it was last moved on in
  /// Nothing has moved it since its setup pose, so there is nothing to come from.
  bool isAtRest = true;
};

Skeleton::Skeleton() : state(std::make_unique<State>()) {
  // Passes a copy, because SetRig writes rigPath and still reads its argument after that.
  if (!rigPath.empty()) SetRig(std::string(rigPath));
  if (!firstClip.empty()) Play(firstClip, isFirstLooped);
}

// Defined here because the unique_ptr can only delete a State whose definition is known.
Skeleton::~Skeleton() = default;

void Skeleton::SetRig(std::string_view path) {
  // Tracks and their queues point to clips of the old rig, so they go before it may be let go.
  ClearTracks();
  rigPath = path;
  state->rig = path.empty() ? nullptr : Rig::Load(path);
  if (state->rig)
    for (const Rig::Part& part : state->rig->parts)
      state->rig->Picture(part.picture);  // to be drawn meanwhile
  ToSetupPose();
}

// -- Clips

const Clip* Skeleton::FindClip(std::string_view name) const {
  // An empty name or a missing rig is passed over quietly; only an unknown clip is logged.
  if (name.empty() || !state->rig) return nullptr;
  const Clip* clip = state->rig->clips.Find(name);
  if (!clip) LogError("\"", node.Name(), "\": ", rigPath, " has no clip \"", name, "\"");
  return clip;
}

Skeleton::Track& Skeleton::TrackOf(int number) {
  auto& tracks = state->tracks;
  // Keeps the tracks sorted by number, which is the order in which UpdatePose lays them over each
  // other. An insertion may move the others, so references to them end here.
  const auto at = std::ranges::lower_bound(tracks, number, {}, &Track::number);
  if (at != tracks.end() && at->number == number) return *at;
  return *tracks.insert(at, Track{number, nullptr, nullptr, {}});
}

void Skeleton::Play(std::string_view name, bool isLooped, int track) {
  const Clip* clip = FindClip(name);
  if (!clip) return;
  Track& on = TrackOf(track);
  // Only reached with a known clip, so a wrong name leaves the track and its queue as they were.
  on.queue.clear();
  Begin(on, *clip, isLooped, 0);
}

void Skeleton::Queue(std::string_view name, bool isLooped, int track) {
  const Clip* clip = FindClip(name);
  if (!clip) return;
  Track& on = TrackOf(track);
  if (on.entry) {
    on.queue.push_back({clip, isLooped});
  } else {
    Begin(on, *clip, isLooped, 0);
  }
}

void Skeleton::HoldAt(std::string_view name, float seconds, int track) {
  const Clip* clip = FindClip(name);
  if (!clip) return;
  Track& on = TrackOf(track);
  on.queue.clear();
  // A clip that is already on the track is not begun again, so holding it at a new time each frame
  // starts no blend and tells no listener. Start and end at one point make ShownTime stand still
  // there.
  if (on.clip != clip) Begin(on, *clip, false, 0);
  on.entry->start = on.entry->end = std::clamp(seconds, 0.0f, clip->length);
  state->isPosed = false;
}

void Skeleton::Begin(Track& track, const Clip& clip, bool isLooped, float time) {
  if (!state->isAtRest && state->rig->blend > 0) {
    // Has to come before the entry changes, to catch what shows now. In the middle of a blend that
    // is the mixed pose, so the next one starts without a jump.
    UpdatePose();
    state->before = state->pose;
    state->blend = state->rig->blend;
  }
  state->isPosed = false;
  if (track.entry) state->replaced.push_back(std::move(track.entry));
  track.entry = std::make_unique<ClipEntry>();
  track.clip = &clip;
  track.entry->clip = clip.name;
  track.entry->isLooped = isLooped;
  track.entry->length = track.entry->end = clip.length;
  track.entry->time = time;
}

Ref<ClipEntry> Skeleton::Current(int track) const {
  for (const Track& each : state->tracks)
    if (each.number == track) return each.entry.get();
  return {};
}

void Skeleton::ClearTracks() {
  for (Track& track : std::exchange(state->tracks, {}))
    if (track.entry) state->replaced.push_back(std::move(track.entry));
  TellReplaced();
}

void Skeleton::OnEnd(Callback<ClipEntry&> listener) { state->listeners.push_back(std::move(listener)); }

void Skeleton::TellReplaced() {
  // Taken out of the state first: if a listener replaces another entry, that one waits for the
  // next call and does not disturb this loop.
  const auto ended = std::exchange(state->replaced, {});
  for (const auto& entry : ended) {
    const auto listeners = state->listeners;  // a listener may add others
    for (const auto& listener : listeners) listener(*entry);
  }
}

// Asks the set directly and not through FindClip, so that a clip that is not there is no error.
bool Skeleton::HasClip(std::string_view clip) const { return state->rig && state->rig->clips.Find(clip); }

std::vector<std::string> Skeleton::Clips() const {
  std::vector<std::string> names;
  if (state->rig)
    for (const auto& clip : state->rig->clips.clips) names.push_back(clip->name);
  return names;
}

float Skeleton::Length(std::string_view name) const {
  const Clip* clip = FindClip(name);
  return clip ? clip->length : 0;
}

// -- Time

void Skeleton::Animate() {
  if (std::exchange(state->frame, Time::Frame()) == Time::Frame()) return;  // a follower was first
  if (!state->replaced.empty()) TellReplaced();
  for (size_t i = 0; i < state->tracks.size(); ++i) Advance(state->tracks[i], Time::Delta() * speed);
  // Blending runs in plain time, whatever the speed of the clips.
  state->blend = std::max(0.0f, state->blend - Time::Delta());
  state->isPosed = false;
}

void Skeleton::Advance(Track& track, float seconds) {
  if (!track.entry) return;
  track.entry->time += seconds;
  if (track.queue.empty() || !track.entry->IsComplete()) return;
  const Track::Next next = track.queue.front();
  track.queue.erase(track.queue.begin());
  // If a clip of 1 second gets to 1.03, the next one begins at 0.03 and no time is lost. When the
  // clip had ended long before, the step of this frame is the most that is carried over.
  const float late = track.entry->time - (track.entry->end - track.entry->start);
  Begin(track, *next.clip, next.isLooped, std::min(late, seconds));
}

// -- The pose

void Skeleton::ToSetupPose() {
  state->isAtRest = true;
  state->blend = 0;
  state->isPosed = false;
}

void Skeleton::UpdatePose() const {
  State& its = *state;
  if (its.isPosed || !its.rig) return;
  its.isPosed = true;
  const bool isPlaying = std::ranges::any_of(its.tracks, [](const Track& track) { return !!track.entry; });
  if (!isPlaying && !its.isAtRest) return;  // it keeps the last pose
  its.pose.SetToRest(*its.rig);
  // Where two tracks move the same value, the one with the higher number wins.
  for (const Track& track : its.tracks)
    if (track.entry) its.pose.Apply(*track.clip, track.entry->ShownTime());
  if (its.blend > 0) {
    // Falls from 1 to 0 and is smoothed at both ends: a quarter left gives about 0.16 of the old
    // pose. The divisor is above zero, because Begin starts a blend only for a rig that has one.
    const float share = its.blend / its.rig->blend;
    its.pose.MixWith(its.before, share * share * (3 - 2 * share));
  }
  its.pose.Place(*its.rig);
  if (isPlaying) its.isAtRest = false;
}

Matrix Skeleton::PartMatrix(std::string_view part) const {
  UpdatePose();
  const int index = state->rig ? state->rig->Find(part) : -1;
  return index < 0 ? Matrix{} : state->pose.Joints()[index].matrix;
}

// -- What shows

namespace {
/// Where a picture lies around the joint that it turns with.
Rect PictureRect(const Rig::Part& part, const Sprite& sprite) {
  const Vec2 size = sprite.Size(), pivot = part.pivot.value_or(sprite.Point());
  // A picture of 40 by 20 with its pivot at 0.5, 0.25 gives -20, -5, 40, 20, so the pivot lies on
  // the joint.
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}
}  // namespace

void Skeleton::Draw(Painter& painter) {
  UpdatePose();
  if (!state->rig) return;
  for (const int i : state->rig->backToFront) {
    const Pose::Joint& joint = state->pose.Joints()[i];
    if (!joint.isShown || joint.shownColor.a <= 0) continue;
    if (const Sprite* sprite = state->rig->Picture(joint.picture))
      painter.Picture(*sprite, node.WorldMatrix() * joint.matrix, PictureRect(state->rig->parts[i], *sprite),
                      color * joint.shownColor);
  }
}

std::vector<Vec2> Skeleton::PictureCorners() const {
  UpdatePose();
  std::vector<Vec2> corners;
  if (!state->rig) return corners;
  for (const int i : state->rig->backToFront) {
    const Pose::Joint& joint = state->pose.Joints()[i];
    const Sprite* sprite = joint.isShown ? state->rig->Picture(joint.picture) : nullptr;
    if (!sprite) continue;
    const Rect r = PictureRect(state->rig->parts[i], *sprite);
    // Gives both corners of one x and then both of the other, which is not the order around the
    // outline. Parts faded to nothing count as well, unlike in Draw.
    for (const float x : {r.x, r.x + r.width})
      for (const float y : {r.y, r.y + r.height}) corners.push_back(node.ToWorld(joint.matrix * Vec2{x, y}));
  }
  return corners;
}

bool Skeleton::Covers(Vec2 world) const {
  // A node with a size of its own is hit as a plain graphic; only without one do the pictures
  // decide.
  if (node.Size() != Vec2{}) return Graphic::Covers(world);
  UpdatePose();
  if (!state->rig) return false;
  return std::ranges::any_of(state->rig->backToFront, [&](int i) {
    const Pose::Joint& joint = state->pose.Joints()[i];
    const Sprite* sprite = joint.isShown ? state->rig->Picture(joint.picture) : nullptr;
    const Matrix m = node.WorldMatrix() * joint.matrix;
    // Such a matrix has no inverse, so it is ruled out before Inverse is called.
    const bool isFlat = m.a * m.d == m.b * m.c;  // squeezed until nothing shows
    return sprite && !isFlat && PictureRect(state->rig->parts[i], *sprite).Contains(m.Inverse() * world);
  });
}

// -- Followers

void BoneFollower::Animate() {
  // Makes sure that the pose is that of this frame, whichever of the two comes first; the
  // skeleton's own call then returns at once.
  if (skeleton->IsRunning()) skeleton->Animate();
  const Matrix part = skeleton->node.WorldMatrix() * skeleton->PartMatrix(bone);
  // The zero vector is the part's joint. Only x and y follow, and the node keeps its own depth.
  node.SetPosition({part * Vec2{}, node.LocalPosition().z});
  if (turns) node.SetRotation(part.Degrees());
}
