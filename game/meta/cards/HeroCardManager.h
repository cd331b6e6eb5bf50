#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/meta/loop/ThrottleTrigger.h"
#include "game/meta/progression/CurrencyTransactionSceneType.h"
#include "game/meta/progression/CurrencyType.h"

namespace DataModule {
struct UserOutsiderHexData;
}

namespace GameModule {

// A card's faction together with its way to attack.
NAMED_ENUM(CardFetterAttackTrpe, OrcMelee, OrcRemote, HumanMelee, HumanRange, UndeadMelee, UndeadRange, MachineMelee,
           MachieRange, MachineDefense);

// The player's cards and decks: what comes to them, what is in them, what they are worth.
class HeroCardManager : public ToolModule::ManagerBase<HeroCardManager> {
 public:
  using Card = DataModule::UserHeroCardData;
  using Cards = DataModule::SharedList<Card>;

  engine::Task<> Init() override;

  // --- Cards. There is a record for each card of the game; at level 0 the player doesn't have it.
  std::shared_ptr<Card> GetCardInfo(std::string_view id) const;
  bool HasAllCard() const;
  int GetAllCardCount() const;
  int GetAllUnlockCardCount() const;
  static DataModule::RareLevel GetCardRare(std::string_view cardId);
  // False for a card that there isn't.
  static bool GetCardIsSSSR(std::string_view cardId);
  // The one around which this week's activity turns; empty while the player has none.
  static std::string GetFeaturedCardId();
  // It can have talents.
  bool PlayerCardIsExceedTenLevel(std::string_view id) const;
  // Any of the player's cards can, but for the gold mine.
  bool PlayerHaveTenLevelCard() const;
  // The melee fighters of the orcs for what is no such card.
  static CardFetterAttackTrpe GetCardFetterAndAtkType(std::string_view cardId);

  // --- Cards that come to the player
  // Adds the copies of each. The first copy of a card that the player doesn't have unlocks it.
  void GetCardReward(const std::vector<Card>& cardList, CurrencyTransactionSceneType type,
                     CurrencyType currencyUsedType = CurrencyType::none, std::string_view placementOverride = {});
  // Copies of one card, given as a reward: a new card is shown too. What was paid with it, and where, goes into the
  // reports.
  void GetCard(std::string_view cardId, int cardCount, CurrencyTransactionSceneType type,
               CurrencyType currencyUsedType = CurrencyType::none, std::string_view placementOverride = {});
  // Drawn among all cards of a rarity that the player has, or among all that he doesn't have; each card stands once,
  // with its number of copies. Nothing is given yet. Empty when there is no such card.
  std::vector<Card> GetRandomCardByRareLevel(std::string_view rareLevel, int count, bool randomFromOwnedCards,
                                             const std::vector<std::string>& exculdCard = {}) const;
  // --- Cards that wait to be shown as new; see CheckStayGetRewardManager. False where there is none: then a chest
  // waits in its place.
  // One that the player doesn't have; the rarer, the less likely.
  bool GetNewCardData();
  // One that opens at the player's level.
  bool UnlockNewCard();
  // It was shown as new.
  void RemoveStayNewCard(std::string_view cardID);

  // For developers: five more copies of any card.
  void UserCardRandomGetFive();

  // --- Decks
  void ChangeEquipHeroCard(int nowCardDeckIndex);
  // In slot order.
  Cards GetUserCardDataList(int cardDeckIndex) const;
  // Puts a card into the selected deck in place of one that is in it; the two change places in the collection too.
  void EquipCardChangeInfo(Card& toEquipData, Card& data);

  // --- The next level of a card
  // Missing copies are paid with universal cards alone, not with gems; see Modes.
  static inline bool SinglePayment = false;
  // Copies that it takes.
  static int GetCardUpgradeConsumption(const Card& data);
  // Coins that it takes.
  static int GetCardUpgradePrice(const Card& data);
  // The universal cards that may stand in for copies; empty for what is no rarity.
  static std::string_view GetGeneralCardResourcesId(const Card& data);
  static int GetGeneralCardCount(const Card& data);
  static std::string GetGeneralCardIconPath(const Card& data);
  // Gems for so many copies. 0 when there is no price: nobody may sell for that.
  static int GetDiamondRefillCost(const Card& data, int cardCount);

  // --- Power, CardPower.cpp
  using LegacyTalents = engine::OrderedMap<std::string, std::vector<int>>;
  using TalentProfiles = engine::OrderedMap<std::string, DataModule::TalentV3EnemyCardProfileData>;
  // Of a deck, or of one card in it. The older talent system asks for the ids of the unlocked talents by card, the
  // newer one for an opponent's profiles only.
  int GetCardDeckCP(const Cards& cardDatas, const LegacyTalents& allCardUnLockTalentId,
                    std::string_view getSingleCardCP = {}, const TalentProfiles* enemyTalentProfileV3 = nullptr) const;

  // --- Beside the cards
  // Adds a tile to the player's city; nothing is saved.
  static void RecordUserHexData(std::shared_ptr<DataModule::UserOutsiderHexData> data);
  // So many parts by chance that sum up to a number. All but the last are at least 1; none where that can't be.
  static std::vector<int> GenerateRandomIntegers(int sum, int parts);

  // --- Red dot of the cards tab
  void CheckRedDot();
  // Asks for it; made when the game has started.
  std::unique_ptr<Pipwork::ThrottleTrigger> redDotThrottleTrigger;

 private:
  void OnGameStarted();
  void LetWait(std::string_view cardID);
};

}  // namespace GameModule
