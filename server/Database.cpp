/*
 * Wraps one SQLite connection. Each SQL text is prepared once and kept for reuse; Rows walks the
 * prepared statement and, when destroyed, resets it for the next use. The same SQL therefore
 * cannot be run again while its Rows still live, and Rows must not outlive the Database. Failures
 * to open, prepare or step are thrown as DatabaseError.
 */
#include "server/Database.h"

#include <sqlite3.h>

namespace server {

bool DatabaseError::Damaged() const {
  // Extended codes keep the primary one in their low byte: SQLITE_CORRUPT_INDEX, 779, gives 11,
  // SQLITE_CORRUPT.
  const int primary = code_ & 0xff;
  return primary == SQLITE_CORRUPT || primary == SQLITE_NOTADB;
}

Database::Rows::~Rows() {
  sqlite3_reset(statement_);
  sqlite3_clear_bindings(statement_);
}

// After false it must not be called again, as SQLite would run the statement anew.
bool Database::Rows::Next() {
  const int code = sqlite3_step(statement_);
  if (code == SQLITE_ROW) return true;
  if (code != SQLITE_DONE) database_.Fail(code);
  return false;
}

std::string_view Database::Rows::Text(int column) const {
  // The text is fetched before its length, since fetching may convert the value. The view holds
  // only until the next step or reset; NULL reads as empty.
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
  return text ? std::string_view(text, static_cast<std::size_t>(sqlite3_column_bytes(statement_, column)))
              : std::string_view();
}
std::int64_t Database::Rows::Int(int column) const {
  return sqlite3_column_int64(statement_, column);
}
bool Database::Rows::IsNull(int column) const {
  return sqlite3_column_type(statement_, column) == SQLITE_NULL;
}

Database::Database(const std::string& path) {
  // Without SQLite's mutex, only one thread at a time may use the connection.
  const int code = sqlite3_open_v2(
      path.c_str(), &connection_,
      SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX | SQLITE_OPEN_EXRESCODE, nullptr);
  if (code == SQLITE_OK) return;
  const DatabaseError error(sqlite3_errstr(code), code);
  // SQLite may hand out a connection even when opening fails, and the destructor does not run
  // after a throwing constructor.
  sqlite3_close(connection_);
  throw error;
}

Database::~Database() {
  // Statements go first, because sqlite3_close refuses while any remain.
  for (const auto& [sql, statement] : statements_) sqlite3_finalize(statement);
  sqlite3_close(connection_);
}

sqlite3_stmt* Database::Prepare(const char* sql) {
  // A reference into the map, so preparing fills the entry in place; after a failure it stays null
  // and the next call tries again.
  sqlite3_stmt*& statement = statements_[sql];
  if (!statement) {
    const int code = sqlite3_prepare_v3(connection_, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
    if (code != SQLITE_OK) Fail(code);
  }
  // One statement serves one walk at a time.
  if (sqlite3_stmt_busy(statement)) throw std::logic_error(std::string("already being read: ") + sql);
  return statement;
}

void Database::Script(const char* sql) {
  const int code = sqlite3_exec(connection_, sql, nullptr, nullptr, nullptr);
  if (code != SQLITE_OK) Fail(code);
}

int Database::Changes() const {
  return sqlite3_changes(connection_);
}
bool Database::InTransaction() const {
  return !sqlite3_get_autocommit(connection_);
}
void Database::Fail(int code) const {
  // The message is that of the connection's latest call, so nothing may come between the failure
  // and this.
  throw DatabaseError(sqlite3_errmsg(connection_), code);
}

// Rows may outlive the arguments of Ask, so texts are copied.
void Database::Bind(sqlite3_stmt* statement, int index, std::string_view text) {
  // A null pointer would bind NULL instead of an empty text.
  sqlite3_bind_text64(statement, index, text.data() ? text.data() : "", text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
}
void Database::Bind(sqlite3_stmt* statement, int index, std::int64_t number) {
  sqlite3_bind_int64(statement, index, number);
}

}  // namespace server
