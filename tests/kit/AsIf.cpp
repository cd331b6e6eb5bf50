// Lets a test program run as if it had begun at another time: BF_AS_IF="2026-12-31 23:59:50". Only the date moves;
// clocks that measure how long something takes go on as they are. Programs that it starts go on with the same time.
#include <sys/syscall.h>
#include <sys/time.h>
#include <unistd.h>

#include <cstdlib>
#include <ctime>
#include <string>

#if !__has_feature(address_sanitizer)

namespace {

long Seconds(clockid_t clock, timespec* time) {
  return syscall(SYS_clock_gettime, clock, time);
}

long Offset() {
  static const long offset = [] {
    const char* asIf = std::getenv("BF_AS_IF");
    if (!asIf) return 0L;
    if (*asIf == '+' || *asIf == '-') return std::atol(asIf);
    tm begin{};
    if (!strptime(asIf, "%Y-%m-%d %H:%M:%S", &begin)) {
      std::fprintf(stderr, "BF_AS_IF wants a date as 2026-12-31 23:59:50\n");
      std::exit(1);
    }
    begin.tm_isdst = -1;
    timespec now{};
    Seconds(CLOCK_REALTIME, &now);
    const long moved = std::mktime(&begin) - now.tv_sec;
    setenv("BF_AS_IF", ((moved < 0 ? "" : "+") + std::to_string(moved)).c_str(), 1);
    return moved;
  }();
  return offset;
}

}  // namespace

// In place of the system's own.
extern "C" {

int clock_gettime(clockid_t clock, timespec* time) noexcept {
  const long result = Seconds(clock, time);
  if (result == 0 && clock == CLOCK_REALTIME) time->tv_sec += Offset();
  return static_cast<int>(result);
}

time_t time(time_t* out) noexcept {
  timespec now{};
  clock_gettime(CLOCK_REALTIME, &now);
  if (out) *out = now.tv_sec;
  return now.tv_sec;
}

int gettimeofday(timeval* __restrict out, void* __restrict) noexcept {
  timespec now{};
  clock_gettime(CLOCK_REALTIME, &now);
  *out = {now.tv_sec, now.tv_nsec / 1000};
  return 0;
}
}

#endif
