/*
 * Settles whether a cloud copy may replace the local record, and takes a record through defaults,
 * version change and refill. ShouldReplaceWith only gives the verdict and logs how it came about;
 * it changes neither record. Refill reads first, then runs Init under guard, and only then
 * announces the record, so that listeners meet it after Init has had its turn. Init and the three
 * version hooks are virtual and empty here, so that derived records can add their own work.
 */
#include "game/data/records/BFServerBaseData.h"

#include "engine/base/ClassName.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/VersionHelper.h"
#include "game/data/DataManager.h"

namespace DataModule {

RECORD_TABLES(BFServerBaseData);

namespace {

// Below this a record counts as a new player's.
constexpr double kEstablishedSeconds = 3600;
constexpr std::string_view kPrefix = "[CloudSaveSync][BFServerBaseData.ShouldReplaceWith] ";

void Log(const std::string& text) {
  engine::Log::Info(std::string(kPrefix) + text);
}

std::string Describe(std::string_view where, const BFServerBaseData& record) {
  return std::string(where) +
         engine::Format("(版本={0}, 游戏时长={1:0.00}, 上次保存时间={2:yyyy-MM-ddTHH:mm:ss.fffffffK})", record.version,
                        record.gameTime, record.lastSaveDataDate);
}

const char* Verdict(bool useCloud) {
  return useCloud ? "使用云端(true)" : "使用本地(false)";
}

}  // namespace

bool BFServerBaseData::ShouldReplaceWith(const ServerBaseData& other) const {
  // A record of another type gives null here, and the base class then decides.
  const auto* cloud = dynamic_cast<const BFServerBaseData*>(&other);
  if (!cloud) {
    Log("回退到基类 | other类型=" + std::string(engine::ClassName(other)) + " => base.ShouldReplaceWith");
    return ServerBaseData::ShouldReplaceWith(other);
  }
  Log("开始比较 | " + Describe("本地", *this) + " | " + Describe("云端", *cloud));
  // The limit itself counts as established: 3599 seconds is new, 3600 is not.
  const bool newHere = gameTime < kEstablishedSeconds, newThere = cloud->gameTime < kEstablishedSeconds;
  Log(engine::Format("新玩家判定 | 阈值={0}秒 | 本地是新玩家={1} | 云端是新玩家={2}",
                     static_cast<int>(kEstablishedSeconds), newHere, newThere));
  // With 600 seconds here and 7200 in the cloud, differing dates give true even if the local save
  // is the later one. Equal dates need no such test, as the longer play time favours the
  // established copy anyway.
  if (lastSaveDataDate != cloud->lastSaveDataDate) {
    if (newHere != newThere) {
      Log(newHere ? "结论 | 日期不同 & 本地新玩家 & 云端老玩家 => 使用云端(true)"
                  : "结论 | 日期不同 & 本地老玩家 & 云端新玩家 => 使用本地(false)");
      return newHere;
    }
    const bool later = cloud->lastSaveDataDate > lastSaveDataDate;
    Log(engine::Format("结论 | 日期不同 & 同阶段(同为新/同为老) => 云端日期更新于本地={0} => {1}", later,
                       Verdict(later)));
    return later;
  }
  // Strictly longer, so a full tie keeps the local copy.
  const bool longer = cloud->gameTime > gameTime;
  Log(engine::Format("结论 | 日期相同 => 云端游戏时长大于本地={0} => {1}", longer, Verdict(longer)));
  return longer;
}

void BFServerBaseData::InitFromDefaults() {
  gameTime = 0;
  version = engine::Program::Version();
}

void BFServerBaseData::ProcessingVersionUpdateData(const std::string& newVersion) {
  const int order = ToolModule::VersionHelper::CompareVersions(version, newVersion);
  if (order < 0) return OnVersionUpgrade(newVersion);
  if (order > 0) return OnVersionDowngrade(newVersion);
  OnVersionUnchanged(newVersion);
}

void BFServerBaseData::InitGuarded() {
  try {
    // What Init changed before it threw stays changed.
    Init();
  } catch (const std::exception&) {
    engine::Log::Exception(std::string(engine::ClassName(*this)) + ": " + engine::Log::CurrentException());
  }
}

void BFServerBaseData::Refill(const Read& read) {
  ReadOver(read);
  InitGuarded();
  DataManager* data = DataManager::Existing();
  // The records that are still to come must not be held up.
  if (data) ToolModule::Attempt("a record from the server", [&] { data->onRecordRefilled(*this); });
}

}  // namespace DataModule
