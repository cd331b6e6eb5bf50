/*
 * Keeps one text file for each key in a folder of its own, and also reads files that come with the
 * program. Saving and loading both turn the key into a path through GetFilePath, so they meet at
 * the same file.
 */
#include "game/data/SaveManager.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/Shipped.h"

namespace SDKModule {

namespace {
constexpr const char* kFolder = "SaveInfo";
}

engine::Task<> SaveManager::Init() {
  const engine::Result<> made = engine::Files::MakeFolder(kFolder);
  if (!made) engine::Log::Error(made.Error());
  co_return;
}

std::string SaveManager::GetFilePath(std::string_view key) {
  std::string name(key);
  // Separators become underscores, so the key "a/b" gives "SaveInfo/a_b.txt" and asks for no
  // subfolder.
  std::replace_if(
      name.begin(), name.end(), [](char letter) { return letter == '/' || letter == '\\'; }, '_');
  return std::string(kFolder) + "/" + name + ".txt";
}

void SaveManager::SaveData(std::string_view key, engine::Files::Content value) {
  engine::Files::WriteAfter(GetFilePath(key), std::move(value));
}

std::string SaveManager::GetData(std::string_view key) {
  const std::string file = GetFilePath(key);
  return engine::Files::Exists(file) ? engine::Files::Read(file).ValueOr({}) : std::string();
}

std::string SaveManager::TestGetData(std::string_view key) {
  const std::filesystem::path path = std::filesystem::path(key).lexically_normal();
  // Normalising moves any climb out of the folder to the front: "a/../../b" becomes "../b" and
  // yields an empty text, while "a/../b" becomes "b" and is read.
  const bool leadsOut = path.is_absolute() || (!path.empty() && *path.begin() == "..");
  return leadsOut ? std::string() : engine::Shipped::Read(path.string()).ValueOr({});
}

void SaveManager::DeleteAllLocalData() {
  const engine::Result<> deleted = engine::Files::DeleteTree(kFolder);
  if (!deleted) engine::Log::Error("删除所有本地存档失败: " + deleted.Error());
}

}  // namespace SDKModule
