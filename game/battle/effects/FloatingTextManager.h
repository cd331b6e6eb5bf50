#pragma once

#include <string_view>

#include "engine/base/Colour.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

class EntityBase;

// The numbers that fly up where something is hit, and the rings that show what is left of it.
class FloatingTextManager : public ToolModule::ManagerBase<FloatingTextManager> {
 public:
  engine::Task<> Init() override { co_return; }

  void ShowDamageText(const EntityBase& target, int damage) {}
  void ShowHealText(const EntityBase& target, int number) {}
  void ShowText(const EntityBase& target, std::string_view text, engine::Colour colour) {}
  void UpdateHp(const EntityBase& target, int hp, int maxHp) {}
  void RemoveTextByTarget(const EntityBase& target) {}
  // The ring over a building at work, from 0 to 1.
  void UpdateBuildingProgress(const EntityBase& building, float progress) {}
  void RemoveBuildingProgress(const EntityBase& building) {}
  void CleanAllDamageText() {}
};

}  // namespace GameModule
