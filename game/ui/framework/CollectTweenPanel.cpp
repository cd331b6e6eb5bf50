/*
 * Starts a flight for the resource that Show is given and passes its arrivals on as events and
 * sounds. OnCreated gathers the contents from the layout under their resource ids, and SetTarget
 * links them to their counters, again before each flight. An id without a content starts no flight
 * and makes no sound.
 */
#include "game/ui/framework/CollectTweenPanel.h"

#include "engine/platform/Desktop.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/kits/CollectTweenContent.h"

PANEL_CLASS(UIModule, CollectTweenPanel);

namespace UIModule {

using GameModule::AudioManager;
using StrConstants::AudioClipPath;

void CollectTweenPanel::OnCreated() {
  for (auto* content : Object().AllBelow<QV::Heapflow::CollectTweenContent>(true)) {
    // If two contents have the same id, the later one takes the place of the earlier.
    _collectTweenContents[content->resourceId] = content;
  }
  SetTarget();
}

// Counters appear with their own panels, so those that are missing are looked for again.
void CollectTweenPanel::SetTarget() {
  for (auto& [id, content] : _collectTweenContents) {
    // Targets already found are kept, so only missing ones cost a search.
    if (content->TargetTransFollowerTransform()) continue;
    content->SetTargetTransFollowerTransform(UIManager::Instance().FindRectTrans(content->targetPath));
  }
}

engine::Task<> CollectTweenPanel::Show(PanelArgs args) {
  co_await CollectTweenPanelComponents::Show(args);
  const std::string collectName = args.Text(0);
  const auto* content = _collectTweenContents.Find(collectName);
  if (!content) co_return;
  SetTarget();
  (*content)
      ->StartCollectTween(args.Get<engine::Vec3>(1), args.Get<int>(2))
      ->OnAllCollectionsReached([=] { EventManager::Instance().TriggerEvent(Events::UpdateResourcesUI, collectName); })
      .OnSingleCollectionsReached([=](int value) {
        // Sent as one text, id and value parted by a semicolon: "GamePanelCoin;1". Listeners have
        // to split it the same way.
        EventManager::Instance().TriggerEvent(Events::RewardSingleReached, collectName + ";" + std::to_string(value));
        AudioManager::Instance().PlaySFX(AudioClipPath::CollectEnd);
      });
  AudioManager::Instance().PlaySFX(AudioClipPath::CollectStart);
  engine::Desktop::Shared().playHaptic(engine::Haptic::MediumImpact);
}

}  // namespace UIModule
