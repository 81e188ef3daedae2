/*
 * Reads the text tables anew and gathers the cells of one key, each under the language code that
 * heads its column; empty cells are left out.
 */
#include "base/text/allLanguages.h"

#include "engine/store/files.h"
#include "engine/store/table.h"

std::map<std::string, std::string> textInAllLanguages(std::string_view key) {
    std::map<std::string, std::string> texts;
    for (const std::string& path : engine::resourceFiles("texts", ".csv")) {
        const auto lines = engine::parseCsv(engine::readFile(path).value_or(""));
        for (const engine::CsvLine& line : lines) {
            if (&line == &lines.front() || line.cells.empty() || line.cells[0] != key) continue;
            const auto& languages = lines.front().cells;
            for (size_t i = 1; i < std::min(languages.size(), line.cells.size()); ++i)
                if (!line.cells[i].empty()) texts.emplace(languages[i], line.cells[i]);
        }
    }
    return texts;
}
