/*
 * Keeps the island of the city's first form: which tiles exist, which are open, what each costs
 * and which talent levels they have raised. The player's record behind City() is the shared state,
 * and the scene objects in HexBehaviours follow it, one for each key. Init brings the record into
 * shape before anything is shown, and Generate lays the scene objects later. A tap found in OnTick
 * goes to OpenHex, which pays, changes the record and saves it before the tile turns. HexIsOpen
 * then shows the neighbours, which are in the record by that time.
 */
#include "game/meta/maincity/HomelLandCtrl.h"

#include <algorithm>
#include <array>
#include <deque>
#include <set>

#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/platform/Desktop.h"
#include "engine/task/Waits.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalBuildInfo.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/SteerManager.h"
#include "game/meta/maincity/CitizenBehaviour.h"
#include "game/meta/maincity/CityLand.h"
#include "game/meta/maincity/CityModes.h"
#include "game/meta/maincity/OutsiderHexBehaviour.h"
#include "game/meta/maincity/UpgradeMainTowerManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/TipManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerMainCityData;
using DataModule::UserOutsiderHexData;
using engine::Dice;
using StrConstants::Events;
using StrConstants::ResourcesId;

namespace {

// Always tried in this order.
constexpr struct {
  std::string_view talentId, buildType;
} kKinds[] = {{"1001", "Attack"}, {"1002", "Hp"}, {"1003", "CoinOutPut"}};
// Also the sum of the levels of a player who has raised nothing, since Level gives 1 for each
// kind. CreateFirstLayout compares with it.
constexpr std::size_t kKindCount = std::size(kKinds);
// Land that was laid out open raises nothing.
constexpr const char *kNoTalent = "1", *kCastleBuild = "1001", *kHome = "1004";

PlayerMainCityData& City() {
  return *DataManager::newUserData->playerMainCityData;
}

// Null means that no land is recorded at that key. CreatNearHex takes this as a gap to fill,
// HexIsOpen as nothing to show.
HomelLandCtrl::Record Find(std::string_view key) {
  const auto& all = City().HexDatas;
  const auto found = std::ranges::find_if(all, [key](const auto& hex) { return hex->key == key; });
  return found == all.end() ? nullptr : *found;
}

// Takes a random element out of the list, so repeated calls never give the same one twice. The
// list must not be empty, and the upper end of Range is not itself drawn, or the index would run
// past the end.
template <class T>
T TakeAny(std::vector<T>& from) {
  const auto place = from.begin() + Dice::Seen().Range(0, static_cast<int>(from.size()));
  T taken = std::move(*place);
  from.erase(place);
  return taken;
}

// One of the buildings for it, or a home.
std::string AnyBuild(std::size_t kind) {
  const auto& rows = DataManager::GlobalInfo->buildInfos;
  std::vector<std::string> ids;
  for (const auto& row : rows) {
    if (row.type == kKinds[kind].buildType) ids.push_back(row.id);
  }
  // The last row joins the draw whatever its type, so the list has at least one id. With three
  // attack rows there are four candidates. It is taken by its position, while citizens look for
  // kHome by id, so the order of the table matters here.
  ids.push_back(rows[rows.size() - 1].id);
  return TakeAny(ids);
}

// Does not look for an existing tile with the same key; callers see to that. It appends to
// HexDatas, so nobody may be iterating over that list meanwhile.
void Add(const std::string& key, std::size_t kind, bool isOpen) {
  auto hex = std::make_shared<UserOutsiderHexData>();
  hex->key = key;
  hex->talentId = isOpen ? kNoTalent : kKinds[kind].talentId;
  // The price is the one at the present level, which is what opening the tile will cost. Land laid
  // out open was never paid for and keeps 0.
  hex->price = isOpen ? 0 : HomelLandCtrl::Price(hex->talentId, HomelLandCtrl::Level(hex->talentId));
  hex->buildID = AnyBuild(kind);
  hex->isOpen = isOpen;
  City().HexDatas.push_back(std::move(hex));
}

// The first so many places around the castle, it included, from the middle outwards.
std::vector<std::string> Outwards(std::size_t count) {
  std::vector<std::string> places{std::string(CityLand::kCastle)};
  // The list is its own queue: the neighbours of place 0 are added first, then those of place 1,
  // and so on. A step may add more than is asked for, which the resize cuts off; a count of 0
  // drops even the castle.
  for (std::size_t i = 0; places.size() < count; ++i) {
    for (const std::string& near : CityLand::Around(places[i])) {
      if (std::ranges::find(places, near) == places.end()) places.push_back(near);
    }
  }
  places.resize(count);
  return places;
}

// What is left over goes to the later ones.
std::array<int, 3> DivideIntoThreeParts(int n) {
  // The parts add up to n again: 10 gives 3, 3 and 4, and 11 gives 3, 4 and 4. CreateOldLayout
  // relies on this to empty its ring exactly.
  return {n / 3, (n + 1) / 3, (n + 2) / 3};
}

void Save() {
  SDKModule::CloudSaveManager& saves = SDKModule::CloudSaveManager::Instance();
  saves.SaveData<PlayerMainCityData>();
  saves.SaveAtOnce();
}

}  // namespace

// --- Talents

int HomelLandCtrl::Level(std::string_view talentId) {
  // A talent without an entry counts as level 1, so new players need no entries.
  const int* level = City().playerTalentLevel.Find(talentId);
  return level ? *level : 1;
}

// Only ids from kKinds have a formula to look up. Add and UpdatePrices ask for closed tiles only,
// so the kNoTalent of land laid out open does not get here.
int HomelLandCtrl::Price(std::string_view talentId, int level) {
  const auto& row = DataManager::GlobalInfo->talentFormulasInfoDic.Get(talentId);
  return ToolModule::FormulaTool::EvaluateFormula(row.upgradeRequireAssetFormulas, level).ToInt();
}

int HomelLandCtrl::Value(std::string_view talentId, int level) {
  const auto& row = DataManager::GlobalInfo->talentFormulasInfoDic.Get(talentId);
  return ToolModule::FormulaTool::EvaluateFormula(row.numFormulas, level).ToInt();
}

int HomelLandCtrl::LevelLimit() {
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  // Ranks count from 1 and rows from 0. With five rows, a DanNum of 0 reads the first row and 9
  // reads the last. The table must have a row, since clamp needs its upper bound to be no less
  // than 1.
  const int rank = std::clamp(DataManager::newUserData->playerArenaData->DanNum, 1, static_cast<int>(ranks.size()));
  return ranks[static_cast<std::size_t>(rank - 1)].talentLimitLevel;
}

// Sees stored entries only: without any it gives 0, where Level would give 1.
int HomelLandCtrl::GetMaxTalentLevel() {
  int most = 0;
  for (const auto& [id, level] : City().playerTalentLevel) most = std::max(most, level);
  return most;
}

// Works everything out anew from the levels, so it can be repeated after each change to them.
void HomelLandCtrl::UpdateWorth() {
  PlayerMainCityData& city = City();
  for (const auto& [id, type] : kKinds) city.playerTalentNew.Set(std::string(id), Value(id, Level(id)));
  // The castle grows with every rank that its talents have passed.
  constexpr std::size_t kLooks = 4;
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  city.castleLook = 1;
  // Later ranks overwrite earlier ones, which expects the limits to rise. With limits 10, 20 and
  // 30 and a best level of 21 the look becomes 2, then 3, and stays there. A level equal to the
  // limit has not passed it.
  for (std::size_t i = 0; i < std::min(kLooks, ranks.size()); ++i) {
    if (GetMaxTalentLevel() > ranks[i].talentLimitLevel) city.castleLook = static_cast<int>(i) + 2;
  }
}

// --- The island

engine::Task<> HomelLandCtrl::Init() {
  // Set for either form of the city, hence before the return that ends the start for the other
  // one.
  FundManager::Instance().cityShowsPass = !CityModes::FirstCity;
  if (!CityModes::FirstCity) co_return;
  if (City().HexDatas.empty()) CreateFirstLayout();
  // A layout made just now has already set the flag. Otherwise the repair would throw away its
  // closed ring at once.
  if (!DataManager::newUserData->playerCoreData->hadFixedHexData) RepairLayout();
  // Must follow the repair, which leaves only open land behind and counts on this to grow the
  // closed tiles again.
  Complete();
  UpdateWorth();
  Save();

  page_.Open([this](bool shown) { PageChanged(shown); });
  EventModule::EventManager& events = EventModule::EventManager::Instance();
  // Whenever there is more or less wood.
  events.StartListening(Events::UpdateUpgradeMainTowerTextUI, this, &HomelLandCtrl::Refresh);
  DataManager::Instance().onRecordRefilled.Add(this, &HomelLandCtrl::TakeOver);
  // Until this has run there is no trigger, which is why Refresh tests the pointer first.
  GameManager::Instance().RegisterOnGameManagerInitComplete([this] {
    redDotThrottleTrigger = std::make_unique<Pipwork::ThrottleTrigger>(0.2f, [this] { CheckRedDot(); });
    redDotThrottleTrigger->RegisterOneTrigger();
  });
}

void HomelLandCtrl::CreateFirstLayout() {
  DataManager::newUserData->playerCoreData->hadFixedHexData = true;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  // The castle has to be the first tile of the record: RepairLayout hands out places by index, and
  // the first place is the castle's. Add draws some building for it, which the next line replaces.
  Add(std::string(CityLand::kCastle), 0, true);
  City().HexDatas.back()->buildID = kCastleBuild;
  int sum = 0;
  for (const auto& [id, type] : kKinds) sum += Level(id);
  // Levels 1, 1 and 1 give 3 and a fresh island. Levels 3, 1 and 2 give 6, so three tiles must
  // already lie open.
  if (sum > static_cast<int>(kKindCount)) return CreateOldLayout(sum);
  std::size_t next = 0;
  // The kinds take turns around the castle, so with six neighbours each of them comes up twice.
  for (const std::string& key : CityLand::Around(CityLand::kCastle)) Add(key, next++ % kKindCount, false);
}

// Somebody whose talents have grown already has as much land.
void HomelLandCtrl::CreateOldLayout(int sum) {
  // One tile for each level above 1, and the castle. Levels 3, 1 and 2 make 2 + 0 + 1 tiles and
  // one more, which is 6 - 2 = 4.
  std::vector<std::string> places = Outwards(static_cast<std::size_t>(sum) - 2);
  // Taken before the castle leaves the list: it must not be given out again, yet it still counts
  // as land when the ring is sought.
  const std::set<std::string> island(places.begin(), places.end());
  places.erase(places.begin());
  for (std::size_t kind = 0; kind < kKindCount; ++kind) {
    for (int level = Level(kKinds[kind].talentId); level > 1 && !places.empty(); --level) {
      Add(TakeAny(places), kind, true);
    }
  }
  std::vector<std::string> ring;
  // So far the record holds only open land, so this finds the edge of the island. The closed tiles
  // are added after the loop, or they would be given neighbours too.
  for (const Record& hex : City().HexDatas) {
    for (const std::string& near : CityLand::Around(hex->key)) {
      if (!island.count(near) && std::ranges::find(ring, near) == ring.end()) ring.push_back(near);
    }
  }
  const auto shares = DivideIntoThreeParts(static_cast<int>(ring.size()));
  for (std::size_t kind = 0; kind < kKindCount; ++kind) {
    for (int i = 0; i < shares[kind]; ++i) Add(TakeAny(ring), kind, false);
  }
}

// Older records may hold keys that lie nowhere. Open land moves together around the castle.
void HomelLandCtrl::RepairLayout() {
  auto& all = City().HexDatas;
  // Closed tiles hold nothing that was paid for, so they can be dropped and made anew.
  std::erase_if(all, [](const Record& hex) { return !hex->isOpen; });
  const auto places = Outwards(all.size());
  // Only the keys change; building, talent and price stay with the tile. The castle keeps the
  // middle because it is first in both lists.
  for (std::size_t i = 0; i < all.size(); ++i) all[i]->key = places[i];
  DataManager::newUserData->playerCoreData->hadFixedHexData = true;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

// Fills the gaps around one tile with closed land. The caller marks that tile as open beforehand,
// so that it no longer counts among the closed ones below.
void HomelLandCtrl::CreatNearHex(std::string_view key) {
  std::vector<std::string> missing;
  for (const std::string& near : CityLand::Around(key)) {
    if (!Find(near)) missing.push_back(near);
  }
  int closed[kKindCount] = {};
  for (const Record& hex : City().HexDatas) {
    for (std::size_t kind = 0; kind < kKindCount; ++kind) {
      closed[kind] += !hex->isOpen && hex->talentId == kKinds[kind].talentId;
    }
  }
  // The kind with the fewest closed tiles on the whole island, and the first of them when several
  // are equal. Counts of 2, 1 and 1 give index 1, which is health.
  const auto rarest = static_cast<std::size_t>(std::ranges::min_element(closed) - closed);
  // Exactly three gaps get one tile of each kind. Any other number goes entirely to the rarest
  // kind, which is not counted again in between.
  for (std::size_t i = 0; i < missing.size(); ++i) Add(missing[i], missing.size() == kKindCount ? i : rarest, false);
}

void HomelLandCtrl::Complete() {
  // A copy, because CreatNearHex appends to the record while this loop runs. What it adds is
  // closed and needs no visit.
  const auto all = City().HexDatas;
  for (const Record& hex : all) {
    if (hex->isOpen) CreatNearHex(hex->key);
  }
  UpdatePrices();
}

void HomelLandCtrl::UpdatePrices() {
  // An open tile keeps what was paid for it.
  for (const Record& hex : City().HexDatas) {
    // Closed tiles of one talent share a price that depends on its level, so opening one changes
    // the others. What open tiles keep is added up by HomelLandCtrlNew::CheckReturnWood and must
    // stay as it was paid.
    if (!hex->isOpen) hex->price = Price(hex->talentId, Level(hex->talentId));
  }
}

void HomelLandCtrl::TakeOver(const DataModule::BFServerBaseData& refilled) {
  // The notice comes for other records as well, and comparing addresses picks out the city's.
  if (&refilled != &City()) return;
  if (City().HexDatas.empty()) CreateFirstLayout();
  Complete();
  UpdateWorth();
  if (!isCreated_) return;
  // Tiles already seen are handed their new record through Lay, so they do not go on showing the
  // old one.
  for (const Record& hex : City().HexDatas) Lay(hex);
  Refresh();
}

static void Report(std::string_view talentId) {
  auto& reports = SDKModule::ReportEventsManager::Instance();
  if (talentId == StrConstants::Other::BuildingType_Atk) reports.MainTowerUpgradeAttackRbi();
  if (talentId == StrConstants::Other::BuildingType_Hp) reports.MainTowerUpgradeHpRbi();
  if (talentId == StrConstants::Other::BuildingType_Gold) reports.MainTowerUpgradeCdRbi();
}

void HomelLandCtrl::OpenHex(OutsiderHexBehaviour& hex) {
  const Record data = hex.data;
  if (data->isOpen) return;
  const std::string id = data->talentId;
  UserResourcesManager& balances = UserResourcesManager::Instance();
  // The limit counts only for somebody with enough wood. A player who is short of it fails at Pay
  // below and sees no tip about the limit.
  const bool isHighest = balances.CanPay(ResourcesId::Wood, data->price) && Level(id) >= LevelLimit();
  if (isHighest) {
    UIModule::TipManager::ShowTip(
        ToolModule::StringTool::GetLocalization(StrConstants::LocTermKeys::TipPanel_LevelLimit));
  }
  // At the limit Pay is not even called, so no wood is taken.
  if (isHighest || !balances.Pay(ResourcesId::Wood, data->price, CurrencyTransactionSceneType::maincity_upgrade)) {
    return engine::Desktop::Shared().playHaptic(engine::Haptic::MediumImpact);
  }
  // The level comes first, since prices and worth are worked out from it. The save follows once
  // the new neighbours are in the record as well.
  City().playerTalentLevel.Set(id, Level(id) + 1);
  data->isOpen = true;
  CreatNearHex(data->key);
  UpdatePrices();
  UpdateWorth();
  Save();

  UpgradeMainTowerManager::UpgradeTalent(id);
  Report(id);
  AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::Upgrade);
  engine::Desktop::Shared().playHaptic(engine::Haptic::MediumImpact);
  // Shown only after the record is saved. The Refresh that follows brings the new prices to the
  // other tiles.
  hex.Open();
  Refresh();
}

void HomelLandCtrl::HexIsOpen(OutsiderHexBehaviour& hex) {
  for (const std::string& near : CityLand::Around(hex.data->key)) {
    // Neighbours that lie there already only follow their record again, so this may meet them more
    // than once.
    if (const Record record = Find(near)) Lay(record);
  }
  if (hex.data->buildID == kHome) CreatCitizen(hex.data->GetPosition(), true).Forget();
}

// --- What is seen

engine::Task<> HomelLandCtrl::Generate() {
  // The first flag stops a second building of the island, the second a call that comes while the
  // first one is still waiting.
  if (isCreated_ || isCreating_) co_return;
  isCreating_ = true;
  const MaskManager::Hold mask(StrConstants::MaskPanelKeys::HomelLand, true);
  try {
    co_await page_.CreateSea();
    hexPrefab = co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>("TileBase");
    // Set before the waits that follow, so that a record refilled during them is laid by TakeOver.
    isCreated_ = true;
    // A copy, because the record can grow while the camera and the citizens are awaited.
    const auto all = City().HexDatas;
    for (const Record& hex : all) Lay(hex);
    co_await page_.CreateCamera();
    for (const Record& hex : all) {
      if (hex->isOpen && hex->buildID == kHome) co_await CreatCitizen(hex->GetPosition(), false);
    }
  } catch (const engine::Cancelled&) {
    throw;
  } catch (...) {
    engine::Log::Exception(engine::Log::CurrentException(), "the island of the city");
  }
  isCreating_ = false;
}

void HomelLandCtrl::Lay(const Record& record) {
  if (!hexPrefab) return;
  const auto known = HexBehaviours.find(record->key);
  // An entry whose object is gone does not count as known; a new tile is made and takes its place.
  if (known != HexBehaviours.end() && known->second) return known->second->Follow(record);
  engine::SceneObject* made = hexPrefab->Instantiate(record->GetPosition(), {}, page_.Root());
  auto* hex = made->Add<OutsiderHexBehaviour>();
  HexBehaviours[record->key] = hex;
  hex->InitInfo(record);
  SteerManager& steer = SteerManager::Instance();
  if (record->key == CityLand::kCastle) {
    steer.Record("mainCitySystem_MainCity", *made);
  } else if (!record->isOpen && !steer.Target("mainCitySystem_CanBuyHex")) {
    // The first closed tile to be laid becomes the target, and later ones leave it alone while it
    // is there.
    steer.Record("mainCitySystem_CanBuyHex", *made);
  }
}

void HomelLandCtrl::Refresh() {
  if (redDotThrottleTrigger) redDotThrottleTrigger->RegisterOneTrigger();
  for (const auto& [key, hex] : HexBehaviours) {
    if (hex) hex->UpdateTmUiText();
  }
}

void HomelLandCtrl::PageChanged(bool shown) {
  if (shown) Refresh();
}

void HomelLandCtrl::CheckRedDot() {
  int sum = 0;
  for (const auto& [id, level] : City().playerTalentLevel) sum += level;
  // True while some talent has room left: with a limit of 10, levels 10, 10 and 9 make 29, less
  // than 30. The wood is measured against the first talent's price at the highest level, not
  // against a certain tile.
  const bool ready = sum < static_cast<int>(kKindCount) * LevelLimit() &&
                     UserResourcesManager::Instance().Wood() >= Price(kKinds[0].talentId, GetMaxTalentLevel()) &&
                     FeatureUnlockManager::Instance().IsUnlock(StrConstants::FeatureId::Fief, false);
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::Fief_TileUnLock, ready);
}

void HomelLandCtrl::OnTick() {
  if (!isCreated_) return;
  engine::SceneObject* tapped = page_.Tapped();
  // The tap may hit a part of the tile, so the tile is sought upwards from there. OpenHex itself
  // turns away those that are open.
  if (auto* hex = tapped ? tapped->GetAbove<OutsiderHexBehaviour>() : nullptr) OpenHex(*hex);
}

// --- Citizens

engine::Task<> HomelLandCtrl::CreatCitizen(engine::Vec3 place, bool isNew) {
  constexpr const char* kFigures[] = {"Citizen_A", "Citizen_B", "Citizen_C"};
  constexpr float kAside = 0.5f;
  Dice& dice = Dice::Seen();
  // Each axis moves half a unit one way or the other, giving four spots around the middle. A tile
  // at 2 and 3 may put its citizen at 2.5 and 2.5.
  place.x += dice.Range(0, 2) == 0 ? kAside : -kAside;
  place.z += dice.Range(0, 2) == 0 ? kAside : -kAside;
  place.y = 0;
  const char* name = kFigures[dice.Range(0, 3)];
  const auto figure = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(name);
  // Without its figure the citizen is simply left out, and the island goes on.
  if (!figure) co_return;
  figure->Instantiate(place, {}, page_.Root())->Add<CitizenBehaviour>(isNew);
}

std::vector<engine::Vec3> HomelLandCtrl::GetPathFindingTarget(engine::Vec3 from) const {
  std::vector<std::string> targets;
  std::string start(CityLand::kCastle);
  float nearest = std::numeric_limits<float>::max();
  for (const auto& [key, hex] : HexBehaviours) {
    // Only tiles whose scanEnd is set can be walked on, both as a goal and on the way.
    if (!hex || !hex->scanEnd) continue;
    targets.push_back(key);
    const float distance = Distance(hex->data->GetPosition(), from);
    // The walk starts from the tile nearest to the citizen. The castle set above is only a first
    // value: once there is any target, some tile has replaced it.
    if (distance < nearest) nearest = distance, start = key;
  }
  if (targets.empty()) return {};
  // This may draw the start itself, and then the way is empty.
  const std::string target = TakeAny(targets);
  // Where each tile was reached from.
  std::map<std::string, std::string> back{{start, ""}};
  // Searches in widening rings, so the way found crosses the fewest tiles. The front leaves the
  // queue only after the body, which still reads it for each neighbour.
  for (std::deque<std::string> open{start}; !open.empty() && !back.count(target); open.pop_front()) {
    for (const std::string& near : CityLand::Around(open.front())) {
      const auto hex = HexBehaviours.find(near);
      if (hex == HexBehaviours.end() || !hex->second || !hex->second->scanEnd) continue;
      // An entry in back also marks a tile as visited, so the first way to it stays.
      if (back.try_emplace(near, open.front()).second) open.push_back(near);
    }
  }
  std::vector<engine::Vec3> way;
  // Open land may lie in separate pieces, and a target on another piece cannot be reached.
  if (!back.count(target)) return way;
  // Goes from the target back to the start, which is left out. A way from A over B to C is
  // gathered as C, B and then turned round.
  for (std::string at = target; at != start; at = back[at])
    way.push_back(HexBehaviours.find(at)->second->data->GetPosition());
  std::ranges::reverse(way);
  return way;
}

}  // namespace GameModule
