#pragma once

#include <optional>

#include "game/meta/cards/HeroCardManager.h"
#include "game/ui/bindings/UpgradeCardPanelComponents.h"
#include "game/ui/framework/PanelInterfaces.h"

namespace engine {
class EventArgument;
}

namespace UIModule {

// A card's own page: how strong it is, what it can do, and how it gets better. One class for both arts and both talent
// systems; the layout tells which it is.
//
// Opened with the collection's own record of a card and whether the player has it. For an opponent's card there are two
// more: the ids of its older talents, and the profiles of its newer ones by card. Any of them, even an empty one, makes
// the page one to look at only.
class UpgradeCardPanel : public UpgradeCardPanelComponents, public UIFramework::ICardPage {
 public:
  using Card = std::shared_ptr<DataModule::UserHeroCardData>;
  using TalentProfiles = GameModule::HeroCardManager::TalentProfiles;

  std::string NowPageCardId() const override { return _data ? _data->id : std::string(); }

  void OnCreated() override;
  void OnTick() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnHideAnimationComplete() override;

  void OnButtonExtendBtnAtkWayTypeClicked() override;
  void OnButtonExtendBtnFetterClicked() override;
  void OnButtonExtendPage1BgClicked() override;
  void OnButtonExtendPage2BgClicked() override;
  void OnButtonExtendBtnUpgradeClicked() override;
  void OnButtonExtendBtnEquipClicked() override;
  void OnButtonExtendBtnExchangeCardClicked() override;
  void OnButtonExtendGeneralCardBtnClicked() override;
  void OnButtonExtendBtnGoGetClicked() override;

 private:
  bool HasTalentPages() const { return ObjectSvPropetryTalent() != nullptr; }
  bool IsGoldMine() const;
  bool IsPlayerOwnedCardReference() const;
  void PopulateEnemyTileTalentSnapshotIfNeeded();
  // Closes for another screen, also while it still grows.
  void Leave();

  // --- What the card is and costs
  void UpdateOtherUI();
  void ShowRarity();
  void ShowAttackWayAndFetter();
  void ShowButtons();
  void UpdateCardCPUI();
  // What the card's synergy brings, at the button that tells of it.
  void ShowBubble(const engine::SceneObject& at, bool isFetter);
  void PlaceBubble(const engine::SceneObject& at, bool isMirrored);

  // --- The next level
  bool CanOperateCard() const { return !IsEnemyCustom && _data && _data->IsUnlock(); }
  bool CanUpgradeCurrentCard() const;
  bool NeedExchangeCard() const { return CanOperateCard() && !CanUpgradeCurrentCard(); }
  // Returns how many stones the player got.
  int AddRuneStone();
  void FlyRuneStones(int count);
  // All that a level can raise, with what it reads now.
  using ShownNumbers = std::vector<std::pair<engine::Label*, std::string>>;
  ShownNumbers Numbers() const;
  void Celebrate(const ShownNumbers& before);

  // --- Talents, UpgradeCardPanelTalents.cpp
  void RefreshTalentSection(bool keepPlace = false);
  void HideTalentSection();
  void PositionTalentScrollToItem(int index);
  void ShowPage(bool showPropertyPage);
  void RefreshOldTalentItems();
  void OnAbility2Upgrade(const engine::EventArgument& argument);
  void OnBtnTalentBtnTalentClicked(engine::SceneObject* talent);

  Card _data;
  // Coins for the next level.
  int requireDiamond = 0;
  bool IsEnemyCustom = false;
  // Of an opponent's card.
  std::optional<std::vector<int>> customCardUnLockTalentId;
  std::optional<TalentProfiles> customCardTalentProfileV3;
  bool _currentCanUnlockNextTalent = false;
};

}  // namespace UIModule
