/*
 * Builds a player who is well into the game, for use by the developers' tools. Load starts from
 * the sample player, then marks tutorials and features as done, and fills arenas, chests, emotes,
 * cards, artifacts and balances. What he gets follows from places in the tables and from fixed
 * numbers, not from chance, so the same tables and sample give the same player. The helpers write
 * straight into the records of DataManager's current user, which therefore have to be loaded
 * first.
 */
#include "game/devtools/ExamplePlayer.h"

#include <algorithm>

#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/records/UserWeeklyActivityData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/data/tables/GlobalFeatureUnlockInfo.h"
#include "game/data/tables/GlobalTutorialInfo.h"
#include "game/devtools/SampleScenes.h"
#include "game/meta/progression/BoxManager.h"

namespace GameModule {

using DataModule::DataManager;
using StrConstants::ResourcesId;

// Whom he owns: the first two of three cards, each as strong as its place in the table says.
static void GiveCards(DataModule::PlayerCardData& cards) {
  int place = 0;
  for (const auto& card : cards.userHeroCardDataList) {
    // Counts skipped cards too, so a card's kind depends on its place alone. Kinds 0 to 3 are
    // given and 4 and 5 are passed over unless already unlocked. Kind 0 gets at least level 7 and
    // kind 3 at least level 4; a higher level stays.
    const int kind = place++ % 6;
    if (!card->IsUnlock() && kind > 3) continue;
    card->level = std::max(card->level, 7 - kind);
    card->isFound = true;
    // The place has already moved on: the first card gets 4 copies and the third 6, while the
    // second of each six gets 240.
    card->count = std::to_string(kind == 1 ? 240 : 3 + place);
  }
}

static void GiveArtifacts(DataModule::PlayerArtifactData& artifacts) {
  int place = 0;
  for (const auto& artifact : artifacts.userPropDataList) {
    // Leaves out the third, sixth and so on. The others get at least level 1 to 4 by their place:
    // place 2 gives level 3, place 4 gives level 1, and place 7 gives level 4.
    if (++place % 3 == 0) continue;
    artifact->level = std::max(artifact->level, 1 + place % 4);
    artifact->count = std::to_string(place);
  }
}

static void OpenArenas(DataModule::PlayerArenaData& record) {
  constexpr std::size_t kArenas = 5;
  record.DanNum = 5;
  int trophies = 0;
  for (std::size_t i = 0; i < std::min(kArenas, record.userArenaDataList.size()); ++i) {
    auto& arena = *record.userArenaDataList[i];
    arena.isUnLock = arena.hasFight = true;
    arena.gameCountArena = 12;
    // The arenas and their table are read by the same index, so their order has to agree. The
    // first four are complete and the fifth lacks 60 trophies: if they required 100, 200, 300, 400
    // and 500, the sum would be 1440.
    arena.trophyNum = DataManager::GlobalInfo->arenaInfos[i].completeTrophyRequire - (i + 1 == kArenas ? 60 : 0);
    trophies += arena.trophyNum;
  }
  DataManager::newUserData->playerResourcesData->ChangeResourceCount(ResourcesId::Trophy, trophies);
  DataManager::newUserData->playerCoreData->TheHighestTrophy = trophies;
}

static void FillChestPlaces(DataModule::PlayerChestData& chests) {
  const auto chest = [](int box, bool open, const char* arena = "1001") {
    auto made = BoxManager::Instance().GetOneBoxDataByArenaId(arena, box);
    made->isUnlockEd = open;
    return made;
  };
  // They stay where they are in either art.
  chests.handleAToBBoxSlot = chests.handleBToABoxSlot = true;
  // The last of the four places is left empty.
  chests.userBoxData = {chest(3, true), chest(2, false), chest(4, false), nullptr};
  // The newer rules keep more of them beside their places.
  chests.userHasAllBoxdata = chests.userBoxData;
  // The empty place is dropped from the copied list. The three chests remain in both lists, and
  // four more follow, which makes seven.
  chests.userHasAllBoxdata.pop_back();
  for (const int kind : {1, 2, 2, 3}) chests.userHasAllBoxdata.push_back(chest(kind, false, "1004"));
}

engine::Result<> ExamplePlayer::Load() {
  // A failed load is passed on before any record is touched.
  if (auto loaded = SampleScenes::LoadPlayer(); !loaded) return loaded;
  DataModule::NewUserData& player = *DataManager::newUserData;
  player.playerCustomizationData->playerName = "Aria";
  DataModule::PlayerGuideData& guide = *player.playerGuideData;
  guide.isTrainingComplete = guide.oldPlayerFeatureGuideCoveredLegendaryTile = true;
  for (const auto& step : DataManager::GlobalInfo->globalTutorialInfos) {
    guide.UserTutorialDataList.emplace_back(step.id, true);
  }
  for (const auto& feature : DataManager::GlobalInfo->globalFeatureUnlockInfos) {
    auto open = std::make_shared<DataModule::UserFeatureUnlockData>();
    open->isUnlock = true;
    guide.UserUnlockFeatureList[feature.id] = open;
  }
  player.playerCoreData->PlayerGameCount = 64;
  player.playerCoreData->WonGameCount = 39;
  auto& week = player.playerCoreData->userWeeklyActivityData;
  // An existing record is kept, and a new one is made only where there is none.
  if (!week) week = std::make_shared<DataModule::UserWeeklyActivityData>();
  week->unLockActivity = true;
  player.playerMainCityData->unLockTileNum = 24;
  player.playerMainCityData->CheckTitleUpdate(true);
  OpenArenas(*player.playerArenaData);
  FillChestPlaces(*player.playerChestData);
  // Beside those that everybody has, the road of trophies brought him some emotes.
  constexpr std::size_t kEmotes = 12;
  auto& emotes = player.playerCustomizationData->playerExpressionData->HaveExpression;
  for (const auto& emote : DataManager::GlobalInfo->GlobalExpressionInfos) {
    // The size is looked at anew for each emote, so those he already has count towards the twelve.
    // One that he has is not added twice, and a short table leaves him with fewer.
    if (emotes.size() < kEmotes && std::ranges::count(emotes, emote.id) == 0) emotes.push_back(emote.id);
  }
  GiveCards(*player.playerCardData);
  GiveArtifacts(*player.playerArtifactData);
  const std::pair<std::string_view, int> balances[] = {
      {ResourcesId::OutSideCoin, 12480}, {ResourcesId::Exp, 1450},        {ResourcesId::Diamond, 860},
      {ResourcesId::Wood, 412},          {ResourcesId::AbilityStone, 35}, {ResourcesId::UniversalCardR, 40},
      {ResourcesId::UniversalCardSR, 25}};
  // Trophies are not among these balances, because OpenArenas has already passed on their sum.
  for (const auto& [id, balance] : balances) player.playerResourcesData->ChangeResourceCount(id, balance);
  return {};
}

}  // namespace GameModule
