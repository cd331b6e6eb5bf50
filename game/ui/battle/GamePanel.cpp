/*
 * Runs the panel shown during a battle, with tile, unit and wood counts, the clock, and both
 * sides' names, artifacts and blessings. Resting places are noted once at creation, where the
 * event listeners are also set up. Show fills the panel from saved player data, its arguments and
 * the battle managers; after that, events keep the counts current. A tick handler fits the score
 * to the window, and shares the clock's resting place with the time-up animation and its reset.
 * That animation ends in Hide, which puts the clock back for the next battle.
 */
#include "game/ui/battle/GamePanel.h"

#include <cmath>

#include "engine/tween/SceneTweens.h"
#include "engine/ui/Panels.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/SpawnLimits.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/RankItemData.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/UITool.h"
#include "game/ui/battle/BlessBadge.h"
#include "game/ui/battle/SkillItem.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/AvatarItem.h"

PANEL_CLASS(UIModule, GamePanel);

namespace UIModule {

using DataModule::DataManager;
using engine::Ease;
using GameModule::BattleGameManager;
using GameModule::BattleGameSceneManager;
using GameModule::CoreGameManager;
using GameModule::SpawnLimits;
using GameModule::PlayerProgress::IsInFirstBattle;

namespace {

constexpr engine::Colour SelectLightingValidColor{0.0990566f, 0.6304252f, 1, 1}, SelectLightingInvalidColor{1, 0, 0, 1};

// Both bars share one width; a side that holds anything has a little more, for its round ends.
void SetWidth(engine::SceneObject& bar, int count, int total) {
  constexpr float kMaxHexProgressWidth = 871, kEnds = 15;
  // The test for an empty side also guards the division: with no tiles held at all, total is 0 and
  // both widths are 0. With 30 tiles of 40, the width is 30 * 871 / 40 + 15 = 668.25, and the
  // other side's 10 give 232.75.
  const float width =
      count < 1 ? 0 : static_cast<float>(count) * kMaxHexProgressWidth / static_cast<float>(total) + kEnds;
  bar.SetRectSize({width, bar.RectSize().y});
}

// The same limit stands behind the slash for both sides: 4 units under a limit of 10 read "4/10".
std::string FormatRoleCount(int count) {
  return std::to_string(count) + "/" + std::to_string(SpawnLimits::MaxRoleCount());
}

}  // namespace

void GamePanel::OnCreated() {
  // Both places must be read before anything moves the clock or the button. ResetClock and
  // PlaceGuideButton return to them, and PlaceScore shifts _beginPos along with the layout.
  _beginPos = ObjectTimeBG()->RectPosition();
  guideBornPos = ObjectBtnGuid()->RectPosition();
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::BothHexCountChange, this, &GamePanel::UpdateTopFile);
  events.StartListening(Events::ShowCheat, this, &GamePanel::OnShowCheat);
  events.StartListening(Events::CraetHexEnd, this, &GamePanel::UpdateTopFile);
  events.StartListening(Events::EnemySendEmojis, this, &GamePanel::EnemySendEmojis);
  events.StartListening(Events::EnemySendWords, this, &GamePanel::EnemySendWords);
  events.StartListening(Events::PlayerChargeHorn, this, &GamePanel::PlayerHorn);
  events.StartListening(Events::EnemyChargeHorn, this, &GamePanel::EnemyHorn);
  events.StartListening(Events::GuideDoAni, this, &GamePanel::GuideDoAni);
  events.StartListening(Events::PlayerUseProp, this, &GamePanel::PlayerUseProp);
  events.StartListening(Events::EnemyUseProp, this, &GamePanel::EnemyUseProp);
  events.StartListening(Events::UpdatePanelWoodNum, this, &GamePanel::UpdateWoodNum);
  events.StartListening(Events::PlayerRoleCountChange, this, &GamePanel::UpdatePlayerRoleCount);
  events.StartListening(Events::EnemyRoleCountChange, this, &GamePanel::UpdateEnemyRoleCount);
  events.StartListening(Events::CheatEnemyArtifactStateChanged, this, &GamePanel::ApplyEnemyArtifactCheatVisibility);
  CreateChat();
}

// Goes one level down; deeper objects are not given the angle themselves.
void GamePanel::RotateSelfAndImmediateChildren(engine::SceneObject& target) {
  ApplyRotation(target);
  for (engine::SceneObject* child : target.Children()) ApplyRotation(*child);
}

void GamePanel::ApplyRotation(engine::SceneObject& target) {
  // The angle is set, not added, so a second call does not turn the target back.
  target.SetEuler({0, 180, 0});
}

// The arguments are taken by value because they are read after the first co_await; the coroutine
// keeps its own copy, whatever the caller does with his.
engine::Task<> GamePanel::Show(PanelArgs args) {
  co_await GamePanelComponents::Show(args);
  const auto& look = *DataManager::newUserData->playerCustomizationData;
  const auto& artifacts = DataManager::GlobalInfo->propInfoList;
  HideSelectLighting();
  HideDragArrow();
  // UpdateWoodNum starts its count from the number in the label, so the labels must hold a number
  // from the start and not the last battle's total.
  LabelTxtLeftWoodNum()->SetText("0");
  LabelTxtRightWoodNum()->SetText("0");
  LabelTxtNameLeft()->SetText(look.playerName);
  LabelTxtTrophyDesLeft()->SetText(GameModule::UserResourcesManager::Instance().Trophy().ToString());
  // The listeners act on changes alone, so the tile and unit counts are filled in here once,
  // without waiting for an event.
  UpdateTopFile();
  for (const bool isEnemy : {false, true}) {
    const int count = SpawnLimits::Instance().DisplayedRoleCount(isEnemy);
    isEnemy ? UpdateEnemyRoleCount(count) : UpdatePlayerRoleCount(count);
  }
  PlaceGuideButton();
  // The first argument is the opponent's record. Without one, the name, trophies and avatar on the
  // right stay as they were.
  if (const auto enemy = args.Get<std::shared_ptr<DataModule::RankItemData>>(0)) {
    LabelTxtNameRight()->SetText(enemy->ShownName());
    LabelTxtTrophyDesRight()->SetText(std::to_string(enemy->trophyNum));
    AvatarItemEnemyAvatarItem()->InitAvatarItem(enemy->iconPath, true);
  }
  AvatarItemPlayerAvatarItem()->InitAvatarItem(look.HeadShotID, false);
  // The second argument names the opponent's artifact; when it is empty, the id held by
  // AIBehaviourManager is used.
  const std::string theirs =
      args.Text(1).empty() ? GameModule::AIBehaviourManager::Instance().enemy.enemyPropId : args.Text(1);
  const auto* enemyArtifact = artifacts.Find(theirs);
  // An id that the table does not know yields null, and the picture and the skill item are then
  // left untouched. The player's own artifact below is handled the same way.
  if (enemyArtifact) {
    ShowPicture(ImageImgEnemyPropIcon(), enemyArtifact->iconPath).Forget();
    ObjectSkillItem_Enemy()->Get<SkillItem>()->InitEnemy(*enemyArtifact);
  }
  const auto* artifact = artifacts.Find(DataManager::newUserData->playerArtifactData->userEquipPropID);
  if (artifact) ObjectSkillItem()->Get<SkillItem>()->Init(*artifact);
  BlessBadgeImgPlayerBlessBg()->ShowBlessing(DataManager::newUserData->playerCoreData->playerDayBless);
  BlessBadgeImgEnemyBlessBg()->ShowBlessing({GameModule::AIBehaviourManager::Instance().enemy.blessId});
  ApplyEnemyArtifactCheatVisibility();
  OnShowCheat();
  ShowChat();
  // Asked once per Show; the button does not follow later changes of the answer by itself.
  ObjectBtnSurrender()->SetActive(BattleGameManager::Instance().CanSurrenderBattle());
}

void GamePanel::Hide() {
  GamePanelComponents::Hide();
  ObjectPlayerHorn()->SetActive(false);
  ObjectEnemyHorn()->SetActive(false);
  // Stops a time-up animation that is still moving the clock, and puts the clock back where the
  // next Show expects it.
  ResetClock();
  HideChat();
  ObjectCheat_ImgEnemyInfoBg()->SetActive(false);
  HideDragArrow();
  HideSelectLighting();
}

void GamePanel::OnTick() {
  // Checked on each tick, so a resized window is picked up without an event of its own.
  PlaceScore();
  FollowTowers();
}

// Over the middle of the board, or beside it where there is room. A window hardly wider than high has room for half of
// the score: one side stands below the other, and the clock below both. The player's units are counted above his coins.
void GamePanel::PlaceScore() {
  constexpr float kBoard = 1090, kEdge = 16, kRow = 156, kLine = 60, kPageBeside = 3500;
  // Room is what remains on one side of the board, less the edge. If one side of the score were
  // 400 wide, a panel of 2400 would leave 639 and fold it, 3000 would leave 939 and keep it
  // unfolded beside the board, and 1800 would leave 339 and keep it over the board.
  const float width = ObjectTheirs()->RectSize().x, room = (Object().RectSize().x - kBoard) / 2 - kEdge;
  const bool folded = room > width && room < 2 * width;
  CanvasScore()->SetPage(room > width ? kPageBeside : engine::Panels::kReferenceSize.x);
  // The moves below are relative, so they must run once per change of layout; repeated on each
  // tick, they would carry the parts off. The exchange stores the new state and compares the old
  // one with it.
  if (std::exchange(isScoreFolded_, folded) == folded) return;
  // Each offset is written as the way back from folded to unfolded. Folding applies it with the
  // sign turned: the opponent's side goes 156 down, and unfolding lifts it by the same 156.
  const float down = folded ? -1 : 1;
  const auto move = [&](engine::SceneObject* part, engine::Vec2 way) {
    part->SetRectPosition(part->RectPosition() + way * down);
  };
  ObjectTop()->SetRectSize(folded ? engine::Vec2{width, 2 * kRow} : engine::Vec2{2 * width, kRow});
  move(ObjectTheirs(), {0, kRow});
  for (engine::SceneObject* part : {ObjectRightInfo(), ObjectImgPlayerBlessBg(), ObjectImgEnemyBlessBg()}) {
    move(part, {0, kLine});
  }
  ObjectLand()->SetLocalScale(folded ? 0.5f : 0.74f);
  move(ObjectLand(), {0, 116});
  // The height is 2 * 156 + 2 * 60 + 12 = 444, which clears both rows and the two lines.
  const engine::Vec2 clock{width / 2, 2 * kRow + 2 * kLine + 12};
  // The resting place moves with the clock; otherwise ResetClock would put it back where the other
  // layout had it.
  _beginPos = _beginPos + clock * down;
  move(ObjectTimeBG(), clock);
  move(ObjectSoliderBG(), {440, -276});
}

// --- Counters

void GamePanel::UpdateInfo(const PanelArgs& args) {
  LabelTxtCoinNum()->SetText(std::to_string(args.Get<int>(0)));
  LabelTxtTime()->SetText(args.Text(1));
}

void GamePanel::UpdateTopFile() {
  const auto& scene = BattleGameSceneManager::Instance();
  const int left = scene.HexCount(false), right = scene.HexCount(true);
  LabelTxtLeftNum()->SetText(std::to_string(left));
  LabelTxtRightNum()->SetText(std::to_string(right));
  SetWidth(*ObjectImgLeftProgress(), left, left + right);
  SetWidth(*ObjectImgRightProgress(), right, left + right);
}

void GamePanel::UpdateWoodNum(bool ofPlayer) {
  constexpr float kSeconds = 0.3f;
  const auto& scene = BattleGameSceneManager::Instance();
  engine::Label* label = ofPlayer ? LabelTxtLeftWoodNum() : LabelTxtRightWoodNum();
  const int to = ofPlayer ? scene.playerCanGetWoodNum : scene.enemyCanGetWoodNum;
  // Counts from the number now shown, so a change that comes during a count goes on from there
  // without a jump. Values between are rounded: 2.5 shows as 3.
  engine::Tween::Value(
      static_cast<float>(ToInt(label->GetText())), static_cast<float>(to), kSeconds,
      [label](float value) { label->SetText(std::to_string(std::lround(value))); }, label);
}

void GamePanel::UpdatePlayerRoleCount(int count) {
  LabelTxtLeftSoliderNum()->SetText(FormatRoleCount(count));
}
void GamePanel::UpdateEnemyRoleCount(int count) {
  LabelTxtRightSoliderNum()->SetText(FormatRoleCount(count));
}

// --- Time is up

void GamePanel::InvokeMethod(std::string_view methodName, const PanelArgs& args) {
  // Callers reach the animation by its name and do not wait for it; any other name does nothing.
  if (methodName == "DoAni") DoAni().Forget();
}

engine::Task<> GamePanel::DoAni() {
  constexpr float kMove = 0.8f;
  constexpr struct { float degrees, seconds; } kShakes[] = {{3, 0.1f}, {-3, 0.15f}, {3, 0.15f}, {-3, 0.15f}, {0, 0.1f}};
  engine::SceneObject* clock = ObjectTimeBG();
  LabelTxtTime()->SetText("00:00");
  // Stays a hit target until ResetClock turns it off again.
  ImageBG()->SetHitTarget(true);
  // With a screen 1920 high and a clock of 120, this is 960 - 120 = 840, used below as a y of
  // -840.
  const float down = engine::Panels::ScreenSize().y / 2 - clock->RectSize().y;
  // To the middle, from wherever it stands.
  engine::MoveRectTo(clock, {_beginPos.x - clock->Position().x, -down}, kMove);
  engine::ScaleTo(clock, 2, kMove);
  // Move and growth run side by side for 0.8 seconds, and this one wait covers both. The shakes
  // follow one after another for 0.65 seconds more, the last bringing the clock back upright.
  co_await engine::Seconds(kMove);
  for (const auto& shake : kShakes) {
    co_await engine::TurnLocalTo(clock, {0, 0, shake.degrees}, shake.seconds);
  }
  Hide();
}

void GamePanel::ResetClock() {
  engine::SceneObject* clock = ObjectTimeBG();
  // The tweens must go first, since one still running would write over the values set below.
  engine::Tween::KillTarget(clock);
  clock->SetRectPosition(_beginPos);
  clock->SetLocalScale(1);
  clock->SetLocalEuler({});
  ImageBG()->SetHitTarget(false);
}

// --- What the tiles hold, and giving up

// In the first battle it waits in the middle, unseen, until the tiles have been explained.
void GamePanel::PlaceGuideButton() {
  engine::SceneObject* button = ObjectBtnGuid();
  engine::Tween::KillTarget(button);
  button->SetActive(!IsInFirstBattle());
  button->SetRectPosition(guideBornPos);
  // Comes after the resting place has been set and overrides it. GuideDoAni tells by this
  // difference that the button still has to fly home.
  if (IsInFirstBattle()) button->SetPosition(Object().Position());
}

void GamePanel::GuideDoAni() {
  constexpr float kFlight = 0.3f;
  engine::SceneObject* button = ObjectBtnGuid();
  // A button already at home has nothing to do, so the event is harmless outside the first battle.
  if (button->RectPosition() == guideBornPos) return;
  button->SetActive(true);
  engine::MoveRectTo(button, guideBornPos, kFlight).SetEase(Ease::OutCirc);
}

void GamePanel::OnButtonExtendBtnGuidClicked() {
  // The buttons are there for a moment after the battle, too.
  if (!GameModule::PlayerProgress::KnowsBattles() || !CoreGameManager::Gaming) return;
  GamePanelComponents::OnButtonExtendBtnGuidClicked();
  CoreGameManager::ShowHexDescribesPanel().Forget();
}

void GamePanel::OnButtonExtendBtnSurrenderClicked() {
  GamePanelComponents::OnButtonExtendBtnSurrenderClicked();
  // Giving up is not carried out here; the click just brings up the question.
  BattleGameManager::Instance().ShowSurrenderConfirmPanel();
}

// --- Artifacts

void GamePanel::PlayHorn(bool isEnemy) {
  engine::Skeletal* horn = isEnemy ? SkeletalEnemyHorn() : SkeletalPlayerHorn();
  horn->Object().SetActive(true);
  // The animation plays once and the horn then hides itself. Hide switches both horns off as well,
  // for a panel closed before the end.
  horn->Play(0, "animation", false, [horn] { horn->Object().SetActive(false); });
  GameModule::AudioManager::Instance().PlaySFX("AudiosBundle/SFX/laba.mp3");
}

void GamePanel::ShowDragArrow(engine::Vec3 circleWorldPos, engine::Vec2 startScreenPos) {
  // Both ends are brought into this panel's coordinates before they are subtracted, as one comes
  // from the screen and the other from the world.
  const engine::Vec2 from = ToolModule::UITool::ScreenToUgui(startScreenPos, Object());
  const engine::Vec2 way = ToolModule::UITool::WorldToUgui(circleWorldPos, Object()) - from;
  engine::SceneObject* arrow = ObjectArrowindicator();
  arrow->SetRectPosition(from);
  arrow->SetRectSize({way.Length(), arrow->RectSize().y});
  constexpr float kDegrees = 57.29578f;
  // The arrow is stretched along its own x axis and then turned. A way of (300, 400) gives a
  // length of 500 and an angle of about 53 degrees; atan2 keeps the direction right in all four
  // quadrants and for a way straight up.
  arrow->SetLocalEuler({0, 0, std::atan2(way.y, way.x) * kDegrees});
  arrow->SetActive(true);
}

void GamePanel::ShowSelectLighting(bool isValid) {
  ObjectSelectLighting()->SetActive(true);
  ImageSelectLighting()->SetColour(isValid ? SelectLightingValidColor : SelectLightingInvalidColor);
}

}  // namespace UIModule
