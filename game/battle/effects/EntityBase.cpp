/*
 * Gives entities their shared way of describing a blow and of showing damage, healing, texts,
 * coins and health. Most of the Show methods ask DrawsOverTheBoard first and go either to
 * FloatingTextManager or to the elements of the screen. Colours on the screen depend on the side,
 * so that the player can tell good news from bad.
 */
#include "game/battle/effects/EntityBase.h"

#include "engine/base/Format.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/data/config/GameConfigManager.h"
#include "game/ui/battle/UIHUDManager.h"
#include "game/ui/battle/UITextEffectManager.h"

namespace GameModule {

using engine::Colour;
using UIModule::UIHUDManager;
using UIModule::UITextEffectManager;

namespace {

// Else numbers and bars are elements of the screen.
bool DrawsOverTheBoard() {
  // Without a configuration the drawing over the board is chosen.
  const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
  return !config || config->useNewFloatingText;
}

void ShowOnScreen(const EntityBase& entity, std::string_view text, Colour colour) {
  UITextEffectManager::Instance().ShowTextEffect(engine::Format("<color=#{0}>{1}</color>", colour.Hex(), text),
                                                 entity.Place(), UIModule::TextEffImgType::Null, 1,
                                                 UIModule::PositionType::WorldPosition);
}

constexpr Colour kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kWhite{1, 1, 1, 1}, kYellow{1, 0.92f, 0.016f, 1};
// Over the heads of units, in units of the screen.
constexpr float kOverHead = 65;

}  // namespace

// Defined here because the header only declares EntityTalents, and the unique_ptr needs the whole
// type to destroy it.
EntityBase::EntityBase() = default;
EntityBase::~EntityBase() = default;

// The hit holds a plain pointer to this entity and a view of its id, so it must not be kept longer
// than they last.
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
  if (DrawsOverTheBoard()) return FloatingTextManager::Instance().ShowDamageText(*this, damage);
  ShowOnScreen(*this, engine::Format("-{0}", damage), isEnemy ? kWhite : kRed);
}

void EntityBase::ShowHeal(int number) {
  if (DrawsOverTheBoard()) return FloatingTextManager::Instance().ShowHealText(*this, number);
  // On the screen a heal of 0 or less shows nothing. The colours are those of damage turned round:
  // red marks an opponent who recovers.
  if (number > 0) ShowOnScreen(*this, engine::Format("+{0}", number), isEnemy ? kRed : kGreen);
}

void EntityBase::ShowText(std::string_view text, Colour colour) {
  if (DrawsOverTheBoard()) return FloatingTextManager::Instance().ShowText(*this, text, colour);
  ShowOnScreen(*this, text, colour);
}

void EntityBase::ShowCoins(int coins) {
  UITextEffectManager::Instance().ShowTextEffect(engine::Format("<color=#FFFF00>+{0}</color>", coins), Place(),
                                                 UIModule::TextEffImgType::Coin, 1,
                                                 UIModule::PositionType::WorldPosition);
}

void EntityBase::ShowHp(int hp, int maxHp) {
  if (DrawsOverTheBoard()) return FloatingTextManager::Instance().UpdateHp(*this, hp, maxHp);
  // A wall is known by being a building without an ArchitectureBehaviour. Its bar is yellow on
  // either side.
  const bool isWall = IsBuilding() && !AsArchitecture();
  UIHUDManager::Instance().UpdateHp(Object(), hp, maxHp,
                                    isWall    ? kYellow
                                    : isEnemy ? kRed
                                              : kGreen,
                                    AsRole() ? kOverHead : 0);
}

void EntityBase::RemoveHpUI() {
  // Both places are cleared, whichever of them the configuration now selects.
  if (auto* texts = FloatingTextManager::Existing()) texts->RemoveTextByTarget(*this);
  if (auto* bars = UIHUDManager::Existing()) bars->RemoveHp(Object());
}

}  // namespace GameModule
