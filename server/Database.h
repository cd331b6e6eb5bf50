#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

class DatabaseError : public std::runtime_error {
 public:
  DatabaseError(const std::string& text, int code) : std::runtime_error(text), code_(code) {}
  // The file itself is broken, as opposed to a full disk or a missing right.
  bool Damaged() const;

 private:
  int code_;
};

// One connection to an SQLite file, used by one thread at a time. Values always travel as bound parameters; every
// statement text is a literal and is compiled once.
class Database {
 public:
  // Walks through a result; the columns read belong to the row of the last Next.
  class Rows {
   public:
    explicit Rows(Database& database, sqlite3_stmt* statement) : database_(database), statement_(statement) {}
    Rows(const Rows&) = delete;
    Rows& operator=(const Rows&) = delete;
    ~Rows();

    bool Next();
    std::string_view Text(int column) const;
    std::int64_t Int(int column) const;
    bool IsNull(int column) const;

   private:
    Database& database_;
    sqlite3_stmt* statement_;
  };

  explicit Database(const std::string& path);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  template <class... Values>
  Rows Ask(const char* sql, const Values&... values) {
    sqlite3_stmt* statement = Prepare(sql);
    int index = 0;
    (Bind(statement, ++index, values), ...);
    return Rows(*this, statement);
  }
  // Runs the statement to its end and returns how many rows it changed.
  template <class... Values>
  int Do(const char* sql, const Values&... values) {
    {
      Rows rows = Ask(sql, values...);
      while (rows.Next()) {
      }
    }
    return Changes();
  }
  // Several statements without parameters, one after the other.
  void Script(const char* sql);

  bool InTransaction() const;

 private:
  sqlite3_stmt* Prepare(const char* sql);
  int Changes() const;
  [[noreturn]] void Fail(int code) const;
  static void Bind(sqlite3_stmt* statement, int index, std::string_view text);
  static void Bind(sqlite3_stmt* statement, int index, std::int64_t number);
  static void Bind(sqlite3_stmt* statement, int index, int number) { Bind(statement, index, std::int64_t{number}); }

  sqlite3* connection_ = nullptr;
  // By the address of the literal.
  std::unordered_map<const char*, sqlite3_stmt*> statements_;
};

}  // namespace server
