#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/fn.h"
#include "engine/object/value.h"
#include "engine/scene/node.h"

/// The guide that only points: it leads from a task to the place where it is done, hand after hand, and the player may go elsewhere.
namespace mildGuideManager {
/// `task` is a gNewPLayerTaskType; `params` names a building {bid}, an operation {key} or what counts on the map {what} where the task
/// leaves them open. False: no way leads there, and the caller keeps its panels.
bool starMildByNewPlayerQuestID(int task, const engine::Value& params = {});
/// The same by id: "TASK", "TASK:BUILDING", on the map "TASK:RESOURCE" or "TASK:LEVEL" of the weakest monster that counts. `needed`: how
/// much he wants to gather.
bool starMildByNewPlayerStringParam(std::string_view guideId, int64_t needed = 0);
bool starMildByEverydayTaskID(int everydayTaskID, const engine::Value& jumpData = {});  // gEverydayTaskType
bool starToUpgrade(int64_t bid);
void starToBuild(int64_t bid);                                 // one more of that kind
void starToStars(int64_t bid);                                 // or to what has to rise first
void starToStatue(const std::string& operation);               // with all panels closed; first it asks if another work hides that one
void starToWork();                                             // for a builder: the castle, else what is missing, else the lowest building
void starToRaise();                                            // the same among those that stand, unless all wait for a missing one
bool starToTrain();                                            // who has no soldiers at home to send; false: he has some
void leadOnToUpgrade(int64_t bid);                             // once the player is there: the caller points at the building
void leadOn(std::string_view panel, std::string_view target);  // once that panel is shown
void starToOccupy();                                           // points at the button of the map's menu

/// A panel is shown: points at what is wanted there. "mainCityView": at the ring of the building.
void updatePanelShow(std::string_view name);
/// What a panel is to choose by itself, as "buildCreatePanel" {bid}.
void setVariate(std::string_view owner, const engine::Value& values);
engine::Value getVariate(std::string_view owner, std::string_view key = {});
void updateIndex(int64_t slot);   // the site of the building in question
bool leadsToWorkAt(int64_t bid);  // to an operation of that building, not to what it holds
bool leadsTo(std::string_view operation);
/// The player has begun that operation. Where the way ends there, nothing points at it any more.
void operationBegun(std::string_view operation);
/// The building has that level. Where the way asked for no more, nothing points on.
void wasRaised(int64_t bid, int level);

/// Until the next touch. What is made anew is found again in each step, as long as the node lives in which it stands.
void drawFingerToTarget(engine::Node& target);
void drawFingerToTarget(engine::Node& within, std::function<engine::Node*()> find);

/// The adviser speaks them one after another, a tap for the next.
void createNoticeLine(std::vector<std::string> lines, engine::Fn<> callback = {});

/// Forgets where it led, and the hand goes.
void clean();
}  // namespace mildGuideManager
