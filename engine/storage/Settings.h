#pragma once

#include <string>
#include <string_view>

#include "engine/json/JsonValue.h"

namespace engine {

// Small values by name that outlast the program, in one file that only the player may read.
class Settings {
 public:
  // The program's own. Empty until it is opened.
  static Settings& Shared();

  Settings() = default;
  Settings(const Settings&) = delete;
  ~Settings() { Flush(); }

  // Takes over what the file holds; a missing one is fine. A damaged one is set aside and told to the player, and all
  // settings have their defaults.
  void Open(std::string file);
  // From now on changes last only as long as the program: the file belongs to another one.
  void KeepNothing() { file_.clear(); }

  bool Has(std::string_view key) const { return values_.Contains(key); }
  int GetInt(std::string_view key, int otherwise = 0) const;
  std::string GetText(std::string_view key, std::string otherwise = {}) const;
  void SetInt(std::string_view key, int value) { Set(key, value); }
  void SetText(std::string_view key, std::string_view value) { Set(key, value); }
  void Delete(std::string_view key);
  void DeleteAll();

  // Hands all changes over to be written, without waiting for the disk (see Files::Finish).
  void Flush();

 private:
  void Set(std::string_view key, JsonValue value);

  std::string file_;
  JsonValue::Object values_;
  bool changed_ = false;
};

}  // namespace engine
