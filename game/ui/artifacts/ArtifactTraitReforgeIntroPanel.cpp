/*
 * Fills in the table of trait qualities: three groups of four lines, each with a value and its
 * odds. The texts come from the localization, and the code adds the numbers. Each group in the
 * scene needs a "Title" and children named "1" to "4", as the results of Find are used directly.
 */
#include "game/ui/artifacts/ArtifactTraitReforgeIntroPanel.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ArtifactTraitReforgeIntroPanel);

namespace UIModule {

engine::Task<> ArtifactTraitReforgeIntroPanel::Show(PanelArgs args) {
  co_await ArtifactTraitReforgeIntroPanelComponents::Show(args);
  // In percent, as GlobalArtifactsForgeInfo has them and PropManager draws them.
  constexpr float kOdds[] = {70, 27, 2.7f, 0.3f};
  const struct {
    engine::SceneObject* lines;
    float values[4];
  } groups[] = {{ObjectLevel10(), {10, 20, 30, 40}},
                {ObjectLevel20(), {10, 20, 30, 40}},
                {ObjectLevel30(), {0.1f, 0.2f, 0.3f, 0.4f}}};
  int number = 0;
  // The position in the array picks the terms, so the second group reads the one ending in
  // "introduce2"; reordering the groups would swap their texts.
  for (const auto& [lines, values] : groups) {
    ++number;
    lines->Find("Title")->Get<engine::Label>()->SetText(GetLocalization("ArtifactTraitReforgeIntroPanel_Hint", number));
    const std::string term = engine::Format("ArtifactTraitReforgeIntroPanel_introduce{0}", number);
    for (int i = 0; i < 4; ++i) {
      lines->Find(std::to_string(i + 1))
          ->Get<engine::Label>()
          ->SetText(GetLocalization(term, engine::NumberText(values[i]), engine::NumberText(kOdds[i])));
    }
  }
}

}  // namespace UIModule
