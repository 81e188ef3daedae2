#include "screens/worldMap/marchLists/targetLook.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/mapDef.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"

/// A goal of the war list, as its line in the table wants it.
static MapEnd endFor(int type, const std::string& when) {
    MapEnd end{.allianceAbb = "OAS", .allianceFlag = 3, .objType = type, .lv = 4};
    const size_t sign = when.find('=');
    const int value = sign == when.npos ? 1 : std::atoi(when.c_str() + sign + 1);
    if (when.starts_with("sub")) end.subMapType = value;
    if (when.starts_with("boss")) end.bossType = end.subMapType = value;
    if (!when.empty() && when != "army" && when != "kingStar") end.objId = value;
    if (when.empty()) end.subMapType = 1;
    if (when.empty() && type == gMapObjTypeDef::mapObjTypeBattlefieldSite) end.objId = 1;
    return end;
}

TEST(TargetLooks, AllHaveNamesAndPictures) {
    TestClient client;
    int seen = 0;
    engine::readTable("targetLooks", [&](const engine::Cells& cells, std::string_view key) {
        int type = 0;
        std::string when;
        cells("type", type), cells("when", when);
        const auto look = targetLookOf(endFor(type, when), when == "kingStar" ? 9998 : 1);
        ASSERT_TRUE(look) << key;
        ++seen;
        EXPECT_EQ(look->name.empty(), key == "remainsArmy") << key;
        EXPECT_FALSE(look->rowName.empty()) << key;
        EXPECT_EQ(look->name.find('_'), std::string::npos) << look->name;  // a text's key
        for (const std::string& frame : {look->picture, look->head, look->rowPicture})
            EXPECT_TRUE(frame.empty() || engine::hasFrame(frame)) << key << " " << frame;
    });
    EXPECT_GT(seen, 30);
}

TEST(TargetLooks, OfAPlayerAreNone) { EXPECT_FALSE(targetLookOf({.objType = gMapObjTypeDef::mapObjTypePlayer}, 1)); }

TEST(TargetLooks, NameAValleysArmyBySide) {
    TestClient client;
    const MapEnd castle{.objType = gMapObjTypeDef::mapObjNewTrialCity, .subMapType = gMapNewTrialBuildType::subMapTypeDVWCastle};
    EXPECT_EQ(targetLookOf(castle, 1, true)->rowName, i18n("devilvalley_text_22"));
    EXPECT_EQ(targetLookOf(castle, 1, false)->rowName, i18n("devilvalley_text_20"));
}
