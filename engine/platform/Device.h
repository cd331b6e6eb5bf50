#pragma once

#include <string>

namespace engine {

// What is known about the computer.
struct Device {
  // Read once, at the first call.
  static const Device& Facts();
  // Tests may play on another device.
  static void SetFacts(Device device);

  // 32 hex digits, always the same on this computer and telling nothing else about it.
  std::string id;
  // As its owner named it.
  std::string name;
  // Maker, a blank, and model.
  std::string model;
  // "Linux"
  std::string platform;
  // Name and version of the system, and its main version as a number (0 when it has none).
  std::string system;
  int systemLevel = 0;
  // "de-DE"; empty when no language is set.
  std::string locale;
  // The English name of the locale's language without blanks: "ChineseSimplified". "Unknown" for a rare one.
  std::string language;
  std::string processor;
  int cores = 1, megahertz = 0, memoryMb = 0;
  // What draws, and the version of its interface; empty until whoever makes the Graphics has told.
  std::string graphics, graphicsVersion;
};

}  // namespace engine
