/*
 * Supplies the tables for the three parameter records and turns the season's start from text into
 * a date.
 */
#include "game/core/abtest/RemoteParameters.h"

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"

namespace SDKModule {

RECORD_TABLES(InterstitialInfoV1, SeasonConfigZandor, RemoteParameters);

engine::DateTime SeasonConfigZandor::GetSeason1StartTime() const {
  auto parts = engine::Split(Season1StartTime, '_');
  // Guarantees three parts for the indexes below: "2025_10" gets an empty third one instead of an
  // access past the end, and anything after a third part is dropped. "2025_10_27" gives 2025, 10
  // and 27.
  parts.resize(3);
  const auto number = [&](int part) { return ToolModule::StringTool::ToInt(parts[part]); };
  return engine::DateTime(number(0), number(1), number(2));
}

}  // namespace SDKModule
