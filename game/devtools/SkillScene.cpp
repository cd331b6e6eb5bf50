/*
 * Sets up a running battle in which one unit of the player's side can be watched using its skill.
 * Begin starts the battle, draws the camera close, finds the card that trains the unit, writes the
 * talent into the player's data and then spawns the company, with the watched unit last. The
 * talent is in place before anybody is spawned. Waiting is done by stepping the main loop, so
 * Begin returns when the scene stands.
 */
#include "game/devtools/SkillScene.h"

#include "engine/scene/MainLoop.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/units/DeadPool.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalCardTalent2Info.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/devtools/SampleScenes.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

namespace GameModule {

using DataModule::DataManager;

// Goes from card to building to the unit the building trains. The first match in table order wins,
// and cards whose building is not found are passed over.
std::string SkillScene::CardOf(std::string_view unitId) {
  const auto& info = *DataManager::GlobalInfo;
  for (const auto& card : info.heroCardInfos) {
    const auto* building = info.architectureInfos.Find(card.architecturdID);
    if (building && building->roleID == unitId) return card.id;
  }
  return {};
}

// Clears what the card knew before looking at the row, so a second call does not pile up talents,
// and a card without a row ends with none.
void SkillScene::LearnSkill(const std::string& cardId) {
  const auto* row = DataManager::GlobalInfo->globalCardTalent2BaseInfoDic.Find(cardId);
  auto& learnt = DataManager::newUserData->playerCardData->UserHeroCardTalent2Data[cardId];
  learnt.clear();
  if (!row) return;
  learnt.push_back(std::make_shared<DataModule::Talent2Data>());
  learnt.back()->id = learnt.back()->baseId = row->cardGoldTalent;
  learnt.back()->level = 1;
}

namespace {

// Centres the view on a point by measuring in pixels: a point 300 pixels beside the middle, where
// one unit up is 100 pixels, needs a move of 3 units. The size must be set before measuring, since
// the pixels depend on it. The depth is dropped by the zero in the last factor.
void LookClosely(engine::Vec3 at) {
  constexpr float kSize = 6.5f;
  auto* camera = CameraManager::Instance().MainCamera();
  if (!camera) return;
  engine::SceneObject& eye = camera->Object();
  if (auto* mover = eye.Get<CameraMoveBehaviour>()) mover->SetCameraCanMove(false);
  camera->orthographicSize = kSize;
  const engine::Vec3 middle = camera->WorldToScreenPoint(eye.Position() + eye.Forward());
  const engine::Vec3 seen = camera->WorldToScreenPoint(at), above = camera->WorldToScreenPoint(at + eye.Up());
  eye.Translate((seen - middle) / (above.y - seen.y) * engine::Vec3{1, 1, 0});
}

}  // namespace

engine::Result<> SkillScene::Begin(std::string_view unitId) {
  if (auto started = SampleScenes::StartBattle(); !started) return started;
  // Until the camera has come to rest.
  for (int frame = 0; frame < 90; ++frame) engine::MainLoop::SteppedFrame(1 / 60.);
  LookClosely({0, 0, -0.5f});
  Wayfinch::TutorialManager::Instance().SetComplete(StrConstants::TutorialIds::YinDaoStep8);
  const std::string card = CardOf(unitId);
  if (card.empty()) return engine::Failure{"No card trains the unit " + std::string(unitId) + "."};
  LearnSkill(card);
  // Waits at most 60 frames, a second of the game, for the unit to come. Callers check the pointer
  // before they use it.
  const auto spawn = [](std::string_view of, bool isEnemy, engine::Vec3 place, int level) {
    SpawnOrder order = SpawnOrder::OfCard(of, isEnemy);
    order.place = place;
    order.cardLevel = level;
    auto coming = UnitSpawner::SpawnLater(order);
    for (int frame = 0; frame < 60 && !coming.Done(); ++frame) engine::MainLoop::SteppedFrame(1 / 60.);
    return coming.Take().Get();
  };
  // Somebody for the necromancer.
  if (RoleBehaviour* fallen = spawn("1005", false, {0, 0, -6}, 1)) fallen->ImmediateDead();
  // Foes stand at x = -1.8, -0.9, 0, 0.9 and 1.8; the hurt friends come with i = -1 and 1 alone,
  // at x = -2 and 2.
  for (int i = -2; i <= 2; ++i) {
    // They hold out, and hardly strike.
    if (RoleBehaviour* foe = spawn("1005", true, {static_cast<float>(i) * 0.9f, 0, 1.2f}, 30)) {
      foe->PropertyTemp->attack = foe->bornAttack = 5;
    }
    if (i != 1 && i != -1) continue;
    if (RoleBehaviour* hurt = spawn("1005", false, {static_cast<float>(i) * 2, 0, -2.2f}, 30)) {
      hurt->Wound({.damage = hurt->Hp() / 2});
    }
  }
  // Spawned by the id of the card, not of the unit, and after the others, so that the wounded are
  // already there.
  return spawn(card, false, {0, 0, -1.6f}, 10) ? engine::Result<>() : engine::Failure{"The unit does not come."};
}

}  // namespace GameModule
