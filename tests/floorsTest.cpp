#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {
struct Rooms {
    std::string_view beginning;  // of the path below src/
    int floor;
};
constexpr Rooms house[] = {
    {"engine/", 1}, {"pch.h", 1}, {"base/", 2}, {"state/", 3}, {"ui/", 4}, {"screens/", 5}, {"app/", 6},
};

int floorOf(std::string_view path) {
    for (const Rooms& rooms : house)
        if (path.starts_with(rooms.beginning)) return rooms.floor;
    ADD_FAILURE() << path << " stands on no floor";
    return 0;
}

struct Include {
    std::string source, header;
};
std::vector<Include> allIncludes() {
    constexpr std::string_view directive = "#include \"";
    std::vector<Include> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            if (line.starts_with(directive))
                found.push_back({entry.path().lexically_relative("src"),
                                 line.substr(directive.size(), line.find('"', directive.size()) - directive.size())});
    }
    return found;
}
}  // namespace

TEST(Floors, NoIncludeLeadsUp) {
    for (const auto& [source, header] : allIncludes())
        EXPECT_LE(floorOf(header), floorOf(source)) << "leads up: " << source << " -> " << header;
}

TEST(Floors, RulesAndStateShowNothing) {
    constexpr std::string_view showing[] = {"engine/scene/",  "engine/widget/", "engine/list/",
                                            "engine/layout/", "engine/render/", "engine/action/"};
    for (const auto& [source, header] : allIncludes()) {
        if (floorOf(source) != 2 && floorOf(source) != 3) continue;
        for (const std::string_view folder : showing) EXPECT_FALSE(header.starts_with(folder)) << source << " -> " << header;
    }
}
