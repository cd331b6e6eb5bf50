/*
 * Plays the opening of the season's board: the monuments move into place, the camera travels and
 * the tiles turn up. InitDecorationObjects must succeed first, as it records where each part
 * belongs and moves the parts away from there. PlayIntroAnimation then hides tiles and buildings,
 * and useNewCameraLogic chooses between PlayWhole and PlayShort, which share the second phase and
 * the final pull-in. Many tweens run unattended beside timed waits, so a changed duration usually
 * means adjusting the waits around it.
 */
#include "game/battle/board/SeasonIntroAnimation.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexSides.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PositionKey.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/SceneTemplates.h"
#include "game/presentation/WorldPicture.h"

namespace GameModule {

using engine::Ease;
using engine::Log;
using engine::SceneObject;
using engine::Seconds;
using engine::Vec3;

struct SeasonIntroAnimation::View {
  Vec3 position, euler;
  // In degrees, or half the height that is seen.
  float size = 60;
  bool orthographic = false;
};

namespace {

// The negative near plane lets the orthographic camera also draw what lies up to 40 behind it.
constexpr float kFade = 0.3f, kNearest = 0.01f, kBehind = -40;
constexpr float kTrophyView = 62.274f, kFullTurn = 360;

void Say(const char* text) {
  Log::Info(std::string("[SeasonIntroAnimation] ") + text);
}
void Warn(const char* text) {
  Log::Warning(std::string("[SeasonIntroAnimation] ") + text);
}

// Before everything else on the screen; gone with whoever holds it, so that no black screen stays.
class FadeLayer {
 public:
  FadeLayer() : canvas_(Element("FadeCanvas", nullptr)) {
    canvas_->Add<engine::Canvas>()->SetOrder(9999);
    image_ = Element("FadeImage", canvas_.Get())->Add<engine::Image>();
    // Starts fully transparent, so that creating the layer does not darken the screen before the
    // fade.
    image_->SetColour({0, 0, 0, 0});
  }
  // Destroying the canvas takes the image below it along. The canvas may already be gone, hence
  // the test.
  ~FadeLayer() {
    if (canvas_) engine::Destroy(canvas_.Get());
  }
  // A copy would destroy the same canvas a second time.
  FadeLayer(const FadeLayer&) = delete;
  engine::Tween To(float alpha) { return engine::Tween::To(image_.Get(), engine::Graphic::kAlpha, {alpha}, kFade); }

 private:
  static SceneObject* Element(const char* name, SceneObject* parent) {
    SceneObject* element = SceneObject::Create(name, parent);
    // Anchors from 0 to 1 with no extra size stretch the element over its whole parent.
    element->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {0, 0}});
    return element;
  }
  engine::Ref<SceneObject> canvas_;
  engine::Ref<engine::Image> image_;
};

// Without a user or a current season the answer is false, and the parts are prepared as for a
// first showing.
bool HasPlayed() {
  const auto& user = DataModule::DataManager::newUserData;
  const auto season = user ? user->playerCoreData->seasonData.GetCurrentSeasonData() : nullptr;
  return season && season->hadPlayedIntroAnimation;
}

// The object names matter: InitDecorationObjects finds the parts by them.
const AssetsModule::SceneTemplates::Trait trait("monuments", [](SceneObject& root, const engine::Asset&) {
  const auto add = [&](const char* name, Vec3 place) {
    SceneObject* thing = SceneObject::Create(name, &root);
    thing->SetLocalPosition(place);
    return thing;
  };
  const auto show = [](SceneObject* thing, const char* picture, float scale, int order = WorldOrder::Standing) {
    thing->SetLocalScale(scale);
    thing->Add<WorldPicture>(picture, order);
  };
  show(add("Trophy", {0, 3, 38}), "season/trophy", 4);
  show(add("Statue_A_L", {-22, 0, -3}), "season/statue", 4);
  show(add("Statue_A_R", {22, 0, -3}), "season/statue", 4);
  show(add("TheSceneBelow", {0, -2, 12}), "season/land", 22, WorldOrder::Land);
  SceneObject* mountains = add("MountainRange", {0, 0, 62});
  // Seven peaks from x = -78 to 78. The odd ones stand 5 farther back and are larger, 15 against
  // 11; i % 2 is -1 for negative odd numbers, which counts as true as well.
  for (int i = -3; i <= 3; ++i) {
    SceneObject* peak = SceneObject::Create("Peak", mountains);
    peak->SetLocalPosition({static_cast<float>(i) * 26, 0, i % 2 ? 5.f : 0});
    show(peak, "season/peak", i % 2 ? 15 : 11, WorldOrder::Ground);
  }
});

}  // namespace

SceneCamera* SeasonIntroAnimation::Camera() const {
  return CameraManager::Instance().MainCamera();
}

// Only the trophy is required. A statue or piece of land that is missing is reported and later
// skipped.
bool SeasonIntroAnimation::InitDecorationObjects(SceneObject* decorationObj) {
  if (!decorationObj) {
    Warn("装饰物为空，无法初始化");
    return false;
  }
  // The current place becomes the target, so this has to run while the parts still stand where
  // they shall end.
  const auto take = [&](Part& part, const char* name, const char* missing) {
    part.object = decorationObj->FindDeep(name);
    if (part.object) {
      part.target = part.object->Position();
    } else if (missing) {
      Warn(missing);
    }
  };
  take(trophy_, "Trophy", nullptr);
  if (!trophy_.object) {
    Log::Error("[SeasonIntroAnimation] 未找到奖杯: Trophy");
    return false;
  }
  // The trophy ends half a unit above where it was placed.
  trophy_.target += {0, 0.5f, 0};
  take(statueLeft_, "Statue_A_L", "未找到石像，将跳过石像动画");
  take(statueRight_, "Statue_A_R", "未找到石像，将跳过石像动画");
  take(mountains_, "MountainRange", "未找到MountainRange，将跳过MountainRange动画");
  take(below_, "TheSceneBelow", "未找到TheSceneBelow，将跳过TheSceneBelow动画");

  // Once the intro has been played, the parts stay in their places.
  if (!HasPlayed()) {
    const auto lower = [](const Part& part, float by) {
      if (part.object) part.object->SetPosition(part.target - Vec3{0, by, 0});
    };
    // A negative amount lifts. With its target at y = 3.5, the trophy waits at 18.5 to fall in the
    // new version, or at -1.5 to rise in the old one.
    lower(trophy_, useNewCameraLogic ? -15 : 5);
    // Hidden up in the air until DropTrophy shows it.
    trophy_.object->SetActive(!useNewCameraLogic);
    for (const Part* statue : {&statueLeft_, &statueRight_}) lower(*statue, useNewCameraLogic ? 16 : 8);
    if (useNewCameraLogic) {
      lower(mountains_, 18);
      lower(below_, 18);
    }
  }
  _isInitialized = true;
  Say("装饰物初始化完成，等待云散开后播放动画");
  return true;
}

engine::Task<> SeasonIntroAnimation::PlayIntroAnimation(SceneObject* decorationObj) {
  if (InitDecorationObjects(decorationObj)) co_await PlayIntroAnimation();
}

engine::Task<> SeasonIntroAnimation::PlayIntroAnimation() {
  // Set, Move and PullIn use Camera() without a test of their own, so a missing camera has to stop
  // everything here.
  if (!_isInitialized || !Camera()) {
    Warn("未初始化，跳过开场动画");
    co_return;
  }
  // The player's dragging would work against the camera tweens.
  if (auto* mover = Camera()->Object().Get<CameraMoveBehaviour>()) mover->SetCameraCanMove(false);
  // Must come before the camera plays: the tiles' places are noted and the tiles hidden, and both
  // versions need the lists.
  TakeTiles();
  ShowBuildings(false);
  if (useNewCameraLogic) {
    co_await PlayWhole();
  } else {
    co_await PlayShort();
  }
  Say("开场动画播放完成");
}

engine::Task<> SeasonIntroAnimation::PlayWhole() {
  // These labels come back in PlayMainTowerFlipAnimation.
  for (const Tile& tower : towers_) HideLabelsNear(*tower.hex);
  Set({{-99.87627f, 139.8189f, -85.48541f}, {48.336f, 48.919f, 0}});

  Say("新阶段1：相机变换 + 石像和MountainRange升起");
  Move({{-5.191567f, 147.0544f, -122.0157f}, {53.836f, -0.928f, 0}}, 2);
  // The rise takes 3.2 seconds against a wait of 2, so the statues are still moving when the
  // close-up appears.
  for (const Part* statue : {&statueLeft_, &statueRight_}) Raise(*statue, 3.2f);
  for (const Part* land : {&mountains_, &below_}) Raise(*land, 2);
  co_await Seconds(2);

  Say("新阶段2：黑屏切换到石像特写位置，注视石像");
  co_await Cut({{11.01714f, 10.10458f, -2.945031f}, {2.27f, -90.137f, 0}});
  co_await Seconds(0.5);

  Say("新阶段3：黑屏切换到原来的奖杯位置，开始奖杯落下");
  // The trophy starts to fall while the screen is black. The fade of 0.3 and the wait of 1.2 add
  // up to the 1.5 seconds of its fall.
  co_await Cut({{0, 29.18f, 11.65f}, {35.6f, 0, 0}, kTrophyView}, true);
  co_await Seconds(1.2);
  co_await PlayPhase2_CameraBackAndStatueRise();

  Say("新动画阶段3：黑屏直接切换到Phase3参数，然后直接执行镜头拉近");
  co_await Cut({{0, CameraManager::Instance().GetCameraYPosition(), -8.3f}, {65, 0, 0}, 31, true});
  // The towers turn up before the pull-in, so that it begins with the whole board in view.
  co_await PlayMainTowerFlipAnimation();
  Say("开始执行镜头拉近动画");
  co_await PullIn(false, 0.8f);
  Say("新动画完成，恢复相机 Near 裁剪面为 0.01");
}

engine::Task<> SeasonIntroAnimation::PlayShort() {
  Set({{0, 29.18f, 11.65f}, {35.6f, 0, 0}, kTrophyView});
  Say("阶段1：奖杯升起");
  if (trophy_.object) {
    engine::MoveTo(trophy_.object.Get(), trophy_.target, 2).SetEase(Ease::OutElastic, 0.6f, 0.4f);
  }
  // The delay of 2.6 outlasts the 2 seconds below, so the statues start 0.6 seconds into the
  // second phase, along with the first tiles.
  for (const Part* statue : {&statueLeft_, &statueRight_}) Raise(*statue, 2.5f, 2.6f, true);
  co_await Seconds(2);
  co_await PlayPhase2_CameraBackAndStatueRise();

  Say("阶段3：过渡到俯视正交相机");
  const View whole{{0, CameraManager::Instance().GetCameraYPosition(), -8.3f}, {65, 0, 0}, 31, true};
  // Cuts to a pose slightly above and behind, with a wider view, and glides from there to the
  // whole board.
  co_await Cut({whole.position + Vec3{0, 5, -5}, {55, 0, 0}, 50, true});
  Move(whole, 1.4f);
  co_await Seconds(1.4f);
  Say("开始执行正常推进动画");
  co_await PullIn(true, 1.2f);
  Say("动画完成，恢复相机 Near 裁剪面为 0.01");
}

// The waits of 0.6 and 1.4 add up to the 2 seconds of the camera's move.
engine::Task<> SeasonIntroAnimation::PlayPhase2_CameraBackAndStatueRise() {
  Say("阶段2：相机后退 + 石像升起");
  Move({{0, 17.77f, -40}, {5, 0, 0}, 94.2f}, 2);
  co_await Seconds(0.6);
  // Not awaited, so the number of rows does not change how long this phase lasts.
  PlayHexFlipAnimation().Forget();
  co_await Seconds(1.4);
}

engine::Task<> SeasonIntroAnimation::PullIn(bool waits, float seconds) {
  if (auto* mover = Camera()->Object().Get<CameraMoveBehaviour>()) {
    // The pull-in runs on its own; the given time decides when the intro goes on. Without a mover
    // there is neither a move nor a wait.
    mover->DoPullInAni(waits).Forget();
    co_await Seconds(seconds);
  }
  // Set moved the near plane behind the camera for the orthographic view; it returns only after
  // the wait.
  Camera()->nearClip = kNearest;
}

// --- The camera

void SeasonIntroAnimation::Set(const View& view) {
  // Takes the pose at once, and the size goes to the field that belongs to the projection.
  SceneCamera& camera = *Camera();
  camera.Object().SetPosition(view.position);
  camera.Object().SetEuler(view.euler);
  camera.orthographic = view.orthographic;
  camera.nearClip = view.orthographic ? kBehind : kNearest;
  (view.orthographic ? camera.orthographicSize : camera.fieldOfView) = view.size;
}

// Changes neither projection nor near plane, so the camera must already have the projection of the
// target view, through Set or Cut.
void SeasonIntroAnimation::Move(const View& view, float seconds) {
  SceneCamera* camera = Camera();
  engine::MoveTo(&camera->Object(), view.position, seconds).SetEase(Ease::InOutSine);
  engine::TurnTo(&camera->Object(), view.euler, seconds).SetEase(Ease::InOutSine);
  const auto size = view.orthographic ? SizeTo : FieldOfViewTo;
  size(camera, view.size, seconds).SetEase(Ease::InOutSine);
}

// The view changes only when the screen is fully black. The layer is a local of the coroutine, so
// it goes even if the coroutine is given up halfway.
engine::Task<> SeasonIntroAnimation::Cut(View view, bool trophyFalls) {
  FadeLayer layer;
  co_await layer.To(1);
  Set(view);
  if (trophyFalls) DropTrophy();
  co_await layer.To(0);
}

// --- The set

void SeasonIntroAnimation::Raise(const Part& part, float seconds, float delay, bool withStones) {
  // Parts that were not found are passed over, so callers need not check.
  if (!part.object) return;
  engine::Tween rise = engine::MoveTo(part.object.Get(), part.target, seconds);
  rise.SetEase(Ease::OutQuad).SetDelay(delay);
  if (!withStones) return;
  // The place is captured by value, because the callback runs long after this call has returned.
  rise.OnComplete([place = part.target + Vec3{0, 2, 0}] {
    AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/GibletExplodeStone.prefab", place,
                                                       Vec3{2, 2, 2}, 1);
  });
}

void SeasonIntroAnimation::DropTrophy() {
  SceneObject* trophy = trophy_.object.Get();
  if (!trophy) return;
  trophy->SetActive(true);
  engine::MoveTo(trophy, trophy_.target, 1.5f).SetEase(Ease::OutQuad);
  // A full turn ends in the rotation it began with.
  engine::TurnAboutOwnAxes(trophy, {0, kFullTurn, 0}, 1.5f).SetEase(Ease::OutQuad);
}

void SeasonIntroAnimation::ShowBuildings(bool shown) {
  for (const char* root : {"PlayerArchitectureRoot", "EnemyArchitectureRoot", "SpecialHexRoot"}) {
    if (SceneObject* buildings = engine::Scene::Find(root)) buildings->SetActive(shown);
  }
  // The progress rings live in the object pool, not under the roots above, so they are switched
  // separately.
  if (SceneObject* rings = AssetsModule::ObjPoolManager::Instance().Object().Find("SpawnTimeProgressUIPool")) {
    rings->SetActive(shown);
  }
}

// Its neighbours' offers and marks lie beside their model.
void SeasonIntroAnimation::HideLabelsNear(const HexBehaviour& tower) {
  for (const WallType side : HexSides::Clockwise) {
    const HexBehaviour* neighbour = tower.Neighbour(side);
    if (!neighbour) continue;
    for (SceneObject* child : neighbour->Object().Children()) {
      // "Hex" is the tile's model and stays. Labels that are already off are not recorded, so they
      // are not switched on by mistake later.
      if (!child->Alive() || !child->ActiveSelf() || child->Name() == "Hex") continue;
      child->SetActive(false);
      hidden_.emplace_back(child);
    }
  }
}

// --- The tiles

void SeasonIntroAnimation::TakeTiles() {
  const auto& board = BattleGameSceneManager::Instance();
  tiles_.clear();
  towers_.clear();
  for (const auto& hex : board.allHexObjBehaviour) {
    if (!hex) continue;
    // The main towers are set apart only in the new version, where they turn up last; otherwise
    // they turn with their row.
    const bool tower = hex->key == board.playerMainTowerKey || hex->key == board.enemyMainTowerKey;
    (tower && useNewCameraLogic ? towers_ : tiles_)
        .push_back({hex.Get(), hex->Object().Position(), hex->Object().LocalRotation()});
    // Hidden only after its place and rotation have been noted for TurnUp.
    hex->Object().SetActive(false);
  }
  // The far rows turn up first.
  std::stable_sort(tiles_.begin(), tiles_.end(), [](const Tile& a, const Tile& b) { return a.place.z > b.place.z; });
}

// A tile ends as it lay on the board: closed, or opened and upside down.
void SeasonIntroAnimation::TurnUp(const Tile& tile, bool fromBelow) {
  // The tile may have gone since TakeTiles noted it.
  if (!tile.hex) return;
  SceneObject* object = &tile.hex->Object();
  object->SetActive(true);
  // Tweens still running on the tile would pull it away from the pose set below.
  engine::Tween::KillTarget(object);
  object->SetPosition(tile.place - Vec3{0, fromBelow ? 1.f : 0, 0});
  // Starts half a turn about z away from the noted rotation and turns back to it, so closed and
  // opened tiles both end as they lay.
  object->SetLocalRotation(tile.rotation * engine::Quat::Euler({0, 0, 180}));
  engine::Tween lift = engine::MoveTo(object, tile.place + Vec3{0, 1, 0}, 0.1f);
  engine::Sequence::Make(object)
      .Append(lift.SetEase(Ease::OutSine))
      .Join(engine::TurnTo(object, tile.rotation.ToEuler(), 0.2f))
      .Append(engine::MoveTo(object, tile.place, 0.1f));
}

engine::Task<> SeasonIntroAnimation::PlayHexFlipAnimation() {
  if (tiles_.empty()) {
    Warn("格子列表为空，跳过翻开动画");
    co_return;
  }
  for (std::size_t i = 0; i < tiles_.size(); ++i) {
    // The list runs from far to near, so a drop in z of more than 0.01 means a new row. Tiles at z
    // = 3, 3 and 1.5 give one pause, before the third; tiny differences within a row give none.
    if (i > 0 && tiles_[i - 1].place.z - tiles_[i].place.z > 0.01f) co_await Seconds(0.02);
    TurnUp(tiles_[i], false);
  }
  Say("格子翻开动画完成");
  // In the new version the towers are still hidden here, so the buildings wait for
  // PlayMainTowerFlipAnimation.
  if (useNewCameraLogic) co_return;
  ShowBuildings(true);
}

engine::Task<> SeasonIntroAnimation::PlayMainTowerFlipAnimation() {
  Say("开始执行主城格子翻开动画");
  for (const Tile& tower : towers_) TurnUp(tower, true);
  // Gives the towers time to turn before buildings and labels appear on and around them.
  co_await Seconds(0.3);
  ShowBuildings(true);
  for (const auto& label : hidden_) {
    // A label may have been destroyed while it was hidden.
    if (label) label->SetActive(true);
  }
  hidden_.clear();
  Say("主城格子翻开动画完成");
}

}  // namespace GameModule
