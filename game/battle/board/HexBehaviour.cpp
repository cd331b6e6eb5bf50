/*
 * Prepares a board tile, keeps it in step with its neighbours and hands it to the side that holds
 * it. A set-up method writes key and side first, since the material is looked up by them, then
 * registers for events unless the tile only fills a gap. Openings and falls arrive as events and
 * lead through NearHasOpen to a possible new draw, the labels and canOpen. Units arrive through
 * the role methods, which end in DetermineHexCamp and, when the side changes, in Encroachment.
 * Wherever a draw is renewed, rarity comes before content and content before labels.
 */
#include "game/battle/board/HexBehaviour.h"

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/BoardPaths.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/HexSides.h"
#include "game/battle/board/MaterialsManager.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GuidedBattle.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/TrainingHexConfig.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/presentation/WorldPicture.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;

HexBehaviour::HexBehaviour() = default;
HexBehaviour::~HexBehaviour() = default;

// --- Set up

void HexBehaviour::Init(std::string key, bool isEnemyHex, Quality quality, const HexWishes& wishes) {
  Priority = 1;
  this->key = std::move(key);
  this->isEnemyHex = _initialIsEnemyHex = isEnemyHex;
  // The wish for UnCharted wins over the one for OneStar, and a wished soldier tile counts as
  // OneStar. Wishes for defense and gold mine set their quality further down, after the draw.
  this->quality = wishes.setUnchart                        ? Quality::UnCharted
                  : wishes.setOneStar || wishes.setSoldier ? Quality::OneStar
                                                           : quality;
  ListenAsTile();
  UpdateMaterial();

  // The rarity is settled before the content is drawn. It is lowered on the opponent's half of a
  // guided battle, and under isNoGoldCard for a tile whose z is above 0.
  RandomHexRare();
  if ((isEnemyHex && GuidedBattle::IsPlayed()) || (wishes.isNoGoldCard && Center().z > 0)) LowerLegendary();
  if (CoreGameManager::canCheat && CoreGameManager::goldCardTest && this->quality == Quality::UnCharted) {
    rareLevel = RareLevel::SSSR;
  }
  // What lies beside a tower is decided already.
  auto& scene = BattleGameSceneManager::Instance();
  // A tile with wishes neither reads a mirror record nor writes one. Any() leaves isNoGoldCard
  // out, so a tile with that flag alone still takes part in the mirroring.
  const bool mirrored = scene.mirroredHalves && !wishes.Any();
  const HexMirrorInfo* mirror = wishes.Any() ? nullptr : scene.GetMirror(this->key);
  RandomArchitectureInfoAndCardID(true, mirror);
  if (!mirror) {
    const BattleDeck& deck =
        isEnemyHex ? AIBehaviourManager::Instance().Deck() : EquipCardInfoManager::Instance().Deck();
    // A barracks that was drawn by chance is kept; any other content gives way to one from the
    // deck of the tile's side.
    if ((wishes.setOneStar || wishes.setSoldier) && !(_info && _info->type == "barracks")) Hold(deck.RandomBarracks());
    const bool arrows = deck.Contains(BattleDeck::ArrowTowerId), stones = deck.Contains(BattleDeck::CatapultsId);
    // With neither tower in the deck the wish is dropped and the drawn content stays.
    if (wishes.setDefense && (arrows || stones)) {
      engine::Dice& dice = engine::Dice::Shared();
      this->quality = static_cast<Quality>(dice.RangeInclusive(0, 2));
      // Both ends count, so 0 to 49 are 50 of 101 values. With both towers in the deck, a 30 gives
      // the arrow tower and a 70 the catapults; with only one of them in the deck, that one is
      // taken whatever the dice say.
      const bool lower = dice.RangeInclusive(0, 100) <= 49;
      Hold(BattleDeck::BuildingOf(arrows && (lower || !stones) ? BattleDeck::ArrowTowerId : BattleDeck::CatapultsId));
    }
    if (wishes.setGoldMine) {
      // Must run before Hold replaces the id: the mine is counted here only when the draw gave
      // some other building, not when it gave a mine or nothing.
      if (!_id.empty() && _id != BattleDeck::GoldMineId) scene.GoldMineCountLimitRecordHexCreat();
      this->quality = Quality::OneStar;
      Hold(BattleDeck::BuildingOf(BattleDeck::GoldMineId));
    }
  }
  if (!wishes.setOneStar) RepairSoldierPile();
  RecordHexType();
  RecordPrice();
  // Written last, so that the record holds the final quality, rarity and type.
  if (mirrored) scene.AddToRecord({this->key, this->quality, rareLevel, hexBuildType});
}

// Nothing is drawn here unless the layout asks for a legendary tile. The type from the layout is
// set after Hold and so has the last word, and the legendary promise comes at the end because it
// chooses the content anew.
void HexBehaviour::InitFixed(std::string key, bool isEnemyHex, const DataModule::TrainingHexConfig& config) {
  Priority = 1;
  this->key = std::move(key);
  this->isEnemyHex = _initialIsEnemyHex = isEnemyHex;
  quality = config.quality;
  _isInitFixed = true;
  trainingEndTriggerEventId = config.endTriggerEventId;
  // An empty event id means no lock. The lock itself counts only while a training game runs, see
  // IsTrainingHexLocked.
  trainingLocked = !trainingEndTriggerEventId.empty();
  ListenAsTile();
  UpdateMaterial();
  if (!config.fixedCardId.empty()) Hold(BattleDeck::BuildingOf(config.fixedCardId));
  hexBuildType = hexUIType = config.hexType;
  RecordHexType();
  RecordPrice();
  if (config.isLegendaryTile) ApplyLegendaryTileV1();
}

// The HexSpecial has to exist before the tile listens, as BeGetSpecialHex calls it without a
// check. The tile does not register for the offer and price events, so an opening beside it leads
// to a taking, not to an offer. The returned task is that of laying out its content.
engine::Task<> HexBehaviour::SetSpecialHex(std::string key, bool isEnemy, SpecialHexType type) {
  this->key = std::move(key);
  isEnemyHex = _initialIsEnemyHex = isEnemy;
  isSpecialHex = true;
  _specialHexType = type;
  special_ = Object().Add<HexSpecial>(*this);
  EventManager::Instance().StartListening(Events::HasHexOpen, this, &HexBehaviour::BeGetSpecialHex);
  ListenAsSpecial();
  UpdateMaterial();
  return special_->Lay();
}

// Registers for no event and sets no material: openings and falls beside it leave it as it is.
void HexBehaviour::InitHiddenOccupancyHex(std::string key, bool isEnemyHex) {
  this->key = std::move(key);
  this->isEnemyHex = _initialIsEnemyHex = isEnemyHex;
  IsHiddenOccupancyHex = true;
  Priority = -1;
  quality = Quality::UnCharted;
  hexBuildType = hexUIType = HexType::UnCharted;
}

void HexBehaviour::ListenAsTile() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::CraetHexEndCreatMainTower, this, &HexBehaviour::CreatMainTower);
  events.StartListening(Events::PlayerCoinChange, this, &HexBehaviour::UpdateCoinColor);
  events.StartListening(Events::CraetHexEnd, this, &HexBehaviour::UpdateHexItemUI);
  events.StartListening(Events::HasHexOpen, this, &HexBehaviour::UpdateHexItemUI);
  events.StartListening(Events::CraetHexEnd, this, &HexBehaviour::CheckCanOpen);
  events.StartListening(Events::HasHexOpen, this, &HexBehaviour::CheckCanOpen);
  events.StartListening(Events::UpdateHexItemUI, this, &HexBehaviour::UpdateHexItemUI);
  ListenAsSpecial();
  events.StartListening(Events::LableSystemPlayerRefreshHex, this, &HexBehaviour::LableTestPlayerRefeshHex);
  events.StartListening(Events::LableSystemEnemyRefreshHex, this, &HexBehaviour::LableSystemEnemyRefreshHex);
}

// What special tiles hear, too.
void HexBehaviour::ListenAsSpecial() {
  EventManager& events = EventManager::Instance();
  // Each of the three handlers hears both events, since an opening and a fall can both change
  // walls and paths.
  for (const Handler handler : {&HexBehaviour::HexOpenAndHexDestroyCheckNullHexShouldCreatWall,
                                &HexBehaviour::CreatWallJudge, &HexBehaviour::CheckGraphUpdateScene}) {
    events.StartListening(Events::HasHexOpen, this, handler);
    events.StartListening(Events::HasHexDestroy, this, handler);
  }
  events.StartListening(Events::HasWallDestroy, this, &HexBehaviour::UpdateAllWallState);
}

// A ruin decides neither walls nor what may be opened.
void HexBehaviour::BecomeRuin() {
  // Counterpart of ListenAsTile and ListenAsSpecial: a handler added there that must not run on a
  // ruin has to be removed here too. UpdateHexItemUI stays registered for the event of its own
  // name, where it returns at once because a ruin is opened.
  EventManager& events = EventManager::Instance();
  for (const StrConstants::Constant event : {Events::CraetHexEnd, Events::HasHexOpen}) {
    events.StopListening(event, this, &HexBehaviour::UpdateHexItemUI);
    events.StopListening(event, this, &HexBehaviour::CheckCanOpen);
  }
  for (const Handler handler : {&HexBehaviour::HexOpenAndHexDestroyCheckNullHexShouldCreatWall,
                                &HexBehaviour::CreatWallJudge, &HexBehaviour::CheckGraphUpdateScene}) {
    events.StopListening(Events::HasHexOpen, this, handler);
    events.StopListening(Events::HasHexDestroy, this, handler);
  }
  events.StopListening(Events::CraetHexEndCreatMainTower, this, &HexBehaviour::CreatMainTower);
  events.StopListening(Events::PlayerCoinChange, this, &HexBehaviour::UpdateCoinColor);
  events.StopListening(Events::HasWallDestroy, this, &HexBehaviour::UpdateAllWallState);
}

void HexBehaviour::OnDestroyed() {
  if (_obj) engine::Destroy(_obj.Get());
}

// --- Neighbours

void HexBehaviour::Link(WallType side, HexBehaviour& neighbour) {
  neighbours_[static_cast<int>(side)] = &neighbour;
  neighbour.neighbours_[static_cast<int>(Opposite(side))] = this;
}

// Missing neighbours are skipped and the found ones packed to the front. A tile with two
// neighbours and a list of six gives 2 and leaves the last four entries untouched, so callers must
// read no further than the returned number.
int HexBehaviour::GetNeighborHexesNonAlloc(std::span<HexBehaviour*> results) const {
  int count = 0;
  for (const WallType side : HexSides::Links) {
    if (count == static_cast<int>(results.size())) break;
    if (HexBehaviour* neighbour = Neighbour(side)) results[count++] = neighbour;
  }
  return count;
}

// Land counts when it is opened, not a ruin and of the same side. A mine in the wild counts
// through its connection to that side instead, whoever the tile under it belongs to.
bool HexBehaviour::NearHasOpen() const {
  for (const WallType side : HexSides::Links) {
    const HexBehaviour* neighbour = Neighbour(side);
    if (!neighbour || neighbour->isDestroy) continue;
    if (neighbour->isOpened && neighbour->isEnemyHex == isEnemyHex) return true;
    if (neighbour->CanProvideGoldMineRevampOpenLink(isEnemyHex)) return true;
  }
  return false;
}

bool HexBehaviour::IsCombo() const {
  if (!hasArchitecture) return false;
  for (const WallType side : HexSides::Links) {
    const HexBehaviour* neighbour = Neighbour(side);
    if (neighbour && neighbour->hasArchitecture && neighbour->isEnemyHex == isEnemyHex) return true;
  }
  return false;
}

// --- What may be opened, and what it promises

bool HexBehaviour::IsTrainingHexLocked() const {
  return trainingLocked && TrainingGroundManager::IsCurrentTrainingGame;
}

// An opened tile keeps the canOpen it had.
void HexBehaviour::CheckCanOpen() {
  if (!isOpened) canOpen = !isGoldMineRevampNode && NearHasOpen() && !IsTrainingHexLocked();
}

void HexBehaviour::RefreshTrainingLock() {
  CheckCanOpen();
  UpdateHexItemUI();
}

// False only when a drawn card is no longer in the deck and nothing legendary was promised.
// Callers then draw again.
bool HexBehaviour::KeepsContent() const {
  return LegendaryTileGuaranteed || _id.empty() || IsCardInDeck();
}

void HexBehaviour::UpdateHexItemUI() {
  if (isBridge || isOpened || isGoldMineRevampNode) return;
  // Content is drawn again only once the tile can be reached; until then an outdated card may
  // stay, as it is not on offer.
  if (NearHasOpen() && !KeepsContent()) {
    if (isEnemyHex && GuidedBattle::IsPlayed()) LowerLegendary();
    ChooseAnew();
    labels_.Refresh(*this);
  }
  RefreshOffer();
}

// The lock affects canOpen but not the labels: a reachable tile that is locked still shows its
// offer, though it cannot be bought.
void HexBehaviour::RefreshOffer() {
  const bool reachable = NearHasOpen();
  canOpen = reachable && !IsTrainingHexLocked();
  labels_.Show(!reachable   ? HexLabels::Shown::Unknown
               : isEnemyHex ? HexLabels::Shown::EnemyMark
                            : HexLabels::Shown::Offer,
               *this);
  // The price has just appeared and may have missed earlier coin events, so it is coloured by the
  // present number of coins.
  if (labels_.IsOfferShown()) UpdateCoinColor(BattleGameManager::Instance().hasCoin);
}

void HexBehaviour::UIHide() {
  labels_.Show(HexLabels::Shown::Nothing, *this);
  walls_.HideUI();
}

void HexBehaviour::ApplyLegendaryTileV1() {
  LegendaryTileGuaranteed = true;
  ChooseLegendary();
  auto& scene = BattleGameSceneManager::Instance();
  // The record under this key would otherwise keep what the tile held before the promise.
  if (scene.mirroredHalves) scene.SetMirrorRecordForKey({key, quality, rareLevel, hexBuildType});
  labels_.Refresh(*this);
}

// The first legendary tile of a side that the game favours takes the favour with it: the other legendary barracks that
// are still closed are drawn again without it.
void HexBehaviour::RollAgainForLabels(bool enemy, HexBehaviour* opened) {
  // A reference, so that setting it below marks the flag of the side in question and leaves the
  // other side's alone.
  bool& done = enemy ? userLableEnemyResetEd_ : userLablePlayerResetEd_;
  const auto& labels = UserLableManager::Instance();
  if (done || isEnemyHex != enemy || LegendaryTileGuaranteed || isGoldMineRevampNode || rareLevel != RareLevel::SSSR ||
      !_info || _info->type != "barracks" || !(enemy ? labels.IsEnemyFavoured() : labels.IsPlayerFavoured())) {
    return;
  }
  // Marked before the next check, so the tile that was opened uses up its turn as well, without
  // being drawn again.
  done = true;
  if (opened == this || isOpened) return;
  RandomHexRare(!enemy, enemy);
  ChooseAnew();
  RepairSoldierPile();
  labels_.Refresh(*this);
  RefreshOffer();
}

// --- Walls and paths

void HexBehaviour::HexOpenAndHexDestroyCheckNullHexShouldCreatWall() {
  const bool should = IsNullHex() && !hasArchitecture && walls_.IsJoinedToBuilding();
  // Stores the new value and compares the old one with it: the paths hear of false to true or true
  // to false, but not of a repeated true.
  if (std::exchange(shouldHasWall, should) != should) BoardPaths::HexChanged(*this);
}

void HexBehaviour::CheckGraphUpdateScene() {
  if (IsNullHex() || isGoldMineRevampNode) BoardPaths::LookAgain(*this);
}

void HexBehaviour::UpdateAllWallState(HexBehaviour* parentHex) {
  // The event reaches every listening tile; only the one that owns the wall records it.
  if (parentHex == this) walls_.RecordFallen();
}

// --- Whose it is

void HexBehaviour::BeGetSpecialHex() {
  if (isOpened) return;
  // The first opened neighbour in the order of Takers decides, even if the other side has opened
  // land here too. Unlike in NearHasOpen, a ruin counts, for the side it belongs to now.
  for (const WallType side : HexSides::Takers) {
    const HexBehaviour* neighbour = Neighbour(side);
    if (neighbour && neighbour->isOpened) return special_->Take(neighbour->isEnemyHex);
  }
}

void HexBehaviour::AddRole(int instanceId, bool player, EntityBase& role) {
  if (occupants_.Add(instanceId, player, role)) DetermineHexCamp();
}

void HexBehaviour::RemoveRole(int instanceId, bool player) {
  if (occupants_.Remove(instanceId, player)) DetermineHexCamp();
}

void HexBehaviour::RefreshRoleCamp(int instanceId, bool player, EntityBase& role) {
  if (occupants_.ChangeCamp(instanceId, player, role)) DetermineHexCamp();
}

// Runs on changes among the units, and at most once per frame for the same version of the list.
void HexBehaviour::DetermineHexCamp() {
  if (isOpened || isGoldMineRevampNode ||
      (lastDecisionFrame_ == engine::Clock::Frame() && lastDecisionVersion_ == occupants_.Version()))
    return;
  // Drops units that are gone, dead, inactive or by now above another tile, so that a stale entry
  // cannot hold the tile for its side.
  occupants_.Keep([this](const HexOccupants::Occupant& occupant) {
    const EntityBase* role = occupant.role.Get();
    return role && !role->isDead && role->Object().ActiveInTree() &&
           HexManager::TryGetOccupancyHexAt(role->Object().Position()) == this;
  });
  lastDecisionFrame_ = engine::Clock::Frame();
  // Read after the clean-up, so that entries dropped by it do not count as a new change.
  lastDecisionVersion_ = occupants_.Version();
  const bool players = !occupants_.Of(true).empty(), enemies = !occupants_.Of(false).empty();
  // Exactly one side must be present, and the tile must belong to the other. Players alone on an
  // enemy tile give players true, enemies false and isEnemyHex true, so it passes to the player.
  // With both sides present, or none, it stays as it is.
  if (players != enemies && isEnemyHex == players) Encroachment(enemies);
}

void HexBehaviour::PassTo(bool isEnemy) {
  // The side changes first, because UpdateMaterial chooses by isEnemyHex.
  BattleGameSceneManager::Instance().ChangeSide(*this, isEnemy);
  UpdateMaterial();
  walls_.ChangeIsEnemy(isEnemy);
}

void HexBehaviour::Encroachment(bool byEnemy) {
  PassTo(byEnemy);
  BoardPaths::HexChanged(*this);
  EventManager::Instance().TriggerEvent(Events::BothHexCountChange);
  // A promised legendary tile stays legendary under its new owner, but its building is chosen
  // again.
  if (LegendaryTileGuaranteed) {
    ChooseLegendary();
    labels_.Refresh(*this);
  }
  if (isSpecialHex) return;

  // Taken after the legendary choice above, so that this choice is not mistaken for a change of
  // rarity below.
  const RareLevel before = rareLevel;
  if (_id != BattleDeck::GoldMineId && !LegendaryTileGuaranteed) {
    // The flags tell whether the new owner has already opened a gold card in this battle; the one
    // for the other side is always false.
    RandomHexRare(!byEnemy && BattleGameManager::Instance().playerNowGameOpenGoldCardEd,
                  byEnemy && AIBehaviourManager::Instance().enemyNowGameOpenGoldCardEd);
    if (byEnemy && GuidedBattle::IsPlayed()) LowerLegendary();
  }
  // The content survives a change of side if the rarity is the same and the new owner's deck has
  // the card; otherwise it is drawn again.
  if (rareLevel != before || !KeepsContent()) {
    ChooseAnew();
    RepairSoldierPile();
    labels_.Refresh(*this);
  }
  RefreshOffer();
}

// --- Looks

void HexBehaviour::HideRole() {
  if (special_) special_->HideFigures();
}

// Relies on the prefab's layout: the surface is the second child of the first child. If a part or
// the material is missing, the tile keeps its look. The material is shared, so it is exchanged as
// a whole and not altered.
void HexBehaviour::ApplyHexSharedMaterial(std::shared_ptr<const engine::Material> material) {
  const engine::SceneObject* model = Object().Child(0);
  engine::SceneObject* surface = model ? model->Child(1) : nullptr;
  if (auto* picture = surface ? surface->Get<WorldPicture>() : nullptr; picture && material) {
    picture->material = std::move(material);
  }
}

void HexBehaviour::UpdateMaterial() {
  ApplyHexSharedMaterial(AssetsModule::MaterialsManager::Instance().GetHexMaterialByKey(
      isEnemyHex, key, BattleGameSceneManager::Instance().isSeasonPVP_BTest));
}

// Lasts until the next UpdateMaterial, for example when the tile changes sides.
void HexBehaviour::ChangeSnowMat() {
  const auto& materials = AssetsModule::MaterialsManager::Instance();
  ApplyHexSharedMaterial(isEnemyHex ? materials.snowEnemy : materials.snowPlayer);
}

}  // namespace GameModule
