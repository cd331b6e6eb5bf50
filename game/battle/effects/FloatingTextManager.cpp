#include "game/battle/effects/FloatingTextManager.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Motion.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/effects/FloatingTextLayer.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

namespace GameModule {

using engine::Colour;
using engine::Vec3;

namespace {

// Seconds that a number lives, and how it moves meanwhile, in units of the board.
constexpr float kNumberLife = 0.5f, kFadeIn = 0.03f, kFade = 0.15f;
constexpr float kAside = 0.5f, kPop = 0.7f, kHealRise = 0.5f, kSpread = 0.3f, kOverFeet = 1.3f;
// A bar is seen so long after the last change.
constexpr float kBarLife = 1.1f, kBarFade = 0.1f, kDyingFade = 0.3f;
// What was lost waits so long, less after a light blow or amid many, and closes up.
constexpr float kGhostDelay = 0.2f, kGhostTime = 0.1f, kHeavy = 0.35f, kRapid = 0.18f;
// Beyond the picture's edge, in parts of it.
constexpr float kMargin = 0.1f;

bool IsSeen(Vec3 place) {
  CameraManager* cameras = CameraManager::Existing();
  const SceneCamera* camera = cameras ? cameras->MainCamera() : nullptr;
  if (!camera) return false;
  const Vec3 at = camera->View().WorldToViewport(place);
  return at.z > 0 && at.x >= -kMargin && at.x <= 1 + kMargin && at.y >= -kMargin && at.y <= 1 + kMargin;
}

template <class T>
void Forget(std::vector<T>& list, const EntityBase& owner) {
  std::erase_if(list, [&](const T& each) { return each.owner == &owner; });
}

}  // namespace

engine::Task<> FloatingTextManager::Init() {
  numbers_.reserve(256);
  bars_.reserve(512);
  rings_.reserve(128);
  Object().GetOrAdd<FloatingTextLayer>();
  co_return;
}

Colour FloatingTextManager::GetDamageTextColor(bool isEnemy, bool isHeal) {
  if (isHeal) return {0, 1, 0, 1};
  return isEnemy ? Colour{1, 1, 1, 1} : Colour{1, 0.2f, 0.2f, 1};
}

void FloatingTextManager::SetShown(bool shown) {
  if (std::exchange(shown_, shown) == shown) return;
  EventModule::EventManager::Instance().TriggerEvent("OnDamageTextPanelChangeActive", shown);
}

// --- Numbers

void FloatingTextManager::Add(const EntityBase& target, std::string_view text, Colour colour, bool isHeal) {
  if (!target.Alive() || !IsSeen(target.Place())) return;
  Number number;
  const std::size_t length = std::min(text.size(), sizeof number.text - 1);
  std::copy_n(text.data(), length, number.text);
  number.text[length] = 0;
  number.colour = colour;
  engine::Dice& dice = engine::Dice::Seen();
  const auto about = [&] { return dice.Range(-kSpread, kSpread); };
  number.place = target.Place() + Vec3{about(), kOverFeet + about(), about()};
  const float way = dice.Range(0.f, 360.f) * engine::kDegrees;
  number.drift = Vec3{std::cos(way), 0, std::sin(way)} * kAside;
  number.isHeal = isHeal;
  numbers_.push_back(number);
  SetShown(true);
}

void FloatingTextManager::ShowDamageText(const EntityBase& target, int damage) {
  if (CheatManager::hideDamageText) return;
  char digits[12];
  const char* end = std::to_chars(digits, std::end(digits), damage).ptr;
  Add(target, {digits, end}, GetDamageTextColor(target.isEnemy, false), false);
}

void FloatingTextManager::ShowHealText(const EntityBase& target, int number) {
  if (number < 1) return;
  char digits[12];
  const char* end = std::to_chars(digits, std::end(digits), number).ptr;
  Add(target, {digits, end}, GetDamageTextColor(target.isEnemy, true), true);
}

void FloatingTextManager::ShowText(const EntityBase& target, std::string_view text, Colour colour) {
  Add(target, text, colour, false);
}

float FloatingTextManager::Number::Alpha() const {
  return std::min(engine::Clamp01(age / kFadeIn), engine::Clamp01((kNumberLife - age) / kFade));
}

// It pops up, and stands at its size from a third of its life on. What heals only grows and rises.
float FloatingTextManager::Number::Scale() const {
  static const engine::Curve pop{{0, 0}, {0.15f, 1.5f}, {0.35f, 1}};
  return isHeal ? 0.5f + 0.7f * engine::Clamp01(age / 0.2f) : pop.At(age / kNumberLife);
}

Vec3 FloatingTextManager::Number::Offset() const {
  static const engine::Curve jump{{0, 0}, {0.4f, 1}, {1, -0.5f}}, spread{{0, 0}, {1, 1}};
  if (isHeal) return {0, age * kHealRise, 0};
  const float t = age / kNumberLife;
  return drift * spread.At(t) + Vec3{0, jump.At(t) * kPop, 0};
}

// --- Bars

FloatingTextManager::Bar* FloatingTextManager::BarOf(const EntityBase& target) {
  for (Bar& bar : bars_) {
    if (bar.owner == &target) return &bar;
  }
  return nullptr;
}

void FloatingTextManager::UpdateHp(const EntityBase& target, int hp, int maxHp) {
  const float progress = maxHp > 0 ? engine::Clamp01(static_cast<float>(hp) / static_cast<float>(maxHp)) : 0;
  Bar* bar = BarOf(target);
  if (!bar) {
    if (!target.Alive() || !IsSeen(target.Place())) return;
    bar = &bars_.emplace_back(Bar{.owner = &target, .target = &target, .place = target.Place()});
    SetShown(true);
  }
  if (bar->dying >= 0) return;
  bar->isEnemy = target.isEnemy;
  bar->Change(progress);
}

void FloatingTextManager::Bar::Change(float to) {
  if (to > progress) {
    ghost = to;
    ghostSpeed = ghostWaits = 0;
  } else if (to < progress) {
    ghost = std::max(ghost, progress);
    ghostSpeed = 0;
    ghostWaits = kGhostDelay * (0.25f + 0.75f * engine::Clamp01((ghost - to) / kHeavy));
    if (age < kRapid) ghostWaits *= 0.35f;
  }
  progress = to;
  age = 0;
}

void FloatingTextManager::Bar::FollowGhost(float step) {
  if (ghost <= progress) return;
  ghostWaits -= step;
  if (ghostWaits > 0) return;
  const float time = kGhostTime * (1.35f - 0.6f * engine::Clamp01((ghost - progress) / kHeavy));
  ghost = engine::SmoothDamp(ghost, progress, ghostSpeed, time, step);
  if (ghost - progress < 0.001f) ghost = progress;
}

float FloatingTextManager::Bar::Alpha() const {
  if (dying >= 0) return 1 - engine::Clamp01(dying / kDyingFade);
  return engine::Clamp01((kBarLife - age) / kBarFade);
}

void FloatingTextManager::RemoveTextByTarget(const EntityBase& target) {
  Bar* bar = BarOf(target);
  if (!bar || bar->dying >= 0) return;
  bar->dying = 0;
  if (!target.isDead) return;
  // Whoever is made of it next has nothing to do with this bar.
  bar->target = nullptr;
  bar->owner = nullptr;
  bar->progress = 0;
}

void FloatingTextManager::HideHpImmediately(const EntityBase& target) {
  Forget(bars_, target);
}

// --- Rings

void FloatingTextManager::UpdateBuildingProgress(const EntityBase& building, float progress) {
  for (Ring& ring : rings_) {
    if (ring.owner != &building) continue;
    ring.progress = engine::Clamp01(progress);
    return;
  }
  rings_.push_back({&building, &building, engine::Clamp01(progress)});
  SetShown(true);
}

void FloatingTextManager::RemoveBuildingProgress(const EntityBase& building) {
  Forget(rings_, building);
  if (numbers_.empty() && bars_.empty() && rings_.empty()) SetShown(false);
}

void FloatingTextManager::CleanAllDamageText() {
  numbers_.clear();
  bars_.clear();
  rings_.clear();
  SetShown(false);
}

void FloatingTextManager::OnTick() {
  const float step = engine::Clock::DeltaTime();
  for (Number& number : numbers_) number.age += step;
  std::erase_if(numbers_, [](const Number& number) { return number.age >= kNumberLife; });
  for (Bar& bar : bars_) {
    bar.age += step;
    if (bar.dying >= 0) bar.dying += step;
    if (const EntityBase* target = bar.target.Get()) {
      bar.place = target->Place();
      // Out of sight, and its bar with it.
      if (!target->Object().ActiveInTree()) bar.dying = kDyingFade;
    } else if (bar.dying < 0) {
      bar.dying = bar.progress = 0;
      bar.owner = nullptr;
    }
    if (bar.dying < 0) bar.FollowGhost(step);
  }
  // Those that have only faded stay: they know what their owners had left.
  std::erase_if(bars_, [](const Bar& bar) { return bar.dying >= kDyingFade; });
  std::erase_if(rings_, [](const Ring& ring) { return !ring.target; });
}

}  // namespace GameModule
