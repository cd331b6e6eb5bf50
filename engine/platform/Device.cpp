#include "engine/platform/Device.h"

#include <openssl/sha.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

std::string FirstLine(const char* path) {
  std::ifstream file(path);
  std::string line;
  std::getline(file, line);
  return std::string(Trim(line));
}

// The value behind a name and a separator, without quotes.
std::string Field(const char* path, std::string_view name, char separator) {
  std::ifstream file(path);
  for (std::string line; std::getline(file, line);) {
    const std::size_t at = line.find(separator);
    if (at == std::string::npos || Trim(std::string_view(line).substr(0, at)) != name) continue;
    std::string_view value = Trim(std::string_view(line).substr(at + 1));
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    return std::string(value);
  }
  return {};
}

// The system's own number may not leave the computer, so it is hashed with a text of ours.
std::string HashedId(const std::string& machine) {
  const std::string salted = "device of this program:" + machine;
  unsigned char hash[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const unsigned char*>(salted.data()), salted.size(), hash);
  std::string id;
  for (int i = 0; i < 16; ++i) id += FormatNumber(std::int64_t{hash[i]}, "x2");
  return id;
}

std::string Locale() {
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    if (!value || !*value) continue;
    const std::string_view text = std::string_view(value).substr(0, std::string_view(value).find_first_of(".@"));
    return text == "C" || text == "POSIX" ? std::string() : ReplaceAll(text, "_", "-");
  }
  return {};
}

std::string LanguageOf(std::string_view locale) {
  if (locale == "zh-TW" || locale == "zh-HK" || locale == "zh-MO" || locale.starts_with("zh-Hant")) {
    return "ChineseTraditional";
  }
  constexpr std::pair<std::string_view, const char*> names[] = {
      {"ar", "Arabic"},     {"cs", "Czech"},      {"da", "Danish"},
      {"de", "German"},     {"el", "Greek"},      {"en", "English"},
      {"es", "Spanish"},    {"fi", "Finnish"},    {"fr", "French"},
      {"he", "Hebrew"},     {"hu", "Hungarian"},  {"id", "Indonesian"},
      {"it", "Italian"},    {"ja", "Japanese"},   {"ko", "Korean"},
      {"nb", "Norwegian"},  {"nl", "Dutch"},      {"pl", "Polish"},
      {"pt", "Portuguese"}, {"ro", "Romanian"},   {"ru", "Russian"},
      {"sv", "Swedish"},    {"th", "Thai"},       {"tr", "Turkish"},
      {"uk", "Ukrainian"},  {"vi", "Vietnamese"}, {"zh", "ChineseSimplified"},
  };
  for (const auto& [code, name] : names) {
    if (locale.substr(0, locale.find('-')) == code) return name;
  }
  return "Unknown";
}

int Megahertz() {
  const int kilohertz = ParseInt(FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq")).value_or(0);
  if (kilohertz > 0) return kilohertz / 1000;
  return static_cast<int>(ParseDouble(Field("/proc/cpuinfo", "cpu MHz", ':')).value_or(0));
}

Device Read() {
  Device device;
  utsname names{};
  uname(&names);
  device.id = HashedId(FirstLine("/etc/machine-id") + names.nodename);
  device.name = names.nodename;
  const std::string maker = FirstLine("/sys/class/dmi/id/sys_vendor");
  const std::string model = FirstLine("/sys/class/dmi/id/product_name");
  device.model = maker.empty() || model.empty() ? "Unknown computer" : maker + " " + model;
  device.platform = names.sysname;
  const std::string system = Field("/etc/os-release", "PRETTY_NAME", '=');
  device.system = (system.empty() ? names.sysname : system) + ", " + names.sysname + " " + names.release;
  const std::string version = Field("/etc/os-release", "VERSION_ID", '=');
  device.systemLevel = ParseInt(std::string_view(version).substr(0, version.find('.'))).value_or(0);
  device.locale = Locale();
  device.language = LanguageOf(device.locale);
  device.processor = Field("/proc/cpuinfo", "model name", ':');
  device.cores = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
  device.megahertz = Megahertz();
  device.memoryMb = static_cast<int>(sysconf(_SC_PHYS_PAGES) * (sysconf(_SC_PAGESIZE) / 1024) / 1024);
  return device;
}

Device& Held() {
  static Device device = Read();
  return device;
}

}  // namespace

const Device& Device::Facts() {
  return Held();
}

void Device::SetFacts(Device device) {
  Held() = std::move(device);
}

}  // namespace engine
