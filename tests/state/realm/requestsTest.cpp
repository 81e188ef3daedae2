#include <gtest/gtest.h>

#include "state/ruleWords.h"

/// Or another wish counts as the same one, tapped twice, while its answer is late.
TEST(Requests, NameAllThatIsAskedFor) {
    static const std::regex parameter(R"([\w>&] (\w+)[,)])");
    static const std::set<std::string> onlyHandedBack{"answered", "clientData", "note", "options", "command"};
    int requests = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src/state")) {
        if (entry.path().extension() != ".cpp") continue;
        const std::string text = textOf(entry.path());
        for (size_t at = text.find("request(\""); at != text.npos; at = text.find("request(\"", at + 1), ++requests) {
            size_t begin = text.rfind('\n', at);
            while (!std::isalpha(uint8_t(text.at(begin + 1)))) begin = text.rfind('\n', begin - 1);
            const size_t body = text.find('{', begin), work = text.find(", [", at);
            const std::string signature = text.substr(begin, body - begin), asked = text.substr(body, work - body);
            for (std::sregex_iterator each(signature.begin(), signature.end(), parameter), end; each != end; ++each)
                EXPECT_TRUE(onlyHandedBack.contains((*each)[1]) || std::regex_search(asked, std::regex("\\b" + (*each)[1].str() + "\\b")))
                    << entry.path() << ": " << text.substr(at, text.find(',', at) - at) << " doesn't name " << (*each)[1];
        }
    }
    EXPECT_GT(requests, 300);
}
