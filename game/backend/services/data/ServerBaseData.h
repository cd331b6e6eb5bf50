#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/json/Json.h"

namespace Zandor::Nakama::Data {

// The base of every record that the backend layer keeps. The game holds the object and changes it in place; a copy from
// the cloud that wins is filled into this very object.
class ServerBaseData {
 public:
  virtual ~ServerBaseData() = default;

  // Asked on the record of this device: whether the copy from the cloud is the better one.
  virtual bool ShouldReplaceWith(const ServerBaseData& other) const { return true; }
  // Once in each load, when the record is in use.
  virtual void OnLoaded() {
    if (_hasBeenInitializedFromDefault) Save();
  }
  // False for a fresh record into which a text was read that holds none, or one that is saved under another name.
  virtual bool IsWhole(std::string_view savedAs) const { return true; }
  // Before it is written: under which name.
  virtual void Sign(std::string_view savedAs) {}
  // Fills a fresh record where its values differ from those of its construction.
  virtual void InitFromDefaults() {}
  // While the game runs, a copy from the cloud takes the place of all stored values, which is what the function does.
  // What is derived from them has to be built anew.
  using Read = std::function<void()>;
  virtual void Refill(const Read& read) { read(); }
  // Seconds of play, of which the longer of two copies has more; none for records that don't count them.
  virtual std::optional<double> PlayTime() const { return {}; }
  // The order of two copies of one record, and its weight, when two accounts are joined.
  virtual int CompareTo(const ServerBaseData& other) const { return 0; }
  virtual int GetArbitratingWeight() const { return 0; }

  // A record's text, as it was handed over to be saved.
  using Saved = std::shared_ptr<const std::string>;
  // Hands the record over as it is now. None, and nothing is saved, while it is not in use.
  Saved Save() { return OnSave ? OnSave() : nullptr; }
  void Init() {
    InitFromDefaults();
    _hasBeenInitializedFromDefault = true;
  }

  std::function<Saved()> OnSave;

 private:
  // There was no stored copy, or none that could be read.
  bool _hasBeenInitializedFromDefault = false;
};

// What the layer needs to know of a record's class.
struct RecordType {
  // Its kSavedAs: names the record everywhere, on disk and on the server, whatever becomes of the class.
  std::string name;
  std::shared_ptr<ServerBaseData> (*make)();
  std::string (*write)(const ServerBaseData& record);
  // Leaves the record as it was when it fails.
  engine::Result<> (*read)(std::string_view json, ServerBaseData& record);

  template <class T>
  static const RecordType& Of() {
    static const RecordType type{
        std::string(T::kSavedAs), []() -> std::shared_ptr<ServerBaseData> { return std::make_shared<T>(); },
        [](const ServerBaseData& record) { return engine::WriteJson(static_cast<const T&>(record)); },
        [](std::string_view json, ServerBaseData& record) { return engine::ReadJson(json, static_cast<T&>(record)); }};
    return type;
  }
};

}  // namespace Zandor::Nakama::Data
