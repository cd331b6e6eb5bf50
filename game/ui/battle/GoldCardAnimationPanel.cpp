#include "game/ui/battle/GoldCardAnimationPanel.h"

#include "engine/tween/SceneTweens.h"
#include "game/battle/flow/GoldCardAnimationPanelManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, GoldCardAnimationPanel);

namespace UIModule {

using engine::Ease;

void GoldCardAnimationPanel::OnCreated() {
  EventManager::Instance().StartListening(Events::GameEnd, this, &GoldCardAnimationPanel::GameEnd);
}

engine::Task<> GoldCardAnimationPanel::Show(PanelArgs args) {
  showing_ = {};
  const auto found = args.Get<GameModule::GoldCardAniConfig>(0);
  const auto* card = DataModule::DataManager::GlobalInfo->heroCardInfos.Find(found.id);
  co_await GoldCardAnimationPanelComponents::Show(args);
  if (!card) {
    Hide();
    co_return;
  }
  (found.isEnemy ? LabelEnemyName() : LabelPlayerName())->SetTerm(card->name);
  (found.isEnemy ? LabelEnemyOddsNumber() : LabelPlayerOddsNumber())->SetText(std::to_string(found.odds) + "%");
  ShowPicture(found.isEnemy ? ImageEnemyIcon() : ImagePlayerIcon(), card->iconPath).Forget();
  ObjectEnemy()->SetActive(found.isEnemy);
  ObjectPlayer()->SetActive(!found.isEnemy);
  Play(found.isEnemy).Forget();
}

// In from one side, a moment in the middle, and out to the other.
engine::Task<> GoldCardAnimationPanel::Play(bool isEnemy) {
  constexpr float kAside = 1400, kIn = 0.35f;
  constexpr double kStays = 1.45;
  engine::SceneObject* group = isEnemy ? ObjectEnemy() : ObjectPlayer();
  const float from = isEnemy ? kAside : -kAside;
  engine::Tween::KillTarget(group);
  group->SetRectPosition({from, 0});
  engine::MoveRectXTo(group, 0, kIn).SetEase(Ease::OutBack);
  (isEnemy ? SkeletalEnemyShine() : SkeletalPlayerShine())->Play(0, "action", false);
  co_await engine::Seconds(kStays, showing_.Token());
  engine::MoveRectXTo(group, -from, kIn).SetEase(Ease::InBack);
  co_await engine::Seconds(kIn, showing_.Token());
  Hide();
}

void GoldCardAnimationPanel::Hide() {
  showing_.Cancel();
  GoldCardAnimationPanelComponents::Hide();
  EventManager::Instance().TriggerEvent(Events::GoldCardPanelBoolChange, false);
}

}  // namespace UIModule
