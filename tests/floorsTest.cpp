#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

namespace {
struct Rooms {
    std::string_view beginning;  // of the path below src/
    int floor;
};
/// The first row that fits counts.
constexpr Rooms house[] = {
    {"engine/", 1},
    {"pch.h", 1},
    {"app/constdef/", 2},
    {"app/records/", 2},
    {"app/common/core/", 2},
    {"app/common/text/", 2},
    {"state/", 3},
    {"app/common/", 4},
    {"app/game/basePanel.", 4},
    {"app/game/baseView.", 4},
    {"app/game/viewClass.", 4},
    {"app/game/mainScene.", 4},
    {"app/game/animations/", 4},
    {"app/game/commonUIWidget/", 4},
    {"app/game/commonView/", 4},
    {"app/game/guide/mildGuideManager.", 4},
    {"app/game/chatView/chatMgr/", 4},
    {"app/game/", 5},
    {"app/", 6},
};

int floorOf(std::string_view path) {
    for (const Rooms& rooms : house)
        if (path.starts_with(rooms.beginning)) return rooms.floor;
    ADD_FAILURE() << path << " stands on no floor";
    return 0;
}

/// Each as "source -> header".
std::set<std::string> includesThatLeadUp() {
    constexpr std::string_view directive = "#include \"";
    std::set<std::string> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
        const std::string source = entry.path().lexically_relative("src");
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            if (!line.starts_with(directive)) continue;
            const std::string header = line.substr(directive.size(), line.find('"', directive.size()) - directive.size());
            if (floorOf(header) > floorOf(source)) found.insert(source + " -> " + header);
        }
    }
    return found;
}
}  // namespace

TEST(Floors, NoIncludeLeadsUp) {
    std::set<std::string> found = includesThatLeadUp();
    std::ifstream exceptions("tests/floor-exceptions");
    for (std::string line; std::getline(exceptions, line);) EXPECT_TRUE(found.erase(line)) << "mended, so no exception any more: " << line;
    for (const std::string& include : found) ADD_FAILURE() << "leads up: " << include;
}
