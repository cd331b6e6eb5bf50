// Reads a spreadsheet of the developers' office service, as the JSON that tables are made of.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Result.h"
#include "engine/json/JsonValue.h"
#include "engine/task/Task.h"

namespace DataModule::FeishuTempData {

// Host and access stand in "spreadsheets.json" in the developer's own folder, with the members host, appId and
// appSecret; they are never logged.
struct FeishuAccessData {
  static engine::Task<engine::Result<std::string>> GetAccessToken(std::string appId, std::string appSecret);
  // With what stands in the file.
  static engine::Task<engine::Result<std::string>> GetAccessToken();
};

struct WorkBookSheetData {
  std::string sheet_id, title;
};

struct FeishuSheetData {
  using Text = engine::Result<std::string>;

  // The range of a spreadsheet; without one its whole first sheet.
  static engine::Task<Text> GetSheetValuesJson(std::string sheetToken, std::string sheetRange = {});
  // Fetches a token where none is given.
  static engine::Task<engine::Result<std::vector<WorkBookSheetData>>> GetWorkbookSheetData(std::string workbook,
                                                                                           std::string accessToken);
  // An object for each row below the first, which names the columns; every value is a text. Rows whose first cell is
  // blank and columns without a name are left out. Empty when no row is left; fails for rows that don't fit.
  static Text ValuesToJson(const engine::JsonValue& values);
};

}  // namespace DataModule::FeishuTempData
