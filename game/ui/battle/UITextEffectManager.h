#pragma once

#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/Enums.h"
#include "game/presentation/SceneTemplates.h"

namespace UIModule {

enum class TextEffImgType { Null, Coin, Atk, Hp };
// How a place is meant: in the world, or on the panels.
enum class PositionType { WorldPosition, UIPosition };

// Texts that fly up from the board.
class UITextEffectManager : public ToolModule::ManagerBase<UITextEffectManager> {
 public:
  // Until it is done, no text is seen.
  engine::Task<> Init() override;

  // Grows to this scale, with a small picture beside it.
  void ShowTextEffect(std::string_view text, engine::Vec3 position, TextEffImgType imgType, float endScale,
                      PositionType positionType);
  void ShowLocalizationTextEffect(std::string_view text, engine::Vec3 position, float endScale,
                                  PositionType positionType);
  // The card of a building that comes up at a place of the board.
  void ShowCardUIEffect(DataModule::RareLevel rareLevel, const std::string& cardId, engine::Vec3 position);

 private:
  // A new element over the board; none without its template.
  static engine::SceneObject* Take(const AssetsModule::Template& prefab);
  // Returns the text's element; none while there is no template.
  engine::SceneObject* Show(const AssetsModule::Template& prefab, std::string_view text, engine::Vec3 position,
                            float endScale, PositionType positionType);

  AssetsModule::Template textEffectPrefab, textLocalizationEffectPrefab, cardEffectPrefab;
};

}  // namespace UIModule
