/*
 * Evaluates the small expressions of the tables while reading them, without building a tree first.
 * Parser has one method for each level of precedence, from Choice down to Single, and all of them
 * move the same position forward. Arguments of functions are cut out as text and evaluated later
 * by parsers of their own, so a function can evaluate one several times, with other names, or not
 * at all. Evaluate takes one whole expression, and Fill replaces the "$(...)" parts of a text.
 * What can't be read or computed throws a Fault.
 */
#include "tools/tables/Expression.h"

#include <cctype>
#include <cmath>

#include "tools/tables/Problems.h"
#include "tools/tables/Strings.h"

namespace tables {

// Text becomes a number only when one is asked for, so a cell's text can be used in sums as it is.
// Text that is no number throws.
double Value::Number() const {
  if (isNumber_) return number_;
  double number;
  if (!ReadNumber(Trim(text_), number)) throw Fault("'" + text_ + "' is no number");
  return number;
}

std::string Value::Text() const {
  return isNumber_ ? NumberText(number_) : text_;
}

// Compares as text, even between two numbers. The number 1 and a text can thus be equal, but the
// texts '1' and '1.0' are not.
bool operator==(const Value& a, const Value& b) {
  return a.Text() == b.Text();
}

namespace {

class Parser {
 public:
  Parser(std::string_view text, const Names& names) : text_(text), names_(names) {}

  Value Choice() {
    Value condition = Or();
    if (!Take("?")) return condition;
    // Only the branch that holds is evaluated, so that a law can guard against what it can't compute.
    const bool holds = condition.IsTrue();
    // With n = 0, "n > 0 ? 10 / n : 5" passes over "10 / n" and gives 5 without dividing. The last
    // branch is a Choice again, so choices can follow one another.
    Value yes = holds ? Choice() : Skip();
    Expect(":");
    Value no = holds ? Skip() : Choice();
    return holds ? yes : no;
  }

  size_t At() {
    Space();
    return at_;
  }
  // Matches only the beginning of what is left, so where one sign begins with another, the longer
  // has to be tried first.
  bool Take(std::string_view sign) {
    Space();
    if (!text_.substr(at_).starts_with(sign)) return false;
    at_ += sign.size();
    return true;
  }

 private:
  void Space() {
    while (at_ < text_.size() && text_[at_] == ' ') ++at_;
  }
  void Expect(std::string_view sign) {
    if (!Take(sign)) throw Fault("'" + std::string(sign) + "' is missing in '" + std::string(text_) + "'");
  }

  // Passes over one branch of a choice without evaluating it.
  Value Skip() {
    // Stops in front of the colon, comma or closing bracket that ends the branch and leaves it to
    // the caller. In "a ? b : c : d" the question mark raises choices to 1, the first colon lowers
    // it to 0, and the second ends the branch. Quoted text is jumped over, so signs in it don't
    // count. Mistakes in a skipped branch are not noticed.
    int depth = 0;
    int choices = 0;
    for (; at_ < text_.size(); ++at_) {
      const char c = text_[at_];
      if (c == '\'') at_ = std::min(text_.find('\'', at_ + 1), text_.size() - 1);
      if (c == '(') ++depth;
      if (c == ')' && depth-- == 0) break;
      if (depth == 0 && c == '?') ++choices;
      if (depth == 0 && c == ':' && choices-- == 0) break;
      if (depth == 0 && c == ',') break;
    }
    return 0.0;
  }

  // Both sides are always evaluated, since the parser has to get past the right one. A Fault there
  // is thrown even when the left side has decided, so guards need a choice instead. The same goes
  // for And.
  Value Or() {
    Value left = And();
    while (Take("||")) {
      const Value right = And();
      left = double(left.IsTrue() || right.IsTrue());
    }
    return left;
  }
  Value And() {
    Value left = Compare();
    while (Take("&&")) {
      const Value right = Compare();
      left = double(left.IsTrue() && right.IsTrue());
    }
    return left;
  }
  // Takes one comparison at most: in "1 < 2 < 3" the second sign is left over, and Evaluate
  // throws. Equality compares texts, while the other signs need numbers on both sides.
  Value Compare() {
    const Value left = Sum();
    if (Take("==")) return double(left == Sum());
    if (Take("!=")) return double(!(left == Sum()));
    // Must come before "<", which would match here too and leave the "=" behind.
    if (Take("<=")) return double(left.Number() <= Sum().Number());
    if (Take(">=")) return double(left.Number() >= Sum().Number());
    if (Take("<")) return double(left.Number() < Sum().Number());
    if (Take(">")) return double(left.Number() > Sum().Number());
    return left;
  }
  // The loop makes it count from the left: 7 - 2 - 1 is 4.
  Value Sum() {
    Value left = Product();
    for (;;) {
      if (Take("+"))
        left = left.Number() + Product().Number();
      else if (Take("-"))
        left = left.Number() - Product().Number();
      else
        return left;
    }
  }
  Value Product() {
    Value left = Power();
    for (;;) {
      if (Take("*")) {
        left = left.Number() * Power().Number();
      } else if (Take("/") || Take("%")) {
        // Take has just moved past the sign, so it stands one place back. The rest has the sign of
        // the left side: -7 % 3 is -1.
        const bool rest = text_[at_ - 1] == '%';
        const double right = Power().Number();
        if (right == 0) throw Fault("division by zero in '" + std::string(text_) + "'");
        left = rest ? std::fmod(left.Number(), right) : left.Number() / right;
      } else {
        return left;
      }
    }
  }
  // Calls itself for the right side, so 2 ^ 3 ^ 2 is 2 ^ 9 = 512. A leading minus belongs to
  // Single and binds tighter: -2 ^ 2 is 4.
  Value Power() {
    const Value left = Single();
    return Take("^") ? Value(std::pow(left.Number(), Power().Number())) : left;
  }

  Value Single() {
    Space();
    if (at_ >= text_.size()) throw Fault("'" + std::string(text_) + "' ends too early");
    const char c = text_[at_];
    if (Take("-")) return -Single().Number();
    if (Take("!")) return double(!Single().IsTrue());
    if (Take("(")) {
      Value inner = Choice();
      Expect(")");
      return inner;
    }
    if (c == '\'') {
      const auto end = text_.find('\'', at_ + 1);
      if (end == text_.npos) throw Fault("a quote is missing in '" + std::string(text_) + "'");
      std::string text(text_.substr(at_ + 1, end - at_ - 1));
      at_ = end + 1;
      return text;
    }
    const size_t from = at_;
    // A number has to begin with a digit: ".5" ends up as an empty name below and throws.
    if (std::isdigit(static_cast<unsigned char>(c))) {
      while (at_ < text_.size() && (std::isdigit(static_cast<unsigned char>(text_[at_])) || text_[at_] == '.')) ++at_;
      return Value(std::string(text_.substr(from, at_ - from))).Number();
    }
    while (at_ < text_.size() && (std::isalnum(static_cast<unsigned char>(text_[at_])) || text_[at_] == '_')) ++at_;
    const auto name = text_.substr(from, at_ - from);
    if (name.empty()) throw Fault("'" + std::string(text_.substr(at_)) + "' can't be read");
    // The bracket of a call must stand right behind the name. With a space between them, the name
    // is looked up as a value.
    return at_ < text_.size() && text_[at_] == '(' ? Call(name) : names_.Get(name);
  }

  Value Call(std::string_view name) {
    std::vector<std::string> arguments;
    int depth = 0;
    // Commas split only outside inner brackets and quotes: "max(a, min(b, c))" gives "a" and
    // "min(b, c)".
    size_t from = ++at_;
    for (;; ++at_) {
      if (at_ >= text_.size()) throw Fault("')' is missing in '" + std::string(text_) + "'");
      const char c = text_[at_];
      if (c == '\'') at_ = std::min(text_.find('\'', at_ + 1), text_.size() - 1);
      if (c == '(') ++depth;
      if (depth == 0 && (c == ',' || c == ')')) {
        const auto argument = Trim(text_.substr(from, at_ - from));
        // An empty piece counts before a comma but not before the closing bracket, so "f()" has no
        // arguments and "f(,a)" has two.
        if (!argument.empty() || c == ',') arguments.emplace_back(argument);
        from = at_ + 1;
      }
      if (c == ')' && depth-- == 0) break;
    }
    ++at_;
    return Known(name, arguments);
  }

  Value Known(std::string_view name, const std::vector<std::string>& arguments) {
    // Evaluates the argument anew at each call.
    const auto number = [&](size_t index) {
      if (index >= arguments.size()) throw Fault(std::string(name) + " needs more arguments");
      return Evaluate(arguments[index], names_).Number();
    };
    // Only the rounding functions have a step, so for others the second argument is not evaluated
    // here. round(17, 5) is floor(3.4 + 0.5) * 5 = 15. Halves go up, also below zero: round(-2.5)
    // is -2.
    const double step =
        name == "round" || name == "floor" || name == "ceil" ? (arguments.size() > 1 ? number(1) : 1) : 1;
    if (name == "round") return std::floor(number(0) / step + 0.5) * step;
    // The small addition makes up for inexact division: 0.3 / 0.1 comes out just below 3 and would
    // fall to 2. Below, ceil subtracts it for the same reason.
    if (name == "floor") return std::floor(number(0) / step + 1e-9) * step;
    if (name == "ceil") return std::ceil(number(0) / step - 1e-9) * step;
    if (name == "abs") return std::abs(number(0));
    if (name == "min" || name == "max") {
      double best = number(0);
      for (size_t i = 1; i < arguments.size(); ++i)
        best = name == "min" ? std::min(best, number(i)) : std::max(best, number(i));
      return best;
    }
    // An amount that people can read: two leading digits.
    if (name == "nice") {
      const double value = number(0);
      // 1234 has the unit 100 and becomes 1200. Below 100 the unit is 1, which also keeps zero and
      // negative values away from the logarithm.
      const double unit = value < 100 ? 1 : std::pow(10, std::floor(std::log10(value)) - 1);
      return std::floor(value / unit + 0.5) * unit;
    }
    // pick(i, a, b, c): the i-th, counted from 1; beyond the ends the first or last.
    if (name == "pick") {
      const double last = double(arguments.size()) - 1;
      if (last < 1) throw Fault("pick needs something to choose from");
      // Argument 0 is the index itself, so the choices begin at 1. pick(7, a, b, c) is held to 3
      // and gives c, and only that choice is evaluated.
      return Evaluate(arguments[size_t(std::min(std::max(number(0), 1.0), last))], names_);
    }
    // parts(text, ';'): how many pieces there are between the separators.
    if (name == "parts") {
      if (arguments.size() != 2) throw Fault("parts needs a text and a separator");
      const std::string text = Evaluate(arguments[0], names_).Text();
      const std::string separator = Evaluate(arguments[1], names_).Text();
      // Splitting is by the first character of the separator only. Empty text is caught first, so
      // that it counts as no pieces.
      return text.empty() ? 0.0 : double(Split(text, separator.empty() ? ';' : separator[0]).size());
    }
    // each(n, 1, 10, expression, ';'): the results joined.
    if (name == "each") {
      if (arguments.size() < 4) throw Fault("each needs a name, two ends and an expression");
      const std::string separator = arguments.size() > 4 ? Evaluate(arguments[4], names_).Text() : ";";
      std::string result;
      // The first argument is taken as a bare name and not evaluated. each(n, 1, 3, n * 10) joins
      // 10, 20 and 30, and an end below the start gives an empty text.
      for (double i = number(1), end = number(2); i <= end; ++i) {
        if (i != number(1)) result += separator;
        result += Evaluate(arguments[3], WithName(names_, arguments[0], i)).Text();
      }
      return result;
    }
    // part(text, ':', i): the i-th piece, counted from 1; none beyond the last.
    if (name == "part") {
      if (arguments.size() != 3) throw Fault("part needs a text, a separator and a number");
      const std::string separator = Evaluate(arguments[1], names_).Text();
      const auto pieces = Split(Evaluate(arguments[0], names_).Text(), separator.empty() ? ' ' : separator[0]);
      const double index = number(2);
      return index >= 1 && index <= double(pieces.size()) ? pieces[size_t(index) - 1] : std::string();
    }
    // sum(entry, text, ';', expression): over the pieces that aren't empty.
    if (name == "sum") {
      if (arguments.size() != 4) throw Fault("sum needs a name, a text, a separator and an expression");
      const std::string separator = Evaluate(arguments[2], names_).Text();
      double total = 0;
      // sum(e, '2;3;;5', ';', e * 2) is 4 + 6 + 10 = 20. Each piece is bound as text and becomes a
      // number when the expression calculates with it.
      for (auto& piece : Split(Evaluate(arguments[1], names_).Text(), separator.empty() ? ' ' : separator[0]))
        if (!piece.empty()) total += Evaluate(arguments[3], WithName(names_, arguments[0], std::move(piece))).Number();
      return total;
    }
    // tiles(X, Z, condition): the places of a board of that size where the condition holds, "x,0,z" joined by ";". It
    // may ask for k, the column from the middle, c = |k|, r, the row counted from the border between the camps, and
    // side, 1 on the opponent's half and -1 on the player's.
    if (name == "tiles") {
      if (arguments.size() != 3) throw Fault("tiles needs two sizes and a condition");
      const double width = number(0), depth = number(1);
      std::string result;
      // The width counts from the middle to one side: with 4, k goes from -2 to 2, as 2 * 1.73 =
      // 3.46 still fits. With a depth of 4, z goes from -3 to 4.
      for (double k = -std::floor(width / 1.73); k * 1.73 <= width; ++k) {
        for (double z = 1 - depth; z <= depth; ++z) {
          // Neighbouring columns are offset by one: an even k has only even z, an odd k only odd
          // z.
          if (std::fmod(std::abs(k + z), 2) != 0) continue;
          const double side = z > 0 ? 1 : -1;
          // Two values of z make a row on either side: 1 and 2 are row 1, 3 and 4 row 2, and
          // likewise 0 and -1 row 1, -2 and -3 row 2.
          const double row = z > 0 ? std::ceil(z / 2) : std::floor(-z / 2) + 1;
          const WithName a(names_, "k", k), b(a, "c", std::abs(k)), c(b, "r", row), d(c, "side", side);
          if (Evaluate(arguments[2], d).IsTrue())
            result += (result.empty() ? "" : ";") + NumberText(k * 1.73, 2) + ",0," + NumberText(z);
        }
      }
      return result;
    }
    // Other functions are left to the names, which get the arguments as unevaluated text along
    // with the names to evaluate them by.
    return names_.Call(name, arguments, names_);
  }

  std::string_view text_;
  const Names& names_;
  size_t at_ = 0;
};

}  // namespace

Value Evaluate(std::string_view expression, const Names& names) {
  Parser parser(expression, names);
  Value value = parser.Choice();
  // Something left over, such as a second value without a sign between, is a mistake and not
  // ignored.
  if (parser.At() != expression.size())
    throw Fault("'" + std::string(expression.substr(parser.At())) + "' can't be read");
  return value;
}

std::string Fill(std::string_view text, const Names& names) {
  std::string result;
  for (;;) {
    const auto start = text.find("$(");
    result += text.substr(0, start);
    if (start == text.npos) return result;
    size_t end = start + 2;
    // Finds the bracket that closes this one and ends just behind it. For "$(a)" at 0, end is 4
    // and the inner text has 4 - 0 - 3 = 1 character.
    for (int depth = 1; depth > 0; ++end) {
      if (end >= text.size()) throw Fault("')' is missing after '$('");
      depth += text[end] == '(' ? 1 : text[end] == ')' ? -1 : 0;
    }
    const auto inner = text.substr(start + 2, end - start - 3);
    Parser parser(inner, names);
    const Value value = parser.Choice();
    // Choice stops in front of a colon that belongs to no choice, and what follows is the format.
    // ":.2" gives two decimals, and ":03" fills up with zeros to three characters, so that 7
    // becomes 007. The "0" put before the digits lets an empty length read as 0 instead of
    // throwing.
    if (parser.At() == inner.size()) {
      result += value.Text();
    } else if (parser.Take(":.")) {
      result += NumberText(value.Number(), std::stoi("0" + std::string(inner.substr(parser.At()))));
    } else if (parser.Take(":0")) {
      std::string digits = value.Text();
      const size_t length = std::stoul("0" + std::string(inner.substr(parser.At())));
      result += std::string(length > digits.size() ? length - digits.size() : 0, '0') + digits;
    } else {
      throw Fault("'" + std::string(inner.substr(parser.At())) + "' can't be read");
    }
    // Goes on behind the bracket, so a "$(" in an inserted value is not filled in turn.
    text.remove_prefix(end);
  }
}

}  // namespace tables
