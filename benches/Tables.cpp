#include <ctime>

#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/storage/Shipped.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/data/tables/TableReader.h"

namespace {

double ProcessorMillis() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// What the tables will be when all have their rows: 73 of 28 kB. Units are the widest rows with the most figures.
std::string FullTable() {
  const std::string packed = *engine::Shipped::Read("01FirstBundle/JsonData/GlobalRoleInfoshop_improve_v1.json");
  const std::string json = *engine::Gunzip(*engine::FromBase64(packed));
  const std::string rows = json.substr(1, json.size() - 2);
  std::string table = "[" + rows;
  while (table.size() < 28'000) table += "," + rows;
  return engine::Base64(engine::Gzip(table + "]"));
}

}  // namespace

BENCH(Tables) {
  engine::Log::SetHandler([](engine::LogLevel, std::string_view, std::string_view) {});
  double shipped = 1e9, full = 1e9, unpacking = 1e9;
  const std::string table = FullTable();
  for (int round = 0; round < 9; ++round) {
    DataModule::GlobalInfo info;
    double start = ProcessorMillis();
    info.InitInfo().Take();
    shipped = std::min(shipped, ProcessorMillis() - start);

    start = ProcessorMillis();
    for (int i = 0; i < 73; ++i) {
      DataModule::RowList<DataModule::GlobalRoleInfo> list;
      list.Fill("GlobalRoleInfo", DataModule::GlobalStringToConfig<DataModule::GlobalRoleInfo>(table));
      bench::Keep(list.size());
    }
    full = std::min(full, ProcessorMillis() - start);
    start = ProcessorMillis();
    for (int i = 0; i < 73; ++i) bench::Keep(DataModule::UnpackTable(table).size());
    unpacking = std::min(unpacking, ProcessorMillis() - start);
  }
  DataModule::GlobalInfo info;
  info.InitInfo().Take();
  engine::Log::SetHandler({});
  const double lookup = bench::MedianMicros([&] { bench::Keep(info.arenaInfoDic.Find("1009")); }, 10'000) * 1000;
  return {{"loading the 73 tables as they are", shipped, "ms of processor time", 20},
          {"loading 2 MB of tables", full, "ms of processor time", 20, unpacking},
          {"finding a row by its id", lookup, "ns", 100}};
}
