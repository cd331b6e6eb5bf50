// The screens of the weekly clash in the real program, from the first wins to the reward.
#include <gtest/gtest.h>

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/battle/flow/BattleContext.h"
#include "game/battle/flow/WeeklyClashBattle.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalFeatureUnlockInfo.h"
#include "game/data/tables/SeasonRankingRewardConfig.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/ui/framework/UIManager.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"
#include "tests/kit/Tuned.h"

namespace {

using GameModule::SeasonManager;
using StrConstants::PanelPaths;

// Starts each test in the lobby, with the clock just inside the battles of the last configured
// clash and its record in clash. The parameter is the text of the flags, where "{}" stands for the
// old art and anything else is treated as the new one.
class ClashScreens : public testing::TestWithParam<const char*> {
 protected:
  // The flags are a member, so they are in place before the body calls Play. They are also
  // destroyed before the game, being declared after it.
  ClashScreens() : flags(GetParam()) {
    game.Play();
    game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
    GoTo(SeasonManager::Instance().weeklyClashConfigs.back().GetBattleStartTime());
    clash = SeasonManager::Instance().GetCurrentWeeklyClashData();
  }
  // Two minutes later, since the clock moves by whole hours.
  void GoTo(engine::DateTime moment) {
    auto& time = TimeModule::TimeManager::Instance();
    // The cast cuts 50.6 hours to 50 and the added hour makes it 51, so the clock lands 0.4 hours
    // past the moment. It can't fall short of it, whatever the fraction.
    time.AddOffsetHours(static_cast<int>((moment - time.GetNetworkTime()).TotalHours()) + 1);
    // Season and clash have to be worked out again once the clock has moved. The member clash
    // isn't replaced here: it keeps pointing to the record taken in the constructor, even when
    // another clash has become the current one.
    SeasonManager::Instance().RefreshCurrentSeason();
    SeasonManager::Instance().RefreshCurrentWeeklyClash();
  }
  // Those who fight in a clash have come that far.
  static void OpenSeason() {
    // Needed where the result has to come up by itself at the next start; those tests call it
    // before they restart the game.
    const auto& rows = DataModule::DataManager::GlobalInfo->globalFeatureUnlockInfos;
    kit::Tuned(rows.Get(StrConstants::FeatureId::Season)).args = "3";
    for (const char* arena : {"1002", "1003"}) GameModule::ArenaManager::Instance().UnLockArena(arena);
  }
  void Open() {
    UIFramework::UIManager::Instance().ShowPanel(SeasonManager::GetWeeklyClashPanelPath()).Forget();
    Settle();
  }
  // The first pause lets the last action raise the mask; without it the wait could find no mask
  // yet and return at once. The second one lets the panel finish after the mask has gone.
  void Settle() {
    game.Seconds(0.5);
    game.Until([] { return !GameModule::MaskManager::Instance().IsHeld(); }, 20, "the board");
    game.Seconds(0.5);
  }
  void Picture(const std::string& name) {
    // Pictures are written only if BF_PICTURES names a folder, so an ordinary run leaves no files
    // behind.
    if (const char* folder = std::getenv("BF_PICTURES")) {
      game.SavePicture(std::string(folder) + "/" + name + ".png");
    }
  }
  static int Owned(const char* id) {
    return DataModule::DataManager::newUserData->playerResourcesData->GetResourceCount(id).ToInt();
  }

  GameRun game;
  kit::Flags flags;
  std::shared_ptr<DataModule::SingleWeeklyClashData> clash;
};

// Follows one player with the panel open most of the time: one win short, qualified, a changed
// deck, the end of the battles, the claim, and a restart that must not lose or repeat the reward.
TEST_P(ClashScreens, LeadFromTheFirstWinsToTheReward) {
  // The parameter is turned into a string first, as comparing two char pointers would compare
  // addresses and not the text.
  const std::string art = std::string(GetParam()) == "{}" ? "old" : "new";
  // The reference edits the player's own deck, while whole is a copy to restore it from. Taking
  // out the SSSR cards leaves the deck button with no card to show.
  auto& deck = DataModule::DataManager::newUserData->playerCardData->GetBattleCardIDList();
  const auto whole = deck;
  std::erase_if(deck, [](int id) { return GameModule::HeroCardManager::GetCardIsSSSR(std::to_string(id)); });
  // One battle short of the requirement: if 5 were needed, the panel would have to read 4/5.
  clash->requirementStatusBattleNumber = SeasonManager::needBattleNumber() - 1;
  Open();
  Picture("clash-1-" + art);
  const int needed = SeasonManager::needBattleNumber();
  EXPECT_NE(game.Text("RequirementsText").find(std::to_string(needed - 1) + "/" + std::to_string(needed)),
            std::string::npos);
  EXPECT_FALSE(game.Shows("PVPBtn"));
  // Both arts show the countdown, but in different elements.
  EXPECT_TRUE(game.Text(art == "new" ? "WeeklyClashUnlockCountDownText" : "HintText").find("Ends in") !=
              std::string::npos);
  // Calls the start directly, past the hidden button, so the refusal has to come from the start
  // itself.
  GameModule::WeeklyClashBattle::StartWeeklyClashBattle();
  EXPECT_EQ(clash->battlesNumber, 0) << "not qualified";

  clash->remainingBattleNumber = 1;
  // Supplies the missing win while the panel is open, which must then show the battle button
  // without being opened again.
  DataModule::DataManager::Instance().GameWin(GameModule::GameType::PVP);
  Settle();
  Picture("clash-2-" + art);
  EXPECT_EQ(game.Text("RemainingBattleText"), std::to_string(clash->remainingBattleNumber) + "/" +
                                                  std::to_string(SeasonManager::WeeklyClashMaxBattleNumber()));
  EXPECT_TRUE(game.Shows("LeaderboardScrollView"));
  EXPECT_TRUE(game.Element("PVPBtn")->Get<engine::Button>()->Interactable()) << "one battle is left";

  // The deck is known by its legendary card.
  const std::string button = "CardBtn/NewBtnShowCardDeck";
  EXPECT_TRUE(game.Shows(button + "/ImgIcon") && !game.Shows(button + "/NewHeroCardItem")) << "there is none";
  deck = whole;
  // The deck was changed directly in the record, so the event is what tells the open panel to look
  // at it again.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::ChangeCardDeckCofig, 1);
  Settle();
  Picture("clash-deck-" + art);
  // The card itself appears on the button in the new art only; the old one must not show it even
  // with a full deck.
  EXPECT_EQ(game.Shows(button + "/NewHeroCardItem"), art == "new");
  game.Tap(button);
  Settle();
  EXPECT_TRUE(game.Shows(art == "new" ? "NewCardDeckChangePanel" : "CardDeckChangePanel"));
  game.Tap("BtnClose");
  game.Seconds(0.5);

  // The battles end while the panel is open.
  GoTo(clash->GetConfig()->GetBattleEndTime());
  Settle();
  EXPECT_FALSE(game.Shows("PVPBtn"));
  EXPECT_TRUE(game.Shows("HadClaimText"));
  // True for the new art when the words are missing, and for the old art when they are there.
  EXPECT_EQ(game.Text("HintText").find("Rewards end in") == std::string::npos, art == "new");
  GameModule::WeeklyClashBattle::StartWeeklyClashBattle();
  EXPECT_EQ(clash->battlesNumber, 0) << "too late";

  // A finished clash with second place is written straight into the record. Going to the season's
  // page and back then makes the panel draw it.
  clash->battlesNumber = 1;
  clash->rank = 2;
  clash->rankData = {{"Ann_1002", 30, 1}, {"Bob_1003", 27, 2}, {"Eve_1004", 3, 3}};
  game.Tap("SeasonToggle");
  Settle();
  Picture("clash-3-" + art);
  game.Tap("WeeklyToggle");
  Settle();
  Picture("clash-4-" + art);
  EXPECT_EQ(game.Text("RankingBG/RankingText"), art == "new" ? "2" : "#2");
  // The amounts are taken before the claim, because the player already owns some of these and only
  // the differences can be compared with the reward.
  const int gems = Owned("20006"), coins = Owned("20005"), epic = Owned("20014"), rare = Owned("20013");
  game.Tap("ClaimBtn");
  game.Seconds(1);
  // Rows count from zero, so second place is paid from row 1.
  const GameModule::RewardConfig second(DataModule::DataManager::GlobalInfo->seasonRewardConfigs[1].weeklyClashRewards,
                                        {});
  const int won = second.GetRewardAssetNum("20006");
  EXPECT_EQ(Owned("20006") - gems, won);
  EXPECT_EQ(Owned("20005") - coins, second.GetRewardAssetNum("20005"));
  EXPECT_EQ(Owned("20014") - epic, second.GetRewardAssetNum("20014"));
  EXPECT_EQ(Owned("20013") - rare, second.GetRewardAssetNum("20013"));
  EXPECT_FALSE(game.Shows("ClaimBtn"));
  EXPECT_EQ(game.Shows("HadClaimText"), art == "new");
  // After a new start the gain in gems must be the same as before it: a smaller one would mean
  // that the claim wasn't saved, a bigger one that it was paid twice.
  game.Restart();
  EXPECT_EQ(Owned("20006") - gems, won);
  Open();
  EXPECT_EQ(game.Text("HadClaimText"), "Claimed");
}

// The requirement is never met here, and its count is still 0 at the end, so the battle button can
// only have come from the purchase.
TEST_P(ClashScreens, AreOpenToWhoeverBuysThePass) {
  // Every purchase is granted at once, so no store has to take part.
  SDKModule::BFIAPManager::Instance().ask = [](const DataModule::GlobalIAPInfo&, std::function<void(bool)> answer) {
    answer(true);
  };
  Open();
  EXPECT_FALSE(game.Shows("PVPBtn"));
  game.Tap("Safe/NewSeasonPassEntranceBtn");
  game.Seconds(1);
  game.Tap("Safe/Buy");
  game.Seconds(2);
  game.Tap("ConfirmBtn");
  game.Seconds(1);
  // The panel's name depends on the art: "SeasonPassPanel/Safe/CloseBtn" for the old one,
  // "NewSeasonPassPanel/Safe/CloseBtn" for the new.
  game.Tap((std::string(GetParam()) == "{}" ? "" : "New") + std::string("SeasonPassPanel/Safe/CloseBtn"));
  Settle();
  EXPECT_EQ(clash->requirementStatusBattleNumber, 0);
  EXPECT_TRUE(game.Shows("PVPBtn"));
}

TEST_P(ClashScreens, TellWhatThePlacesOnTheRealBoardsBring) {
  auto& boards = GameModule::BFLeaderboardManager::Instance();
  // The score is sent to the clash's board only, and its arrival is awaited before the panel
  // opens. The season's board gets none, which is why its page must end in "-" further down.
  bool posted = false;
  boards.SetLeaderboardScore(
      3, SeasonManager::Instance().GetCurrentWeeklyClashLeaderboardId(), [&] { posted = true; }, nullptr);
  game.Until([&] { return posted; }, 10, "the score");
  clash->requirementStatusBattleNumber = SeasonManager::needBattleNumber();
  Open();
  const std::string place = game.Text("NewPlayerLeaderboardItem/RankingBG/RankingText");
  // The exact place depends on the others on the board, so any digit but 0 will do. What counts is
  // that the preview names the same place as the list.
  EXPECT_NE(place.find_first_of("123456789"), std::string::npos) << place;
  game.Tap("RewardPreviewBtn");
  Settle();
  EXPECT_EQ(game.Text("SelfRewardPreview/Who/RankText"), place);
  EXPECT_TRUE(game.Shows("Self_NewRewardItemUIScrollView"));
  game.Tap("Page/SwitchBtns/SeasonToggle");
  Settle();
  EXPECT_TRUE(game.Text("SelfRewardPreview/Who/RankText").ends_with("-")) << "no battle of the season is known there";
  EXPECT_FALSE(game.Shows("Self_NewRewardItemUIScrollView"));
}

// A battle is in the record but no score was ever sent. Opening the panel after the battles must
// still end with a place above 0 and a reward to claim.
TEST_P(ClashScreens, BringAPlaceAlsoForBattlesThatTheServerMissed) {
  clash->battlesNumber = 1;
  clash->battleLogs = {{true, "", 0}};
  GoTo(clash->GetConfig()->GetBattleEndTime());
  Open();
  EXPECT_TRUE(game.Shows("ClaimBtn"));
  EXPECT_GT(clash->rank, 0);
}

// Until the day after its last clash, when there is no clash at all; and the server had lost all.
TEST_P(ClashScreens, PayForASeasonWhoseClashesAreOver) {
  const auto& clashes = SeasonManager::Instance().weeklyClashConfigs;
  // Integer division finds the last full group of four: with 10 clashes, 10 / 4 * 4 - 1 is 7, the
  // eighth clash. There must be at least four, or the index would wrap around.
  GoTo(clashes[clashes.size() / 4 * 4 - 1].GetBattleStartTime());
  const auto season = SeasonManager::Instance().GetCurrentWeeklyClashSeasonData();
  season->battlesNumber = 1;
  GoTo(season->GetConfig()->GetEndTime().AddDays(2));
  // Without this the test could pass by way of a running clash and say nothing about the time
  // after the last one.
  ASSERT_FALSE(SeasonManager::Instance().GetCurrentWeeklyClash());
  OpenSeason();
  game.Seconds(1);
  game.Restart();
  ASSERT_TRUE(game.Until([&] { return game.Shows("ClaimBtnBG/ClaimBtn"); }, 40, "the result"));
  game.Seconds(2);
  game.Tap("ClaimBtnBG/ClaimBtn");
  // The record is fetched anew, since season was taken before the restart and may no longer be the
  // one in use.
  EXPECT_TRUE(SeasonManager::Instance().GetCurrentWeeklyClashSeasonData()->hadClaimSeasonReward);
}

// The panel is opened twice without a server: first while the podium is still remembered, then
// when nothing is and a battle waits for its place. Neither time may it offer a reward.
TEST_P(ClashScreens, SayWhatCannotBeReachedAndShowTheRest) {
  GoTo(clash->GetConfig()->GetBattleEndTime());
  // Answers are good for five seconds: the own place, which the report on the clash asks for, and then this one.
  constexpr int kPodium = 3, kForgotten = 6;
  // Six seconds outlast the five for which an answer is good, so the own place is forgotten. The
  // podium is asked for only afterwards and is therefore still known when the server goes.
  game.Seconds(kForgotten);
  bool isKnown = false;
  GameModule::BFLeaderboardManager::Instance().GetLeaderboardTop(
      SeasonManager::Instance().GetCurrentWeeklyClashLeaderboardId(), kPodium, [&](const auto&) { isKnown = true; },
      nullptr);
  game.Until([&] { return isKnown; }, 10, "the first places");
  // From here on requests go to a place where no server answers.
  Zandor::Nakama::Server::BackendHosts::Use(game.Folder() + "/nobody", "");
  const auto open = [this] {
    UIFramework::UIManager::Instance().ShowPanel(SeasonManager::GetWeeklyClashPanelPath()).Forget();
    // Waits for the tip and not for the mask, as the tip is how the panel says that a board can't
    // be reached.
    game.Until([&] { return game.Shows("MiniGameTipPanel/TipPop"); }, 60, "the tip");
  };
  open();
  EXPECT_TRUE(game.Shows("NewWeeklyClashRoleRankingItem3"));
  EXPECT_FALSE(game.Shows("ClaimBtn"));
  // Now the podium is forgotten too, and clearing the stored places removes the last source the
  // panel could fall back on.
  game.Seconds(kForgotten);
  clash->rankData.clear();
  clash->battlesNumber = 1;
  open();
  game.Until([] { return !GameModule::MaskManager::Instance().IsHeld(); }, 60, "the end of the search");
  // A rank of 0 stands for a place not known yet. Storing a made-up one here would keep the panel
  // from asking again.
  EXPECT_EQ(clash->rank, 0) << "it is asked again next time";
  EXPECT_FALSE(game.Shows("ClaimBtn") || game.Shows("Nobody"));
}

// His place is known, but the board could not be told of his last battle. It pays once only.
TEST_P(ClashScreens, PayForNoPlaceThatLacksABattle) {
  auto& boards = GameModule::BFLeaderboardManager::Instance();
  const std::string board = SeasonManager::Instance().GetCurrentWeeklyClashLeaderboardId();
  bool isPosted = false, isKnown = false;
  boards.SetLeaderboardScore(
      3, board, [&] { isPosted = true; }, nullptr);
  game.Until([&] { return isPosted; }, 10, "the score");
  GoTo(clash->GetConfig()->GetBattleEndTime());
  // Counts a battle in the record after the score was sent, so the board may lag behind what the
  // player has fought.
  clash->battlesNumber = 1;
  // Asked for right before the server goes, so that the answer is still good when the panel opens.
  // The place can then be shown, yet the claim must stay hidden.
  boards.GetPlayerRank(
      board, 100, [&](const auto&) { isKnown = true; }, nullptr);
  game.Until([&] { return isKnown; }, 10, "the place");
  Zandor::Nakama::Server::BackendHosts::Use(game.Folder() + "/nobody", "");
  Open();
  EXPECT_NE(game.Text("RankingBG/RankingText").find_first_of("123456789"), std::string::npos);
  EXPECT_FALSE(game.Shows("ClaimBtn"));
}

// The clash's board is still known and answers before the season's, which was asked for first.
TEST_P(ClashScreens, KeepThePlaceInTheClashWhenTheSeasonsBoardComesLate) {
  auto& boards = GameModule::BFLeaderboardManager::Instance();
  int posted = 0;
  // Counts the answers, so that one wait covers both boards. The scores, 3 and 38, go to different
  // boards and must not be mixed up.
  const auto post = [&](int score, const std::string& board) {
    boards.SetLeaderboardScore(
        score, board, [&] { ++posted; }, nullptr);
  };
  post(3, SeasonManager::Instance().GetCurrentWeeklyClashLeaderboardId());
  post(38, SeasonManager::Instance().GetSeasonLeaderboardIdByWeeklyClash());
  game.Until([&] { return posted == 2; }, 10, "the scores");
  clash->battlesNumber = 1;
  GoTo(clash->GetConfig()->GetBattleEndTime());
  Open();
  const int place = clash->rank;
  // The checks below rely on a place behind the first three, so the test stops here without one.
  ASSERT_GT(place, 3);

  // Forgetting the place forces the panel to ask again. The two toggles are then set directly, one
  // right after the other, so the season's request is still open when the clash's is made.
  clash->rank = 0;
  game.Element("SeasonToggle")->Get<engine::Toggle>()->SetOn(true);
  game.Element("WeeklyToggle")->Get<engine::Toggle>()->SetOn(true);
  Settle();
  // An answer for the season that comes last must not overwrite the place in the clash.
  EXPECT_EQ(clash->rank, place);
  EXPECT_TRUE(game.Text("RankingBG/RankingText").ends_with(std::to_string(place)));
}

TEST_P(ClashScreens, TellTheResultAtTheNextStart) {
  bool posted = false;
  GameModule::BFLeaderboardManager::Instance().SetLeaderboardScore(
      3, SeasonManager::Instance().GetCurrentWeeklyClashLeaderboardId(), [&] { posted = true; }, nullptr);
  game.Until([&] { return posted; }, 10, "the score");
  clash->battlesNumber = 1;
  GoTo(clash->GetConfig()->GetBattleEndTime());
  // Both values are copied while the old clash is still the current one; they are needed after the
  // clock has moved on.
  const std::string id = clash->id;
  const engine::DateTime next = clash->GetConfig()->GetStartTime().AddDays(7);
  OpenSeason();
  game.Seconds(1);
  game.Restart();
  ASSERT_TRUE(game.Until([&] { return game.Shows("ClaimBtnBG/ClaimBtn"); }, 40, "the result"));
  game.Seconds(2);
  Picture("clash-5-" + std::string(GetParam() == std::string("{}") ? "old" : "new"));
  // The next clash has begun before he looks at it.
  const SeasonManager& seasons = SeasonManager::Instance();
  GoTo(next);
  // If the same clash were still running, the checks on the claim below would prove nothing.
  ASSERT_NE(seasons.GetCurrentWeeklyClashData()->id, id);
  const int coins = Owned("20005");
  game.Tap("ClaimBtnBG/ClaimBtn");
  game.Seconds(2);
  EXPECT_GT(Owned("20005"), coins);
  // The claim belongs to the clash with the remembered id, although another is current by now, and
  // the current one's own flag must stay untouched.
  EXPECT_TRUE(seasons.IsWeeklyClashRewardClaimed(id));
  EXPECT_FALSE(seasons.GetCurrentWeeklyClashData()->hadClaimReward) << "that of the next one is still to come";
}

// Each test runs once per art. The fixture and the tests recognise the old art by the exact text
// "{}", so a further value would count as the new one.
INSTANTIATE_TEST_SUITE_P(Arts, ClashScreens, testing::Values(R"({"ArtVisualV1": 1})", "{}"));

}  // namespace
