#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/ui/bindings/CardItemComponents.h"

namespace UIModule {

// A card of the collection, or of an opponent. A tap opens its page; while the player puts a new card into his deck, a
// tap on one of the deck's cards gives the new one its place.
class CardItem : public CardItemComponents {
 public:
  enum class CardItemRefreshState { PlayerList, PlayerEquip, DisplayOnly, EnemyPreview };
  using Card = std::shared_ptr<DataModule::UserHeroCardData>;
  using TalentProfiles = engine::OrderedMap<std::string, DataModule::TalentV3EnemyCardProfileData>;

  // A card of the collection. After it may stand a bool that switches taps off, and the talents that make it an
  // opponent's: ids (a vector of int), profiles by card.
  void UpdateInfo(const PanelArgs& args) override;
  // One of the player's deck.
  void UpdateEquipInfo(Card card, bool isClickDisabled = false);
  // Only to be seen.
  void UpdateDisplayOnlyInfo(Card card);
  void UpdateEnemyInfo(Card card, std::vector<int> unlockTalentIds, std::optional<TalentProfiles> talentProfileV3);

  // After its card has changed.
  void UpdateUI();
  void UpdateRedDot();
  const Card& Data() const { return _data; }

  void OnCreated() override;
  void OnButtonExtendCardItemClicked() override;
  void OnButtonExtendQualityBgClicked() override;

  // The portrait of a card in this art variant.
  static std::string GetPortraitIcon(const DataModule::UserHeroCardData& card);

 private:
  bool IsPlayers() const {
    return _refreshState == CardItemRefreshState::PlayerList || _refreshState == CardItemRefreshState::PlayerEquip;
  }
  void Fill(Card card, CardItemRefreshState state, bool isClickDisabled);
  void ShowPictures();
  void ShowLock(bool isLocked);
  void ShowCopies();
  bool HasTalentToLearn() const;

  void BeginChangeEquipCard(const engine::EventArgument& card);
  void Tapped();
  void ChangeEquipCard();

  Card _data;
  // The card that is to come into the deck.
  Card _toEquipData;
  std::optional<std::vector<int>> customCardUnLockTalentId;
  std::optional<TalentProfiles> customCardTalentProfileV3;
  CardItemRefreshState _refreshState = CardItemRefreshState::PlayerList;
  bool _isClickDisabled = false;
};

}  // namespace UIModule
