#pragma once

#include <string>

#include "engine/base/DateTime.h"
#include "engine/json/Record.h"
#include "game/backend/services/data/ServerBaseData.h"

namespace DataModule {

// The base of the player's thirteen records.
class BFServerBaseData : public Zandor::Nakama::Data::ServerBaseData {
 public:
  RECORD(BFServerBaseData);
  // The program's version that wrote the record last.
  STORED_AS(version, "ver", std::string);
  // Seconds of play, which only grow.
  STORED_AS(gameTime, "gati", double) = 0;
  // UTC.
  STORED_AS(lastSaveDataDate, "lsdd", engine::DateTime);
  // Under which name it was saved; records from before it was noted have none.
  STORED_AS(savedUnder, "rec", std::string);

  // A new player's copy never beats an established player's; otherwise the later save wins, and of two equal dates the
  // longer play time.
  bool ShouldReplaceWith(const ServerBaseData& other) const override;
  bool IsWhole(std::string_view savedAs) const override {
    return !version.empty() && (savedUnder.empty() || savedUnder == savedAs);
  }
  void Sign(std::string_view savedAs) override { savedUnder = savedAs; }
  std::optional<double> PlayTime() const override { return gameTime; }
  void InitFromDefaults() override;
  void Refill(const Read& read) final;

  // Once per start, with the running version.
  void ProcessingVersionUpdateData(const std::string& newVersion);
  virtual void OnVersionUpgrade(const std::string& newVersion) {}
  virtual void OnVersionUnchanged(const std::string& newVersion) {}
  virtual void OnVersionDowngrade(const std::string& newVersion) {}

  // Once per start, when all records are loaded, and again when a copy from the cloud has taken over: repairs what is
  // stored and builds what follows from it.
  virtual void Init() {}
  // A failure is logged and stays with this record.
  void InitGuarded();

 protected:
  // Reads a copy from the cloud. Where the game holds on to parts of the record, they have to stay; see KeepKnown.
  virtual void ReadOver(const Read& read) { read(); }
};

}  // namespace DataModule
