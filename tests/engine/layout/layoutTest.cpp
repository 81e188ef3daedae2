#include "engine/layout/layout.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "engine/dev/log.h"
#include "engine/dev/stage.h"
#include "engine/layout/tiledMap.h"
#include "engine/list/virtualList.h"
#include "engine/store/files.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"

using namespace engine;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

namespace {
/// Layouts written by a test lie in a folder of its own, in front of res/.
struct Layouts : testing::Test {
    static std::string folder() {
        static const std::string made = [] {
            const std::string name = testing::TempDir() + "resources";
            std::filesystem::create_directories(name + "/layouts/deep/inside");
            addLayer(name);
            return name;
        }();
        return made;
    }
    static void write(const std::string& name, const std::string& xml) {
        std::ofstream(folder() + "/layouts/deep/inside/" + name + ".xml") << xml;
        forgetLayouts();
    }
};

float left(const Node& node) { return node.toWorld({0, 0}).x; }
float right(const Node& node) { return node.toWorld({node.size().w, 0}).x; }
}  // namespace

TEST_F(Layouts, ADialogIsMirroredExactlyForLeftToRightLanguages) {
    write("dialog", R"(<Layout width="600" height="400">
        <Node name="edge" x="20" y="10" width="100" height="50">
          <Text name="inner" x="30" y="25" width="40" height="20" align="left" size="18"/></Node>
        <Column x="250" y="200" gap="10">
          <Row gap="8"><Sprite name="icon" frame="icon_food" width="60" height="60"/><Text name="count" width="90" height="28"/></Row>
          <Grid columns="2" gap="6 4">
            <Node name="a" width="50" height="20"/><Node name="b" width="70" height="20"/>
            <Node name="c" width="30" height="20"/></Grid>
          <Button name="use" frame="btn_green" width="200" height="72"/>
        </Column>
        <Node name="map" x="100" width="200" height="50" mirror="no"><Node name="place" x="10" width="20" height="20"/></Node>
        <ProgressBar name="bar" x="400" y="20" width="120" height="20" fromRight="yes"/>
      </Layout>)");
    std::map<std::string, std::array<float, 3>> arabic;
    const auto names = {"edge", "inner", "icon", "count", "a", "b", "c", "use", "bar"};
    Stage stage;
    auto root = loadLayout("dialog");
    for (const char* name : names) arabic[name] = {left(*root->find(name)), right(*root->find(name)), root->find(name)->toWorld({0, 0}).y};
    EXPECT_GT(arabic["icon"][0], arabic["count"][1]) << "a row begins at the right";
    EXPECT_EQ(arabic["a"][0] - arabic["b"][1], 6);
    EXPECT_EQ(root->find<Text>("inner")->style().align, Align::Left);
    EXPECT_TRUE(root->find<ProgressBar>("bar")->fromRight());
    {
        Stage english(960, "en");
        root = loadLayout("dialog");
        for (const char* name : names) {
            const Node& node = *root->find(name);
            EXPECT_FLOAT_EQ(left(node), 600 - arabic[name][1]) << name;
            EXPECT_FLOAT_EQ(right(node), 600 - arabic[name][0]) << name;
            EXPECT_FLOAT_EQ(node.toWorld({0, 0}).y, arabic[name][2]) << name;
        }
        EXPECT_EQ(root->find<Text>("inner")->style().align, Align::Right);
        EXPECT_FALSE(root->find<ProgressBar>("bar")->fromRight());
        EXPECT_EQ(left(*root->find("map")), 100);
        EXPECT_EQ(left(*root->find("place")), 110);
    }
}

TEST_F(Layouts, TextsComeThroughTheLookup) {
    write("texts", R"(<Layout><Text name="a" text="common_text_1"/><Button name="b" title="common_text_2"/></Layout>)");
    Stage stage;
    setTextLookup([](std::string_view key) { return "<" + std::string(key) + ">"; });
    const auto root = loadLayout("texts");
    setTextLookup({});
    EXPECT_EQ(root->find<Text>("a")->text(), "<common_text_1>");
    EXPECT_EQ(root->find<Button>("b")->title().text(), "<common_text_2>");
}

TEST_F(Layouts, FaultsNameFileLineAndAttributeAndTheRestIsBuilt) {
    write("faulty", "<Layout>\n<Node name=\"a\" x=\"12px\" colr=\"#ffffff\"/>\n<Nod/>\n<Node name=\"b\"/></Layout>");
    write("broken", "<Layout>\n<Node>\n</Layout>");
    write("circle", "<Layout><Include layout=\"circle\"/></Layout>");
    Stage stage;
    forgetLog();
    const auto root = loadLayout("faulty");
    ASSERT_TRUE(root && root->find("b"));
    EXPECT_THAT(recentLog(), Contains(HasSubstr("faulty.xml:2: x=\"12px\" of Node is no number")));
    EXPECT_THAT(recentLog(), Contains(HasSubstr("faulty.xml:2: colr=\"#ffffff\" of Node is unknown")));
    EXPECT_THAT(recentLog(), Contains(HasSubstr("faulty.xml:3: there is no element Nod")));
    EXPECT_EQ(loadLayout("broken"), nullptr);
    EXPECT_THAT(recentLog(), Contains(HasSubstr("broken.xml:3")));
    EXPECT_TRUE(loadLayout("circle"));
    EXPECT_THAT(recentLog(), Contains(HasSubstr("contains itself")));

    forgetLog();
    for (int i = 0; i < 2; ++i) EXPECT_EQ(Body("notThere").node()->name, "notThere");
    EXPECT_EQ(recentLog().size(), 1u);
}

TEST_F(Layouts, ARangeLoopsOnACloneWithItsEventsInOrder) {
    write("moving", R"(<Layout name="moving" width="200" height="100"><Node name="ball" x="50" y="10"/>
        <Timeline>
          <Track node="ball" property="position"><Key frame="0" value="50 10"/><Key frame="20" value="150 10"/></Track>
          <Track node="ball" property="visible"><Key frame="0" value="yes"/><Key frame="15" value="no"/></Track>
          <Event frame="10" name="begin"/><Event frame="13" name="middle"/><Event frame="15" name="end"/><Event frame="18" name="never"/>
        </Timeline></Layout>)");
    for (const char* language : {"ar", "en"}) {
        Stage stage(960, language);
        const auto original = loadLayout("moving");
        const auto copy = original->clone();
        stage.root().add(original);
        stage.root().add(copy);
        std::vector<std::string> heard;
        ASSERT_TRUE(copy->timeline());
        copy->timeline()->onEvent([&](const std::string& name) { heard.push_back(name + std::to_string(copy->timeline()->frame())); });
        copy->timeline()->play(true, 10, 15);
        EXPECT_TRUE(heard.empty()) << "never inside the call";
        EXPECT_FLOAT_EQ(copy->find("ball")->position().x, 100);
        stage.steps(11);
        EXPECT_THAT(heard, ElementsAre("begin10", "middle13", "end15", "begin10", "middle13", "end15", "begin10"));
        EXPECT_FLOAT_EQ(copy->find("ball")->position().x, language == std::string("ar") ? 105 : 95);
        EXPECT_EQ(original->find("ball")->position().x, language == std::string("ar") ? 50 : 150) << "only the copy moves";

        int ends = 0;
        copy->timeline()->onEnd([&] {
            if (++ends == 1) copy->timeline()->play(false, 18, 20);
        });
        copy->timeline()->play(false, 0, 4);
        stage.steps(30);
        EXPECT_EQ(ends, 2) << "a call-back may start anew";
        EXPECT_EQ(copy->timeline()->frame(), 20);
    }
}

TEST_F(Layouts, AnIncludedLayoutPlaysByItselfInClonesToo) {
    write("glow",
          R"(<Layout><Node name="light"/><Timeline>
        <Track node="light" property="opacity"><Key frame="0" value="0"/><Key frame="20" value="200"/></Track></Timeline></Layout>)");
    write("row", R"(<Layout><Include name="glow" layout="glow" x="5" play="loop"/></Layout>)");
    Stage stage;
    const auto row = loadLayout("row");
    for (const auto& each : {row, row->clone()}) {
        stage.root().add(each);
        stage.steps(25);
        EXPECT_FLOAT_EQ(each->find("light")->opacity(), 50);
    }
}

TEST(AllLayouts, LoadWithoutAFaultInBothDirections) {
    for (const char* language : {"ar", "en"}) {
        Stage stage(960, language);
        forgetLog();
        for (const std::string& file : resourceFiles("layouts", ".xml")) EXPECT_TRUE(loadLayout(file)) << file;
        EXPECT_THAT(recentLog(), testing::Each(testing::Not(testing::AnyOf(HasSubstr("layout"), HasSubstr("has no row"))))) << language;
    }
}

TEST_F(Layouts, StylesGiveLooksAndPutButtonsInTheirOrder) {
    write("styled", R"(<Layout width="600" height="400">
        <Text name="words" style="cardBody" size="30"/>
        <Row x="300"><Button name="yes" style="do"/><Button name="no" style="no"/></Row>
        <Button name="back" style="back"/>
      </Layout>)");
    for (const bool arabic : {true, false}) {
        Stage stage(960, arabic ? "ar" : "en");
        const auto root = loadLayout("styled");
        EXPECT_EQ(root->find<Text>("words")->style().colour, Colour::hex(0x6f4a2c));
        EXPECT_EQ(root->find<Text>("words")->style().size, 30) << "its own attribute wins";
        EXPECT_EQ(left(*root->find("yes")) < left(*root->find("no")), arabic) << "the one that does it stands where reading ends";
        EXPECT_EQ(root->find("back")->flippedX(), arabic);
    }
}

TEST_F(Layouts, AListSaysWhyItHasNoRowsUntilItHasSome) {
    write("listed", R"(<Layout><VirtualList name="list" width="400" height="300" empty="Nobody here"/></Layout>)");
    Stage stage;
    auto& list = *stage.root().add(loadLayout("listed")).find<VirtualList>("list");
    int rows = 0;
    list.setSource({.count = [&] { return rows; },
                    .measure =
                        [](int) {
                            return Size{400, 50};
                        },
                    .make = [](int) { return create<Node>(); }});
    EXPECT_EQ(list.find<Text>("Text_empty")->text(), "Nobody here");
    EXPECT_FALSE(list.find("emptyNotice")->visible()) << "before anybody knows";
    for (const int count : {0, 2, 0}) {
        rows = count;
        list.refresh();
        EXPECT_EQ(list.find("emptyNotice")->visible(), count == 0);
    }
}

TEST_F(Layouts, AMapOfTilesIsReadOrRefusedWhole) {
    struct Case {
        const char *size, *encoding, *tiles;
        Size read;
    };
    const Case cases[] = {
        {"width='3' height='2' tilewidth='100' tileheight='50'", "csv", "1,2,0,\n2,2,1", {300, 100}},
        {"width='3' height='2' tilewidth='100' tileheight='50'", "csv", "1,2,0", {}},  // a row is missing
        {"width='3' height='1' tilewidth='100' tileheight='50'", "csv", "1,9,0", {}},  // there is no such tile
        {"width='3' height='1' tilewidth='100' tileheight='50'", "base64", "AQAAAA==", {}},
        {"width='99999999' height='99999999' tilewidth='1' tileheight='1'", "csv", "1", {}},
        {"width='-3' height='1' tilewidth='100' tileheight='50'", "csv", "1,1,1", {}},
    };
    for (const auto& [size, encoding, tiles, read] : cases) {
        std::ofstream(folder() + "/tiles.tmx") << "<map " << size << "><tileset firstgid='1'><tile id='0'><image source='a.png'/></tile>"
                                               << "<tile id='1'><image source='b.png'/></tile></tileset><layer><data encoding='" << encoding
                                               << "'>" << tiles << "</data></layer></map>";
        EXPECT_EQ(TiledMap::load("tiles.tmx")->size(), read) << size << " " << tiles;
    }
}
