#include "game/battle/effects/FloatingTextManager.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Motion.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/effects/FloatingTextLayer.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

namespace GameModule {

using engine::Colour;
using engine::Vec3;

namespace {

// Seconds that a number lives, and how it moves meanwhile, in units of the board.
constexpr float kNumberLife = 0.5f, kRise = 0.7f, kAside = 0.5f, kPeak = 1.5f, kFade = 0.15f;
// A bar stays so long after the last hit; what was lost shows for a moment.
constexpr float kBarLife = 1, kBarFade = 0.3f, kDyingFade = 0.8f, kGhostDelay = 0.1f, kGhostTime = 0.08f;
// Beyond the picture's edge, in parts of it.
constexpr float kMargin = 0.1f;

bool IsSeen(Vec3 place) {
  CameraManager* cameras = CameraManager::Existing();
  const SceneCamera* camera = cameras ? cameras->MainCamera() : nullptr;
  if (!camera) return false;
  const Vec3 at = camera->View().WorldToViewport(place);
  return at.x >= -kMargin && at.x <= 1 + kMargin && at.y >= -kMargin && at.y <= 1 + kMargin;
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
  if (isHeal) return Colour::Rgb(0x8ee65c);
  return isEnemy ? Colour{1, 1, 1, 1} : Colour{1, 0.2f, 0.2f, 1};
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
  number.place = target.Place() + Vec3{dice.Range(-0.2f, 0.2f), 1 + dice.Range(-0.1f, 0.1f), 0};
  number.drift = {dice.Range(-kAside, kAside), 0, 0};
  number.isHeal = isHeal;
  numbers_.push_back(number);
}

void FloatingTextManager::ShowDamageText(const EntityBase& target, int damage) {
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
  return engine::Clamp01((kNumberLife - age) / kFade);
}

// It pops up, and stands at its size from a third of its life on.
float FloatingTextManager::Number::Scale() const {
  const float t = age / kNumberLife;
  if (isHeal) return 0.5f + 0.6f * engine::Clamp01(t / 0.4f);
  return t < 0.15f ? kPeak * t / 0.15f : t < 0.35f ? kPeak - (kPeak - 1) * (t - 0.15f) / 0.2f : 1;
}

Vec3 FloatingTextManager::Number::Offset() const {
  const float t = age / kNumberLife, eased = t * t * (3 - 2 * t);
  return drift * eased + Vec3{0, kRise * (1 - (1 - t) * (1 - t)), 0};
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
  if (!bar || bar->dying >= 0) {
    if (!target.Alive()) return;
    if (!bar) bar = &bars_.emplace_back();
    *bar = {.owner = &target, .target = &target, .place = target.Place(), .isEnemy = target.isEnemy};
  }
  // What is healed shows no trace.
  bar->ghost = progress > bar->progress ? progress : std::max(bar->ghost, bar->progress);
  bar->progress = progress;
  bar->age = 0;
}

float FloatingTextManager::Bar::Alpha() const {
  if (dying >= 0) return 1 - engine::Clamp01(dying / kDyingFade);
  return engine::Clamp01((kBarLife - age) / kBarFade);
}

void FloatingTextManager::RemoveTextByTarget(const EntityBase& target) {
  Bar* bar = BarOf(target);
  if (!bar) return;
  bar->target = nullptr;
  bar->owner = nullptr;
  bar->dying = 0;
  if (target.isDead) bar->progress = 0;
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
}

void FloatingTextManager::RemoveBuildingProgress(const EntityBase& building) {
  Forget(rings_, building);
}

void FloatingTextManager::CleanAllDamageText() {
  numbers_.clear();
  bars_.clear();
  rings_.clear();
}

void FloatingTextManager::OnTick() {
  const float step = engine::Clock::DeltaTime();
  for (Number& number : numbers_) number.age += step;
  std::erase_if(numbers_, [](const Number& number) { return number.age >= kNumberLife; });
  for (Bar& bar : bars_) {
    bar.age += step;
    if (bar.dying >= 0) bar.dying += step;
    const EntityBase* target = bar.target.Get();
    if (target && target->Object().ActiveInTree()) {
      bar.place = target->Place();
    } else if (bar.dying < 0) {
      bar.dying = 0;
      bar.owner = nullptr;
    }
    if (bar.age < kGhostDelay || bar.ghost <= bar.progress) continue;
    float still = 0;
    bar.ghost = engine::SmoothDamp(bar.ghost, bar.progress, still, kGhostTime, step);
    if (bar.ghost - bar.progress < 0.01f) bar.ghost = bar.progress;
  }
  std::erase_if(bars_,
                [](const Bar& bar) { return bar.dying >= kDyingFade || (bar.dying < 0 && bar.age >= kBarLife); });
  std::erase_if(rings_, [](const Ring& ring) { return !ring.target; });
}

}  // namespace GameModule
