#pragma once

#include "engine/base/EnumNames.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/ui/bindings/PropertyItemComponents.h"

namespace DataModule {
NAMED_ENUM(PropertyIconType, ArchitectureHP, ArchitectureAttack, SpawnTime, RoleAttack, RoleHP, RoleMoveSpeed,
           RoleAttackRange, SpawnLimit);
}

namespace UIModule {

// A line of a card's figures: what it is, how much, and what the next level brings.
class PropertyItem : public PropertyItemComponents {
 public:
  using Card = DataModule::UserHeroCardData;

  // All lines of a card, in its row's order; the parent holds the first one. The limit of units is never among them.
  static void FillWith(engine::SceneObject* parent, const Card& card, bool showUplevelText, bool withOutput = true);

  void InitInfo(DataModule::PropertyIconType propertyIconType, const Card& data, bool showUplevelText);
  // What a gold mine digs.
  void InitResources(const Card& data, bool showUplevelText);
  // The present value, without what the next level adds.
  std::string ShownValue() const;

 private:
  void Write(std::string_view term, std::string_view icon, const std::string& value);
  void ShowNumber(std::string_view term, std::string_view icon, int now, int next, bool showUplevelText);
  void ShowSeconds(std::string_view term, std::string_view icon, int now, int next, bool showUplevelText);
};

}  // namespace UIModule
