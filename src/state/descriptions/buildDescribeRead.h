#pragma once
#include <optional>
#include <string>

#include "base/records/ids.h"

/// How buildings are called and look.
namespace buildDescribeRead {
std::string getName(int64_t bid);
std::string getNameAndLevel(int64_t bid, int level);  // above 30 its war level
std::string getBrief(int64_t bid);                    // one line
std::string getDes(int64_t bid);
std::string getUpgradeDes(int64_t bid);  // what an upgrade brings that no number says; empty for most
std::string getStarDes(int64_t bid);
std::string getWarDes(int64_t bid);
std::string getStatueNeed(int stars);  // "Silver 4 (3⭐ to go)": how the brave statue has to be, and what it lacks for that
std::string getIcon(int64_t bid, bool hashForm = false);
std::optional<int64_t> getQueueType(int64_t bid);  // of the work done in it; construction has buildLogic::getQueueType
}  // namespace buildDescribeRead
