#pragma once

#include <any>
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "game/data/tables/GlobalTutorialInfo.h"

namespace DataModule {
NAMED_ENUM(TutorialActionType, Click, Drag, TapAnywhere);
}

namespace Wayfinch {

// A step of a tutorial, as its row tells and the run has changed it.
struct TutorialSetupInfo {
  explicit TutorialSetupInfo(const DataModule::GlobalTutorialInfo& info);

  std::string ID;
  DataModule::TutorialActionType TutorialActionType;
  // 0 dark; up to 1 dark with openings, whose corners are that round; more is clear.
  float MaskType;
  float TutorialTextPos;
  std::vector<std::string> MaskPoints, SlideAnimPoints;
  std::string StartTriggerEvent, EndTriggerEvent;

  // As the services that its condition names stand now; empty ends the tutorial.
  std::string NextId() const;
  std::string TutorialContent() const;
  bool IsNeedMaskPoint() const { return MaskType > 0 && MaskType <= 1; }

  // "SDKModule.ABTestManager.Instance.ChestImprove01IsBTest", where the member may have members of its own, or one that
  // takes a text: "Class.Member[text]". What can't be asked is false, and logged.
  static bool EvaluateCondition(const std::string& path);
  // "Class.Member" or "Class.Member[text]"; empty when there is nothing of this name.
  static std::any Ask(const std::string& reference, bool alsoPlainName);

 private:
  const DataModule::GlobalTutorialInfo* info_;
};

}  // namespace Wayfinch
