/*
 * Draws the reward slots that a step offers, from reward texts to cells, marks and motion. ShowAll
 * and ShowChoice decide which text goes to which slot, and Fill does the rest: it hides a blank
 * slot, loads a cell only when its gift has changed and rocks what can be taken. Marks that a
 * caller leaves null are skipped.
 */
#include "game/ui/progress/RoadRewards.h"

#include <algorithm>

#include "engine/ui/TweenAnimation.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

namespace UIModule::RoadRewards {
namespace {

// A tap tells what it is, unless it takes it. What is shown already is not loaded again.
bool Fill(const Slot& slot, const std::string& reward, bool ready) {
  const auto entries = GameModule::RewardConfig(reward, {}).RewardAssetList;
  slot.place->SetActive(!entries.empty());
  if (entries.empty()) return false;
  slot.cell->showPropDetails = !ready;
  const auto& now = slot.cell->CurrentData();
  if (now && now->Info == entries[0]->Info && now->Num == entries[0]->Num) {
    slot.cell->ButtonExtendShowDes()->SetEnabled(!ready);
  } else {
    slot.cell->UpdateInfo(entries[0]);
  }
  Rock(slot.place, ready);
  return true;
}

void SetShown(engine::SceneObject* mark, bool shown) {
  if (mark) mark->SetActive(shown);
}

}  // namespace

void Rock(engine::SceneObject* element, bool rocks) {
  constexpr float kAngle = 5;
  auto* motion = element->Get<engine::TweenAnimation>();
  // A repeated refresh must not throw a running motion back to its start.
  if (rocks && motion->Playing()) return;
  motion->Stop();
  element->SetLocalEuler({0, 0, rocks ? -kAngle : 0});
  if (rocks) motion->Play();
}

void StandAt(engine::SceneObject* element, float share, float pivot) {
  engine::UiRect rect = *element->Rect();
  rect.pivot.y = pivot;
  // Equal anchors pin the element to one height of its parent instead of stretching it.
  rect.anchorMin.y = rect.anchorMax.y = share;
  rect.position.y = 0;
  element->SetRect(rect);
}

bool ShowAll(std::span<const Slot> slots, std::span<const std::string> rewards, bool reached, bool claimed) {
  const bool ready = reached && !claimed;
  bool any = false;
  for (std::size_t i = 0; i < slots.size(); ++i) {
    // The |= calls Fill for each slot; a short-circuiting || would leave those after the first hit
    // unfilled.
    any |= Fill(slots[i], rewards[i], ready);
    SetShown(slots[i].tick, claimed);
    SetShown(slots[i].dot, ready);
    SetShown(slots[i].lock, !reached);
  }
  return any;
}

void ShowChoice(std::span<const Slot> slots, const std::string& gifts, const std::string& chosenId, bool ready) {
  const auto entries = ToolModule::StringTool::ToList(gifts, ';');
  for (std::size_t i = 0; i < slots.size(); ++i) {
    const std::string gift = i < entries.size() ? entries[i] : std::string();
    // Only the id before the colon counts: with "7" chosen, "7:3" stays and "8:1" is blanked,
    // which hides its slot.
    const bool shown = chosenId.empty() || gift.substr(0, gift.find(':')) == chosenId;
    Fill(slots[i], shown ? gift : std::string(), ready);
    SetShown(slots[i].dot, ready);
    SetShown(slots[i].lock, !ready && chosenId.empty());
  }
}

}  // namespace UIModule::RoadRewards
