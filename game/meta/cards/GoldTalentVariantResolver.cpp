/*
 * Decides which form of a gold skill a request gets and returns its texts, figures and effect. The
 * request is matched to a route, which gives the skill's key and the form's id; the form's
 * definition and level row then fill the result. If that fails, the figures come from the ordinary
 * talent tables and the result is tagged as canonical. The TryResolveBy functions wrap a single id
 * into such a request, and the two UI overrides pass on only what a B form changes. Forms forced
 * at runtime are state shared by these calls.
 */
#include "game/meta/cards/GoldTalentVariantResolver.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/base/Format.h"
#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalCardTalentInfo.h"
#include "game/data/tables/GlobalCardTalentV3TalentInfo.h"
#include "game/data/tables/GlobalGoldTalentVariantDefInfo.h"
#include "game/data/tables/GlobalGoldTalentVariantLevelParamInfo.h"
#include "game/data/tables/GlobalGoldTalentVariantRouteInfo.h"
#include "game/meta/cards/GoldTalentVariantCatalog.h"
#include "game/meta/cards/LegacyTalentIds.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::TalentSystemVersion;
using engine::Format;
using engine::Trim;
using Request = GoldTalentVariantResolveRequest;
using Resolved = ResolvedGoldSkillVariant;
using Route = DataModule::GlobalGoldTalentVariantRouteInfo;
using Topic = GoldTalentVariantTopicCatalogEntry;

namespace {

// Once in a run for each text.
template <class... A>
void Warn(std::string_view pattern, const A&... args) {
  static std::set<std::string> said;
  // The finished text is the key, so a pattern is reported again when its arguments differ.
  const auto [text, isNew] = said.insert("[GoldTalentVariantResolver] " + Format(pattern, args...));
  if (isNew) engine::Log::Warning(*text);
}

bool IsV3(const Request& request) {
  return request.TalentSystemVersion == TalentSystemVersion::BattleOverhaulV1;
}

// --- The route: which forms there are

const Route* LookUpRoute(const Request& request) {
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  const auto& bySkill = tables.globalGoldTalentVariantRouteBySkillVariantKeyDic;
  // The ids are tried in a fixed order and the first hit wins, even if another id in the request
  // points elsewhere.
  const Route* route = bySkill.Find(Trim(request.SkillVariantKey));
  if (!route) {
    route = tables.globalGoldTalentVariantRouteByLegacyBaseTalentIdDic.Find(Trim(request.LegacyBaseTalentId));
  }
  if (!route) route = tables.globalGoldTalentVariantRouteByV3TalentIdDic.Find(Trim(request.V3TalentId));
  if (!route) route = tables.globalGoldTalentVariantRouteByV3TalentSeriesIdDic.Find(Trim(request.V3TalentSeriesId));
  if (route) return route;
  // The card id is the last resort, as it doesn't say which of the card's talents is meant. It
  // goes through the catalogue: card 1022 leads to Queen_Summon, whose route is then looked up.
  const Topic* topic = GoldTalentVariantCatalog::TryGetByCardId(Trim(request.CardId));
  return topic ? bySkill.Find(topic->SkillVariantKey) : nullptr;
}

const Route* TryFindRoute(const Request& request) {
  const Route* route = LookUpRoute(request);
  if (!route) return nullptr;
  // A disabled route counts as no route at all. TryResolve then carries on without one and, if it
  // can still infer the skill, tries the form ending in _A.
  if (!(IsV3(request) ? route->EnableInV3() : route->EnableInLegacyV2())) {
    Warn("Route exists but is disabled for version={0}, skillVariantKey={1}.", request.TalentSystemVersion,
         route->skillVariantKey);
    return nullptr;
  }
  // A mismatch is only reported; the route is used all the same. An empty id on either side isn't
  // compared.
  if (!request.CardId.empty() && !route->cardId.empty() && request.CardId != route->cardId) {
    Warn("Route card mismatch. requestCardId={0}, routeCardId={1}, skillVariantKey={2}.", request.CardId, route->cardId,
         route->skillVariantKey);
  }
  return route;
}

std::string ResolveSkillVariantKey(const Request& request, const Route* route) {
  // The route's key goes before the request's own, since the route may have been found by another
  // id.
  if (route && !engine::IsBlank(route->skillVariantKey)) return route->skillVariantKey;
  if (!engine::IsBlank(request.SkillVariantKey)) return std::string(Trim(request.SkillVariantKey));
  // Reached without a route, or with one whose key is blank. The order differs from LookUpRoute:
  // here the card id goes before the V3 talent id.
  const std::pair<std::string_view Topic::*, std::string_view> ways[] = {
      {&Topic::LegacyGoldTalentId, request.LegacyBaseTalentId},
      {&Topic::V3TalentSeriesId, request.V3TalentSeriesId},
      {&Topic::CardId, request.CardId},
      {&Topic::V3TalentIdLevel1, request.V3TalentId}};
  for (const auto& [column, key] : ways) {
    if (const Topic* topic = GoldTalentVariantCatalog::Find(column, Trim(key)))
      return std::string(topic->SkillVariantKey);
  }
  return {};
}

// --- The form

// By the key of the skill.
std::map<std::string, std::string, std::less<>> runtimeForcedVariants;
const engine::FreshStart first(runtimeForcedVariants);

// All tests of gold skills follow one flag. None for what is no such test.
std::optional<bool> TryResolveExperimentIsB(const Route& route) {
  const std::string_view key = Trim(route.abExperimentKey);
  // None isn't the same as group A: it makes ResolveVariantId skip the test and go on to the
  // route's default.
  if (key.empty()) return std::nullopt;
  if (key.starts_with("GoldTalentVariant_") || GoldTalentVariantCatalog::Find(&Topic::AbExperimentKey, key))
    return SDKModule::ABTestManager::Instance().LegendaryImproveV1IsBTest();
  Warn("Unknown abExperimentKey={0}, skillVariantKey={1}, cardId={2}.", key, route.skillVariantKey, route.cardId);
  return std::nullopt;
}

std::string ResolveVariantId(const Route* route, const std::string& skill, bool v3) {
  // Queen_Summon without a route becomes Queen_Summon_A. A form forced at runtime has no effect
  // here, as it is looked up only for a skill with a route.
  if (!route) return skill + "_A";
  // From strongest to weakest: the form forced at runtime, the one forced by the route, that of
  // the test group, the route's default. A blank cell passes the choice on to the next step.
  const auto forcedNow = runtimeForcedVariants.find(Trim(skill));
  if (forcedNow != runtimeForcedVariants.end()) return forcedNow->second;
  const std::string& a = v3 ? route->EffectiveV3VariantAId() : route->EffectiveLegacyVariantAId();
  const std::string& b = v3 ? route->EffectiveV3VariantBId() : route->EffectiveLegacyVariantBId();
  const std::string& forced = v3 ? route->EffectiveV3ForceVariantId() : route->EffectiveLegacyForceVariantId();
  if (!engine::IsBlank(forced)) return forced;
  if (const auto isB = TryResolveExperimentIsB(*route)) {
    const std::string& tried = *isB ? b : a;
    if (!engine::IsBlank(tried)) return tried;
  }
  return v3 ? route->EffectiveV3DefaultVariantId() : route->EffectiveLegacyDefaultVariantId();
}

// Of several keys, "first;second;…", that of the level; the last one also for higher levels.
std::string ResolveLevelBasedUiKey(std::string_view keys, int level) {
  auto parts = engine::Split(keys, ';');
  // Blank parts go before the counting, so a stray semicolon doesn't pass for a level. The check
  // for an empty list must stay ahead of clamp, whose upper bound may not lie below its lower one.
  std::erase_if(parts, engine::IsBlank);
  if (parts.empty()) return {};
  // With "a;b", level 3 is clamped to 2 and takes b at index 1, while level 0 is raised to 1 and
  // takes a.
  return std::string(Trim(parts[static_cast<std::size_t>(std::clamp(level, 1, static_cast<int>(parts.size())) - 1)]));
}

// Fills in what the configured and the canonical way share. Without a route both follow flags are
// false.
Resolved Begin(const Request& request, const Route* route, const std::string& skill) {
  Resolved resolved;
  resolved.SkillVariantKey = skill;
  resolved.TalentSystemVersion = request.TalentSystemVersion;
  resolved.TalentLevel = request.TalentLevel();
  resolved.UiFollowResolvedVariant = route && route->UiFollowResolvedVariant();
  resolved.PowerFollowResolvedVariant = route && route->PowerFollowResolvedVariant();
  return resolved;
}

void TakeTexts(Resolved& resolved, const DataModule::GlobalGoldTalentVariantDefInfo& definition) {
  resolved.LegacyLogicType = definition.legacyLogicType;
  // TalentLevel has to be set by now, as it picks the key of each text.
  resolved.UiNameKey = ResolveLevelBasedUiKey(definition.uiNameKey, resolved.TalentLevel);
  resolved.UiDescKey = ResolveLevelBasedUiKey(definition.uiDescKey, resolved.TalentLevel);
  resolved.UiSimpleDescKey = ResolveLevelBasedUiKey(definition.uiDescSimpleKey, resolved.TalentLevel);
  resolved.IconPathOverride = definition.iconPathOverride;
}

// A template because the level rows of forms and the rows of V3 talents are different types with
// the same columns.
template <class Row>
void TakeValues(Resolved& resolved, const Row& row) {
  resolved.Value1 = row.value1;
  resolved.Value2 = row.value2;
  resolved.Value3 = row.value3;
  resolved.Duration = row.duration;
  resolved.ParamJson = row.paramJson;
}

const DataModule::GlobalGoldTalentVariantDefInfo* Definition(std::string_view variantId) {
  return DataManager::GlobalInfo->globalGoldTalentVariantDefInfoDic.Find(variantId);
}

std::optional<Resolved> TryBuildConfigured(Resolved resolved, const Request& request, std::string variantId) {
  // The route's default may be blank; that leads to the fallback without a warning of its own.
  if (engine::IsBlank(variantId)) return std::nullopt;
  const auto* definition = Definition(variantId);
  if (!definition) {
    Warn("Variant def missing. variantId={0}, skillVariantKey={1}, cardId={2}.", variantId, resolved.SkillVariantKey,
         request.CardId);
    return std::nullopt;
  }
  // The row must exist for exactly this level, whereas the texts let a higher level take the last
  // key. A level beyond the table thus leads to the fallback, not to the top row.
  const auto* figures = DataManager::GlobalInfo->globalGoldTalentVariantLevelParamInfoDic.Find(
      Format("{0}|{1}|{2}", variantId, resolved.TalentSystemVersion, resolved.TalentLevel));
  if (!figures) {
    Warn("Variant level param missing. variantId={0}, version={1}, level={2}.", variantId, resolved.TalentSystemVersion,
         resolved.TalentLevel);
    return std::nullopt;
  }
  // The definition has the last word on the skill's key, even over the route.
  if (!engine::IsBlank(definition->skillVariantKey)) resolved.SkillVariantKey = definition->skillVariantKey;
  // Moved only here, since the lookups and warnings above still read it.
  resolved.VariantId = std::move(variantId);
  resolved.VariantTag = definition->variantTag;
  resolved.V3EffectType = definition->v3EffectType;
  TakeTexts(resolved, *definition);
  TakeValues(resolved, *figures);
  return resolved;
}

// --- The skill as the talent tables tell it

std::string CanonicalVariantId(const Resolved& resolved, const std::string* variantA) {
  // The fallback bears the id of form A if the route has one, whichever form was wanted; otherwise
  // the id is made up, such as Queen_Summon_Canonical.
  return variantA && !engine::IsBlank(*variantA) ? *variantA : resolved.SkillVariantKey + "_Canonical";
}

std::optional<Resolved> TryBuildCanonicalV3(Resolved resolved, const Request& request, const Route* route) {
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  // The request's own id goes first; the route's steps in only for a blank one.
  const auto orRoute = [&](const std::string& asked, std::string Route::*column) {
    return engine::IsBlank(asked) && route ? Trim(route->*column) : Trim(asked);
  };
  const auto* talent = tables.globalCardTalentV3TalentInfoDic.Find(orRoute(request.V3TalentId, &Route::v3TalentId));
  const std::string_view series = orRoute(request.V3TalentSeriesId, &Route::v3TalentSeriesId);
  // A row found by the talent id settles it. Otherwise the series is searched, which needs a level
  // from 1 on to choose among its rows.
  if (!talent && !series.empty() && request.V3TalentLevel >= 1) {
    const auto found = std::ranges::find_if(tables.globalCardTalentV3TalentInfos, [&](const auto& row) {
      return row.talentSeriesId == series && row.talentLevel == request.V3TalentLevel;
    });
    if (found != tables.globalCardTalentV3TalentInfos.end()) talent = &*found;
  }
  if (!talent) return std::nullopt;
  resolved.VariantId = CanonicalVariantId(resolved, route ? &route->EffectiveV3VariantAId() : nullptr);
  // A request without a level takes that of the row that was found.
  if (resolved.TalentLevel < 1) resolved.TalentLevel = talent->talentLevel;
  resolved.V3EffectType = talent->effectType;
  TakeValues(resolved, *talent);
  return resolved;
}

std::optional<Resolved> TryBuildCanonicalLegacy(Resolved resolved, const Request& request, const Route* route) {
  const auto& talents = DataManager::GlobalInfo->cardTalent2InfoDic;
  const auto* talent = talents.Find(Trim(request.LegacyTalentId));
  std::string_view base = Trim(request.LegacyBaseTalentId);
  if (route && (base.empty() || request.LegacyTalentLevel < 1)) base = Trim(route->legacyBaseTalentId);
  // Again the exact id goes first; only then is one built from base and level, which takes a level
  // from 1 on.
  if (!talent && !base.empty() && request.LegacyTalentLevel >= 1)
    talent = talents.Find(LegacyTalentIds::AtLevel(base, request.LegacyTalentLevel));
  if (!talent) return std::nullopt;
  resolved.VariantId = CanonicalVariantId(resolved, route ? &route->EffectiveLegacyVariantAId() : nullptr);
  float* const values[] = {&resolved.Value1, &resolved.Value2, &resolved.Value3};
  // value2 stands in only when value is blank. Blank parts are dropped before the numbers are
  // assigned, so "1.5;;3" gives Value1 = 1.5 and Value2 = 3, not Value3.
  auto parts = engine::Split(engine::IsBlank(talent->value) ? talent->value2 : talent->value, ';');
  std::erase_if(parts, engine::IsBlank);
  // Numbers past the third are ignored, and fields without a number keep their defaults.
  for (std::size_t i = 0; i < std::min(parts.size(), std::size(values)); ++i)
    *values[i] = ToolModule::StringTool::ToFloat(parts[i]);
  // The definition is optional here: without one the figures still go out, only without its texts
  // and parameters.
  if (const auto* definition = Definition(resolved.VariantId)) {
    TakeTexts(resolved, *definition);
    resolved.ParamJson = definition->paramJson;
  }
  return resolved;
}

// --- For the screens

GoldTalentVariantUiOverrideInfo BuildUiOverrideInfo(const Request& request) {
  const auto resolved = GoldTalentVariantResolver::TryResolve(request);
  // Only form B yields an override; form A and the canonical fallback give an empty info.
  if (!resolved || resolved->VariantTag != "B") return {};
  return {resolved->UiNameKey, resolved->UiDescKey, resolved->UiSimpleDescKey, resolved->IconPathOverride,
          resolved->Value1,    resolved->Value2,    resolved->Value3,          resolved->Duration};
}

}  // namespace

std::optional<Resolved> GoldTalentVariantResolver::TryResolve(const Request& request) {
  const Route* route = TryFindRoute(request);
  const std::string skill = ResolveSkillVariantKey(request, route);
  if (skill.empty()) {
    Warn("Failed to infer skillVariantKey for current resolve request.");
    return std::nullopt;
  }
  // Each attempt works on its own copy, so a failed first one leaves nothing behind for the
  // fallback.
  const Resolved begun = Begin(request, route, skill);
  if (auto configured = TryBuildConfigured(begun, request, ResolveVariantId(route, skill, IsV3(request))))
    return configured;
  // Both builders have the same signature, so the version can pick the function before the one
  // call.
  auto canonical = (IsV3(request) ? TryBuildCanonicalV3 : TryBuildCanonicalLegacy)(begun, request, route);
  if (!canonical) {
    Warn("Resolve failed. skillVariantKey={0}, version={1}, cardId={2}.", skill, request.TalentSystemVersion,
         request.CardId);
    return std::nullopt;
  }
  // Reported although it succeeded, since it means that the configured form couldn't be built.
  Warn("Resolved by canonical fallback. skillVariantKey={0}, version={1}.", skill, request.TalentSystemVersion);
  // The tag replaces A or B, so BuildUiOverrideInfo doesn't take the result for a B form.
  canonical->VariantTag = "Canonical";
  canonical->UsedCanonicalFallback = true;
  return canonical;
}

// --- By one id

namespace {

std::optional<Resolved> ResolveBy(std::string Request::*column, const std::string& id, const std::string& cardId,
                                  std::optional<TalentSystemVersion> version) {
  if (!version) version = TalentSystemRouter::Decided().CurrentVersion();
  // The levels of both systems are set, so the request has one whichever version counts.
  Request request{.CardId = cardId, .TalentSystemVersion = *version, .LegacyTalentLevel = 1, .V3TalentLevel = 1};
  // For TryResolveByCardId this writes the card id once more. For the others the given id decides,
  // and the card id serves to check the route and as a later resort when that id finds nothing.
  request.*column = id;
  return GoldTalentVariantResolver::TryResolve(request);
}

}  // namespace

std::optional<Resolved> GoldTalentVariantResolver::TryResolveByCardId(const std::string& cardId,
                                                                      std::optional<Version> version) {
  return ResolveBy(&Request::CardId, cardId, cardId, version);
}

std::optional<Resolved> GoldTalentVariantResolver::TryResolveBySkillVariantKey(const std::string& cardId,
                                                                               const std::string& skillVariantKey,
                                                                               std::optional<Version> version) {
  return ResolveBy(&Request::SkillVariantKey, skillVariantKey, cardId, version);
}

std::optional<Resolved> GoldTalentVariantResolver::TryResolveByLegacyBaseTalentId(const std::string& cardId,
                                                                                  const std::string& legacyBaseTalentId,
                                                                                  Version version) {
  return ResolveBy(&Request::LegacyBaseTalentId, legacyBaseTalentId, cardId, version);
}

std::optional<Resolved> GoldTalentVariantResolver::TryResolveByV3TalentId(const std::string& cardId,
                                                                          const std::string& v3TalentId,
                                                                          Version version) {
  return ResolveBy(&Request::V3TalentId, v3TalentId, cardId, version);
}

std::optional<Resolved> GoldTalentVariantResolver::TryResolveByV3TalentSeriesId(const std::string& cardId,
                                                                                const std::string& v3TalentSeriesId,
                                                                                Version version) {
  return ResolveBy(&Request::V3TalentSeriesId, v3TalentSeriesId, cardId, version);
}

void GoldTalentVariantResolver::SetRuntimeForcedVariant(std::string_view skillVariantKey, std::string_view variantId) {
  const std::string key(Trim(skillVariantKey));
  // A blank form lifts the force, and a form for an empty key is ignored. The key is trimmed as in
  // ResolveVariantId, or the two wouldn't meet.
  if (engine::IsBlank(variantId)) {
    runtimeForcedVariants.erase(key);
  } else if (!key.empty()) {
    runtimeForcedVariants[key] = Trim(variantId);
  }
}

void GoldTalentVariantResolver::ClearAllRuntimeForcedVariants() {
  runtimeForcedVariants.clear();
}

// --- For the screens

GoldTalentVariantUiOverrideInfo GoldTalentVariantResolver::ResolveV3UiOverride(const std::string& cardId,
                                                                               const std::string& talentId,
                                                                               const std::string& talentSeriesId,
                                                                               int talentLevel) {
  if (engine::IsBlank(cardId)) return {};
  const Request request{.CardId = cardId,
                        .TalentSystemVersion = TalentSystemVersion::BattleOverhaulV1,
                        .V3TalentId = talentId,
                        .V3TalentSeriesId = talentSeriesId,
                        .V3TalentLevel = talentLevel};
  // The lookup can fall back on the card id, so this route may belong to another talent of the
  // same card. The comparison below keeps the asked talent from getting the gold skill's texts.
  const Route* route = TryFindRoute(request);
  if (!route) return {};
  // Compared by series as soon as either side has one, by talent id only when both lack it. If
  // just one side has a series, the two don't match and nothing is overridden.
  const bool byId = engine::IsBlank(talentSeriesId) && engine::IsBlank(route->v3TalentSeriesId);
  const std::string_view asked = Trim(byId ? talentId : talentSeriesId);
  const bool isRoutes = !asked.empty() && asked == Trim(byId ? route->v3TalentId : route->v3TalentSeriesId);
  return isRoutes ? BuildUiOverrideInfo(request) : GoldTalentVariantUiOverrideInfo();
}

GoldTalentVariantUiOverrideInfo GoldTalentVariantResolver::ResolveLegacyUiOverride(const std::string& cardId,
                                                                                   const std::string& legacyTalentId,
                                                                                   std::string legacyBaseTalentId,
                                                                                   int legacyTalentLevel) {
  if (engine::IsBlank(cardId)) return {};
  // The talent id alone is enough: base and level are worked out from it if they weren't given.
  // Without a base there is nothing to compare with the route.
  if (engine::IsBlank(legacyBaseTalentId)) legacyBaseTalentId = LegacyTalentIds::BaseOf(legacyTalentId);
  if (legacyBaseTalentId.empty()) return {};
  if (legacyTalentLevel < 1) legacyTalentLevel = LegacyTalentIds::LevelOf(legacyTalentId, legacyBaseTalentId);
  const Request request{.CardId = cardId,
                        .LegacyTalentId = legacyTalentId,
                        .LegacyBaseTalentId = legacyBaseTalentId,
                        .LegacyTalentLevel = legacyTalentLevel};
  const Route* route = TryFindRoute(request);
  // As with V3, a route found through the card alone must not lend its texts to another talent.
  return route && route->legacyBaseTalentId == legacyBaseTalentId ? BuildUiOverrideInfo(request)
                                                                  : GoldTalentVariantUiOverrideInfo();
}

}  // namespace GameModule
