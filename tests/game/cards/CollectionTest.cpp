// The player's cards and decks: what comes in, what they are worth, and what a deck gives to the board.
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "tests/kit/Player.h"

namespace GameModule {
namespace {

using DataModule::GlobalHeroCardInfo;
using DataModule::RareLevel;
using DataModule::UserHeroCardData;
using StrConstants::Events;
using testing::ElementsAre;

// Checks the player's card record and the managers that change it: rewards, random draws, deck
// swaps, type lookups, gem prices and deck power. Each test starts from the shipped tables and a
// new player, and some then replace whole tables with rows of their own. The managers hand out
// shared card objects, so a test fetches a card once and reads later changes through the same
// pointer.
class Collection : public kit::Player {
 protected:
  Collection() {
    UseShippedTables();
    NewPlayer();
  }
  // Looks up the current player's record at each call and returns a reference, so what a test
  // writes here is what the managers read next.
  static DataModule::PlayerCardData& Record() { return *DataModule::DataManager::newUserData->playerCardData; }
  // A reward entry needs no more than an id and a number of copies. The record keeps the number as
  // text, hence the conversion.
  static UserHeroCardData Copies(const std::string& id, int count) {
    UserHeroCardData card;
    card.id = id;
    card.count = std::to_string(count);
    return card;
  }
};

TEST_F(Collection, TheFirstCopyOfACardUnlocksIt) {
  int newCards = 0;
  EventModule::EventManager::Instance().StartListening(Events::GetNewCard, [&] { ++newCards; });
  auto& manager = HeroCardManager::Instance();
  // Fetched before the reward and read after it: the reward has to change this very object, not
  // put another in its place.
  const auto card = manager.GetCardInfo("1006");
  EXPECT_FALSE(card->IsUnlock());
  // Of the five copies of 1006 one is spent on unlocking, which leaves level 1 and 4 copies. The
  // three of 1002 are all kept because the player has that card from the start, so the event comes
  // once for the whole list.
  manager.GetCardReward({Copies("1006", 5), Copies("1002", 3), Copies("1999", 1)}, CurrencyTransactionSceneType::none);
  EXPECT_EQ(card->level, 1);
  EXPECT_EQ(card->Count(), 4);
  EXPECT_EQ(manager.GetCardInfo("1002")->Count(), 3);
  EXPECT_EQ(newCards, 1);
}

TEST_F(Collection, OneCardIsGivenAsARewardThatTellsHowItWasPaid) {
  // The single-card call must follow the same rule as the list: 5 copies of a locked card become
  // level 1 and 4 copies. The currency and the label describe the payment and do not change that
  // result.
  HeroCardManager::Instance().GetCard("1006", 5, CurrencyTransactionSceneType::shop_related,
                                      GameModule::CurrencyType::gems, "shop_rv");
  const auto card = HeroCardManager::Instance().GetCardInfo("1006");
  EXPECT_EQ(card->level, 1);
  EXPECT_EQ(card->Count(), 4);
}

TEST_F(Collection, DrawsAmongOwnedOrMissingCardsNeverBoth) {
  auto& manager = HeroCardManager::Instance();
  for (const bool owned : {true, false}) {
    int copies = 0;
    // The last argument names cards to leave out of the draw.
    for (const UserHeroCardData& card : manager.GetRandomCardByRareLevel("SR", 50, owned, {"1005"})) {
      EXPECT_EQ(manager.GetCardInfo(card.id)->IsUnlock(), owned);
      EXPECT_EQ(HeroCardManager::GetCardRare(card.id), RareLevel::SR);
      EXPECT_NE(card.id, "1005");
      copies += card.Count();
    }
    // The copies may be spread over several cards in a random way, so the test can only fix their
    // sum.
    EXPECT_EQ(copies, 50);
  }
}

TEST_F(Collection, ADeckTakesACardInPlaceOfAnotherOrNothingChanges) {
  EquipCardInfoManager::Instance().Init().Take();
  auto& manager = HeroCardManager::Instance();
  int deckNumber = 0;
  EventModule::EventManager::Instance().StartListening(Events::ChangeCardDeckCofig,
                                                       [&](int number) { deckNumber = number; });
  // Decks are counted from 0 in calls and from 1 in the event, so choosing deck 2 announces 3.
  manager.ChangeEquipHeroCard(2);
  EXPECT_EQ(deckNumber, 3);
  const auto in = manager.GetCardInfo("1006"), out = manager.GetCardInfo("1005");
  // The new card takes the exact slot of the old one, here the fifth, and the order of the others
  // stays.
  manager.EquipCardChangeInfo(*in, *out);
  EXPECT_THAT(Record().GetBattleCardIDList(), ElementsAre(1001, 1002, 1003, 1004, 1006, 1011, 1013, 1014));
  EXPECT_TRUE(in->isEquip && !out->isEquip);
  // 1005 has already left this deck, so there is no slot for 1007 to take and the call changes
  // nothing.
  manager.EquipCardChangeInfo(*manager.GetCardInfo("1007"), *out);
  EXPECT_FALSE(manager.GetCardInfo("1007")->isEquip);
  // Index 4 is the slot that was swapped. Deck 0 still has 1005 there, so a swap touches the
  // chosen deck alone.
  EXPECT_EQ(manager.GetUserCardDataList(2)[4], in);
  EXPECT_EQ(manager.GetUserCardDataList(0)[4], out);
  // The isEquip flag speaks of the chosen deck. The same two card objects therefore swap their
  // flags when the player goes back to deck 0.
  manager.ChangeEquipHeroCard(0);
  EXPECT_TRUE(out->isEquip && !in->isEquip);
  manager.ChangeEquipHeroCard(2);

  // The swap came after Init, so CardEquip is raised before the battle deck is read; the checks
  // below expect it to hold 1006.
  EventModule::EventManager::Instance().TriggerEvent(Events::CardEquip);
  const BattleDeck& deck = EquipCardInfoManager::Instance().Deck();
  EXPECT_TRUE(deck.Contains("1006"));
  EXPECT_EQ(deck.Level(DataModule::CardFettersType::Terran), 1);
  EXPECT_EQ(deck.Level(DataModule::AtkWayType::Melee), 1);
  EXPECT_TRUE(deck.HasOnlyOne(RareLevel::SSSR) && !deck.HasOnlyOne(RareLevel::R));
}

TEST_F(Collection, ATileNeverStaysEmptyForLackOfARarity) {
  // Every rarity has one possible answer here, which makes a random pick testable. SR has no card
  // of its own and takes the lower 1002, not the higher 1007. 1001 is in the deck but is not
  // picked, not even for R.
  const BattleDeck deck({"1001", "1002", "1007"});
  const std::pair<RareLevel, const char*> picks[] = {
      {RareLevel::R, "1002"}, {RareLevel::SR, "1002"}, {RareLevel::SSR, "1007"}, {RareLevel::SSSR, "1007"}};
  for (const auto& [rarity, card] : picks) EXPECT_EQ(deck.RandomOf(rarity).cardId, card);
  // With nothing lower to fall back on, the pick goes up: R gives 1013, since 1001 does not count.
  EXPECT_EQ(BattleDeck({"1001", "1013"}).RandomOf(RareLevel::R).cardId, "1013");
}

TEST_F(Collection, TellsWhatACardIs) {
  using Type = CardFetterAttackTrpe;
  // Replaces the whole hero table with one row, so after the first call the shipped hero cards are
  // gone for the rest of this test.
  const auto typeOf = [&](const char* fetters, const char* way, const char* type) {
    Fill(Tables().heroCardInfos, {Make<GlobalHeroCardInfo>("1", [&](auto& row) {
           row.cardFetters = fetters;
           row.atkType = way;
           row.type = type;
         })});
    return HeroCardManager::GetCardFetterAndAtkType("1");
  };
  // The first column gives the synergy and the second the way of attack, 0 for melee and 1 for
  // range. A defense building drops the way of attack, and the resources row ends as OrcMelee
  // although its first two columns equal those of the row before.
  EXPECT_EQ(typeOf("1", "1", "barracks"), Type::UndeadRange);
  EXPECT_EQ(typeOf("2", "0", "barracks"), Type::HumanMelee);
  EXPECT_EQ(typeOf("3", "1", "barracks"), Type::MachieRange);
  EXPECT_EQ(typeOf("3", "1", "defense"), Type::MachineDefense);
  EXPECT_EQ(typeOf("3", "1", "resources"), Type::OrcMelee);

  EXPECT_FALSE(HeroCardManager::Instance().PlayerHaveTenLevelCard());
  // Levels are set on the record directly, without paying for upgrades. 12 on 1001 is ignored,
  // while the same level on 1002 is enough.
  Record().userHeroCardDataDic.Get("1001")->level = 12;
  EXPECT_FALSE(HeroCardManager::Instance().PlayerHaveTenLevelCard()) << "the gold mine learns nothing";
  Record().userHeroCardDataDic.Get("1002")->level = 12;
  EXPECT_TRUE(HeroCardManager::Instance().PlayerHaveTenLevelCard());

  // The first number is the sum and the second how many parts it is split into: 3 over 3 gives 1,
  // 1, 1, and 1 over 2 gives 1, 0. A sum of 2 over 3 gives an empty list, so a caller must not
  // index the result unchecked.
  EXPECT_THAT(HeroCardManager::GenerateRandomIntegers(3, 3), ElementsAre(1, 1, 1));
  EXPECT_THAT(HeroCardManager::GenerateRandomIntegers(1, 2), ElementsAre(1, 0));
  EXPECT_TRUE(HeroCardManager::GenerateRandomIntegers(2, 3).empty());
}

TEST_F(Collection, MissingCopiesCostGemsUnlessThereIsNoPrice) {
  UserHeroCardData gold = Copies("1001", 0), hero = Copies("1013", 0);
  // Seven copies of 1001 cost 7 gems, one each, while two of 1013 cost 50, or 25 each: the price
  // depends on the card.
  EXPECT_EQ(HeroCardManager::GetDiamondRefillCost(gold, 7), 7);
  EXPECT_EQ(HeroCardManager::GetDiamondRefillCost(hero, 2), 50);
  EXPECT_EQ(HeroCardManager::GetDiamondRefillCost(hero, 0), 0);
  // Without formulas the price is 0 and nothing fails. A caller cannot tell this 0 from that of a
  // card with no copies to buy.
  Fill(Tables().formulaInfos, {});
  EXPECT_EQ(HeroCardManager::GetDiamondRefillCost(hero, 2), 0);
}

TEST_F(Collection, PowerFollowsTalentsAndSynergies) {
  std::vector<GlobalHeroCardInfo> cards;
  std::vector<DataModule::GlobalArchitectureInfo> buildings;
  // Six cards that differ in nothing but the id, each tied to a building with the same id, so that
  // differences in power come from talents alone.
  for (const char* id : {"1002", "1003", "1004", "1005", "1006", "1007"}) {
    cards.push_back(Make<GlobalHeroCardInfo>(id, [&](auto& row) {
      row.cardFetters = row.atkType = "0";
      row.type = "defense";
      row.architecturdID = id;
    }));
    buildings.push_back(Make<DataModule::GlobalArchitectureInfo>(id, [](auto& row) {
      row.attack = "60*x1";
      row.hp = "50*x1";
    }));
  }
  Fill(Tables().heroCardInfos, std::move(cards));
  Fill(Tables().architectureInfos, std::move(buildings));
  // With no unlock rows, the talents that count are those handed over in the lists and profiles
  // below.
  Fill(Tables().globalCardTalentV3CardUnlockInfos, {});
  HeroCardManager::Cards deck;
  for (const auto& card : Tables().heroCardInfos) {
    deck.push_back(std::make_shared<UserHeroCardData>(card));
    deck.back()->level = 1;
  }
  auto& manager = HeroCardManager::Instance();
  // The older system counts nothing else.
  EXPECT_EQ(manager.GetCardDeckCP(deck, {}), 0);
  // Naming a card as the last argument limits the result to that card's share.
  EXPECT_EQ(manager.GetCardDeckCP(deck, {{"1002", {20001, 20061}}}, "1002"), 108);

  // The choice of talent system is kept once made, so the scene is cleared before the flag is set
  // and the managers start again. The lines below ask for Instance() anew instead of using the
  // reference taken before the clear.
  engine::Scene::Clear();
  UseFlags(R"({"BattleOverhaulV1": 1})");
  CardTalentV3Manager::Instance().Init().Take();
  HeroCardManager::TalentProfiles profiles;
  // Every card gets an empty profile first. Two are filled below, and the other four count as
  // cards without talents.
  for (const auto& card : deck) profiles.TryAdd(card->id);
  // Gives the first talent of a colour, or an empty id if the table has none.
  const auto colour = [&](const std::string& wanted) {
    for (const auto& row : Tables().globalCardTalentV3TalentInfos) {
      if (row.talentColor == wanted) return row.talentId;
    }
    return std::string();
  };
  const std::string blue = colour("Blue");
  profiles["1002"].unlockedTalentIdsCache = {blue, "20001", colour("Purple"), colour("Gold")};
  profiles["1003"].unlockedTalentIdsCache = {blue};
  EXPECT_EQ(HeroCardManager::Instance().GetCardDeckCP(deck, {}, "1002", &profiles), 432);
  EXPECT_EQ(HeroCardManager::Instance().GetCardDeckCP(deck, {}, "1003", &profiles), 54);
  // With no card named the shares add up: 432 for 1002, 54 for 1003 and 270 for each of the four
  // cards with empty profiles, 1566 in all.
  EXPECT_EQ(HeroCardManager::Instance().GetCardDeckCP(deck, {}, {}, &profiles), 432 + 54 + 4 * 270);
}

}  // namespace
}  // namespace GameModule
