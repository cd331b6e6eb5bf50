/*
 * Announces a card that one side has found by letting its name, picture and odds fly across the
 * screen. Show looks the card up, fills the labels of that side, hides the other side and hands
 * over to Play. Play starts the flights, the coloured band and the lights together, waits until
 * they are through and calls Hide. The wait hangs on showing_, which Show renews and Hide cancels.
 * Hide is the one way out, also for an unknown card and at the end of the game, so the closing
 * event is sent in each case.
 */
#include "game/ui/battle/GoldCardAnimationPanel.h"

#include <array>

#include "engine/tween/SceneTweens.h"
#include "game/battle/flow/GoldCardAnimationPanelManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, GoldCardAnimationPanel);

namespace UIModule {

using engine::Ease;
using engine::Vec2;

namespace {

// Quickly to where it is read, slowly on, and quickly out. `read` is the part of the way where all is in view.
float SpeedCurve(float time, float read) {
  // The three pieces meet at 0.2 and 0.8, so there is no jump. With read 0.53 the slow stretch
  // runs from 0.49 to 0.57: time 0.1 gives 0.49 * 0.75 = 0.3675, time 0.9 gives 0.57 + 0.43 * 0.25
  // = 0.6775, and time 1 gives 1.
  constexpr float kSlow = 0.2f, kQuick = 0.8f, kCreep = 0.08f;
  const float from = read - kCreep / 2, to = read + kCreep / 2;
  if (time < kSlow) {
    const float left = 1 - time / kSlow;
    return from * (1 - left * left);
  }
  if (time < kQuick) return from + kCreep * (time - kSlow) / (kQuick - kSlow);
  const float gone = (time - kQuick) / (1 - kQuick);
  return to + (1 - to) * gone * gone;
}

}  // namespace

void GoldCardAnimationPanel::OnCreated() {
  EventManager::Instance().StartListening(Events::GameEnd, this, &GoldCardAnimationPanel::GameEnd);
}

engine::Task<> GoldCardAnimationPanel::Show(PanelArgs args) {
  // A fresh source for this showing, since Hide has cancelled the one before.
  showing_ = {};
  const auto found = args.Get<GameModule::GoldCardAniConfig>(0);
  const auto* card = DataModule::DataManager::GlobalInfo->heroCardInfos.Find(found.id);
  co_await GoldCardAnimationPanelComponents::Show(args);
  // Hidden only after the base has shown the panel, so that listeners still hear that it is over.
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

engine::Task<> GoldCardAnimationPanel::Play(bool isEnemy) {
  constexpr double kStays = 1.8;
  constexpr float kBandFades = 0.15f, kBandLeaves = 1.6f;
  if (isEnemy) {
    // Each row gives the start, the end, and the end in the new art. The icon has the same end in
    // both.
    Fly(ObjectEnemyName(), {850, -34}, {-813, 582}, {-491.3935f, 50.5219f});
    Fly(ObjectEnemyWord(), {-1395, 163}, {837, -429}, {652.3077f, -190.7397f});
    Fly(ObjectEnemyOddsWord(), {-577, -127}, {950, -527}, {586.5845f, -179.2783f});
    Fly(ObjectEnemyIcon(), {1513, -782}, {-851, 641}, {-851, 641});
  } else {
    Fly(ObjectPlayerName(), {-649, 26}, {768, 547}, {368.393f, -205.6525f});
    Fly(ObjectPlayerWord(), {1042, 70}, {-747, -410}, {-444.1763f, -358.0876f});
    Fly(ObjectPlayerOddsNumber(), {583, -122}, {-1089, -572}, {-605.0019f, -406.87f});
    Fly(ObjectPlayerIcon(), {-1513, -782}, {851, 641}, {851, 641});
  }
  auto* band = isEnemy ? CanvasGroupImgEnemyRed() : CanvasGroupImgPlayerBlue();
  // A delayed fade from an earlier showing may still be pending and would darken the new band.
  engine::Tween::KillTarget(band);
  band->SetAlpha(0);
  engine::Tween::To(band, engine::CanvasGroup::kAlpha, {1}, kBandFades);
  engine::Tween::To(band, engine::CanvasGroup::kAlpha, {0}, kBandFades).SetDelay(kBandLeaves);
  for (auto* light : isEnemy ? std::array{SkeletalEnemyGlow(), SkeletalEnemyShine()}
                             : std::array{SkeletalPlayerGlow(), SkeletalPlayerShine()}) {
    light->Play(0, "action", false);
  }
  // Long enough for the flights, which end at 1.7 seconds, and for the band, which is gone at 1.6
  // + 0.15 = 1.75.
  co_await engine::Seconds(kStays, showing_.Token());
  Hide();
}

// What is a text comes into view on the way and goes again; all that hangs in it goes with it.
void GoldCardAnimationPanel::Fly(engine::SceneObject* element, Vec2 from, Vec2 to, Vec2 toInNewArt) {
  constexpr float kFlight = 1.7f, kComes = 0.6f, kGoesAt = 1.1f, kGoes = 0.5f;
  engine::Tween::KillTarget(element);
  element->SetRectPosition(from);
  // The ends differ between the two arts, and so does the part of the way at which the slow
  // stretch lies.
  engine::MoveRectTo(element, IsNewArt() ? toInNewArt : to, kFlight)
      .SetEase([read = IsNewArt() ? 0.65f : 0.53f](float time) { return SpeedCurve(time, read); });
  const auto fade = [](engine::Label* text) {
    if (!text) return;
    engine::Tween::KillTarget(text);
    // Text comes in until 0.6, stands until 1.1 and is gone at 1.6 seconds, just before the flight
    // ends.
    text->SetAlpha(0);
    engine::Tween::To(text, engine::Graphic::kAlpha, {1}, kComes).SetEase(Ease::OutSine);
    engine::Tween::To(text, engine::Graphic::kAlpha, {0}, kGoes).SetDelay(kGoesAt).SetEase(Ease::InSine);
  };
  fade(element->Get<engine::Label>());
  // Only direct children are reached; those without a label, such as pictures, fly without fading.
  for (engine::SceneObject* child : element->Children()) fade(child->Get<engine::Label>());
}

void GoldCardAnimationPanel::Hide() {
  showing_.Cancel();
  GoldCardAnimationPanelComponents::Hide();
  EventManager::Instance().TriggerEvent(Events::GoldCardPanelBoolChange, false);
}

}  // namespace UIModule
