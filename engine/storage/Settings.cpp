/*
 * Holds named values in memory and keeps them as one JSON file. Open loads the file, reading and
 * setting touch only the values in memory, and Flush hands the whole set to Files once something
 * has changed. A change is therefore passed on at the next Flush, which Open and the destructor
 * also call.
 */
#include "engine/storage/Settings.h"

#include "engine/storage/Files.h"

namespace engine {

Settings& Settings::Shared() {
  // Whatever writes files is made first, so that it outlives the settings, which flush at their end.
  static const bool writerExists = (Files::Finish(), true);
  static Settings settings;
  (void)writerExists;
  return settings;
}

void Settings::Open(std::string file) {
  // Pending changes go to the old file before its name and values are replaced.
  Flush();
  file_ = std::move(file);
  values_.clear();
  if (!Files::Exists(file_)) return;
  const Result<std::string> text = Files::Read(file_);
  Result<JsonValue> read = text ? JsonValue::Parse(*text) : Result<JsonValue>(Failure{text.Error()});
  if (read && read->AsObject()) {
    values_ = std::move(*read->AsObject());
  } else {
    Files::SetAside(file_, read ? "It holds no settings." : read.Error());
  }
}

int Settings::GetInt(std::string_view key, int otherwise) const {
  const JsonValue* value = values_.Find(key);
  return value ? value->ToInt(otherwise) : otherwise;
}

std::string Settings::GetText(std::string_view key, std::string otherwise) const {
  const JsonValue* value = values_.Find(key);
  return value ? value->ToText() : otherwise;
}

void Settings::Set(std::string_view key, JsonValue value) {
  JsonValue& held = values_[key];
  // An equal value leaves changed_ as it was, so setting it again costs no write.
  if (held == value) return;
  held = std::move(value);
  changed_ = true;
}

void Settings::Delete(std::string_view key) {
  changed_ |= values_.Remove(key);
}

void Settings::DeleteAll() {
  changed_ |= !values_.empty();
  values_.clear();
}

void Settings::Flush() {
  if (!changed_ || file_.empty()) return;
  changed_ = false;
  Files::WriteSoon(file_, JsonValue(values_).Write(true) + "\n");
}

}  // namespace engine
