/*
 * Lists the store products of a fund and chooses between its old and new artwork.
 */
#include "game/data/tables/FundIAPInfo.h"

#include "engine/base/Text.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

namespace {
// Returns one of its arguments by reference, so both must outlive the result.
const std::string& NewArtIfAny(const std::string& newPath, const std::string& oldPath) {
  return IsOn(TableFlag::ArtVisualV1IsBTest) && !engine::IsBlank(newPath) ? newPath : oldPath;
}
}  // namespace

std::vector<std::string> FundIAPInfo::GetAllIAPID() const {
  std::vector<std::string> ids;
  // Skipping blanks shifts positions: if reward1IAPID is blank, index 0 holds reward2IAPID.
  for (const std::string* product : {&reward1IAPID, &reward2IAPID, &reward3IAPID})
    if (!engine::IsBlank(*product)) ids.push_back(*product);
  return ids;
}

const std::string& FundIAPInfo::FundBtnIconPath() const {
  return NewArtIfAny(fundBtnIconPathB, fundBtnIconPath);
}
const std::string& FundIAPInfo::BgIconPath() const {
  return NewArtIfAny(bgIconPathB, bgIconPath);
}

}  // namespace DataModule
