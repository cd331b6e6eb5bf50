/*
 * Shows one tutorial step at a time with its mask, text and pointing hands, and decides which
 * touches reach the game below. Base_Open resets the state for a step; while it waits, OnLateTick
 * places everything anew in each frame, so moving targets are followed. A press is judged when the
 * finger goes down and carried out when it is lifted, while Keeps tells the mask separately
 * whether to hold a touch back. After a step, EndCurrentTutorial leaves the panel standing for a
 * follower, and Base_Close slides it out.
 */
#include "game/ui/lobby/TutorialPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panels.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/TutorialMaskProperties.h"

PANEL_CLASS(UIModule, TutorialPanel);

namespace UIModule {

using DataModule::TutorialActionType;
using engine::Clock;
using engine::Input;
using engine::Panels;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr engine::Colour kDark{0.05f, 0.02f, 0.10f, 0.72f}, kClear{0, 0, 0, 0};
// Seconds in which a new step takes no taps, and in which its opening closes in.
constexpr double kStepInputLock = 0.5, kEntrance = 0.4;
constexpr double kLettersPerSecond = 80;
// How far below its finger tip the hand reaches.
constexpr float kHandHeight = 150;

// How far aside the speaker is seen no more.
float OutOfView() {
  return Panels::ScreenSize().x / 2 + 560;
}

// All of what is meant: a building stands up from its tile.
std::optional<Rect> Shown(const Wayfinch::ITutorialPointInfo& point, TutorialActionType action) {
  constexpr float kWider = 0.3f, kHigher = 0.35f, kAbove = 0.18f;
  auto area = point.Area();
  if (!area || action != TutorialActionType::TapAnywhere || !point.TryGetWorldFocusPoint()) return area;
  // A tile of 100 by 100 at the origin becomes 130 wide from -15 and 135 high from 18, so its top
  // moves from 100 to 153.
  return Rect{area->x - area->width * kWider / 2, area->y + area->height * kAbove, area->width * (1 + kWider),
              area->height * (1 + kHigher)};
}

// Where the finger points: beside a tile's price, and below the middle of what is written on a button.
Vec2 FingerTip(const Wayfinch::ITutorialPointInfo& point, Rect area) {
  constexpr float kBeside = 0.45f, kBelow = 0.2f;
  const Vec2 centre = area.Centre();
  // At the lowest edge most of the hand stays on the screen.
  const float lowest = 130 - Panels::ScreenSize().y / 2;
  // On a screen 1920 high the limit is -830: a button of height 100 centred at -900 would put the
  // tip at -920, and it is raised to -830.
  if (!point.TryGetWorldFocusPoint()) return {centre.x, std::max(centre.y - area.height * kBelow, lowest)};
  return {centre.x + area.width * (centre.x > 0 ? -kBeside : kBeside), centre.y};
}

Vec2 Place(Vec2 pixel) {
  const Vec3 place = Panels::PixelToWorld(pixel);
  return {place.x, place.y};
}

}  // namespace

void TutorialPanel::OnCreated() {
  TutorialMaskPropertiesMaskImg()->keeps = [this](Vec2 place) { return Keeps(place); };
  EventManager::Instance().StartListening(StrConstants::TutorialEvents::EndCurrentTutorial, this,
                                          &TutorialPanel::EndCurrentTutorial);
}

// --- A step comes and goes

void TutorialPanel::Base_Open(Wayfinch::TutorialStep step) {
  if (GameModule::CoreGameManager::ShowHexDesPanel)
    GameModule::CoreGameManager::Instance().HideCurrentHexDescribesPanel();
  // follows_ is used up here: only an EndCurrentTutorial since the last step makes this one a
  // follower.
  const bool first = !std::exchange(follows_, false);
  // A slide-out that is still running sees another number and neither moves nor hides the panel
  // that is now in use again.
  ++closes_;
  step_ = std::move(step);
  waits_ = true;
  isDragged_ = false;
  press_ = Press::Nothing;
  pressed_.reset();
  // A follower starts with its entrance already behind it, so its opening is there at once and
  // only the frame's jump is played. The input lock below counts from now in both cases.
  openedAt_ = first ? Clock::RealTime() : Clock::RealTime() - kEntrance;
  lockedUntil_ = Clock::RealTime() + kStepInputLock;

  auto* mask = TutorialMaskPropertiesMaskImg();
  mask->SetColour(step_.maskType > 1 ? kClear : kDark);
  // maskType says two things: above 0 and up to 1 it is the roundness of the openings, above 1 it
  // makes the mask clear. Otherwise the screen is dark without openings.
  mask->OpenMask(step_.maskType > 0 && step_.maskType <= 1 ? step_.maskType : 0);
  if (!IsShowing()) Show({}).Forget();
  ShowText(first);
  ObjectNextStep()->SetActive(step_.actionType == TutorialActionType::TapAnywhere);
  // Placed right away and not only in the next tick, or the last step's openings and hands could
  // be seen under the new text.
  PlaceOpenings();
  PlaceHands();
}

// The text and the last opening stay in view, since OnLateTick places nothing while waits_ is
// false. Keeps now holds back every touch, except during a drag, until the next step opens or the
// panel closes.
void TutorialPanel::EndCurrentTutorial() {
  waits_ = false;
  follows_ = true;
  step_.maskPoints.clear();
  step_.slideAnimPoints.clear();
  ObjectHands()->SetActive(false);
  ObjectHighlight()->SetActive(false);
}

void TutorialPanel::Base_Close() {
  waits_ = follows_ = false;
  TutorialMaskPropertiesMaskImg()->SetColour(kClear);
  if (IsShowing()) SlideOut().Forget();
}

// Moves out from wherever the text stands, faster and faster. The number taken at the start tells
// at each step whether another open or close has come since; then this one does nothing more, not
// even the final Hide.
engine::Task<> TutorialPanel::SlideOut() {
  const int close = ++closes_;
  constexpr float kSeconds = 0.25f;
  const Vec2 from = ObjectIntroContent()->RectPosition();
  co_await engine::Tween::Value(
      0, 1, kSeconds,
      [this, from, close](float way) {
        if (close == closes_) ObjectIntroContent()->SetRectPosition({from.x - OutOfView() * way * way, from.y});
      },
      this)
      .SetRealTime();
  if (close == closes_) Hide();
}

// --- Taps

Wayfinch::TutorialPoint TutorialPanel::TargetAt(Vec2 place) const {
  // Where targets overlap, the first in the step's order wins.
  for (const auto& point : step_.maskPoints) {
    if (point->IsClickedInRange(place)) return point;
  }
  return nullptr;
}

bool TutorialPanel::IsStranded() const {
  // Also true for a step without any points, so a tap anywhere then completes it instead of
  // leaving the player stuck.
  return std::none_of(step_.maskPoints.begin(), step_.maskPoints.end(),
                      [](const auto& point) { return point->Area(); });
}

// True holds the touch at the mask, false lets it through to what lies below.
bool TutorialPanel::Keeps(Vec2 place) const {
  // What is being dragged goes wherever it is dragged to.
  if (isDragged_) return false;
  if (!waits_ || Clock::RealTime() < lockedUntil_) return true;
  if (step_.actionType == TutorialActionType::TapAnywhere) return true;
  const auto target = TargetAt(place);
  // Over a target the touch must get through, or the object below could not be picked up.
  if (step_.actionType == TutorialActionType::Drag) return !target;
  // While text is being typed a tap only completes it, so the button below must not feel it. Later
  // only a target that is reached below gets the touch itself.
  return IsTyping() || !target || !target->IsReachedBelow();
}

bool TutorialPanel::CanTake(Vec2 place) const {
  const auto* masks = GameModule::MaskManager::Existing();
  const auto* lobby = GameModule::GameReadyManager::Existing();
  if ((masks && masks->IsHeld()) || (lobby && lobby->isAnimation)) return false;
  // Whatever lies over the target for longer may be there to stay, and couldn't be closed below the lesson.
  constexpr double kPatience = 3;
  if (Clock::RealTime() > openedAt_ + kPatience) return true;
  // The first hit outside this panel decides: a button that can't be pressed refuses the tap,
  // while anything without a button, or no hit at all, allows it.
  for (const Panels::Hit& hit : Panels::HitsAt(Panels::WorldToPixel({place.x, place.y, 0}))) {
    if (hit.element == &Object() || hit.element->IsBelow(Object())) continue;
    const auto* button = hit.element->GetAbove<engine::Button>();
    return !button || button->CanPress();
  }
  return true;
}

// The order matters. A drag is tried before the typing check because it begins with the press and
// can't wait for the text; a tap during typing is spent on the text before targets are looked at.
TutorialPanel::Press TutorialPanel::Judge(Vec2 place) {
  if (!waits_ || Clock::RealTime() < lockedUntil_) return Press::Nothing;
  if (const auto target = TargetAt(place); target && step_.actionType == TutorialActionType::Drag) {
    FinishText();
    isDragged_ = true;
    // Told at the press: the release belongs to the dragged object and Accept is not called for
    // it.
    target->OnClick();
    return Press::Nothing;
  }
  if (IsTyping()) return Press::FinishText;
  if (step_.actionType == TutorialActionType::TapAnywhere) return Press::Step;
  if (step_.actionType == TutorialActionType::Drag) return Press::Nothing;
  // Remembered so that the release can be checked against the same target.
  pressed_ = TargetAt(place);
  if (pressed_ && !CanTake(place)) return Press::Nothing;
  return pressed_ || IsStranded() ? Press::Step : Press::Nothing;
}

// The target is taken out and waits_ cleared before the event, because a listener may open the
// next step at once, and clearing them afterwards would damage that step's state. The target hears
// of its click after the listeners.
void TutorialPanel::Accept() {
  const auto target = std::exchange(pressed_, nullptr);
  waits_ = false;
  EventManager::Instance().TriggerEvent(StrConstants::TutorialEvents::OnTutorialBtnClick);
  if (target) target->OnClick();
}

void TutorialPanel::OnLateTick() {
  if (!IsShowing()) return;
  Type();
  if (waits_) {
    PlaceOpenings();
    PlaceHands();
    PlaceText();
  }
  const Vec2 place = Place(Input::PointerPosition());
  if (Input::PointerPressed()) press_ = Judge(place);
  // Cleared only in the frame after the release, so that Keeps still lets the release itself
  // through to the dragged object.
  if (!Input::PointerHeld() && !Input::PointerReleased()) isDragged_ = false;
  if (!Input::PointerReleased()) return;
  const Press press = std::exchange(press_, Press::Nothing);
  if (press == Press::FinishText) FinishText();
  // The finger has to come up on the target it went down on. Without a target, as with
  // TapAnywhere, any place will do.
  if (press == Press::Step && waits_ && (!pressed_ || pressed_->IsClickedInRange(place))) Accept();
}

// --- What is said

void TutorialPanel::ShowText(bool first) {
  const bool speaks = !step_.text.empty();
  ObjectIntroContent()->SetActive(speaks);
  // Equal counts mean that nothing is being typed, so a step without text is not held up by
  // IsTyping.
  letters_ = typed_ = 0;
  if (!speaks) return;
  LabelIntroText()->SetText(step_.text);
  letters_ = static_cast<int>(engine::CountCharacters(step_.text));
  LabelIntroText()->SetVisibleCharacters(0);
  typesFrom_ = Clock::RealTime() + (first ? 0.3 : 0);
  PlaceText();
}

void TutorialPanel::Type() {
  if (!IsTyping()) return;
  // Counted from the clock and not per frame, so a slow frame loses no letters: after 0.5 seconds
  // 40 are due. During the delay the count is negative and clamped to 0.
  const int count = static_cast<int>(std::ceil((Clock::RealTime() - typesFrom_) * kLettersPerSecond));
  typed_ = std::clamp(count, 0, letters_);
  LabelIntroText()->SetVisibleCharacters(IsTyping() ? typed_ : 1 << 20);
}

void TutorialPanel::FinishText() {
  typed_ = letters_;
  LabelIntroText()->SetVisibleCharacters(1 << 20);
}

void TutorialPanel::PlaceText() {
  if (!ObjectIntroContent()->ActiveSelf()) return;
  constexpr float kUsual = -560, kGap = 40, kSeconds = 0.3f;
  const float height = std::max(ObjectIntroBack()->RectSize().y, 300.f);
  // A textPos other than 0 is taken as it is. With 0 the text keeps clear of a single target, or
  // goes to the usual height when there are none or several.
  float y = step_.textPos != 0 ? step_.textPos : kUsual;
  const auto area =
      step_.textPos == 0 && step_.maskPoints.size() == 1 ? Shown(*step_.maskPoints[0], step_.actionType) : std::nullopt;
  if (area) {
    // The hand hangs below the target.
    const float hand = step_.actionType == TutorialActionType::TapAnywhere ? 0 : kHandHeight;
    const float opening = std::max(area->height, 160.f) * 0.7f, middle = area->Centre().y;
    // The text goes to the side with more room. For a tap target 100 high at 300 and a text 300
    // high, y is 300 - 150 - 150 - 40 = -40; for one at -300 it is -300 + 112 + 150 + 40 = 2.
    y = middle > 0 ? middle - std::max(opening, hand) - height / 2 - kGap : middle + opening + height / 2 + kGap;
  }
  const float most = Panels::ScreenSize().y / 2 - height / 2 - 60;
  // It comes in from the left.
  const float way = engine::Clamp01(static_cast<float>(Clock::RealTime() - openedAt_ - kEntrance / 2) / kSeconds);
  ObjectIntroContent()->SetRectPosition({-OutOfView() * std::pow(1 - way, 3.f), std::clamp(y, -most, most)});
}

// --- What is shown

void TutorialPanel::PlaceOpenings() {
  auto* mask = TutorialMaskPropertiesMaskImg();
  std::vector<Rect> targets;
  if (step_.maskType > 0 && step_.maskType <= 1) {
    for (const auto& point : step_.maskPoints) {
      if (const auto area = Shown(*point, step_.actionType)) targets.push_back(*area);
    }
  }
  const float entrance = static_cast<float>((Clock::RealTime() - openedAt_) / kEntrance);
  if (targets.size() == 1 && entrance < 1) {
    // Only a single opening closes in, fast at first and then slowly: halfway through the time it
    // has covered 0.875 of the way. Several are simply there.
    mask->SetMask(targets[0], 1 - std::pow(1 - std::max(entrance, 0.f), 3.f));
  } else {
    mask->SetMask(targets);
  }
  const Rect* opening = entrance >= 1 ? mask->MainOpening() : nullptr;
  const bool framed = opening && step_.actionType == TutorialActionType::Click;
  ObjectHighlight()->SetActive(framed);
  if (!framed) return;
  // What is almost a square becomes one. It jumps a little when the opening has come.
  constexpr float kAlmost = 50, kJump = 0.12f, kJumpSeconds = 0.2f;
  Vec2 size{opening->width, opening->height};
  // An opening of 200 by 160 differs by 40 and gets a frame of 200 by 200.
  if (std::abs(size.x - size.y) <= kAlmost) size.x = size.y = std::max(size.x, size.y);
  const float jump = engine::Clamp01(static_cast<float>(Clock::RealTime() - openedAt_ - kEntrance) / kJumpSeconds);
  ObjectHighlight()->SetRectPosition(opening->Centre());
  ObjectHighlight()->SetRectSize(size);
  // Starts at 1.12 and settles at 1.
  ObjectHighlight()->SetLocalScale(1 + kJump * (1 - engine::Evaluate(engine::Ease::OutBack, jump)));
  const auto material = std::make_shared<engine::Material>();
  material->kind = engine::Material::Kind::Frame;
  material->Set("_CornerRadiusRatio", engine::Clamp01(step_.maskType));
  material->Set("_Width", 8.f);
  ImageHighlight()->SetMaterial(material);
}

void TutorialPanel::PlaceHands() {
  std::vector<Vec2> tips;
  const float since = static_cast<float>(Clock::RealTime() - openedAt_);
  if (step_.actionType == TutorialActionType::Click) {
    for (const auto& point : step_.maskPoints) {
      if (const auto area = point->Area()) tips.push_back(FingerTip(*point, *area));
    }
  } else if (step_.actionType == TutorialActionType::Drag) {
    // Along its way again and again.
    constexpr float kSpeed = 300;
    std::vector<Vec2> way;
    float length = 0;
    for (const auto& point : step_.slideAnimPoints) {
      if (const auto area = point->Area()) way.push_back(area->Centre());
    }
    for (std::size_t i = 1; i < way.size(); ++i) length += Distance(way[i - 1], way[i]);
    // The way starts over once it is done: 600 units take 2 seconds at this speed.
    float left = length > 0 ? std::fmod(std::max(since, 0.f) * kSpeed, length) : 0;
    // Uses up the distance stretch by stretch until the one with the hand is found. With 250 left
    // and stretches of 100 and 200, the hand is at 150 / 200, three quarters along the second.
    // Fewer than two visible points give no tip, and the hands are hidden.
    for (std::size_t i = 1; i < way.size() && tips.empty(); ++i) {
      const float part = Distance(way[i - 1], way[i]);
      if (left <= part) tips.push_back(Lerp(way[i - 1], way[i], part > 0 ? left / part : 0));
      left -= part;
    }
  }
  ObjectHands()->SetActive(!tips.empty());
  const auto hands = UIFramework::ShowChildren(ObjectHands(), tips.size());
  constexpr float kBeat = 0.7f, kPunch = 0.3f;
  const float beat = std::fmod(std::max(since, 0.f), kBeat) / kBeat;
  // Swells and returns to 1 within each beat, so there is no break between beats; in the middle it
  // is 1.15.
  const float scale =
      step_.actionType == TutorialActionType::Click ? 1 + kPunch * std::sin(beat * 3.14159f) * (1 - beat) : 1;
  for (std::size_t i = 0; i < tips.size(); ++i) {
    hands[i]->SetRectPosition(tips[i]);
    // It comes from the middle of the screen.
    hands[i]->SetLocalScale({tips[i].x > 0 ? -scale : scale, scale, 1});
  }
}

}  // namespace UIModule
