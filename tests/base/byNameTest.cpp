#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

/// A question that nobody answers fails silently: what is there already has to be called, not asked by its name.
TEST(AskingByName, IsOnlyForWhatIsStillToCome) {
    std::map<std::string, std::string> sources, headers;  // the headers by the module that they declare
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (!entry.is_regular_file()) continue;
        std::ostringstream text;
        text << std::ifstream(entry.path()).rdbuf();
        sources[entry.path()] = text.str();
        if (entry.path().extension() == ".h") headers[entry.path().stem()] = text.str();
    }
    const std::regex question(R"re((?:ask|Ask)\("(\w+)",\s*"(\w+)")re"), answer(R"re(provide\("(\w+)")re");
    std::set<std::string> answered;
    for (const auto& [path, text] : sources)
        for (std::sregex_iterator found(text.begin(), text.end(), answer), end; found != end; ++found) answered.insert((*found)[1]);
    int questions = 0;
    for (const auto& [path, text] : sources)
        for (std::sregex_iterator found(text.begin(), text.end(), question), end; found != end; ++found, ++questions) {
            const std::string module = (*found)[1], operation = (*found)[2];
            const auto header = headers.find(module);
            const bool isThere = header != headers.end() && header->second.find(" " + operation + "(") != std::string::npos;
            EXPECT_FALSE(isThere && !answered.contains(module)) << path << " asks for " << module << "." << operation;
        }
    EXPECT_GT(questions, 0) << "the search itself finds some";
}
