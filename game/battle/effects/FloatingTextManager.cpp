/*
 * Keeps plain records of flying numbers, health bars and building rings, which a layer on the same
 * object draws. Calls from the battle add or change records, while OnTick ages them, moves bars
 * along with their owners and drops what is over. Owners are matched by address, and a separate
 * reference tells whether the entity still exists. Init has to finish first, since life times,
 * curves and delays come from the static configs it loads.
 */
#include "game/battle/effects/FloatingTextManager.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Errors.h"
#include "engine/base/Motion.h"
#include "engine/json/Json.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/effects/FloatingTextLayer.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {

using engine::Colour;
using engine::Vec3;

namespace {

// Where numbers begin, in units of the board: so far about this height over the feet.
constexpr float kSpread = 0.3f, kOverFeet = 1.3f;
// Where bars lie: over the card of a unit, and over a building.
constexpr float kOverUnit = 1.02f, kOverBuilding = 1.35f;
// A heavy blow takes so much of a bar; rapid ones come within so many seconds.
constexpr float kHeavy = 0.35f, kRapid = 0.18f;

// With the bounds check off everything counts as seen; with it on and no camera, nothing does. The
// margin is a share of the screen: 0.1 lets x run from -0.1 to 1.1. The test on z drops places
// behind the camera, whose x and y could still fall within the range.
bool IsSeen(Vec3 place) {
  const FloatingTextConfig& style = FloatingTextManager::floatingTextConfig;
  if (!style.checkScreenBounds) return true;
  CameraManager* cameras = CameraManager::Existing();
  const SceneCamera* camera = cameras ? cameras->MainCamera() : nullptr;
  if (!camera) return false;
  const Vec3 at = camera->View().WorldToViewport(place);
  const float margin = style.screenMargin;
  return at.z > 0 && at.x >= -margin && at.x <= 1 + margin && at.y >= -margin && at.y <= 1 + margin;
}

Vec3 OverHead(const EntityBase& target) {
  const auto* figure = target.Object().Get<WorldFigure>();
  const float height = target.IsBuilding() ? kOverBuilding : kOverUnit;
  return target.Place() + Vec3{0, height, 0} + (figure ? figure->Aside() : Vec3{});
}

// Compares addresses alone. Records whose owner was cleared match nobody and stay.
template <class T>
void Forget(std::vector<T>& list, const EntityBase& owner) {
  std::erase_if(list, [&](const T& each) { return each.owner == &owner; });
}

// The name is taken by value, as the coroutine may outlive the caller's string. The style is a
// reference and must live until the load is over, as the static configs do. JSON that can't be
// read ends in an exception, which also stops Init.
template <class Style>
engine::Task<> Load(std::string asset, Style& style) {
  const std::string text = co_await AssetsModule::AssetsManager::Instance().LoadText(std::move(asset));
  if (const auto read = engine::ReadJson(text, style); !read) throw engine::ArgumentError(read.Error());
}

}  // namespace

engine::Task<> FloatingTextManager::Init() {
  numbers_.reserve(256);
  bars_.reserve(512);
  rings_.reserve(128);
  using StrConstants::ConfigPaths;
  co_await Load(ConfigPaths::DamageTextFontConfig, floatingTextFontConfig);
  co_await Load(ConfigPaths::DamageTextConfig, floatingTextConfig);
  co_await Load(ConfigPaths::DamageTextBgConfig, floatingTextBgConfig);
  // The layer comes last, so that it can't paint before the configs are there.
  Object().GetOrAdd<FloatingTextLayer>();
}

Colour FloatingTextManager::GetDamageTextColor(bool isEnemy, bool isHeal) {
  if (isHeal) return {0, 1, 0, 1};
  return isEnemy ? Colour{1, 1, 1, 1} : Colour{1, 0.2f, 0.2f, 1};
}

void FloatingTextManager::SetShown(bool shown) {
  // The exchange stores the new state and yields the old one, so the event goes out on a real
  // change and not with each number.
  if (std::exchange(shown_, shown) == shown) return;
  EventModule::EventManager::Instance().TriggerEvent("OnDamageTextPanelChangeActive", shown);
}

// --- Numbers

void FloatingTextManager::Add(const EntityBase& target, std::string_view text, Colour colour, bool isHeal) {
  if (!target.Alive() || !IsSeen(target.Place())) return;
  Number number;
  std::size_t length = 0;
  // The text is cut to 11 characters to leave room for the closing zero. Letters the font lacks
  // are dropped after the cut, so they still use up some of the 11.
  for (const char letter : text.substr(0, sizeof number.text - 1)) {
    if (floatingTextFontConfig.charSequence.find(letter) != std::string::npos) number.text[length++] = letter;
  }
  number.text[length] = 0;
  number.colour = colour;
  engine::Dice& dice = engine::Dice::Seen();
  const auto about = [&] { return dice.Range(-kSpread, kSpread); };
  // The height falls between 1.0 and 1.6 over the feet and the sides within 0.3, which keeps
  // several hits at once from lying on top of each other.
  number.place = target.Place() + Vec3{about(), kOverFeet + about(), about()};
  const float way = dice.Range(0.f, 360.f) * engine::kDegrees;
  number.drift = Vec3{std::cos(way), 0, std::sin(way)} * floatingTextConfig.horizontalSpread;
  number.isHeal = isHeal;
  numbers_.push_back(number);
  SetShown(true);
}

void FloatingTextManager::ShowDamageText(const EntityBase& target, int damage) {
  if (CheatManager::hideDamageText) return;
  // Room for the longest int, -2147483648, at 11 characters. to_chars writes no closing zero, so
  // the text is passed as a range.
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

void FloatingTextManager::ShowText(const EntityBase& target, std::string_view text, std::optional<Colour> colour) {
  Add(target, text, colour.value_or(floatingTextConfig.textColor), false);
}

float FloatingTextManager::Number::Alpha() const {
  return floatingTextConfig.Alpha(age);
}

// It pops up, and stands at its size from a third of its life on. What heals only grows and rises.
float FloatingTextManager::Number::Scale() const {
  const FloatingTextConfig& style = floatingTextConfig;
  // A heal grows from 0.5 to 1.2 within 0.2 seconds: at 0.1 it stands at 0.5 + 0.7 * 0.5 = 0.85.
  // The others read their curve by the share of life that has passed.
  return isHeal ? 0.5f + 0.7f * engine::Clamp01(age / 0.2f) : style.popScaleCurve.At(age / style.lifeTime);
}

Vec3 FloatingTextManager::Number::Offset() const {
  const FloatingTextConfig& style = floatingTextConfig;
  if (isHeal) return {0, age * style.healMoveSpeed, 0};
  const float t = age / style.lifeTime;
  return drift * style.spreadCurve.At(t) + Vec3{0, style.popMoveCurve.At(t) * style.popMoveHeight, 0};
}

// --- Bars

FloatingTextManager::Bar* FloatingTextManager::BarOf(const EntityBase& target) {
  // The pointer leads into bars_, so it holds only until something is added or erased there.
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
    // The ghost is left at its default of 1, so a first blow down to 70 of 100 shows progress 0.7
    // with the lost 0.3 draining from full.
    bars_.push_back({.owner = &target,
                     .target = &target,
                     .place = OverHead(target),
                     .isEnemy = target.isEnemy,
                     .progress = progress,
                     .ghostWaits = floatingTextBgConfig.ghostDelay});
    return SetShown(true);
  }
  // A bar that fades for good takes no new values, and being found it also keeps a second one from
  // being added.
  if (bar->dying >= 0) return;
  bar->isEnemy = target.isEnemy;
  bar->Change(progress);
}

// A gain pulls the ghost to the new value at once. A loss keeps the ghost at its highest and makes
// it wait longer the wider the gap: 0.35 or more waits the full delay, 0.07 waits 0.25 + 0.75 *
// 0.2 = 0.4 of it. An equal value just resets the age, which restarts the fade.
void FloatingTextManager::Bar::Change(float to) {
  if (to > progress) {
    ghost = to;
    ghostSpeed = ghostWaits = 0;
  } else if (to < progress) {
    ghost = std::max(ghost, progress);
    ghostSpeed = 0;
    ghostWaits = floatingTextBgConfig.ghostDelay * (0.25f + 0.75f * engine::Clamp01((ghost - to) / kHeavy));
    // Reads the time since the previous change, so age must not be reset before this.
    if (age < kRapid) ghostWaits *= 0.35f;
  }
  progress = to;
  age = 0;
}

void FloatingTextManager::Bar::FollowGhost(float step) {
  if (ghost <= progress) return;
  ghostWaits -= step;
  if (ghostWaits > 0) return;
  // The inner limit prevents a division by zero, the outer one keeps the time at 0.06 seconds or
  // more. Below, a wide gap closes faster: a ghostSpeed of 4 gives 0.25, times 0.75 for a gap of
  // 0.35, so about 0.19 seconds.
  const float slow = std::max(1 / std::max(floatingTextBgConfig.ghostSpeed, 0.01f), 0.06f);
  const float time = slow * (1.35f - 0.6f * engine::Clamp01((ghost - progress) / kHeavy));
  ghost = engine::SmoothDamp(ghost, progress, ghostSpeed, time, step);
  // Damping comes ever closer without quite arriving, so the last bit is skipped.
  if (ghost - progress < 0.001f) ghost = progress;
}

float FloatingTextManager::Bar::Alpha() const {
  const FloatingTextConfig& style = floatingTextBgConfig;
  return dying >= 0 ? 1 - engine::Clamp01(dying / style.deathDelayDuration) : style.Alpha(age);
}

void FloatingTextManager::RemoveTextByTarget(const EntityBase& target) {
  Bar* bar = BarOf(target);
  if (!bar) return;
  // Turns -1 into 0, but leaves a fade already under way where it is. A living owner stays linked;
  // a dead one is cut loose below, and the bar fades where it last stood.
  bar->dying = std::max(bar->dying, 0.f);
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
  // The panel counts as hidden only once all three lists are empty.
  if (numbers_.empty() && bars_.empty() && rings_.empty()) SetShown(false);
}

void FloatingTextManager::CleanAllDamageText() {
  numbers_.clear();
  bars_.clear();
  rings_.clear();
  SetShown(false);
}

void FloatingTextManager::OnTick() {
  const float step = engine::Clock::DeltaTime(), fade = floatingTextBgConfig.deathDelayDuration;
  for (Number& number : numbers_) number.age += step;
  // Whatever remains is younger than lifeTime, so the shares of life used for the curves stay
  // below 1.
  std::erase_if(numbers_, [](const Number& number) { return number.age >= floatingTextConfig.lifeTime; });
  for (Bar& bar : bars_) {
    bar.age += step;
    if (bar.dying >= 0) bar.dying += step;
    if (const EntityBase* target = bar.target.Get()) {
      bar.place = OverHead(*target);
      // Out of sight, and its bar with it.
      if (!target->Object().ActiveInTree()) bar.dying = fade;
    } else if (bar.dying < 0) {
      // The owner vanished without a call to RemoveTextByTarget, so the bar is emptied and starts
      // its fade here, at its last place.
      bar.dying = bar.progress = 0;
      bar.owner = nullptr;
    }
    if (bar.dying < 0) bar.FollowGhost(step);
  }
  // Those that have only faded stay: they know what their owners had left.
  std::erase_if(bars_, [fade](const Bar& bar) { return bar.dying >= fade; });
  std::erase_if(rings_, [](const Ring& ring) { return !ring.target; });
}

}  // namespace GameModule
