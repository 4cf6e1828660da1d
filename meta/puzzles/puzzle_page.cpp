/*
 * Builds one page of the album and keeps it in step with what the player owns. Init pairs covers
 * with pieces and gives each found piece its offer, whose callback leads to UpdatePageState. That
 * method hides the covers of owned pieces and, once the picture is complete, queues the show and
 * refreshes the reward. A stored flag for each picture keeps the show from running again.
 */
#include "meta/puzzles/puzzle_page.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/animation/clip_player.h"
#include "engine/drawing/group.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/props/hide_obj.h"
#include "meta/puzzles/pieces.h"
#include "screens/parts/drop_item.h"
#include "screens/parts/texts.h"
#include "screens/view_base.h"

namespace {
constexpr int hiddenInLevelText = 10102;
// Cover names in the order of a picture's `partIds`. Init reads them with `at`, which throws on a
// seventh piece.
constexpr std::array covers{"part1", "part2", "part3", "part4", "part5", "part6"};

GameDataMgr& Player() { return *Hub().m_GameDataMgr; }
/// The pictures whose completion has had its show.
StoredFlags Celebrated() { return StoredFlags("PuzzleFullEffect"); }
}  // namespace

void PuzzlePage::Init(Row<Td_Puzzle::Param> puzzle, Ref<Node> album) {
  TableMgr& tables = TableMgr::Instance();
  tdPuzzle = puzzle;
  puzzleUI = album;
  pageMask = Part(node, "PageMask");
  for (const int pieceId : puzzle->partIds) {
    // The list's size is the index of the next cover, so cover i belongs to `partIds[i]`.
    // UpdatePageState relies on that pairing.
    listPart.push_back(Part(node, covers.at(listPart.size())));
    InitPart(*tables.GetPuzzlePart(pieceId), *listPart.back());
  }
  Part<Image>(node, "FullImage")->SetSprite(Gutil::GetUISpriteByPath(puzzle->path));
  ShowText(Part<Text>(node, "lbl_Title"), puzzle->titleId);
  Part<Text>(node, "lbl_Num")->text = std::to_string(puzzle->Id);

  reward = tables.GetDropItem(puzzle->dropId);
  ShowDropItem(*reward, Part<Image>(node, "spr_Reward"), Part<Text>(node, "lbl_RewardNum"));
  Part<Button>(node, "btn_GetReward")->onClick.push_back({this, &PuzzlePage::OnClickGetReward});
  UpdatePageState(true);
  FitWindow();
}

// A piece that was found gets a half-transparent cover without a lock, and a button. One that was
// not gets a hint at its level instead, if there is one.
void PuzzlePage::InitPart(const Td_PuzzlePart::Param& piece, Node& cover) {
  if (Player().IsFindedPuzzlePart(piece.ID)) {
    cover.Get<Image>()->color.a = 0.5f;
    Part(cover, "Lock")->SetActive(false);
    return OfferPiece(piece, cover, {this, [this] { UpdatePageState(false); }});
  }
  const Ref<Text> notice = Part<Text>(cover, "lbl_Notice");
  const auto& positions = Hub().m_GameMgr->m_ActionMgr->dicActionBySort;
  // The map is searched by the piece's action, and its value is the level number put into the
  // text. Without an entry the notice stays hidden.
  const auto level = positions.find(piece.ActionId);
  notice->node.SetActive(level != positions.end());
  if (level != positions.end()) ShowText(notice, hiddenInLevelText, level->second);
}

// Keeps the page's own width and takes the album's height. Animate calls this again and again, so
// the size is set only when it differs.
void PuzzlePage::FitWindow() {
  const Vec2 size{node.Size().x, puzzleUI->Size().y};
  if (size != node.Size()) node.SetSize(size);
}

void PuzzlePage::Animate() {
  FitWindow();
  constexpr float far = 64;  // world units
  // The same factor serves as scale and as opacity: 1 in the middle, 0.75 at 32 units to either
  // side and 0.5 at 64.
  const float size = Lerp(1.0f, 0.5f, std::abs(node.Position().x - puzzleUI->Position().x) / far);
  node.Get<Group>()->alpha = size;
  node.SetScale(size);
}

// -- The complete picture

bool PuzzlePage::IsFullEffectDue() const { return IsComplete(*tdPuzzle) && !Celebrated()[tdPuzzle->Id]; }

void PuzzlePage::UpdatePageState(bool isInit) {
  for (size_t i = 0; i < listPart.size(); ++i)
    listPart[i]->SetActive(!Player().isPuzzlePartGet(tdPuzzle->partIds[i]));
  if (!IsComplete(*tdPuzzle)) return;
  pageMask->SetActive(!isInit);
  // The mask stays over the uncovered picture for 0.6 seconds before the show starts. A page that
  // is being built skips this, and the album asks for the show afterwards if it is due.
  if (!isInit) After(0.6f, &PuzzlePage::ShowFullEffect);
  RefreshReward();
}

void PuzzlePage::ShowFullEffect() {
  // If the show is already recorded, only the mask that UpdatePageState switched on has to go.
  if (!IsFullEffectDue()) return HidePageMask();
  // Recorded at the start of the show, so leaving the album halfway through does not bring it
  // back.
  Celebrated().Set(tdPuzzle->Id);
  Part(node, "PuzzlePage_line")->SetActive(true);
  pageMask->Add<HideObj>()->InitHide(2.5f);
  After(3, &PuzzlePage::HidePageMask);
}

void PuzzlePage::HidePageMask() {
  Part(node, "PuzzlePage_line")->SetActive(false);
  if (pageMask) pageMask->SetActive(false);
}

// -- Its reward

void PuzzlePage::RefreshReward() {
  const bool isClaimed = Player().IsPuzzleRewardGeted(tdPuzzle->Id);
  Part(node, "lbl_Finish")->SetActive(false);
  Part(node, "rewardGet")->SetActive(isClaimed);
  Part<Image>(node, "btn_GetReward")
      ->SetSprite(LoadSprite(isClaimed ? "UI/Pieces/button-grey-large" : "UI/Pieces/button-green-large"));
  Part<ClipPlayer>(node, "reward")->Play(isClaimed ? "rest" : "PuzzlePage_reward_anim");
}

void PuzzlePage::OnClickGetReward() {
  // RefreshReward greys the button but leaves it clickable, so this test turns away both an
  // incomplete picture and a second claim.
  if (!IsComplete(*tdPuzzle) || Player().IsPuzzleRewardGeted(tdPuzzle->Id)) return;
  Player().GetPuzzleReward(tdPuzzle->Id);
  ClaimDropItem(*reward, "碎片拼图", Part(node, "spr_Reward"), puzzleUI);
  RefreshReward();
}
