/*
 * Turns clips written as JSON into curves and moments. ClipSet::Read gives each clip to a
 * ClipReader, which goes through the frames with rising time and gathers keys in drafts, one for
 * each pair of target and value. Only when the frames are through does Finish turn the drafts into
 * channels. Names of targets and pictures become indices into lists that the clips of a set share,
 * so those lists may grow but not be reordered. A clip whose reading throws is reported and still
 * stored under its name.
 */
#include "engine/animation/clip.h"

#include <charconv>

#include "engine/system/log.h"

namespace {
// Adds an unknown name at the end, so indices already handed out stay valid. The targets begin
// with one entry, so the first named one gets 1.
int IndexOf(std::vector<std::string>& names, const std::string& name) {
  const auto found = std::ranges::find(names, name);
  if (found != names.end()) return static_cast<int>(found - names.begin());
  names.push_back(name);
  return static_cast<int>(names.size()) - 1;
}

// A frame key that is one of these names, or of those of the moments, is read as a value of the
// object itself, so a target with such a name cannot be addressed.
constexpr std::pair<std::string_view, Clip::Value> valueNames[] = {
    {"turn", Clip::Value::Turn},   {"at", Clip::Value::At},         {"by", Clip::Value::By},
    {"scale", Clip::Value::Scale}, {"size", Clip::Value::Size},     {"color", Clip::Value::Color},
    {"alpha", Clip::Value::Alpha}, {"active", Clip::Value::Active}, {"picture", Clip::Value::Picture}};
constexpr std::pair<std::string_view, Clip::Moment::Kind> momentNames[] = {
    {"call", Clip::Moment::Call}, {"play", Clip::Moment::Play}, {"loop", Clip::Moment::Loop}};

template <class T, size_t count>
const T* Find(const std::pair<std::string_view, T> (&names)[count], std::string_view name) {
  for (const auto& [known, value] : names)
    if (known == name) return &value;
  return nullptr;
}

constexpr auto NameOf = [](const std::shared_ptr<const Clip>& clip) -> const std::string& {
  return clip->name;
};

/// Reads one clip, frame by frame.
class ClipReader {
 public:
  ClipReader(ClipSet& set, Clip& clip, const SceneItem& place) : set(set), clip(clip), place(place) {}

  void Read(const Json& text) {
    for (const auto& [key, value] : text.items()) {
      float time = 0;
      const char* end = key.data() + key.size();
      if (key == "loop") {
        clip.isLooped = value == true;
      } else if (key == "from") {
        TakeOver(value.get<std::string>());
      } else if (std::from_chars(key.data(), end, time).ptr == end && time >= now) {
        // Here the whole key was a number and not below the time before. An equal one, such as
        // "1.0" after "1", adds to the same moment.
        now = time;
        ReadFrame(value);
      } else if (key != "note") {
        Error(Join("\"", key, "\" should be a time, later than those before"));
      }
    }
    // A clip taken over may be longer than the frames read here, and then its length stays: 2
    // seconds with frames up to 1.5 remain 2.
    clip.length = std::max(clip.length, now);
    for (const Draft& draft : drafts) Finish(draft);
  }

 private:
  struct Draft {
    int target;
    Clip::Value value;
    std::array<std::vector<Curve::Key>, 3> keys;
  };

  void Error(const std::string& what) const { place.Error(Join("clip \"", clip.name, "\": ", what)); }

  // Copies the loop setting, length, channels and moments of the other clip. A "loop" or a moment
  // read before "from" is therefore overwritten, while the drafts are kept apart and survive. Only
  // clips already in the set are found; one of the same name from an earlier record counts, since
  // it is replaced after reading.
  void TakeOver(const std::string& name) {
    const Clip* other = set.Find(name);
    if (!other) return Error(Join("there is no clip \"", name, "\" before it"));
    std::string own = std::move(clip.name);
    clip = *other;
    clip.name = std::move(own);
  }

  void ReadFrame(const Json& frame) {
    ease = Curve::Ease::Smooth;
    if (frame.is_string()) return ReadPose(frame.get<std::string>());
    if (!frame.is_object()) return Error("a frame should be a record or a pose, not " + frame.dump());
    // Read before the pose, so the ease of the frame holds for the pose's keys, too.
    ReadEase(frame);
    // The pose goes first, because of two keys at the same time the later one wins in AddKey.
    if (frame.contains("pose")) ReadPose(frame["pose"].get<std::string>());
    ReadTargets(frame);
  }

  void ReadEase(const Json& record) {
    if (record.contains("ease") && !EnumFromName(record["ease"].get<std::string>(), ease))
      Error("unknown ease " + record["ease"].dump());
  }

  void ReadPose(const std::string& name) {
    for (const auto& text : set.poses) {
      const auto poses = text->find("poses");
      if (poses != text->end() && poses->contains(name)) return ReadTargets(poses->at(name));
    }
    Error("there is no pose \"" + name + "\"");
  }

  void ReadTargets(const Json& frame) {
    for (const auto& [key, value] : frame.items()) {
      // The frame's ease and pose have been handled by ReadFrame. Inside a pose they are skipped,
      // so a pose cannot build on another.
      if (key == "ease" || key == "pose" || key == "note") continue;
      // Without a name it concerns the object or the figure itself.
      if (Find(valueNames, key) || Find(momentNames, key)) {
        ReadValue(0, key, value);
        continue;
      }
      const int target = IndexOf(set.targets, key);
      if (value.is_object()) {
        const Curve::Ease before = ease;
        ReadEase(value);
        for (const auto& [name, each] : value.items())
          if (name != "ease") ReadValue(target, name, each);
        // The ease of one target must not reach the targets after it.
        ease = before;
      } else {
        // A bare value gets its kind from its type: a text is a picture, true or false is active,
        // anything else is a turn.
        ReadValue(target, value.is_string() ? "picture" : value.is_boolean() ? "active" : "turn", value);
      }
    }
  }

  void ReadValue(int target, const std::string& name, const Json& value) {
    if (const auto* kind = Find(momentNames, name)) {
      // Moments are only added, so one in a pose and one in the frame that uses it both stay. A
      // value that is not a text throws and ends the reading of this clip.
      clip.moments.push_back({*kind, now, target, value.get<std::string>()});
      return;
    }
    const Clip::Value* kind = Find(valueNames, name);
    if (!kind) return Error(Join("unknown value \"", name, "\" of \"", set.targets[target], "\""));
    std::array<float, 3> numbers{};
    if (*kind == Clip::Value::Picture && value.is_string()) {
      // The index is kept as a number, so that pictures can use the same curves as the other
      // values.
      numbers[0] = static_cast<float>(IndexOf(set.pictures, value.get<std::string>()));
    } else if (*kind == Clip::Value::Color) {
      const Color color = place.With(value);
      numbers = {color.r, color.g, color.b};
    } else if (value.is_boolean()) {
      numbers[0] = value == true;
    } else if (value.is_number()) {
      // One number fills the three parts, so a scale of 2 means 2 for x and y alike.
      numbers.fill(place.With(value));
    } else {
      const Vec2 both = place.With(value);
      numbers = {both.x, both.y};
    }
    AddKey(target, *kind, numbers);
  }

  void AddKey(int target, Clip::Value value, const std::array<float, 3>& numbers) {
    auto draft = std::ranges::find_if(
        drafts, [&](const Draft& each) { return each.target == target && each.value == value; });
    if (draft == drafts.end()) draft = drafts.insert(drafts.end(), Draft{target, value, {}});
    for (size_t i = 0; i < numbers.size(); ++i) {
      auto& keys = draft->keys[i];
      // What a frame says itself replaces what its pose says.
      if (!keys.empty() && keys.back().at == now) keys.pop_back();
      keys.push_back({now, numbers[i], Jumps(value) ? Curve::Ease::Jump : ease});
    }
  }

  // On or off and the index of a picture have nothing sensible between two keys, so they take no
  // ease.
  static bool Jumps(Clip::Value value) {
    return value == Clip::Value::Active || value == Clip::Value::Picture;
  }

  void Finish(Draft draft) {
    // Drops the channel that came with "from". The keys written here replace it as a whole and are
    // not mixed with its keys.
    std::erase_if(clip.channels, [&](const Clip::Channel& each) {
      return each.target == draft.target && each.value == draft.value;
    });
    // A draft is made only by AddKey, which at once puts a key into its three parts, so the first
    // key exists.
    const bool isLate = draft.keys[0][0].at > 0;
    if (isLate && !Jumps(draft.value)) {
      const bool isFactor = draft.value == Clip::Value::Scale || draft.value == Clip::Value::Color ||
                            draft.value == Clip::Value::Alpha;
      // A late start gets a key at 0 that changes nothing: 1 for what multiplies, 0 for what is
      // added. In a relative set, an alpha of 0.4 at 1 second thus comes down from 1.
      for (auto& keys : draft.keys) keys.insert(keys.begin(), {0, isFactor ? 1.0f : 0.0f});
    }
    Clip::Channel channel{draft.target, draft.value, isLate, {}};
    // Relative values and "by" already start from that neutral key, so they need not be open.
    // Those that jump got none, so a late one still starts from what the target has.
    if (set.isRelative || draft.value == Clip::Value::By) channel.isOpen = isLate && Jumps(draft.value);
    std::ranges::transform(draft.keys, channel.parts.begin(),
                           [](auto& keys) { return Curve(std::move(keys)); });
    clip.channels.push_back(std::move(channel));
  }

  ClipSet& set;
  Clip& clip;
  const SceneItem& place;
  std::vector<Draft> drafts;
  float now = 0;
  Curve::Ease ease = Curve::Ease::Smooth;
};
}  // namespace

const Clip* ClipSet::Find(std::string_view name) const {
  const auto found = std::ranges::find(clips, name, NameOf);
  return found == clips.end() ? nullptr : found->get();
}

void ClipSet::Read(const SceneItem& texts) {
  for (const auto& [name, text] : texts.Record().items()) {
    const auto clip = std::make_shared<Clip>();
    clip->name = name;
    // Caught for each clip, so that a value of the wrong type does not keep the following clips
    // from being read.
    try {
      ClipReader(*this, *clip, texts).Read(texts.With(text).Record());
    } catch (const Json::exception& error) {
      texts.Error(Join("clip \"", name, "\": ", error.what()));
    }
    // A known clip is exchanged at its place in the list, so the order stays, and with it which
    // clip is first. Only the pointer changes; a copy of the set made before keeps the old clip.
    const auto known = std::ranges::find(clips, name, NameOf);
    if (known != clips.end()) {
      *known = clip;
    } else {
      clips.push_back(clip);
    }
  }
}

void FromScene(const SceneItem& item, ClipSet& out) {
  if (!item.IsText()) return out.Read(item);
  out.isShared = true;
  ReadResource(item.Text(), [&](const SceneItem& text) { out.Read(text); });
}
