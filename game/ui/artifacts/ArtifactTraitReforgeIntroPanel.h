#pragma once

#include "game/ui/bindings/ArtifactTraitReforgeIntroPanelComponents.h"

namespace UIModule {

// The qualities of traits, what they are worth and how often they come.
class ArtifactTraitReforgeIntroPanel : public ArtifactTraitReforgeIntroPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectContents()); }
  engine::Task<> Show(PanelArgs args) override;
};

}  // namespace UIModule
