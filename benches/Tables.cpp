/*
 * Measures how long the game's tables take to load and how long finding one row takes. Loading is
 * counted in processor time, so waiting for the disk or for other programs does not lengthen it.
 */
#include <ctime>

#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "game/data/tables/GlobalInfo.h"

namespace {

double ProcessorMillis() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

}  // namespace

BENCH(Tables) {
  engine::Log::SetHandler([](engine::LogLevel, std::string_view, std::string_view) {});
  double loading = 1e9;
  for (int round = 0; round < 9; ++round) {
    // A new object each round, so that every round loads from nothing.
    DataModule::GlobalInfo info;
    const double start = ProcessorMillis();
    info.InitInfo().Take();
    loading = std::min(loading, ProcessorMillis() - start);
  }
  DataModule::GlobalInfo info;
  info.InitInfo().Take();
  engine::Log::SetHandler({});
  // Microseconds times 1000: 0.05 becomes 50 ns.
  const double lookup = bench::MedianMicros([&] { bench::Keep(info.arenaInfoDic.Find("1009")); }, 10'000) * 1000;
  return {{"loading the 73 tables", loading, "ms of processor time", 20},
          {"finding a row by its id", lookup, "ns", 100}};
}
