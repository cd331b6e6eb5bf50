/*
 * Holds the program that runs the registered benchmark groups, and the measuring helpers they
 * share. Registration objects, built before main begins, put their functions into one list; main
 * sorts it, picks by name and runs each picked group in a forked child, which prints its own
 * figures. The replaced operator new feeds the allocation count.
 */
#include "benches/Bench.h"

#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <new>

static std::atomic<long> allocations = 0;

// Replaces the global allocator for the whole program. Relaxed order is enough, as the count
// orders no other memory. Both forms of delete must go to free, since the memory comes from
// malloc.
void* operator new(std::size_t size) {
  allocations.fetch_add(1, std::memory_order_relaxed);
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  std::free(memory);
}

namespace bench {

static bool asked = false;
bool Asked() {
  return asked;
}

double Computed() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

long Allocations() {
  return allocations;
}

double Megabytes() {
  long all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return double(resident) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

namespace {

// A local static, because registrations in other source files run during static initialisation,
// whose order between files is not fixed. The first caller creates the list.
std::vector<std::pair<std::string, Measure>>& Groups() {
  static std::vector<std::pair<std::string, Measure>> groups;
  return groups;
}

void Print(const Figure& figure) {
  // A value that equals its goal is ok in either direction.
  const bool ok = figure.atLeast ? figure.value >= figure.goal : figure.value <= figure.goal;
  std::printf("%-52s %10.4g %-8s goal %s%-8.4g %-5s", figure.name.c_str(), figure.value, figure.unit.c_str(),
              figure.atLeast ? ">=" : "<=", figure.goal, ok ? "ok" : "short");
  if (figure.baseline > 0) std::printf("  %.2f x baseline", figure.value / figure.baseline);
  std::printf("\n");
  std::fflush(stdout);
}

}  // namespace

Registration::Registration(const char* name, Measure measure) {
  Groups().emplace_back(name, measure);
}

double MedianMicros(const std::function<void()>& work, int calls, int rounds) {
  using Time = std::chrono::steady_clock;
  std::vector<double> times;
  for (int round = 0; round < rounds; ++round) {
    // One reading spans all calls of a round and is then divided by `calls`, so that the clock's
    // own cost is spread thin.
    const auto begin = Time::now();
    for (int call = 0; call < calls; ++call) work();
    times.push_back(std::chrono::duration<double, std::micro>(Time::now() - begin).count() / calls);
  }
  // With 21 rounds, index 10 is the true middle; an even number takes the upper of the two.
  // `rounds` must be at least 1.
  std::nth_element(times.begin(), times.begin() + rounds / 2, times.end());
  return times[rounds / 2];
}

}  // namespace bench

// benches [NAME]: measures the groups whose names hold NAME; where no group's does, the figures.
int main(int count, char** words) {
  // What is drawn in software is drawn on one core; the driver asks only once.
  setenv("LP_NUM_THREADS", "0", 1);
  const std::string pick = count > 1 ? words[1] : "";
  auto& groups = bench::Groups();
  // Registration order depends on linking; sorting gives a steady order by name.
  std::sort(groups.begin(), groups.end());
  const auto picked = [&](const std::string& name) { return name.find(pick) != std::string::npos; };
  const bool group = std::any_of(groups.begin(), groups.end(), [&](const auto& each) { return picked(each.first); });
  // Set before the fork, so that the child inherits it.
  bench::asked = group && !pick.empty();
  for (const auto& [name, measure] : groups) {
    if (group && !picked(name)) continue;
    // Each in a process of its own, so that none finds what another has left in memory.
    std::fflush(stdout);
    // The flush before the fork keeps buffered text from being printed by both processes. The
    // parent waits for each child, so groups never compete with one another, and it goes on
    // whatever the child's exit status.
    const pid_t child = fork();
    if (child < 0) return 1;
    if (child > 0) {
      waitpid(child, nullptr, 0);
      continue;
    }
    for (const auto& figure : measure())
      if (group || picked(figure.name)) bench::Print(figure);
    // Leaves without running static destructors or exit handlers. Stdio is not flushed here, which
    // is why Print flushes after its line.
    std::_Exit(0);
  }
  return 0;
}
