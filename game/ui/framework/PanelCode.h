// What the .cpp of nearly every panel needs. Not for headers.
#pragma once

#include "engine/task/Waits.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/LoopList.h"
#include "engine/ui/PartType.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Skeletal.h"
#include "engine/ui/Toggle.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/ui/framework/AssetLoads.h"
#include "game/ui/framework/BadgeButton.h"
#include "game/ui/framework/ButtonExtend.h"
#include "game/ui/framework/Cells.h"
#include "game/ui/framework/TipManager.h"
#include "game/ui/framework/UIManager.h"

namespace UIModule {

using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;
using ToolModule::StringTool::GetLocalization;
using ToolModule::StringTool::ToFloat;
using ToolModule::StringTool::ToInt;
using UIFramework::RemoveChildren;
using UIFramework::ShowPicture;
using UIFramework::UIManager;

}  // namespace UIModule
