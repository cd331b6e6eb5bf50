#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/battle/talents/EntityTalents.h"
#include "game/battle/talents/TalentV3ZoneService.h"

namespace GameModule {

class TalentV3Effect;

// The newer talents of one owner, from its spawn until it goes. What they remember lies in one block.
class TalentV3RuntimeController {
 public:
  // None for who has no talents, or those of the older system.
  static TalentV3RuntimeController* Of(const EntityBase& owner);

  explicit TalentV3RuntimeController(EntityBase& owner);
  ~TalentV3RuntimeController();

  // Before anything else; each talent begins.
  void Initialize();
  void Publish(CombatEvent& event);
  // Each talent gives back what it lent. Nothing is heard any more.
  void Dispose();

  bool HearsTicks() const { return hearsTicks_; }
  bool HasTalentSeries(std::string_view talentSeriesId) const;
  TalentV3ZoneService& Zones() { return zones_; }

 private:
  struct Node {
    std::string talentId, talentSeriesId;
    const TalentV3Effect* effect;
    void* state;
  };

  void BuildNodes();
  // Calls something for a node; its failure is logged, and the others go on.
  template <class Call>
  void Guarded(const Node& node, std::string_view failure, Call call,
               CombatEventType type = CombatEventType::None) const;

  EntityBase& owner_;
  std::vector<Node> nodes_;
  std::unique_ptr<std::byte[]> states_;
  TalentV3ZoneService zones_;
  bool hearsTicks_ = false, isDisposed_ = false;
};

}  // namespace GameModule
