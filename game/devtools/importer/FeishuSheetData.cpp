/*
 * Fetches cells over the web and turns them into JSON text. An access token comes first, then the
 * list of sheets if no range was given, then the cells, which ValuesToJson converts without any
 * further request. Each step hands its failure up as a Result, and the debug page at the end logs
 * it or puts the finished text on the clipboard. Host and credentials are read from a local file
 * whenever a request needs them.
 */
#include "game/devtools/importer/FeishuSheetData.h"

#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/base/Text.h"
#include "engine/platform/Desktop.h"
#include "engine/storage/Files.h"
#include "game/core/tools/WebApiClient.h"
#include "game/devtools/debugger/DebugPage.h"

namespace DataModule::FeishuTempData {

using engine::Failure;
using engine::JsonValue;
using engine::Result;
using engine::Task;
using ToolModule::Web::WebApiClient;
using ToolModule::Web::WebRequest;

namespace {

constexpr const char* kAccess = "spreadsheets.json";

// Reads the file anew on each call, so an edit to it counts from the next request. A file that is
// missing or can't be parsed gives a null value, which GetAccessToken notices by the empty host.
JsonValue Access() {
  const auto text = engine::Files::Read(kAccess);
  auto access = text ? JsonValue::Parse(*text) : Result<JsonValue>(Failure{text.Error()});
  return access ? std::move(*access) : JsonValue();
}

// The answer's "data".
Task<Result<JsonValue>> Ask(std::string path, std::string token) {
  // The path is put straight behind the host, so it has to begin with a slash.
  const auto answer = co_await WebApiClient::Instance().SendRequest(
      WebRequest::Create(Access()["host"].ToText() + path, "GET", {}, "Bearer " + token));
  // The body is tried before the transport's error is used: an answer that is JSON but has no data
  // fails with the service's own msg, and one that isn't JSON with the request's error.
  const auto read = JsonValue::Parse(answer.data);
  if (!read) co_return Failure{answer.GetError()};
  if ((*read)["data"].IsNull()) co_return Failure{(*read)["msg"].ToText()};
  co_return (*read)["data"];
}

// Trimming makes a cell of blanks equal to an empty one, which the tests for skipped rows and
// columns rely on.
std::string CellText(const JsonValue& cell) {
  return std::string(engine::Trim(cell.ToText()));
}

}  // namespace

// Doesn't go through Ask, because there is no token to send yet and the answer holds the token at
// its top level instead of under data. The host still comes from the file, even when the caller
// brings its own id and secret.
Task<Result<std::string>> FeishuAccessData::GetAccessToken(std::string appId, std::string appSecret) {
  const JsonValue body(JsonValue::Object{{"app_id", appId}, {"app_secret", appSecret}});
  const auto answer = co_await WebApiClient::Instance().SendRequest(WebRequest::Create(
      Access()["host"].ToText() + "/open-apis/auth/v3/tenant_access_token/internal", "POST", body.Write(), {}));
  const auto read = JsonValue::Parse(answer.data);
  if (!read) co_return Failure{answer.GetError()};
  co_return (*read)["tenant_access_token"].ToText();
}

Task<Result<std::string>> FeishuAccessData::GetAccessToken() {
  const JsonValue access = Access();
  if (access["host"].ToText().empty()) co_return Failure{engine::Files::Path(kAccess) + " names no host."};
  co_return co_await GetAccessToken(access["appId"].ToText(), access["appSecret"].ToText());
}

Task<Result<std::vector<WorkBookSheetData>>> FeishuSheetData::GetWorkbookSheetData(std::string workbook,
                                                                                   std::string accessToken) {
  // The parameter is a copy, so a fetched token can take its place. GetSheetValuesJson passes the
  // token it has, and so one token serves both of its requests.
  if (accessToken.empty()) {
    const auto token = co_await FeishuAccessData::GetAccessToken();
    if (!token) co_return Failure{token.Error()};
    accessToken = *token;
  }
  const auto book =
      co_await Ask("/open-apis/sheets/v3/spreadsheets/" + engine::EscapeUri(workbook) + "/sheets/query", accessToken);
  if (!book) co_return Failure{book.Error()};
  std::vector<WorkBookSheetData> sheets;
  // An answer without a list of sheets gives an empty vector, not a failure; GetSheetValuesJson
  // turns that into its own message.
  if (const auto* list = (*book)["sheets"].AsList()) {
    for (const JsonValue& sheet : *list) sheets.push_back({sheet["sheet_id"].ToText(), sheet["title"].ToText()});
  }
  co_return sheets;
}

Task<FeishuSheetData::Text> FeishuSheetData::GetSheetValuesJson(std::string sheetToken, std::string sheetRange) {
  const auto token = co_await FeishuAccessData::GetAccessToken();
  if (!token) co_return Failure{token.Error()};
  if (sheetRange.empty()) {
    const auto sheets = co_await GetWorkbookSheetData(sheetToken, *token);
    if (!sheets) co_return Failure{sheets.Error()};
    if (sheets->empty()) co_return Failure{"The spreadsheet has no sheet."};
    // A sheet's id alone stands for the whole sheet in the request below.
    sheetRange = sheets->front().sheet_id;
  }
  const auto cells = co_await Ask("/open-apis/sheets/v2/spreadsheets/" + engine::EscapeUri(sheetToken) + "/values/" +
                                      engine::EscapeUri(sheetRange) + "?valueRenderOption=ToString",
                                  *token);
  if (!cells) co_return Failure{cells.Error()};
  co_return ValuesToJson((*cells)["valueRange"]["values"]);
}

// With the rows ["id", "", "name"], ["7", "x", " Bo "] and ["", "y", "z"] the result is
// [{"id":"7","name":"Bo"}]: the unnamed column is dropped, the text trimmed, and the last row
// skipped for its blank first cell.
FeishuSheetData::Text FeishuSheetData::ValuesToJson(const JsonValue& values) {
  const auto* rows = values.AsList();
  const auto* names = rows && !rows->empty() ? rows->front().AsList() : nullptr;
  if (!names) return Failure{"There is no row with the columns' names."};
  JsonValue::List objects;
  for (std::size_t i = 1; i < rows->size(); ++i) {
    const auto* cells = (*rows)[i].AsList();
    // Messages count rows from one with the names' row included, hence i + 1. A row without cells
    // fails, while one with a blank first cell is passed over before its width is looked at.
    if (!cells || cells->empty()) return Failure{"Row " + std::to_string(i + 1) + " has no cells."};
    if (CellText(cells->front()).empty()) continue;
    // Keeps the index into names in range below. A shorter row is fine; its object just lacks the
    // last members.
    if (cells->size() > names->size()) return Failure{"Row " + std::to_string(i + 1) + " has cells without a column."};
    JsonValue::Object object;
    for (std::size_t column = 0; column < cells->size(); ++column) {
      // A null name stops the conversion, whereas a name of blanks leaves the column out.
      if ((*names)[column].IsNull()) return Failure{"Column " + std::to_string(column + 1) + " has no name."};
      const std::string name = CellText((*names)[column]);
      if (!name.empty()) object[name] = engine::ReplaceAll(CellText((*cells)[column]), R"(\\u)", "|u");
    }
    objects.emplace_back(std::move(object));
  }
  // No objects give an empty text instead of an empty JSON list.
  return objects.empty() ? std::string() : JsonValue(std::move(objects)).Write();
}

// --- The page in the debug window

namespace {

// Takes both texts by value, since the task goes on after the button's handler has returned. On
// failure the clipboard keeps what it had.
Task<> Copy(std::string spreadsheet, std::string range) {
  const auto json = co_await FeishuSheetData::GetSheetValuesJson(std::move(spreadsheet), std::move(range));
  if (!json) co_return engine::Log::Error(json.Error());
  engine::Desktop::Shared().setClipboard(*json);
}

const GameModule::DebugPages::Entry page("Spreadsheet",
                                         {5, [](GameModule::DebugPage& page) {
                                            // Static, so what was typed outlives one run of this
                                            // lambda and the handlers can reach it without
                                            // capturing.
                                            static std::string spreadsheet, range;
                                            page.Input(
                                                "Set Spreadsheet", "Spreadsheet",
                                                [](const std::string& typed) { spreadsheet = typed; },
                                                [] { return spreadsheet; });
                                            page.Input(
                                                "Set Range", "Range", [](const std::string& typed) { range = typed; },
                                                [] { return range; });
                                            page.Button("Copy JSON", [] { Copy(spreadsheet, range).Forget(); });
                                          }});

}  // namespace
}  // namespace DataModule::FeishuTempData
