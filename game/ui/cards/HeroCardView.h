#pragma once

#include <optional>
#include <vector>

#include "game/meta/cards/HeroCardManager.h"
#include "game/ui/bindings/HeroCardViewComponents.h"

namespace GameModule {
class BattleDeck;
}

namespace UIModule {

class CardItem;

// The player's cards: the selected deck with its power and synergies, and all others below. Or only a deck, the
// player's or an opponent's, as a preview within another screen.
class HeroCardView : public HeroCardViewComponents {
 public:
  using Card = DataModule::UserHeroCardData;
  using Cards = GameModule::HeroCardManager::Cards;
  using Talents = GameModule::HeroCardManager::LegacyTalents;
  using TalentProfiles = GameModule::HeroCardManager::TalentProfiles;

  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  // Only the deck part. Of an opponent it shows these cards with these talents, of the player his selected deck.
  void ShowDeckPreview(Cards cardDatas, bool isEnemy, std::optional<Talents> cardTalentUnlockDic,
                       std::optional<TalentProfiles> cardTalentProfileV3);
  void ResetPreviewState();

  // The player is choosing which card makes room for a new one.
  bool IsChangeEquipCardIng() const { return _isChangeEquipCardIng; }
  // The page of a card for which the player has wild cards. Nothing where no card has that rarity.
  void OnOpenTheUniversalCard();

  void OnCreated() override;
  void OnButtonExtendBtnCardDeck1Clicked() override;
  void OnButtonExtendBtnCardDeck2Clicked() override;
  void OnButtonExtendBtnCardDeck3Clicked() override;
  void OnButtonExtendBtnCardDeck4Clicked() override;
  void OnButtonExtendBtnCardDeck5Clicked() override;
  void OnButtonExtendBtnOrcsClicked() override;
  void OnButtonExtendBtnUndeadClicked() override;
  void OnButtonExtendBtnTerranClicked() override;
  void OnButtonExtendBtnMachineClicked() override;
  void OnButtonExtendBtnMeleeClicked() override;
  void OnButtonExtendBtnRemoteClicked() override;
  void OnButtonExtendBtnCancelClicked() override;

 private:
  // A synergy's button with its number, in the order of kSynergies.
  struct FetterButton {
    engine::SceneObject* button;
    engine::Image* icon;
    engine::Label* count;
  };
  std::vector<FetterButton> FetterButtons() const;

  void UpdateCardElements();
  void EnsureEquipItems();
  void RefreshEquipItems(const Cards& cards);
  void SortNoEquipCards(Cards& rest) const;
  void RefreshAllCardLoopView();
  void RefreshAllCardsUI();
  void RefreshEquipCard(int cardDeckIndex);
  void UpdateCardDeckBtnUI();
  void UpdateAllBattleNum();
  void UpdateFetterCountUI();
  void ShowSwapArea(bool shown);
  void RefreshPreview();
  void ShowFetterIntro(int synergy);

  void OnCardUpgrade();
  void OnCardOfTheWeek();
  void OnCardEquip();
  void OnChangeBottomPanel(const engine::EventArgument& card);

  std::vector<CardItem*> _equipItems;
  Cards _bottomItems;
  int _nowCardDeckIndex = 0;
  bool _isChangeEquipCardIng = false;

  bool _isTopOnlyPreviewMode = false, _isEnemyPreviewMode = false;
  Cards _previewCards;
  std::optional<Talents> _previewCardTalentUnlockDic;
  std::optional<TalentProfiles> _previewCardTalentProfileV3;
};

}  // namespace UIModule
