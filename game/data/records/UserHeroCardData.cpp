/*
 * Keeps the copies and level of one card and reads its rarity from the card table. Copies are
 * stored as text and pass through an int whenever they are read or changed. Raising the level also
 * sends a report.
 */
#include "game/data/records/UserHeroCardData.h"

#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/Enums.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/FundManager.h"

namespace DataModule {

RECORD_TABLES(UserHeroCardData);

UserHeroCardData::UserHeroCardData(const GlobalHeroCardInfo& info, bool isEquip) : isEquip(isEquip) {
  // The card's own id is the record's id and infoId stays empty, which is why GetInfo here
  // searches by id.
  id = info.id;
  count = std::to_string(info.defaultValue);
}

int UserHeroCardData::Count() const {
  return ToolModule::StringTool::ToInt(count);
}

void UserHeroCardData::ChangeCardCount(int delta) {
  ChangeCount(count, delta);
}

void UserHeroCardData::AddCardLevel() {
  auto& reports = SDKModule::ReportEventsManager::Instance();
  // Only the step from 0 to 1 advances the card fund; later steps just report an upgrade.
  if (++level == 1) {
    reports.UnlockedUnitEvent();
    GameModule::FundManager::Instance().AddActivity(FundType::CardFund, 1);
  } else {
    reports.UnitUpgradeEvent();
  }
}

const GlobalHeroCardInfo* UserHeroCardData::GetInfo() const {
  return DataManager::GlobalInfo->heroCardInfos.Find(id);
}

RareLevel UserHeroCardData::GetRareLevel() const {
  const GlobalHeroCardInfo* info = GetInfo();
  // A card without a row counts as R, so callers need no null test.
  return info ? ToolModule::StringTool::ToEnum<RareLevel>(info->rareLevel) : RareLevel::R;
}

}  // namespace DataModule
