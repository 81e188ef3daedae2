#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "engine/texture/art.h"
#include "state/ruleWords.h"

/// What the cells of a column name; patterns and plain words aside.
static std::set<std::string> namesIn(const std::vector<engine::CsvLine>& lines, size_t column) {
    std::set<std::string> names;
    for (size_t line = 1; line < lines.size(); ++line) {
        if (column >= lines[line].cells.size()) continue;
        std::istringstream cell(lines[line].cells[column]);
        for (std::string name; std::getline(cell, name, '|');)
            if (name.find('_') != name.npos && name.find_first_of("{%") == name.npos) names.insert(name);
    }
    return names;
}

/// A slip would show a raw key, or nothing.
TEST(Tables, WhereMostCellsNameATextOrAPictureAllDo) {
    const TestClient client;
    const auto isDrawn = [](const std::string& name) { return !engine::findDrawing(engine::stemOf(name)).isBlank; };
    int columns = 0;
    for (const auto& file : std::filesystem::directory_iterator("res/tables")) {
        if (file.path().extension() != ".csv") continue;
        const auto lines = engine::parseCsv(textOf(file.path()));
        for (size_t column = 1; column < lines[0].cells.size(); ++column) {
            const std::set<std::string> names = namesIn(lines, column);
            const auto most = [&](auto known) { return std::ranges::count_if(names, known) * 2 > std::ssize(names); };
            const bool holdsTexts = most(hasText), holdsPictures = most(engine::hasFrame);
            columns += holdsTexts || holdsPictures;
            for (const std::string& name : names)
                EXPECT_TRUE((!holdsTexts || hasText(name)) && (!holdsPictures || isDrawn(name)))
                    << name << " in " << file.path().filename() << ", " << lines[0].cells[column];
        }
    }
    EXPECT_GT(columns, 60);
}
