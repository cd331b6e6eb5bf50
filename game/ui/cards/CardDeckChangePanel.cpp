/*
 * Fills the deck view inside a popup with the cards and talents from the arguments, then lets the
 * base class open it; the view is hidden once the closing animation is over.
 */
#include "game/ui/cards/CardDeckChangePanel.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/ui/cards/HeroCardView.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, CardDeckChangePanel);

namespace UIModule {

namespace {

template <class T>
std::optional<T> If(const UIFramework::PanelArgs& args, int place) {
  return args.Has<T>(place) ? std::optional(args.Get<T>(place)) : std::nullopt;
}

}  // namespace

HeroCardView* CardDeckChangePanel::View() const {
  return ObjectTop()->GetBelow<HeroCardView>(true);
}

engine::Task<> CardDeckChangePanel::Show(PanelArgs args) {
  // A call while the panel is still moving is ignored.
  if (IsPlayTween()) co_return;
  const bool isEnemy = If<bool>(args, 1).value_or(false);
  // The old art selects the deck anew, so that all who show it follow.
  if (!isEnemy && !IsNewArt()) {
    GameModule::HeroCardManager::Instance().ChangeEquipHeroCard(
        DataModule::DataManager::newUserData->playerCardData->cardDeckIndex);
  }
  // The arguments are read here because the next call moves them away. Missing cards become an
  // empty list, while missing talents stay unset.
  View()->ShowDeckPreview(If<HeroCardView::Cards>(args, 0).value_or(HeroCardView::Cards()), isEnemy,
                          If<HeroCardView::Talents>(args, 2), If<HeroCardView::TalentProfiles>(args, 3));
  co_await CardDeckChangePanelComponents::Show(std::move(args));
}

void CardDeckChangePanel::OnHideAnimationComplete() {
  View()->Hide();
}

}  // namespace UIModule
