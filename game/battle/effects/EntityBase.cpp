#include "game/battle/effects/EntityBase.h"

#include "engine/base/Format.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/ui/battle/UITextEffectManager.h"

namespace GameModule {

EntityBase::EntityBase() = default;
EntityBase::~EntityBase() = default;

Hit EntityBase::BlowOf(int damage) {
  return {.damage = damage,
          .id = UnitId(),
          .isBuild = IsBuilding(),
          .attacker = this,
          .isLandRole = IsLandRole(),
          .atkWayType = atkWayType,
          .fetterType = fetterType};
}

void EntityBase::ShowDamage(int damage) {
  FloatingTextManager::Instance().ShowDamageText(*this, damage);
}

void EntityBase::ShowHeal(int number) {
  FloatingTextManager::Instance().ShowHealText(*this, number);
}

void EntityBase::ShowText(std::string_view text, engine::Colour colour) {
  FloatingTextManager::Instance().ShowText(*this, text, colour);
}

void EntityBase::ShowCoins(int coins) {
  UIModule::UITextEffectManager::Instance().ShowTextEffect(engine::Format("<color=#FFFF00>+{0}</color>", coins),
                                                           Place(), UIModule::TextEffImgType::Coin, 1,
                                                           UIModule::PositionType::WorldPosition);
}

void EntityBase::ShowHp(int hp, int maxHp) {
  FloatingTextManager::Instance().UpdateHp(*this, hp, maxHp);
}

void EntityBase::RemoveHpUI() {
  if (auto* texts = FloatingTextManager::Existing()) texts->RemoveTextByTarget(*this);
}

}  // namespace GameModule
