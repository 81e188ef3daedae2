#include <gtest/gtest.h>

#include "app/testClient.h"
#include "state/alliance/permissionCtrl.h"
#include "state/ruleWords.h"

// What a leader ticks, a player switches or a designer sets is worth nothing until something asks for it.

namespace {
/// All but headers, which only declare.
std::map<std::string, WordSet> wordsOfSources() {
    std::map<std::string, WordSet> words;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src"))
        if (entry.path().extension() == ".cpp") words[entry.path().filename()].merge(wordsIn(textOf(entry.path())));
    return words;
}

struct Switches : testing::Test {
    const std::map<std::string, WordSet> sources = wordsOfSources();

    bool isNamedOutside(std::string_view source, const std::string& word) const {
        return std::ranges::any_of(sources, [&](const auto& each) { return each.first != source && each.second.contains(word); });
    }
    /// Of those that sources share.
    WordSet settingsIn(const std::string& source) const {
        static const std::regex declaration("Setting<\\w+> (\\w+)\\{");
        WordSet settings;
        for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
            if (entry.path().extension() != ".h") continue;
            const std::string text = textOf(entry.path());
            for (std::sregex_iterator found(text.begin(), text.end(), declaration), end; found != end; ++found)
                if (sources.at(source).contains((*found)[1].str())) settings.insert((*found)[1]);
        }
        return settings;
    }
};
}  // namespace

TEST_F(Switches, EachRightOnTheLeadersPageDecidesSomething) {
    TestClient client;
    client.command("cheat alliance OAS 5");
    const std::string header = textOf("src/base/constants/allianceDef.h"), rights = header.substr(header.find("namespace gAPermission"));
    for (const PermissionRow& row : VeskDGetCtrl<permissionCtrl>().getShowList()) {
        std::smatch name;
        ASSERT_TRUE(std::regex_search(rights, name, std::regex("(\\w+) = " + std::to_string(row.key) + "[,;]"))) << row.key;
        EXPECT_TRUE(isNamedOutside("", name[1])) << "no rule or screen reads " << name[1];
    }
}

TEST_F(Switches, WhatAPlayerSwitchesIsReadElsewhere) {
    for (const std::string page : {"gameSettingView.cpp", "castleChangeSettingView.cpp"}) {
        EXPECT_FALSE(settingsIn(page).empty());
        for (const std::string& setting : settingsIn(page)) EXPECT_TRUE(isNamedOutside(page, setting)) << "nobody reads " << setting;
    }
    for (const std::string& setting : settingsIn("notices.cpp"))
        EXPECT_TRUE(sources.at("gameSettingView.cpp").contains(setting)) << "nobody can switch on " << setting;
}

TEST_F(Switches, WhatADesignerSetsIsRead) {
    for (const std::string table : {"switches", "constants"}) {
        std::ifstream file("res/tables/" + table + ".csv");
        std::string line;
        std::getline(file, line);
        while (std::getline(file, line)) {
            const std::string name = line.substr(0, line.find(','));
            EXPECT_TRUE(isNamedOutside("", name)) << table << ": nobody reads " << name;
        }
    }
}
