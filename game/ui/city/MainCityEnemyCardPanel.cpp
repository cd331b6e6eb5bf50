/*
 * Shows a deck, given as a list of card ids, in the slots the layout provides, and scales the
 * panel up on opening and down on closing.
 */
#include "game/ui/city/MainCityEnemyCardPanel.h"

#include "engine/tween/SceneTweens.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/ui/framework/CellLook.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, MainCityEnemyCardPanel);

namespace UIModule {

engine::Task<> MainCityEnemyCardPanel::Show(PanelArgs args) {
  using Deck = std::vector<std::string>;
  const Deck deck = args.Has<Deck>(0) ? args.Get<Deck>(0) : Deck();
  for (int i = 0; i < ObjectEquipContent()->ChildCount(); ++i) {
    engine::SceneObject& slot = *ObjectEquipContent()->Child(i);
    // Slots past the end of the deck and ids without a table row are switched off. Cards beyond
    // the last slot are not shown.
    const auto* row = i < std::ssize(deck) ? DataModule::DataManager::GlobalInfo->heroCardInfos.Find(deck[i]) : nullptr;
    slot.SetActive(row);
    if (!row) continue;
    ShowPicture(slot.FindDeep("ImgCardIcon")->Get<engine::Image>(), row->GetIconPath(1)).Forget();
    ShowPicture(slot.Get<engine::Image>(), row->BgIconPath()).Forget();
    UIFramework::ShowRarity(nullptr, slot.Find("Pips")->Get<engine::Image>(), row->RareLevel());
    ShowPicture(slot.Find("ImgType")->Get<engine::Image>(), row->TypeIconPath()).Forget();
  }
  // A shrink still running from a close would work against the growth, and its end would hide the
  // panel again.
  engine::Tween::KillTarget(ObjectTop());
  ObjectTop()->SetLocalScale(0);
  engine::ScaleTo(ObjectTop(), 1, 0.2f).SetEase(engine::Ease::OutBack);
  // The arguments are given away last, after the deck has been read from them.
  co_await MainCityEnemyCardPanelComponents::Show(std::move(args));
}

void MainCityEnemyCardPanel::OnButtonExtendBtnCancelClicked() {
  MainCityEnemyCardPanelComponents::OnButtonExtendBtnCancelClicked();
  // Hiding waits for the shrink to end, otherwise it would not be seen.
  engine::ScaleTo(ObjectTop(), 0, 0.2f).SetEase(engine::Ease::InBack).OnComplete([this] { Hide(); });
}

}  // namespace UIModule
