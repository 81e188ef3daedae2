#pragma once
#include <string>
#include <vector>

#include "app/records/ids.h"

/// How technologies are called and look.
namespace collegeDesRead {
std::string getName(int64_t tid);
std::string getDes(int64_t tid);
std::string getIcon(int64_t tid);
std::string getBg(int64_t tid);
int64_t getFight(int64_t tid, int level);  // power, above the top level too
std::string getType(int64_t tid);          // TECHNOLOGY_ATTR
std::vector<int64_t> getTree(std::string_view category);
struct Title {
    std::string title, icon, base;
    int color = 0;
};
Title getTypeTitleIcon(std::string_view category);
}  // namespace collegeDesRead
