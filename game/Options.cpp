/*
 * Turns the words of the command line into an Options, driven by one table. Each row of kSwitches
 * pairs a switch with a function that writes its argument into the Options and says whether it
 * fits. Parse looks each word up there, and Help prints the same rows, so a row added to the table
 * is both understood and listed. Rules that tie two switches together are checked after the last
 * word, so the order of the switches doesn't matter for them.
 */
#include "game/Options.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <limits>

#include "game/devtools/SampleScenes.h"

namespace {

struct Switch {
  const char* name;
  // Null for a switch that stands alone. Otherwise Parse takes the next word as its argument and
  // uses this text in its error messages.
  const char* argument;
  const char* help;
  // False when the argument does not fit.
  bool (*apply)(Options& options, const std::string& argument);
};

// The member is a template parameter, so that each instance is a plain function that fits
// Switch::apply.
template <std::string Options::*Member>
bool Text(Options& options, const std::string& argument) {
  options.*Member = argument;
  return !argument.empty();
}

template <class Number, std::optional<Number> Options::*Member>
bool Numeric(Options& options, const std::string& argument) {
  Number value{};
  const char* end = argument.data() + argument.size();
  // Parsing must reach the end, so "12x" is refused. The range test below is written as a negated
  // "inside", because NaN fails every comparison and would slip through a plain "outside" test;
  // infinity is above max and fails too.
  const auto parsed = std::from_chars(argument.data(), end, value);
  // Also false for what is no number at all.
  if (parsed.ec != std::errc{} || parsed.ptr != end || !(value >= 0 && value <= std::numeric_limits<Number>::max())) {
    return false;
  }
  options.*Member = value;
  return true;
}

bool Size(Options& options, const std::string& argument) {
  constexpr int kMost = 8192;
  int used = 0;
  // Five digits at most keep each number within int. %n isn't counted in the result but tells how
  // far the text was read: "1080x2220" gives 2 and 9, its full length, while "1080x2220px" also
  // gives 2 and 9 but has 11 letters and is refused.
  const int read = std::sscanf(argument.c_str(), "%5dx%5d%n", &options.width, &options.height, &used);
  return read == 2 && static_cast<std::size_t>(used) == argument.size() &&
         std::min(options.width, options.height) > 0 && std::max(options.width, options.height) <= kMost;
}

const Switch kSwitches[] = {
    {"--headless", nullptr, "run without window and sound, in steps, drawing off-screen",
     [](Options& options, const std::string&) { return options.headless = true; }},
    {"--seconds", "N", "end after N seconds of game time", Numeric<double, &Options::seconds>},
    {"--picture", "FILE.png", "write the last frame to a file", Text<&Options::picture>},
    {"--size", "WIDTHxHEIGHT", "draw as in a window of this size, where none is opened", Size},
    {"--data", "DIR", "keep the player's progress and settings there", Text<&Options::data>},
    {"--flags", "FILE", "read the local test flags from a file", Text<&Options::flags>},
    {"--seed", "N", "make all chance repeatable", Numeric<std::uint64_t, &Options::seed>},
    {"--language", "CODE", "show texts in this language, such as en or zh-CN", Text<&Options::language>},
    {"--developer", nullptr, "show the developers' panels and tools",
     [](Options& options, const std::string&) { return options.developer = true; }},
    {"--mode", "NAME", "turn on a way to play that is switched off for players (needs --developer)",
     [](Options& options, const std::string& name) {
       // Repeated --mode switches add up; the other switches keep the last value given.
       options.modes.push_back(name);
       return !name.empty();
     }},
    {"--tool", "NAME", "start one of the developers' tools instead of the game, with data of its own",
     Text<&Options::tool>},
    {"--view", "KEY", "draw a panel, unit, building or effect, or one of the scenes below (needs --picture)",
     Text<&Options::view>},
    {"--view-all", "DIR", "draw all of them into contact sheets", Text<&Options::viewAll>},
    {"--help", nullptr, "show this list", [](Options& options, const std::string&) { return options.help = true; }},
};

}  // namespace

engine::Result<Options> Options::Parse(const std::vector<std::string>& words) {
  Options options;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const auto known = std::find_if(std::begin(kSwitches), std::end(kSwitches),
                                    [&](const Switch& each) { return words[i] == each.name; });
    if (known == std::end(kSwitches)) {
      return engine::Failure{"There is no switch \"" + words[i] + "\". --help lists them all."};
    }
    std::string argument;
    if (known->argument) {
      // Moves on to the argument, so that the loop then steps past it. A word with "--" in front
      // counts as the next switch: "--data --headless" reports a missing DIR instead of using
      // --headless as a folder.
      if (++i == words.size() || words[i].starts_with("--")) {
        return engine::Failure{std::string(known->name) + " needs " + known->argument + " after it."};
      }
      argument = words[i];
    }
    // A switch without an argument must return true here, because the message below appends
    // known->argument, which is null for it.
    if (!known->apply(options, argument)) {
      return engine::Failure{"\"" + argument + "\" does not fit " + known->name + " " + known->argument + "."};
    }
  }
  if (!options.view.empty() && options.picture.empty()) {
    return engine::Failure{"--view needs --picture FILE.png to draw to."};
  }
  if (!options.modes.empty() && !options.developer) {
    return engine::Failure{"--mode is for developers: it needs --developer beside it."};
  }
  return options;
}

std::string Options::Help() {
  std::string help = "Brackenfall, a strategy game on a board of hexagonal tiles.\n\n";
  for (const Switch& each : kSwitches) {
    std::string name = std::string("  ") + each.name + (each.argument ? std::string(" ") + each.argument : "");
    // Pads the names so that the help texts line up, but would also cut a longer one. The longest
    // now, --size WIDTHxHEIGHT, takes 21 letters with its indent.
    name.resize(26, ' ');
    help += name + each.help + "\n";
  }
  return help + "\nScenes for --view: " + GameModule::SampleScenes::Names() + ".\n";
}
