/*
 * Computes arithmetic expressions by recursive descent, without building a tree. EvaluateFormula
 * puts the arguments into the text, then a Reader consumes it from the front: Sum calls Product,
 * Product calls Signed, and Signed calls Single, which reads a number, a bracket or a function
 * call. Deeper methods bind tighter. Errors travel through the shared fault_ rather than through
 * return values, so a number returned on the way counts only once Run has checked it.
 */
#include "engine/base/Formula.h"

#include <charconv>
#include <cmath>

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

// Names must be in lower case, as Call compares them with the lowered input. The bounds count
// arguments, both included.
struct Function {
  std::string_view name;
  std::size_t least, most;
  double (*call)(const double* a, std::size_t count);
};

// nearbyint follows the current rounding mode, by default half to even: 2.5 gives 2, and 0.125 to
// two decimals goes through 12.5 and 12 to 0.12.
double Round(const double* a, std::size_t count) {
  const double unit = std::pow(10.0, count > 1 ? a[1] : 0);
  return std::nearbyint(a[0] * unit) / unit;
}

// Also the size of the array in Call, so no function may allow more arguments than this.
constexpr std::size_t kMost = 8;
constexpr Function kFunctions[] = {
    {"abs", 1, 1, [](const double* a, std::size_t) { return std::abs(a[0]); }},
    {"ceiling", 1, 1, [](const double* a, std::size_t) { return std::ceil(a[0]); }},
    {"exp", 1, 1, [](const double* a, std::size_t) { return std::exp(a[0]); }},
    {"floor", 1, 1, [](const double* a, std::size_t) { return std::floor(a[0]); }},
    {"log", 1, 2,
     [](const double* a, std::size_t n) { return n > 1 ? std::log(a[0]) / std::log(a[1]) : std::log(a[0]); }},
    {"max", 1, kMost, [](const double* a, std::size_t n) { return *std::max_element(a, a + n); }},
    {"min", 1, kMost, [](const double* a, std::size_t n) { return *std::min_element(a, a + n); }},
    {"pow", 2, 2, [](const double* a, std::size_t) { return std::pow(a[0], a[1]); }},
    {"round", 1, 2, Round},
    {"sqrt", 1, 1, [](const double* a, std::size_t) { return std::sqrt(a[0]); }},
    {"truncate", 1, 1, [](const double* a, std::size_t) { return std::trunc(a[0]); }},
};

// Reads and evaluates in one go. After a fault all values are meaningless, and the first fault is the one told.
class Reader {
 public:
  explicit Reader(std::string_view text) : text_(text), whole_(text) {}

  Result<double> Run() {
    const double value = Sum();
    if (!text_.empty()) Fault("unexpected \"" + std::string(text_.substr(0, 20)) + "\"");
    // Only the final value is tested: 1/0 fails, while 1/(1/0) passes through infinity and gives
    // 0.
    if (fault_.empty() && !std::isfinite(value)) fault_ = "the result is not a number";
    if (!fault_.empty()) return Failure{"formula \"" + std::string(whole_) + "\": " + fault_};
    return value;
  }

 private:
  void Fault(std::string text) {
    if (fault_.empty()) fault_ = std::move(text);
    // With the text gone, Peek returns '\0' and no Take succeeds, so the loops end and the
    // recursion unwinds.
    text_ = {};
  }
  char Peek() {
    while (!text_.empty() && (text_[0] == ' ' || text_[0] == '\t')) text_.remove_prefix(1);
    return text_.empty() ? '\0' : text_[0];
  }
  bool Take(char c) {
    if (Peek() != c) return false;
    text_.remove_prefix(1);
    return true;
  }

  // Works from left to right: 10-4-3 is 6-3 = 3.
  double Sum() {
    double value = Product();
    for (;;) {
      if (Take('+')) {
        value += Product();
      } else if (Take('-')) {
        value -= Product();
      } else {
        return value;
      }
    }
  }
  double Product() {
    double value = Signed();
    for (;;) {
      if (Take('*')) {
        value *= Signed();
      } else if (Take('/')) {
        value /= Signed();
      } else if (Take('%')) {
        // The result has the sign of the left side: -7 % 3 is -1.
        value = std::fmod(value, Signed());
      } else {
        return value;
      }
    }
  }
  // Every level of signs, powers and brackets passes here.
  double Signed() {
    // Limits the use of the stack; the fault empties the text, so the descent ends soon after.
    if (++depth_ > 200) Fault("nested too deeply");
    double value = 0;
    if (Take('-')) {
      value = -Signed();
    } else if (Take('+')) {
      value = Signed();
    } else {
      value = Single();
      // The exponent is read by Signed, so powers group from the right and may have a sign: 2^3^2
      // is 2^9 = 512 and 2^-1 is 0.5. A sign in front applies last: -2^2 is -4.
      if (Take('^')) value = std::pow(value, Signed());
    }
    --depth_;
    return value;
  }
  double Single() {
    if (Take('(')) {
      const double value = Sum();
      if (!Take(')')) Fault("a bracket is not closed");
      return value;
    }
    const char c = Peek();
    // from_chars would also accept "inf" and "nan"; this test sends them to Call, where they are
    // unknown names.
    if ((c >= '0' && c <= '9') || c == '.') {
      double value = 0;
      const auto [end, error] = std::from_chars(text_.data(), text_.data() + text_.size(), value);
      if (error != std::errc()) {
        Fault("not a number");
      } else {
        text_.remove_prefix(static_cast<std::size_t>(end - text_.data()));
      }
      return value;
    }
    return Call();
  }
  double Call() {
    std::size_t size = 0;
    while (size < text_.size() && std::isalnum(static_cast<unsigned char>(text_[size]))) ++size;
    const std::string name(text_.substr(0, size));
    text_.remove_prefix(size);
    const Function* function = nullptr;
    for (const Function& known : kFunctions) {
      if (known.name == Lower(name)) function = &known;
    }
    // A known name without a bracket is a fault too. The name is already cut off, so text_[0] is
    // the character after it.
    if (!function || !Take('(')) {
      Fault(name.empty() ? text_.empty() ? "it ends too early" : "unexpected \"" + std::string(1, text_[0]) + "\""
                         : "unknown name \"" + name + "\"");
      return 0;
    }
    double values[kMost] = {};
    std::size_t count = 0;
    do {
      const double value = Sum();
      // Surplus arguments are still read and counted, but not stored, so the array is not overrun
      // and the check below can refuse them.
      if (count < kMost) values[count] = value;
      ++count;
    } while (Take(','));
    if (!Take(')')) Fault("a bracket is not closed");
    if (count < function->least || count > function->most) {
      Fault("wrong number of arguments for " + name);
      return 0;
    }
    return function->call(values, count);
  }

  std::string_view text_, whole_;
  std::string fault_;
  int depth_ = 0;
};

}  // namespace

Result<double> EvaluateFormula(std::string_view formula, const std::string_view* arguments, std::size_t count) {
  // With nothing to replace, the text is read without a copy.
  if (count == 0 || formula.find('x') == std::string_view::npos) return Reader(formula).Run();
  std::string filled;
  for (std::size_t i = 0; i < formula.size();) {
    std::size_t end = i + 1;
    // Takes all digits after the x, so "x10" is never x1 followed by 0. The x in "Max(" has no
    // digits, gives number 0 and is copied unchanged.
    if (formula[i] == 'x') end = std::min(formula.find_first_not_of("0123456789", end), formula.size());
    const int number = ParsePlainInt(formula.substr(i + 1, end - i - 1)).value_or(0);
    const bool filledIn = number > 0 && static_cast<std::size_t>(number) <= count;
    // Arguments go in without brackets: "x1*2" with "1+2" becomes 1+2*2 = 5. Inserted text is not
    // searched again.
    filled += filledIn ? arguments[number - 1] : formula.substr(i, end - i);
    i = end;
  }
  return Reader(filled).Run();
}

Result<double> EvaluateFormula(std::string_view formula, std::initializer_list<std::string_view> arguments) {
  return EvaluateFormula(formula, arguments.begin(), arguments.size());
}

}  // namespace engine
