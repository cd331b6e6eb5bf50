// What all screens with artifacts show alike.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/data/tables/Enums.h"
#include "game/ui/framework/PanelArgs.h"

namespace engine {
class Image;
class Label;
class LoopList;
class SceneObject;
class Skeletal;
}  // namespace engine
namespace DataModule {
struct UserPropData;
}

namespace UIModule::ArtifactLook {

using Artifact = std::shared_ptr<DataModule::UserPropData>;
// The one that a panel is opened with; to look at it, an id will do. None for anything else.
Artifact FromArgs(const UIFramework::PanelArgs& args);

// The player's record as it is now: it may have been read anew since the panel was opened. None stays none.
Artifact Live(const Artifact& artifact);
Artifact Equipped();
// All that there are: owned ones first, then by rarity; the equipped one may lead them.
std::vector<Artifact> InOrder(bool equippedFirst);
// The first time the list is made; later it keeps its place.
constexpr float kListTop = 66;
void FillList(engine::LoopList* list, std::size_t count, std::function<engine::SceneObject*(int index)> make);

// When the tab is shown: once after the rules have changed, what came back for the old ones.
void TellNews();
void ShowRefund();

// The picture, and behind it a light in the colour of its rarity. What is missing stays away and keeps nothing waiting.
void ShowPicture(engine::Image* icon, engine::Skeletal* glow, const DataModule::UserPropData& artifact);
// Its name in that colour.
void ShowName(engine::Label* name, const DataModule::UserPropData& artifact);
// Over the picture, when a level or star has come.
void ShowUpgradeEffect(const engine::Image* icon, DataModule::RareLevel rareLevel);

// "12/20" in a bar, which is green when that is enough to go on.
void ShowShare(engine::Image* bar, engine::Label* text, int count, int need, bool enough);
// A bar that has come to its end.
void ShowMost(engine::Image* bar, engine::Label* text);

// The button of the free summons: ready, a gift that takes no video, or how long until the next. Called every frame.
void ShowFreeSummon(engine::SceneObject* button);

// Of a family of pictures that are numbered by quality, from 1: "…/ArtifactBg_Quality_1.png".
std::string QualityPath(std::string_view family, int quality);

// Behind a trait, by its quality; 0 for a place that holds none.
std::string TraitGround(int quality);
// Where a trait is forged anew.
void OpenForge(const Artifact& artifact, const std::string& traitId, int unlockLevel);

}  // namespace UIModule::ArtifactLook
