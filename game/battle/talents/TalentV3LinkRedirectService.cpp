/*
 * Lets guardians take over part of the damage that is coming to their friends. Link replaces a
 * guardian's entries in the per-battle relations list, and RedirectIncomingDamage looks there for
 * the standing guardian with the greatest share for the target. That guardian is wounded with its
 * part, and the caller learns how much to take off. While this runs, both are entered in the
 * sharing stack, so linked guardians can't pass damage round in a circle.
 */
#include "game/battle/talents/TalentV3LinkRedirectService.h"

#include <algorithm>
#include <vector>

#include "engine/base/Number.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"

namespace GameModule {
namespace {

struct Relation {
  engine::Life<EntityBase> guardian, protectedTarget;
  float share;
};
PerBattle<std::vector<Relation>> relations;

// Whose hits are being shared out right now.
std::vector<const EntityBase*> sharing;

class Sharing {
 public:
  // Enters only who isn't in yet. The destructor pops the last entry, which is right only as long
  // as these objects are nested scopes.
  explicit Sharing(const EntityBase& entity) : entered(std::ranges::find(sharing, &entity) == sharing.end()) {
    if (entered) sharing.push_back(&entity);
  }
  ~Sharing() {
    if (entered) sharing.pop_back();
  }
  Sharing(const Sharing&) = delete;
  Sharing& operator=(const Sharing&) = delete;
  const bool entered;
};

}  // namespace

void TalentV3LinkRedirectService::Unlink(const EntityBase& guardian) {
  std::erase_if(*relations, [&](const Relation& relation) { return relation.guardian == &guardian; });
}

void TalentV3LinkRedirectService::Link(EntityBase& guardian, float radius, float share, int maxTargets) {
  Unlink(guardian);
  int count = 0;
  for (EntityBase* friendly : TalentV3ExecutorShared::FindAlliesInRange(guardian, radius)) {
    relations->push_back({&guardian, friendly, share});
    // count is at least 1 here, so a maxTargets of 0 never matches and the loop runs on.
    if (++count == maxTargets) break;
  }
}

int TalentV3LinkRedirectService::RedirectIncomingDamage(EntityBase& target, const Hit& hit, int damage) {
  if (damage < 1 || relations->empty()) return 0;
  const Sharing one(target);
  if (!one.entered) return 0;
  EntityBase* guardian = nullptr;
  float share = 0;
  for (const Relation& relation : *relations) {
    EntityBase* other = relation.guardian.Get();
    // Of equal shares the earliest link wins, and a share of 0 never finds a guardian.
    if (relation.protectedTarget != &target || !other || !other->Stands() || relation.share <= share) continue;
    guardian = other;
    share = relation.share;
  }
  // A share of 0.3 of 10 damage gives 3. Without a guardian the share is still 0, so the next line
  // returns before guardian is used.
  const int taken = std::min(damage, engine::RoundToInt(share * static_cast<float>(damage)));
  if (taken < 1) return 0;
  const Sharing other(*guardian);
  if (!other.entered) return 0;
  Hit part = hit;
  part.damage = taken;
  guardian->Wound(part);
  return taken;
}

}  // namespace GameModule
