// A shipped row with the figures that a test counts on: whoever tunes the table breaks no such test.
#pragma once

namespace kit {

template <class Row>
Row& Tuned(const Row& row) {
  return const_cast<Row&>(row);
}

}  // namespace kit
