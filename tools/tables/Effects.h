#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "tools/tables/Library.h"

namespace tables {

// What the effects that rows can name do read: cells of the row, and parameters of its "paramJson".
class Effects {
 public:
  // Without the file there are none.
  Effects(const std::string& path, const KindNames& kinds, Problems& problems);

  bool Has(const std::string& name) const { return effects_.count(name) > 0; }
  // What is wrong with the cells of a row for the effect that it names.
  using Complain = std::function<void(const Column& column, const std::string& what)>;
  void Check(const std::string& name, const Source& source, const Row& row, const Outside& outside,
             const Complain& complain) const;

  // For each effect of a family that names the class of its rows, a struct of what it reads. False if the files could
  // not be written.
  bool WriteArguments(const Library& library, const std::string& folder) const;

 private:
  struct Effect {
    std::string family;
    // Parameters begin with a point.
    std::vector<Column> reads;

    const Column* Find(std::string_view cell) const;
    void Add(const Column& column);
  };
  std::map<std::string, Effect> effects_;
  // All cells that some effect of the family reads: they stay blank for the others.
  std::map<std::string, std::set<std::string>> read_;
  std::map<std::string, std::string> rows_;
};

}  // namespace tables
