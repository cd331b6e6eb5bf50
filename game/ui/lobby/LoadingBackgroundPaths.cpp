/*
 * Builds asset paths from a season's number and finds the season's portrait in the tables. The
 * path methods just put in the number and don't ask whether the season or the asset exists.
 */
#include "game/ui/lobby/LoadingBackgroundPaths.h"

#include "engine/base/Format.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/data/tables/SeasonInfo.h"

namespace StrConstants {

// The folder comes from the method below, so both change together. Season 3 ends in
// "Loading_Season3/LoadingBGSpine_Season3.asset".
std::string LoadingBackgroundPaths::GetSeasonBackgroundSpinePath(int season) {
  return GetSeasonBackgroundSpineFolderPath(season) + engine::Format("/LoadingBGSpine_Season{0}.asset", season);
}
std::string LoadingBackgroundPaths::GetSeasonBackgroundSpineFolderPath(int season) {
  return engine::Format("01FirstBundle/Spines/LoadingModule/BG/Loading_Season{0}", season);
}
std::string LoadingBackgroundPaths::GetSeasonBackgroundSpritePath(int season) {
  return engine::Format("01FirstBundle/Sprites/LoadingModule/BG/LoadingBG_Season{0}.JPG", season);
}
std::string LoadingBackgroundPaths::GetSeasonPassIconPath(int season) {
  return engine::Format("01FirstBundle/Sprites/MainPanel/SeasonPassBtn/SeasonPassIcon{0}.png", season);
}
std::string LoadingBackgroundPaths::GetSeasonPassIconSpinePath(int season) {
  return GetSeasonPassIconSpineFolderPath(season) + "/SeasonPassIconSpine.asset";
}
std::string LoadingBackgroundPaths::GetSeasonPassIconSpineFolderPath(int season) {
  return engine::Format("01FirstBundle/Spines/MainPanel/SeasonPassBtn/SeasonPass{0}", season);
}

// Goes from the season's row by roleId to the role's model path. The result is also empty while
// there are no tables, or if the role is unknown. The first row with the number decides; later
// ones aren't looked at.
std::string LoadingBackgroundPaths::GetSeasonPassCharacterIllustrationPath(int season) {
  const auto& info = DataModule::DataManager::GlobalInfo;
  if (!info) return {};
  for (const DataModule::SeasonInfo& row : info->globalSeasonInfos) {
    if (row.index != season) continue;
    const auto* role = info->roleInfoDic.Find(row.roleId);
    return role ? role->showModelPath : std::string();
  }
  return {};
}

}  // namespace StrConstants
