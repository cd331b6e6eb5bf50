#pragma once

#include "engine/base/OrderedMap.h"
#include "game/ui/bindings/CollectTweenPanelComponents.h"

namespace UIModule {

// Where what was won flies to its counter; see CollectTweenManager. Opened, once for each flight, with what flies,
// where it starts and how much it is.
class CollectTweenPanel : public CollectTweenPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;

 private:
  void SetTarget();

  engine::OrderedMap<std::string, engine::Ref<QV::Heapflow::CollectTweenContent>> _collectTweenContents;
};

}  // namespace UIModule
