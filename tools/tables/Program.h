#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace tables {

// What texts can name of the program: events, members of services, elements of screens. Of what is not built yet any
// name will do; with the first line of its code or layout the check grows strict by itself.
class Program {
 public:
  // The folder of built assets and that of the game's code; empty ones are unknown altogether. The screens are the
  // names of all layouts that anybody asks for, written or not.
  Program(const std::string& assets, const std::string& code, std::set<std::string> screens);

  // The values of a list of constants, "struct LIST { CONSTANTS(Coin = "20001", NAMED(Wood)); }"; none if it is
  // unknown. "Screens" are the layouts with a canvas whose place no setting tells.
  std::vector<std::string> Constants(std::string_view list) const;

  // Any will do as long as no layout is built.
  bool HasLayout(std::string_view name) const { return layouts_.empty() || layouts_.contains(name); }

  // What is wrong with the name, or nothing.
  // "GameEnd" or "GameEnd[a text for the listeners]".
  std::string AboutEvent(std::string_view text) const;
  // "Space.Class.Member", "Space.Class.Member[text]" or "Space.Class.Instance.Member.MemberOfThat": what
  // "ServiceMembers" of the class names.
  std::string AboutMember(std::string_view text) const;
  // What a tutorial points at: such a member, or "Panel/Element/Element". Cells that code makes are called like their
  // own layout, with something behind it.
  std::string AboutPoint(std::string_view text) const;

 private:
  struct Element {
    int depth;
    std::string name;
  };
  using Layout = std::vector<Element>;

  void ReadCode(const std::string& folder);
  // The screen or cell with the longest name that this one begins with, or an empty text.
  std::string ScreenCalled(std::string_view name) const;

  std::map<std::string, std::vector<std::string>, std::less<>> constants_;
  std::set<std::string, std::less<>> classes_;
  std::map<std::string, std::set<std::string, std::less<>>, std::less<>> services_;
  std::map<std::string, Layout, std::less<>> layouts_;
  std::set<std::string> screens_;
};

}  // namespace tables
