/*
 * Runs the talents that an owner's card has learnt. The entry registered here makes a
 * TalentsOfOwner, whose runtime resolves the unlocked ids to the highest level of each series,
 * applies a gold variant where there is one, and turns each row into a shared, constant effect.
 * What differs between owners lies in a state block of the runtime, one place per node. Initialize
 * attaches the nodes, Publish hands them events in order, and Dispose detaches them backwards
 * before it stops the zones.
 */
#include "game/battle/talents/TalentV3RuntimeController.h"

#include <algorithm>
#include <cstddef>
#include <map>
#include <tuple>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3LinkRedirectService.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/GoldTalentVariantCatalog.h"
#include "game/meta/cards/GoldTalentVariantResolver.h"

namespace GameModule {
namespace {

// --- What an owner's card has learnt

std::vector<std::string> ResolveUnlockedTalentIds(const EntityBase& owner) {
  // The player's cards are read from the saved progress, the enemy's from the profile of the
  // current opponent. Without progress or a profile entry the owner simply has no talents.
  if (!owner.isEnemy) {
    auto* progress = CardTalentV3Manager::Instance().ProgressService();
    const auto card = progress ? progress->TryGetCardProgress(owner.cardId) : nullptr;
    return card ? card->unlockedTalentIdsCache : std::vector<std::string>();
  }
  const auto* card = AIBehaviourManager::Instance().enemy.cardTalentProfileV3.Find(owner.cardId);
  if (!card) return {};
  std::vector<std::string> ids = card->unlockedTalentIdsCache;
  // A profile may hold only the entries and not the talent ids; then the ids are looked up through
  // the config, and entries unknown there are left out.
  if (ids.empty()) {
    for (const std::string& id : card->unlockedEntryIds) {
      if (const auto* entry = CardTalentV3Manager::Config().TryGetUnlockEntry(id)) ids.push_back(entry->talentId);
    }
  }
  return ids;
}

// Of each series its highest level, where the series first stood.
CardTalentV3ConfigService::Talents ResolveHighestLevelTalentsBySeries(const std::vector<std::string>& ids) {
  CardTalentV3ConfigService::Talents talents;
  for (const std::string& id : ids) {
    const auto* talent = CardTalentV3Manager::Config().TryGetTalentConfig(id);
    // Talents are compared by pointer, so an id listed twice counts once.
    if (!talent || std::ranges::find(talents, talent) != talents.end()) continue;
    const auto kept = std::ranges::find_if(talents, [&](const auto* other) {
      // Talents without a series never replace one another; each of them is kept.
      return !talent->talentSeriesId.empty() && other->talentSeriesId == talent->talentSeriesId;
    });
    // Equal levels are decided by the id, so the result doesn't depend on which came first. Levels
    // 1, 3, 2 of one series leave level 3, in the place that level 1 took.
    const auto rank = [](const auto& of) { return std::tie(of.talentLevel, of.talentId); };
    if (kept == talents.end()) {
      talents.push_back(talent);
    } else if (rank(*talent) > rank(**kept)) {
      *kept = talent;
    }
  }
  return talents;
}

// Seven heroes have a second form of their skill. It changes what happens, never when.
TalentV3TalentConfigEntry WithGoldVariant(const std::string& cardId, const TalentV3TalentConfigEntry& talent) {
  const auto* topic =
      talent.talentColor == TalentV3TalentColors::Gold ? GoldTalentVariantCatalog::TryGetByCardId(cardId) : nullptr;
  // A topic without a series id fits any gold talent of its card; one with a series id fits only
  // that series.
  if (!topic || (!topic->V3TalentSeriesId.empty() && topic->V3TalentSeriesId != talent.talentSeriesId)) return talent;
  const auto variant =
      GoldTalentVariantResolver::TryResolve({.CardId = cardId,
                                             .SkillVariantKey = std::string(topic->SkillVariantKey),
                                             .TalentSystemVersion = DataModule::TalentSystemVersion::BattleOverhaulV1,
                                             .V3TalentId = talent.talentId,
                                             .V3TalentSeriesId = talent.talentSeriesId,
                                             .V3TalentLevel = talent.talentLevel});
  if (!variant) return talent;
  TalentV3TalentConfigEntry changed = talent;
  if (!engine::IsBlank(variant->V3EffectType)) changed.effectType = variant->V3EffectType;
  // With the fallback only the effect type may change, and the talent keeps its own numbers and
  // parameters.
  if (variant->UsedCanonicalFallback) return changed;
  changed.value1 = variant->Value1;
  changed.value2 = variant->Value2;
  changed.value3 = variant->Value3;
  changed.duration = variant->Duration;
  changed.paramJson = variant->ParamJson;
  // The parsed arguments are a second form of paramJson, so both must be replaced together.
  changed.parsedJsonArgs = TalentV3ParsedJsonArgs::Parse(variant->ParamJson);
  return changed;
}

// One object for all rows that say the same. They stay for the whole run, so casts that go on may use them.
const TalentV3Effect* EffectOf(const TalentV3TalentConfigEntry& row) {
  const auto* make = TalentV3EffectRegistry::Find(row.effectType);
  // A gold talent without an effect is dropped silently. Any other gets an error in the log and
  // the NoOp effect, so it still has a node and its series is still found.
  if (!make && row.talentColor == TalentV3TalentColors::Gold) return nullptr;
  if (!make) {
    engine::Log::Error(
        engine::Format("[TalentV3Runtime] 缺少执行器：talentId={0}，effectType={1}，talentColor={2}，回退={3}",
                       row.talentId, row.effectType, row.talentColor, "NoOp"));
    make = TalentV3EffectRegistry::Find("NoOp");
  }
  static std::map<std::tuple<MakeTalentV3Effect, std::string, int, float, float, float, float, int, std::string,
                             std::string, std::string, std::string>,
                  std::unique_ptr<const TalentV3Effect>>
      effects;
  // The key decides which rows share an object. The talent id isn't in it, so rows that differ
  // only in that share one. A further field that an effect reads must join the key, or rows
  // differing only there would get the object made from the first.
  auto& effect = effects[{*make, row.talentSeriesId, row.talentLevel, row.value1, row.value2, row.value3, row.duration,
                          row.triggerCount, row.targetFilter, row.statKey, row.talentColor, row.paramJson}];
  if (!effect) effect = (*make)(row);
  return effect.get();
}

constexpr std::size_t kAlignment = alignof(std::max_align_t);

// Rounds up to a multiple of the alignment, so that the next state starts aligned. With an
// alignment of 16, a state of 20 bytes takes (20 + 15) / 16 * 16 = 32.
std::size_t RoomFor(const TalentV3Effect& effect) {
  return (effect.StateSize() + kAlignment - 1) / kAlignment * kAlignment;
}

// Units must be acting, which asks more than standing; whatever isn't a unit, such as a tower,
// need only stand.
bool CanAct(EntityBase& owner) {
  const RoleBehaviour* unit = owner.AsRole();
  return unit ? unit->IsActing() : owner.Stands();
}

// What an owner holds. A tower may fall to what its own talents have begun; they end once nobody is at work in them.
class TalentsOfOwner final : public EntityTalents {
 public:
  explicit TalentsOfOwner(EntityBase& owner)
      : owner_(owner), runtime(std::make_shared<TalentV3RuntimeController>(owner)) {
    runtime->Initialize();
  }
  // Disposed explicitly, since a Publish still under way may hold the runtime longer than this
  // object lives.
  ~TalentsOfOwner() override { runtime->Dispose(); }

  void Publish(CombatEvent& event) override {
    // The copy keeps the runtime alive until Publish returns, even if a talent's handler destroys
    // this object.
    const auto held = runtime;
    held->Publish(event);
  }
  bool HearsTicks() const override { return runtime->HearsTicks(); }
  bool HasTalentSeries(std::string_view id) const override { return runtime->HasTalentSeries(id); }
  int RedirectDamage(const Hit& hit, int damage) override {
    return TalentV3LinkRedirectService::RedirectIncomingDamage(owner_, hit, damage);
  }

 private:
  EntityBase& owner_;

 public:
  const std::shared_ptr<TalentV3RuntimeController> runtime;
};

// Registered under its name when the program starts. Owners with a blank card id get no talents
// object at all.
const TalentSystems::Entry system("BattleOverhaulV1", [](EntityBase& owner) -> std::unique_ptr<EntityTalents> {
  if (engine::IsBlank(owner.cardId)) return nullptr;
  return std::make_unique<TalentsOfOwner>(owner);
});

}  // namespace

TalentV3RuntimeController* TalentV3RuntimeController::Of(const EntityBase& owner) {
  // The cast gives null both for an owner without talents and for talents of another system.
  const auto* talents = dynamic_cast<const TalentsOfOwner*>(owner.talents.get());
  return talents ? talents->runtime.get() : nullptr;
}

TalentV3RuntimeController::TalentV3RuntimeController(EntityBase& owner) : owner_(owner), zones_(owner) {
  BuildNodes();
}

TalentV3RuntimeController::~TalentV3RuntimeController() {
  // Ends the states that MakeState began in the raw block; freeing the bytes alone would not run
  // their destructors. The block is a member, so it's still there during this body.
  for (const Node& node : nodes_) node.effect->EndState(node.state);
}

// Works in two passes: the first collects the nodes and adds up their room, the second gives each
// its place in a block allocated once. The places never move afterwards, so effects may use a
// state's address as a key. States of 20 and 8 bytes lie at 0 and 32 with an alignment of 16.
void TalentV3RuntimeController::BuildNodes() {
  if (!CardTalentV3Manager::Instance().ConfigService()) return;
  std::size_t size = 0;
  for (const auto* talent : ResolveHighestLevelTalentsBySeries(ResolveUnlockedTalentIds(owner_))) {
    const TalentV3Effect* effect = EffectOf(WithGoldVariant(owner_.cardId, *talent));
    if (!effect) continue;
    nodes_.push_back({talent->talentId, talent->talentSeriesId, effect, nullptr});
    size += RoomFor(*effect);
    hearsTicks_ |= effect->Hears(CombatEventType::OnTick);
  }
  // New arrays of std::byte are aligned for any type without extended alignment, so the first
  // place fits, and RoomFor keeps the following ones aligned.
  states_.reset(new std::byte[size]);
  std::byte* place = states_.get();
  for (Node& node : nodes_) {
    node.state = place;
    node.effect->MakeState(place);
    place += RoomFor(*node.effect);
  }
}

template <class Call>
void TalentV3RuntimeController::Guarded(const Node& node, std::string_view failure, Call call,
                                        CombatEventType type) const {
  try {
    call();
  } catch (const std::exception&) {
    // Stays empty for attaching and detaching, which pass no event type.
    const std::string during =
        type == CombatEventType::None ? "" : engine::Format("eventType={0}，", engine::EnumName(type));
    engine::Log::Error(engine::Format("[TalentV3RuntimeController] {0}：talentId={1}，effectType={2}，{3}异常={4}",
                                      failure, node.talentId, node.effect->EffectType(), during,
                                      engine::Log::CurrentException()));
  }
}

void TalentV3RuntimeController::Initialize() {
  for (const Node& node : nodes_) {
    Guarded(node, "挂载执行器失败", [&] { node.effect->Attach(owner_, node.state); });
  }
}

void TalentV3RuntimeController::Publish(CombatEvent& event) {
  // Death events must get through although the owner can no longer act by then, because effects
  // give back on them what they lent.
  const bool isDeath = event.type == CombatEventType::OnDeathStart || event.type == CombatEventType::OnDeath;
  if (isDisposed_ || (!isDeath && !CanAct(owner_))) return;
  // Zones move on before the talents hear the tick, so a zone that a talent creates on this tick
  // starts to count with the next.
  if (event.type == CombatEventType::OnTick) zones_.Tick(event.deltaTime);
  for (const Node& node : nodes_) {
    // Asked before each node, since the zones or an earlier handler may have ended the owner and
    // with it these talents.
    if (isDisposed_) return;
    if (!node.effect->Hears(event.type)) continue;
    Guarded(
        node, "分发事件失败", [&] { node.effect->Handle(owner_, node.state, event); }, event.type);
  }
}

void TalentV3RuntimeController::Dispose() {
  // The flag is set before anything is detached, so a second call returns at once and events
  // published by a Detach are not heard.
  if (std::exchange(isDisposed_, true)) return;
  // Backwards, so that what was attached last goes first.
  for (auto node = nodes_.rbegin(); node != nodes_.rend(); ++node) {
    Guarded(*node, "卸载执行器失败", [&] { node->effect->Detach(owner_, node->state); });
  }
  zones_.StopAll();
}

bool TalentV3RuntimeController::HasTalentSeries(std::string_view talentSeriesId) const {
  // Nodes without a series have an empty id too, and an empty question would match them.
  return !talentSeriesId.empty() &&
         std::ranges::any_of(nodes_, [&](const Node& node) { return node.talentSeriesId == talentSeriesId; });
}

}  // namespace GameModule
