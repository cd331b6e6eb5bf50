/*
 * Shows engine notices on a card, one at a time. Each tick moves new ones into waiting_, and Next
 * shows the front one for eight seconds or hides the card when none is left; a tap on the card
 * calls Next early.
 */
#include "game/ui/framework/NoticePanel.h"

#include <iterator>

#include "engine/base/Clock.h"
#include "engine/base/Notices.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/PartType.h"

PANEL_CLASS(UIModule, NoticePanel);

namespace UIModule {

void NoticePanel::Ensure() {
  if (engine::Scene::FindFirst<NoticePanel>()) return;
  if (engine::SceneObject* panel = engine::Layouts::Make("NoticePanel")) engine::Scene::Survive(*panel);
}

void NoticePanel::OnCreated() {
  Object().Find("Card")->Get<engine::Button>()->OnClick().Add([this] { Next(); });
}

void NoticePanel::OnTick() {
  auto news = engine::Notices::Take();
  waiting_.insert(waiting_.end(), std::make_move_iterator(news.begin()), std::make_move_iterator(news.end()));
  if (engine::Clock::RealTime() < until_) return;
  // until_ is 0 while no card shows. When a notice shown at 100 runs out at 108, Next must run
  // even with nothing waiting, to hide the card.
  if (until_ > 0 || !waiting_.empty()) Next();
}

void NoticePanel::Next() {
  engine::SceneObject* card = Object().Find("Card");
  card->SetActive(!waiting_.empty());
  until_ = 0;
  if (waiting_.empty()) return;
  card->Find("Text")->Get<engine::Label>()->SetText(waiting_.front());
  waiting_.erase(waiting_.begin());
  constexpr double kLongEnough = 8;
  until_ = engine::Clock::RealTime() + kLongEnough;
}

}  // namespace UIModule
