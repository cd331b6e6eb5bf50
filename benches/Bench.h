// One figure that the project has promised itself: what is measured, its goal, and a plain baseline beside it.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace bench {

struct Figure {
  std::string name;
  double value = 0;
  std::string unit;
  double goal = 0;
  // The same work done the plain way, measured in the same run and unit; 0 when there is none.
  double baseline = 0;
  // For values where more is better.
  bool atLeast = false;
};

// Declares a group of figures that are measured together: BENCH(Paths) { return {{...}, {...}}; }
using Measure = std::vector<Figure> (*)();
struct Registration {
  Registration(const char* name, Measure measure);
};
#define BENCH(name)                                                      \
  static std::vector<bench::Figure> Measure##name();                     \
  static const bench::Registration register##name{#name, Measure##name}; \
  static std::vector<bench::Figure> Measure##name()

// The median time of one call in microseconds: `work` runs `calls` times in each of `rounds` rounds.
double MedianMicros(const std::function<void()>& work, int calls = 1, int rounds = 21);

// The milliseconds that the program's threads have computed so far: others on a busy machine do not lengthen them.
double Computed();

// Whether this group was asked for by name: then it may print more than its figures.
bool Asked();

// How often memory has been asked for since the program began.
long Allocations();
// What the program holds in memory now.
double Megabytes();

// Keeps the compiler from dropping a result.
template <class T>
void Keep(const T& value) {
  asm volatile("" : : "r,m"(value) : "memory");
}

}  // namespace bench
