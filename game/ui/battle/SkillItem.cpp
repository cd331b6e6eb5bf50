/*
 * Runs the artifact button in one of three ways, chosen by two flags: charged by opened tiles and
 * fired by a drag, charged by time and fired by a tap, or a mere display of the opponent's
 * progress. Charges come in through Gain, and both ways of firing end in Fire, which gives the
 * order to the battle and then settles the counts and the lock. Refresh draws the state from those
 * counts, so it follows each change of them. A drag runs from OnPointerDown through OnDrag and
 * OnTick to OnPointerUp, and ResetDrag clears up whatever it left on the board and the camera.
 */
#include "game/ui/battle/SkillItem.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/tween/SceneTweens.h"
#include "engine/ui/Panels.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/TutorialEventManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/UIFlyingEffect.h"
#include "game/presentation/UITool.h"
#include "game/ui/battle/GamePanel.h"
#include "game/ui/battle/ImgEmojProp.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SkillItem);

namespace UIModule {

using engine::PointerEvent;
using engine::Vec2;
using engine::Vec3;
using GameModule::BattleGameManager;
using GameModule::BattleGameSceneManager;
using GameModule::CheatManager;
using GameModule::CoreGameManager;
using GameModule::PropManager;

namespace {

constexpr float DragThreshold = 15, EdgeScrollTriggerPercent = 0.1f, kEdgeSpeed = 10;
// Follows the length of the threshold table, so a longer table gives more charges without a change
// here.
constexpr int kMostCharges = static_cast<int>(std::size(PropManager::flipChargeThresholds));

bool AreUnlocked() {
  return GameModule::ArenaProgressManager::Instance().ArtifactsIsUnLock();
}

GameModule::CameraMoveBehaviour* CameraMover() {
  auto* camera = GameModule::CameraManager::Instance().MainCamera();
  return camera ? camera->Object().Get<GameModule::CameraMoveBehaviour>() : nullptr;
}

// Where the finger points on the board.
std::optional<Vec3> GroundAt(Vec2 pixel) {
  const auto* camera = GameModule::CameraManager::Instance().MainCamera();
  if (!camera) return std::nullopt;
  const engine::Ray ray = camera->View().ScreenRay(pixel);
  // A level ray would divide by zero below, and with the camera above the board a rising one would
  // meet the ground only behind it.
  if (ray.direction.y >= 0) return std::nullopt;
  // Goes along the ray to height 0: from a height of 10 with a direction of -0.5 in y that is 20
  // times the direction.
  return ray.origin + ray.direction * (-ray.origin.y / ray.direction.y);
}

}  // namespace

void SkillItem::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::HasHexOpen, this, &SkillItem::OnHexOpen);
  events.StartListening(Events::GameEnd, this, &SkillItem::ResetDrag);
  events.StartListening(Events::OnGameOver, this, &SkillItem::ResetDrag);
}

void SkillItem::Init(const DataModule::GlobalPropInfo& info) {
  constexpr float kUsualRange = 3;
  propID = info.id;
  useFlipCharge = SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest();
  // 0 in the table means the usual range of 3. A negative range is kept, as Aim tells the whole
  // board by it.
  releaseRange_ = info.releaseRange == 0 ? kUsualRange : info.releaseRange;
  canusedCount = usedCount = chargeCount = flipCount = 0;
  isLock = false;
  aim_ = {};
  // The same sum is the divisor in ChargeByTime, so the ring begins empty.
  unlockTime = static_cast<float>(BattleGameManager::PropBTestChargeTime[0] + 1);
  // A tween left from the last battle would write over the fill that is set next.
  engine::Tween::KillTarget(ImageImgCircleProgress());
  ImageImgCircleProgress()->SetFill(0);
  ObjectExplode()->SetActive(false);
  ShowPicture(ImageImgIcon(), info.iconPath).Forget();
  Refresh();
}

void SkillItem::InitEnemy(const DataModule::GlobalPropInfo& info) {
  // Set before Init, because the Refresh in there already reads it.
  isEnemyDisplay = true;
  ButtonExtendSkillItem()->SetInteractable(false);
  Init(info);
  RefreshEnemyDisplay();
}

GamePanel* SkillItem::Host() const {
  return Object().GetAbove<GamePanel>();
}

void SkillItem::Refresh() {
  // isLock means that the artifact is spent. It shares the lock picture with artifacts that the
  // player hasn't unlocked yet.
  const bool closed = !AreUnlocked() || isLock, ready = canusedCount > 0 && !closed;
  ObjectImgLock()->SetActive(closed);
  ObjectFrontBlack()->SetActive(!ready);
  // Of one that is spent the ring stays full, and no longer shines.
  ImageImgCircleProgress()->SetColour(engine::Colour::Rgb(isLock ? 0x8d84a0 : 0xffc53d));
  // By the older rules there is only one; the old art doesn't tell that.
  const bool counts = useFlipCharge || isEnemyDisplay || IsNewArt();
  ObjectImgUseCountBg()->SetActive(AreUnlocked() && counts);
  LabelTxtUseCount()->SetText(std::to_string(canusedCount));
  // Started only when the shine is about to appear. Refresh runs on each tick for the opponent,
  // and the loop would otherwise begin anew each time.
  if (ready && useFlipCharge && !ObjectChargeSucceed()->ActiveSelf()) SkeletalChargeSucceed()->Play(0, "action", true);
  ObjectChargeSucceed()->SetActive(ready && useFlipCharge);
}

// --- Charging

void SkillItem::Gain() {
  // The two counts part later: a shot lowers canusedCount, while chargeCount only grows during a
  // battle and picks the next threshold.
  ++canusedCount;
  ++chargeCount;
}

float SkillItem::ShareOfCharge(int opened) const {
  // After the last charge there is no next threshold, and the index below would run past the
  // table.
  if (chargeCount >= kMostCharges) return 1;
  const auto& thresholds = PropManager::flipChargeThresholds;
  const int before = chargeCount > 0 ? thresholds[chargeCount - 1] : 0;
  // Thresholds are totals since the start of the battle. If they were 10 and 25, then with one
  // charge and 16 tiles opened the share is (16 - 10) / (25 - 10) = 0.4.
  return static_cast<float>(opened - before) / static_cast<float>(thresholds[chargeCount] - before);
}

void SkillItem::FillRing(float fill) {
  constexpr float kSeconds = 0.25f;
  engine::Image* ring = ImageImgCircleProgress();
  // Otherwise an earlier tween could still pull the ring to its old goal.
  engine::Tween::KillTarget(ring);
  engine::Tween::To(ring, engine::Image::kFill, {fill}, kSeconds);
}

void SkillItem::OnHexOpen(GameModule::HexBehaviour* hex) {
  if (isEnemyDisplay || !useFlipCharge || !CoreGameManager::Gaming || !AreUnlocked() || isLock) return;
  if (!hex || hex->isEnemyHex || CheatManager::propNoCd) return;
  const auto& thresholds = PropManager::flipChargeThresholds;
  // Tiles beyond the last threshold change nothing any more.
  if (++flipCount > thresholds[kMostCharges - 1]) return;
  // A loop and not a single test, so that two equal thresholds would both be counted.
  while (chargeCount < kMostCharges && flipCount >= thresholds[chargeCount]) {
    Gain();
    EventManager::Instance().TriggerEvent(Events::ArtifactFullCharge);
  }
  Refresh();
  // Right after a charge the share is 0 and the ring starts over, except after the last one, when
  // it stays full.
  FillRing(ShareOfCharge(flipCount));
  if (chargeCount == kMostCharges) return;
  constexpr float kFlight = 0.5f;
  GamePanel* host = Host();
  if (!host || !host->IsShowing()) return;
  AssetsModule::EffectManager::Instance().ShowEffectFlyToUI("EffectsBundle/Effects/SkillChargeEffect", hex->Center(),
                                                            &host->Object(), &Object(), kFlight, {},
                                                            [self = engine::Ref<SkillItem>(this)] {
                                                              // The item may be gone before the flight ends, so
                                                              // the callback holds a reference that can be asked.
                                                              if (!self) return;
                                                              self->ObjectExplode()->SetActive(true);
                                                              self->SkeletalExplode()->Play(0, "animation", false);
                                                            });
}

void SkillItem::ChargeByTime() {
  const auto& battle = BattleGameManager::Instance();
  // One charge ends this for the whole battle, as chargeCount never falls. The time also stands
  // still while the countdown doesn't run or the game is paused.
  if (!AreUnlocked() || isLock || chargeCount > 0 || !battle.isCountDowning || BattleGameManager::IsGamePaused) return;
  unlockTime -= engine::Clock::DeltaTime();
  if (unlockTime <= 0) {
    Gain();
    Refresh();
  }
  // If the table's first time were 30, the whole would be 31, and with 15.5 left the ring is at
  // 0.5.
  ImageImgCircleProgress()->SetFill(1 - unlockTime / static_cast<float>(BattleGameManager::PropBTestChargeTime[0] + 1));
}

void SkillItem::CheatAddPropUseCount(int addCount) {
  if (addCount < 1) return;
  // chargeCount is left alone, so the normal charging goes on as if nothing had been given.
  canusedCount += addCount;
  isLock = false;
  Refresh();
}

// --- The opponent's

void SkillItem::RefreshEnemyDisplay() {
  const auto& opponent = GameModule::AIBehaviourManager::Instance();
  float ring = 0;
  // Worked out anew on each tick from what the opponent reports, so nothing here has to listen to
  // its moves.
  canusedCount = chargeCount = 0;
  if (AreUnlocked() && useFlipCharge) {
    const int opened = opponent.openHexCount;
    while (chargeCount < kMostCharges && opened >= PropManager::flipChargeThresholds[chargeCount]) ++chargeCount;
    // Two thresholds reached and one use made leave 1. It never shows less than 0.
    canusedCount = std::max(chargeCount - opponent.PropUsedCount(), 0);
    ring = ShareOfCharge(opened);
  } else if (AreUnlocked()) {
    const float ready = opponent.PropReadyTime(), time = opponent.PropElapsedTime();
    // A negative ready time counts as not usable, though the ring below is full for it.
    canusedCount = ready >= 0 && ready <= time ? 1 : 0;
    // Ready at 30 with 12 seconds gone gives 0.4. The comparison comes first, so a ready time of 0
    // isn't divided by once time has begun.
    ring = ready <= time ? 1 : time / ready;
  }
  ImageImgCircleProgress()->SetFill(ring);
  Refresh();
}

// --- Firing

bool SkillItem::IsRefused() {
  // Outside a battle it refuses without a word. The other refusals show a tip.
  if (!CoreGameManager::Gaming) return true;
  if (!AreUnlocked()) {
    const int arena = SDKModule::ABTestManager::Instance().ArtifactsUnlockV1IsBTest() ? 5 : 3;
    TipManager::ShowTip(GetLocalization("TipPanel_UnlockByArena", arena));
    return true;
  }
  if (!isLock && canusedCount > 0) return false;
  // A spent artifact gets another hint than one that isn't charged yet.
  TipManager::ShowTip(GetLocalization(isLock ? "UsingArtifact_Hint2" : "UsingArtifact_Hint1"));
  return true;
}

void SkillItem::OnButtonExtendSkillItemClicked() {
  // IsRefused is asked before the rules are, so that under the newer ones a tap still tells why
  // the artifact can't be used, though it never fires.
  if (!isEnemyDisplay && !IsRefused() && !useFlipCharge) Fire({});
}

void SkillItem::Fire(Vec3 place) {
  SkillItemComponents::OnButtonExtendSkillItemClicked();
  GameModule::BattleOrders::Give({.what = "UseProp " + propID, .place = place});
  --canusedCount;
  ++usedCount;
  // usedCount already includes this shot: with three charges the third one locks, and by the older
  // rules the first. The cheat keeps it open.
  isLock = (!useFlipCharge || usedCount >= kMostCharges) && !CheatManager::propNoCd;
  if (isLock) FillRing(1);
  Refresh();
  FlyFromTower();
}

// The artifact comes from the main tower.
void SkillItem::FlyFromTower() {
  constexpr float kFlight = 0.6f;
  GamePanel* host = Host();
  const auto* tower = GameModule::BattleSearch::GetMainTowerNearArchitecture(true);
  // The order has been given by now, so without a panel or a tower only the flight is left out.
  if (!host || !host->IsShowing() || !tower) return;
  engine::SceneObject* flying = engine::Layouts::Make("ImgEmojProp", &host->Object());
  if (!flying) return;
  flying->Get<ImgEmojProp>()->ShowArtifact(propID);
  flying->SetLocalScale(1);
  // The flying picture belongs to nobody else here, so the end of the flight destroys it.
  flying->GetOrAdd<ToolModule::UIFlyingEffect>()->Init(ToolModule::UITool::WorldToUgui(tower->Place(), host->Object()),
                                                       Object(), host->Object(), kFlight,
                                                       [flying] { engine::Destroy(flying); });
}

// --- Aiming

bool SkillItem::MayAim() const {
  // Much the same conditions as in IsRefused, but silent, because it is asked for each movement of
  // the finger.
  return !isEnemyDisplay && useFlipCharge && CoreGameManager::Gaming && AreUnlocked() && !isLock && canusedCount > 0;
}

bool SkillItem::IsOver(Vec2 pixel) const {
  const auto point = engine::Panels::PixelToLocal(Object(), pixel);
  const Vec2 size = Object().RectSize();
  // Measured from the middle: with a width of 120, x from -60 to 60 is over the button. A pixel
  // that can't be converted counts as outside.
  return point && std::abs(point->x) <= size.x / 2 && std::abs(point->y) <= size.y / 2;
}

void SkillItem::OnPointerDown(const PointerEvent& pointer) {
  if (!useFlipCharge || isEnemyDisplay) return;
  // Locked at the press, before it is known whether a drag follows, so that the board doesn't move
  // with the finger. ResetDrag frees it again.
  if (auto* mover = CameraMover()) mover->SetExternalDragLock(true);
  pressPixel_ = pointer.pixel;
  isDragging = false;
}

void SkillItem::OnDrag(const PointerEvent& pointer) {
  if (!MayAim()) return;
  // Pressed at (100, 100), the drag begins at (109, 112), which is exactly 15 away. Once begun it
  // goes on even if the finger comes back.
  if (!isDragging && Distance(pointer.pixel, pressPixel_) < DragThreshold) return;
  isDragging = true;
  // Kept for OnTick, since a finger that rests at the edge must go on moving the board.
  lastPixel_ = pointer.pixel;
  Aim(pointer.pixel);
}

void SkillItem::Aim(Vec2 pixel) {
  const auto ground = GroundAt(pixel);
  // With no ground below the finger the last aim stays.
  if (!ground) return;
  aim_ = *ground;
  // Over the button the aim is shown as invalid, and letting go there fires nothing. That is how
  // the player calls a drag off.
  const bool valid = !IsOver(pixel);
  GamePanel* host = Host();
  if (releaseRange_ >= 0) {
    BattleGameSceneManager::Instance().ShowSkillIndicator(aim_, releaseRange_, valid);
  } else if (host) {
    host->ShowSelectLighting(valid);
  }
  if (host) host->ShowDragArrow(aim_, pressPixel_);
}

void SkillItem::OnTick() {
  if (isEnemyDisplay) return RefreshEnemyDisplay();
  if (!useFlipCharge) return ChargeByTime();
  if (!isDragging || !MayAim()) return;
  // Near its edges the finger moves the board, which then moves below the finger.
  const Vec2 screen = engine::Panels::ScreenPixels();
  const auto edge = [](float at, float size) {
    // On a screen 1000 wide the zone is 100: up to 100 gives -1, from 900 on gives 1, and between
    // them 0.
    const float zone = EdgeScrollTriggerPercent * size;
    return at <= zone ? -1.f : at >= size - zone ? 1.f : 0.f;
  };
  if (auto* mover = CameraMover()) {
    mover->MoveByEdgeDirection({edge(lastPixel_.x, screen.x), edge(lastPixel_.y, screen.y)}, kEdgeSpeed);
  }
  // The finger may rest while the board moves, so the same pixel now points at another place.
  Aim(lastPixel_);
}

void SkillItem::OnPointerUp(const PointerEvent& pointer) {
  // Has to be read before ResetDrag, which clears isDragging. aim_ outlasts the reset and is what
  // Fire gets.
  const bool fires = isDragging && !IsOver(pointer.pixel);
  ResetDrag();
  if (!fires || IsRefused()) return;
  Fire(aim_);
  auto& tutorials = Wayfinch::TutorialEventManager::Instance();
  // Swapped to false at once, so the event comes only for the first shot of the tutorial.
  if (std::exchange(tutorials.IsArtifactDragTutorialActive, false)) {
    EventManager::Instance().TriggerEvent("TutorialArtifactDragEnd");
  }
}

void SkillItem::ResetDrag() {
  // The opponent's display hears the same events, and it must not take away the lock and
  // indicators of the player's drag.
  if (isEnemyDisplay) return;
  isDragging = false;
  if (auto* mover = CameraMover()) mover->SetExternalDragLock(false);
  BattleGameSceneManager::Instance().HideSkillIndicator();
  if (GamePanel* host = Host()) {
    host->HideDragArrow();
    host->HideSelectLighting();
  }
}

void SkillItem::OnDisabled() {
  // An item that is switched off during a drag may get no release, and the camera would stay
  // locked.
  ResetDrag();
}

}  // namespace UIModule
