/*
 * Builds the levels of the Action sheet one after another beneath a switched-off node and compares
 * what stands there with the sheets, giving a line for each mismatch. Checks of the sheets alone
 * come first; then a level's template, the texts in its folders, its tools, its pieces and its
 * hints. Some mismatches are told directly, others reach the list through the error log, which is
 * kept quiet and emptied by LogBook::TakeErrors. Since that log is one for the whole check, it has
 * to be emptied at the right moments, or an error would be told under the wrong path. Texts are
 * read once and remembered for later levels.
 */
#include "levelkit/game/level_check.h"

#include <iomanip>

#include "core/table_mgr.h"
#include "engine/drawing/sprite.h"
#include "engine/scene/loop.h"
#include "engine/system/files.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/action_model.h"
#include "levelkit/hints/gesture.h"
#include "levelkit/hints/help_mgr.h"
#include "levelkit/locks/gadget.h"
#include "levelkit/props/rope.h"
#include "meta/puzzles/puzzle_item.h"

namespace {
using Names = std::set<std::string>;

// Any string with a slash may come here, even a sentence too long for a file name. With the error
// code, exists answers false then and does not throw.
bool IsText(const std::string& path) {
  std::error_code tooLong;
  return std::filesystem::exists(Files::Resource(path, ".json"), tooLong);
}

/// The resource paths of the texts in a folder and below it.
Names TextsIn(const std::string& folder) {
  // Paths come out in the form in which texts name each other: a file "Action/Action011/Door.json"
  // below the resource root gives "Action/Action011/Door", with forward slashes on every platform.
  Names paths;
  std::error_code missing;
  // Given an error code, the iterator of a missing folder is at its end at once, so such a folder
  // gives an empty set.
  for (const auto& file : std::filesystem::recursive_directory_iterator(Files::Resource(folder, ""), missing))
    if (file.path().extension() == ".json")
      paths.insert(
          file.path().lexically_relative(Files::ResourceRoot()).replace_extension().generic_string());
  return paths;
}

/// What a template or a rig has, and what it asks for.
struct Words {
  // Read puts every string with a slash into texts; WordsOf later drops those that are no files.
  Names objects, tags, records, texts;  // among the keys of its records are its clips
  Names wantedTags, wantedClips;

  void Read(const Json& part) {
    if (part.is_string() && part.get_ref<const std::string&>().find('/') != std::string::npos)
      texts.insert(part);
    if (part.is_array())
      for (const Json& each : part) Read(each);
    if (!part.is_object()) return;
    for (const auto& [key, value] : part.items()) {
      if (value.is_object()) records.insert(key);
      // One key can serve twice: a "play" with a slash in it is noted here as a wanted clip, and
      // by the Read below as a possible path.
      if (Names* kind = KindOf(key, part))
        for (const Json& each : value)  // a text alone counts as a list of one
          if (each.is_string() && each != "") kind->insert(each);
      Read(value);
    }
  }

 private:
  // Sorts a key by its name and its neighbours; null means that the value is only searched
  // further. An "id" counts as an object's name just where no "name" stands beside it.
  Names* KindOf(const std::string& key, const Json& record) {
    if (key == "name" || (key == "id" && !record.contains("name"))) return &objects;
    if (key == "tag") return &tags;
    if (key == "compareTag" || key == "hitBy" || key == "killedBy") return &wantedTags;
    // "then" names a clip only next to a "play" that is a text: {"play": "open", "then": "idle"}
    // wants both clips, while a "then" without such a "play" wants none.
    const bool isClip = key == "play" || key == "idleName" || key == "moveName" || key == "aniName" ||
                        key.ends_with("Clip") ||
                        (key == "then" && record.contains("play") && record[key].is_string());
    return isClip ? &wantedClips : nullptr;
  }
};

// Call Sheets once and Level for each row; both add to problems. One Checker should serve the
// whole run, because it keeps the texts that it has read.
class Checker {
 public:
  std::vector<std::string> problems;

  void Sheets() {
    HaveKeys("Action", tables.GetActionList());
    HaveKeys("Help", tables.GetHelpList());
    HaveKeys("Item", tables.GetItemList());
    HaveKeys("HelpGuide", tables.GetHelpGuideList());
    // One set serves both lists, so a level may have a single place in the two together. If level
    // 12 stands in ActionSort and again in ActionSpecial, the row in ActionSpecial is complained
    // of, as it is read second.
    std::set<int> placed;
    const auto place = [&](const char* sheet, int position, int level) {
      if (level == 0) Complain(sheet, position, "names no ActionLevel");
      if (!placed.insert(level).second)
        Complain(sheet, position, Join("level ", level, " has a place already"));
    };
    for (const auto& row : tables.GetActionSortList()) place("ActionSort", row->ID, row->ActionLevel);
    for (const auto& row : tables.GetSpeialActionList()) place("ActionSpecial", row->ID, row->ActionLevel);
    // The hints and tools of a variant are filed under its level plus variantsHints; the remainder
    // leads back to the plain level, which is the one that the Action sheet has.
    for (const auto& row : tables.GetHelpList())
      if (!tables.GetActionLevel(row->ActionLevel % HelpMgr::variantsHints))
        Complain("Help", row->Id, Join("there is no level ", row->ActionLevel));
    for (const auto& row : tables.GetItemList()) {
      if (!tables.GetActionLevel(row->ActionLevel % HelpMgr::variantsHints))
        Complain("Item", row->itemId, Join("there is no level ", row->ActionLevel));
      // An empty template column is allowed; only a path that leads nowhere is told.
      if (!row->item.empty() && !IsText(row->item))
        Complain("Item", row->itemId, "there is no template " + row->item);
    }
  }

  // Checks the row first, then the scene. Which folder and which hints belong together is decided
  // here; Template only gets the matching pair.
  void Level(const Td_Action::Param& row) {
    const int level = row.ActionLevel;
    if (row.People < 1) Complain("Action", level, "People says that nobody must die");
    if (!LoadSprite(Join("SpriteAltas/Action/", level)))
      Complain("Action", level, Join("it has no picture for the list: tools/level ", level, " tile"));
    const bool isVariant = ActionMgr::HasVariant(level);
    const std::string path = (isVariant ? "ActionTestB/" : "Action/") + row.Prefab;
    // The checks that follow need the scene, so the level ends here.
    if (!IsText(path)) return Complain("Action", level, "there is no template " + path);
    // Where a variant has hints of its own, those under the plain number are its twin's.
    const bool hasOwnHints = isVariant && !HintsOf(level + HelpMgr::variantsHints).empty();
    if (!hasOwnHints && HintsOf(level).empty()) Complain("Action", level, "it has no hints");
    Template(row, path, HintsOf(hasOwnHints ? level + HelpMgr::variantsHints : level));
    // The plain twin is built as well, with the plain hints, when the variant took its own above.
    // Without hints of its own the variant was checked with the plain ones, and the twin is not
    // built.
    if (hasOwnHints && IsText("Action/" + row.Prefab)) Template(row, "Action/" + row.Prefab, HintsOf(level));
  }

 private:
  using Hints = std::vector<Row<Td_Help::Param>>;
  /// A level as it is built, and what else it has.
  struct Built {
    // A reference into the scene that Template destroys at its end, like stepNames; a Built must
    // not outlive that call.
    Node& root;
    const EnumNames& stepNames;
    // Filled by Things and read by Hint, so Things has to run first.
    std::set<int> steps;  // of its things
    Names objects;        // that come in play
  };

  // Builds a scene, checks it and destroys it. When Build returns nothing, no line is added here.
  void Template(const Td_Action::Param& row, const std::string& path, const Hints& hints) {
    const Ref<Node> hidden = Node::Create("hidden", Loop::Root());
    // Must come before Build, so that what is built below is never in an active scene.
    hidden->SetActive(false);
    const Ref<Node> root = Build(path, hidden);
    LogBook::TakeErrors();  // the check of all templates tells these
    if (const Ref<ActionModel> level = root ? root->Get<ActionModel>() : none) {
      Built built{*root, level->StepNames(), {}, {}};
      // An exception ends the remaining checks of this template only; what was logged up to then
      // is still told, and the next level goes on.
      try {
        Contents(row, built, path, hints, *hidden);
      } catch (const std::exception& error) {
        LogError(error.what());  // a broken template leaves holes in all that use it
        TellErrors(path);
      }
    } else if (root) {
      Tell(path + ".json: its root has no level class");
    }
    // Also reached after the catch, so scenes do not pile up under the loop's root.
    hidden->DestroyNow();
  }

  void Contents(const Td_Action::Param& row, Built& built, const std::string& path, const Hints& hints,
                Node& hidden) {
    // These are the texts that the level's code may build in play. Their object names are gathered
    // because a hint may point at something that the scene does not hold yet.
    Names own = OwnTexts(row);
    // merge takes entries out of its source, so it gets a copy; the remembered words must stay
    // whole for later levels.
    for (const std::string& text : Reached(own)) built.objects.merge(Names(WordsOf(text).objects));
    // Added only now, for Wishes: the template's own objects need not be in built.objects, as Hint
    // finds them in the scene.
    own.insert(path);
    Wishes(own);
    Things(built, path);
    Pieces(row.ActionLevel, built.root, path);
    for (const auto& tool : tables.GetItemList())
      if (tool->ActionLevel % HelpMgr::variantsHints == row.ActionLevel && IsText(tool->item))
        Tool(*tool, hidden);
    for (const auto& hint : hints) Hint(*hint, built);
  }

  // Lets the things look up their ropes and steps as they would in play. Some results are dropped,
  // because the calls are made for what they log; TellErrors gathers it at the end under this
  // path.
  void Things(Built& built, const std::string& path) {
    for (const Ref<Rope>& rope : built.root.GetAllBelow<Rope>()) rope->Links();
    for (const Ref<LineSwipe>& line : built.root.GetAllBelow<LineSwipe>()) line->FindStep(built.stepNames);
    for (const Ref<Gadget>& gadget : built.root.GetAllBelow<Gadget>())
      for (const int step : gadget->FindSteps(built.stepNames)) built.steps.insert(step);
    for (const Ref<InputItem>& thing : built.root.GetAllBelow<InputItem>()) {
      // stepIndex is read only after FindStep, in the next line and later in Pieces.
      thing->FindStep(built.stepNames);
      built.steps.insert(thing->stepIndex);
      // An itemId of 0 stands for a thing that is no tool.
      if (thing->itemId != 0 && !tables.GetItem(thing->itemId))
        LogError("\"", thing->node.Name(), "\" is the tool ", thing->itemId,
                 ", which Table/Item does not have");
    }
    TellErrors(path);
  }

  /// The album sends the player to the level that the sheet names, so its scene has just those pieces.
  void Pieces(int level, Node& root, const std::string& path) {
    const auto complain = [&](const Node& thing, const std::string& what) {
      Tell(Join(path, ".json: \"", thing.Name(), "\" ", what));
    };
    // Pieces that are in their right level. The last loop uses them for the opposite question:
    // which rows of the sheet name this level without a piece in it.
    std::set<int> found;
    for (const Ref<PuzzleItem>& item : root.GetAllBelow<PuzzleItem>()) {
      const auto piece = item->tdPuzzlePart();
      const Ref<InputItem> thing = item->node.Get<InputItem>();
      if (!thing || thing->stepIndex != ActionBase::PuzzlePiece)
        complain(item->node, Join("needs \"click\": ", int{ActionBase::PuzzlePiece}));
      if (!piece) {
        complain(item->node, "is a piece that Table/PuzzlePart does not have");
      } else if (piece->ActionId != level) {
        complain(item->node, Join("is piece ", piece->ID, ", which belongs in level ", piece->ActionId));
      } else {
        found.insert(piece->ID);
      }
    }
    for (const auto& piece : tables.GetPuzzlePartList())
      if (piece->ActionId == level && !found.contains(piece->ID))
        Complain("PuzzlePart", piece->ID, path + " does not hide it");
  }

  // The root itself must carry the InputItem with the drag; one on a child does not count. A
  // template that gives no root is passed over.
  void Tool(const Td_Item::Param& row, Node& hidden) {
    const Ref<Node> tool = Build(row.item, hidden);
    LogBook::TakeErrors();
    const Ref<InputItem> thing = tool ? tool->Get<InputItem>() : none;
    if (tool && (!thing || thing->touchType != TouchType::Drag))
      Complain("Item", row.itemId, "the root of " + row.item + " has no \"drag\"");
  }

  // Checks one row against the scene. The first two returns end it early, because without a known
  // gesture the other columns cannot be judged.
  void Hint(const Td_Help::Param& row, const Built& built) {
    const auto complain = [&](const std::string& what) { Complain("Help", row.Id, what); };
    const auto find = [&](const char* column, const std::string& name) {
      // A name known only from the level's texts passes without complaint but gives no node, so
      // the gesture on it is not tried. An empty name is complained of, since Read never keeps
      // one.
      const Ref<Node> found = name.empty() ? none : built.root.Find(name);
      if (!found && !built.objects.contains(name))
        complain(Join(column, ": the level has no \"", name, "\""));
      return found;
    };
    const auto type = static_cast<HelpType>(row.Type);
    if (NameOf(type).empty()) return complain(Join("there is no gesture of the Type ", row.Type));
    if (type == HelpType::None) {
      // Such a row only lets the level choose another.
      if (row.ImportLevel < 50) complain("it has no Type");
      return;
    }
    // A step is good if it has a name in the level, if one of its things leads to it, or if it is
    // common to all levels.
    if (built.stepNames.Name(row.Step).empty() && !built.steps.contains(row.Step) &&
        !ActionBase::IsCommon(row.Step))
      complain(Join("the level has no step ", row.Step));
    if (row.IsItem == 1 && row.ItemId == 0) complain("IsItem needs an ItemId");
    // The numbers are compared whole, without the remainder, so a variant's hint may wait only for
    // hints filed under the same variant number. An id that the sheet lacks is passed over.
    for (const int id : row.NeedPre)
      if (const auto before = tables.GetHelp(id); before && before->ActionLevel != row.ActionLevel)
        complain(Join("NeedPre: ", id, " belongs to another level"));

    if (type == HelpType::Drag) {
      // With IsItem 1 the finger starts from the tool, so DragFromObj is not looked at.
      if (row.IsItem != 1) find("DragFromObj", row.DragFromObj);
      find("DragToObj", row.DragToObj);
    } else if (const Ref<Node> object = find("Obj", row.Obj); object && type >= HelpType::Press) {
      // From Press on, the gesture is worked out from the object, and that can come to nothing,
      // for instance when a type shows a code and no lock is near. Clicks and swipes need just the
      // object.
      if (GestureAt(row, *object).empty())
        complain(Join("\"", row.Obj, "\" has nothing to show ", NameOf(type), " on"));
    }
    // The four swipes stand side by side in HelpType, and this range relies on it. A Distance of 0
    // would leave the finger in place, a negative one would turn the swipe round.
    if (type >= HelpType::SwipeUp && type <= HelpType::SwipeRight && row.Distance <= 0)
      complain("a swipe needs a Distance");
  }

  /// The tags and clips that a level's own texts ask for must come with it, or with what all levels share.
  void Wishes(const Names& own) {
    // Wishes come from the level's own texts only, but may be met by anything that these reach or
    // that is shared.
    Names all = Reached(own);
    all.insert(shared.begin(), shared.end());
    const auto anyHas = [&](Names Words::*kind, const std::string& name) {
      return std::ranges::any_of(
          all, [&](const std::string& text) { return (WordsOf(text).*kind).contains(name); });
    };
    for (const std::string& text : own) {
      for (const std::string& tag : WordsOf(text).wantedTags)
        if (!anyHas(&Words::tags, tag)) Tell(Join(text, ".json: nothing carries the tag \"", tag, "\""));
      // A field called "…Clip" may also name a sound, an object, or a clip of each page.
      for (const std::string& clip : WordsOf(text).wantedClips)
        if (clip.find_first_of("/{") == std::string::npos && !anyHas(&Words::records, clip) &&
            !anyHas(&Words::objects, clip))
          Tell(Join(text, ".json: nothing has a clip \"", clip, "\""));
    }
  }

  Names OwnTexts(const Td_Action::Param& row) {
    Names own;
    for (const char* room : {"Action/", "ActionTestB/"}) {
      // Level 11 gives the folders "Action/Action011" and "ActionTestB/Action011"; the next line
      // adds those named after the template. Doubles vanish in the set.
      own.merge(TextsIn(Join(room, "Action", std::setfill('0'), std::setw(3), row.ActionLevel)));
      own.merge(TextsIn(room + row.Prefab));
    }
    return own;
  }

  /// These texts, all that they name, and so on.
  Names Reached(const Names& from) {
    Names reached;
    for (std::vector<std::string> open(from.begin(), from.end()); !open.empty();) {
      // Only a text that is new adds what it names, which ends circles: if a names b and b names
      // a, the second a is not new and the list runs empty with both reached.
      const auto [text, isNew] = reached.insert(open.back());
      open.pop_back();
      if (isNew) open.insert(open.end(), WordsOf(*text).texts.begin(), WordsOf(*text).texts.end());
    }
    return reached;
  }

  // Entries of a std::map do not move when others are added, so the returned reference stays good
  // while more texts are read. Wishes relies on that in its loops.
  const Words& WordsOf(const std::string& path) {
    // The entry is made before loading, so a text that cannot be read stays as an empty one and is
    // not tried again.
    const auto [known, isNew] = words.try_emplace(path);
    if (isNew) {
      if (const auto text = LoadJson(path)) known->second.Read(*text);
      std::erase_if(known->second.texts, [](const std::string& each) { return !IsText(each); });
      // This empties the whole log, not just what LoadJson added. So do not call WordsOf between a
      // check that logs and its TellErrors, or those errors are lost.
      LogBook::TakeErrors();
    }
    return known->second;
  }

  // Compares the number as it stands: the hints of a variant are found only with variantsHints
  // added by the caller.
  Hints HintsOf(int level) {
    Hints hints;
    for (const auto& row : tables.GetHelpList())
      if (row->ActionLevel == level) hints.push_back(row);
    return hints;
  }

  template <class Rows>
  void HaveKeys(const char* sheet, const Rows& rows) {
    for (const auto& row : rows)
      if (row.Key() == 0) Tell(Join("Table/", sheet, ": a row lacks its first column"));
  }
  void Complain(const char* sheet, int key, const std::string& what) {
    Tell(Join("Table/", sheet, " ", key, ": ", what));
  }
  void TellErrors(const std::string& path) {
    for (const std::string& line : LogBook::TakeErrors()) Tell(path + ".json: " + line);
  }
  // Keeps a line once. Tools, for example, are checked again when a level's twin is built, and
  // would otherwise be told twice.
  void Tell(const std::string& line) {
    if (!std::ranges::count(problems, line)) problems.push_back(line);
  }

  Names SharedTexts() {
    Names texts{"Spine/npc1/npc1_SkeletonData"};  // people choose their look in play; all have the same clips
    for (const char* folder : {"Game", "FX", "LiquidPhysics"}) texts.merge(TextsIn(folder));
    return Reached(texts);
  }

  TableMgr& tables = TableMgr::Instance();
  // Must stay above shared: members are made in the order of their declaration, and SharedTexts
  // already fills this map through Reached.
  std::map<std::string, Words> words;
  const Names shared = SharedTexts();
};
}  // namespace

std::vector<std::string> CheckLevels() {
  // Before the Checker is made, because its constructor already reads the shared texts and may
  // log.
  LogBook::SetQuiet(true);
  Checker checker;
  checker.Sheets();
  for (const auto& row : TableMgr::Instance().GetActionList())
    if (row->ActionLevel != 0) checker.Level(*row);
  LogBook::SetQuiet(false);
  return checker.problems;
}
