/*
 * Shows a deck above and the cards outside it below, and swaps one chosen card of each. Show takes
 * the deck from its arguments and sorts the rest of the card table into others_; Fill then draws
 * both rows and is called again after each tap or swap. The edited deck leaves through onClosed
 * when the panel is closed.
 */
#include "game/devtools/mapeditor/EnemyCardEditorPanel.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/FormulaTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, EnemyCardEditorPanel);

namespace UIModule {

using DataModule::DataManager;

engine::Task<> EnemyCardEditorPanel::Show(PanelArgs args) {
  co_await EnemyCardEditorPanelComponents::Show(args);
  equipCards = args.Get<std::vector<std::string>>(0);
  others_.clear();
  for (const auto& card : DataManager::GlobalInfo->heroCardInfos) {
    if (std::ranges::find(equipCards, card.id) == equipCards.end()) others_.push_back(card.id);
  }
  // The choice goes back to the first card of each row. The wired counts stay, because they belong
  // to the cells and not to the deck.
  top_ = bottom_ = 0;
  Fill();
  UpdateAllBattleNum();
}

static void ShowCard(engine::SceneObject& cell, const std::string& id, bool chosen) {
  constexpr float kChosen = 0.8f;
  // Cells are used again, so one that is no longer chosen must get its full size back.
  cell.SetLocalScale(chosen ? kChosen : 1);
  const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(id);
  if (!card) return engine::Log::Error("There is no card " + id);
  ShowPicture(cell.Get<engine::Image>(), DataModule::IGlobalAssetsInfo::CardFrame(card->RareLevel())).Forget();
  // The path may list several pictures parted by semicolons; the first is shown.
  const std::string icon(engine::Split(card->iconPath, ';').front());
  ShowPicture(cell.Find("ImgCardIcon")->Get<engine::Image>(), icon).Forget();
  ShowPicture(cell.Find("ImgType")->Get<engine::Image>(), card->TypeIconPath()).Forget();
}

void EnemyCardEditorPanel::Fill() {
  const auto fill = [this](engine::SceneObject* parent, const std::vector<std::string>& cards, std::size_t* chosen,
                           std::size_t& wired) {
    const auto cells = UIFramework::ShowChildren(parent, cards.size());
    for (std::size_t i = 0; i < cards.size(); ++i) {
      ShowCard(*cells[i], cards[i], i == *chosen);
      // Each cell gets its handler once. If 8 cells are wired and 10 cards come, just cells 8 and
      // 9 are added; without the count each refill would add another handler to the same button.
      if (i < wired) continue;
      ++wired;
      // Captures the address of top_ or bottom_ and the cell's index instead of a card id, so the
      // handler stays right when the cards change places.
      cells[i]->Get<UIAnim::ButtonExtend>()->OnClick().Add(this, [this, chosen, i] {
        *chosen = i;
        Fill();
      });
    }
  };
  fill(ObjectEquipContent(), equipCards, &top_, wiredTop_);
  fill(ObjectAllCards(), others_, &bottom_, wiredBottom_);
}

void EnemyCardEditorPanel::OnButtonExtendBtnUnitClicked() {
  EnemyCardEditorPanelComponents::OnButtonExtendBtnUnitClicked();
  // Covers empty rows too, as index 0 is then already past the end.
  if (top_ >= equipCards.size() || bottom_ >= others_.size()) return;
  std::swap(equipCards[top_], others_[bottom_]);
  Fill();
}

void EnemyCardEditorPanel::OnButtonExtendCardPanelCloseBtnClicked() {
  EnemyCardEditorPanelComponents::OnButtonExtendCardPanelCloseBtnClicked();
  Hide();
  // Moves the deck out to the listener and leaves equipCards empty.
  if (onClosed) onClosed(std::exchange(equipCards, {}));
}

// Goes from card to building to unit. A building with a unit counts the unit's attack; with roleID
// "0" or an unknown unit it counts its own. JinKuang, unknown cards and cards without a building
// add nothing. A unit of 12 and a lone building of 30 make 42.
int EnemyCardEditorPanel::AttackOf(const std::vector<std::string>& cards) {
  const auto& tables = *DataManager::GlobalInfo;
  int sum = 0;
  for (const std::string& id : cards) {
    const auto* card = id == StrConstants::HeroCardIds::JinKuang ? nullptr : tables.heroCardInfos.Find(id);
    const auto* building = card ? tables.architectureInfos.Find(card->architecturdID) : nullptr;
    if (!building) continue;
    const auto* unit = building->roleID == "0" ? nullptr : tables.roleInfos.Find(building->roleID);
    sum += ToolModule::FormulaTool::EvaluateFormula(unit ? unit->attack : building->attack, 1).ToInt();
  }
  return sum;
}

void EnemyCardEditorPanel::UpdateAllBattleNum() {
  LabelTxtAllBattleNum()->SetText(std::to_string(AttackOf(equipCards)));
}

}  // namespace UIModule
