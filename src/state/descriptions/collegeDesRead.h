#pragma once
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "engine/object/types.h"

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
    engine::Colour color;
};
Title getTypeTitleIcon(std::string_view category);

/// Whether its levels are told in words; then the keys of what it does before and with that level.
bool isSpecialShow(int64_t tid);
struct SpecialDes {
    std::string current, next;
};
SpecialDes getSpecialDes(int64_t tid, int level);

// For the statue's crafts, whose pictures are numbered by colour.
int getColorID(int64_t tid);
std::string_view getColorByID(int colorID);  // "" for none

// For a type of war technology.
std::string getTechTypeName(std::string_view type);  // a text's key
std::string getTechTypeIcon(std::string_view type);
using Needs = std::vector<std::pair<int64_t, int64_t>>;  // building, and its level or stars
Needs getTechTypeBuild(std::string_view type);
Needs getTechTypeStarBuild(std::string_view type);
}  // namespace collegeDesRead
