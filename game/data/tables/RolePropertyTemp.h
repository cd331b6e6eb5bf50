#pragma once

#include "game/data/tables/BasePropertyTemp.h"
#include "game/data/tables/Enums.h"

namespace DataModule {

struct GlobalRoleInfo;

struct RolePropertyTemp : BasePropertyTemp {
  // Throws when a formula of the row can't be evaluated.
  RolePropertyTemp(const GlobalRoleInfo& info, int cardLevel, RareLevel rareLevel);

  int attack = 0;
  // Units of the board; units a second; seconds between two attacks.
  float atkRange = 0, moveSpeed = 0, atkOffset = 0;
  AtkType atkType = AtkType::OnlyLand;
  // "land" walks, anything else flies.
  std::string roleType;
  RareLevel rareLevel = RareLevel::R;
  std::string attackAudioClipPath, hitAudioClipPath;
};

}  // namespace DataModule
