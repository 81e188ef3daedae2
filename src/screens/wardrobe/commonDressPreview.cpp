/*
 * Fills a popup with a title, a description, a scene and a list of attributes. open() chooses
 * between an item, whose texts and look are read from the tables, and custom data that brings its
 * own texts. Both ways end in build(), which shows the node for the castle or the march and calls
 * the one method that draws its scene. That method also sets the tip and fills the attribute list,
 * so a new type needs a branch in build() and a method that does all three.
 */
#include "screens/wardrobe/commonDressPreview.h"

#include "base/constants/dressDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/city/buildings/cityBuildCastleSkinConfig.h"
#include "screens/wardrobe/castleChangeAttrNode.h"
#include "screens/worldMap/marches/troopsMatrixPreview.h"
#include "screens/worldMap/marches/worldMapMoveLine.h"
#include "screens/worldMap/objects/worldMapBuildingPreview.h"
#include "state/descriptions/palaceInfoRead.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/player/gametop.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonScrollView.h"

REGISTER_VIEW(commonDressPreview)

using engine::Vec2;
using Attr = castleChangeAttrNode;

commonDressPreview::commonDressPreview() : touchBaseView("commonDressPreview"), attributes_(Attr::listOn(child("ScrollView_Attr"))) {
    for (engine::Node* hidden : std::initializer_list<engine::Node*>{&castle_, &troop_, &owned_}) hidden->setVisible(false);
}

void commonDressPreview::open(const engine::Value& record) {
    const int custom = int(record.value("skinType", int64_t{DRESS_PREVIEW_TYPE::NONE}));
    // Any type other than zero takes the custom path, and an itemID in the same record is then
    // ignored.
    if (custom) return initCustomData({record.value("title", ""), record.value("des", ""), custom});
    initData(record.value("itemID", ItemId{770101}));
}

void commonDressPreview::initData(ItemId itemID) {
    frame_.setTitleName(publicRead::getName(itemID));
    describe_.setText(publicRead::getDes(itemID));
    const int64_t count = VeskDGetCtrl<backpackCtrl>().getItemCount(itemID);
    bool isHeld = false, isWorn = false;
    const DressesByKind wardrobe = VeskDGetCtrl<dressCtrl>().getDressWardrobeData();
    // Only castles, kind 1, are searched, because build() shows the line about ownership for
    // castles and their chips alone. Without that kind in the wardrobe both flags stay false.
    if (const auto castles = wardrobe.find(1); castles != wardrobe.end())
        for (const DressRecord& dress : castles->second) {
            if (backpackltCtrl::getDressItemID(dress.dressID) != itemID) continue;
            // Several records may lead to the same item, so one that is owned or worn is enough to
            // set the flag for all.
            isHeld |= dress.isOwn, isWorn |= dress.active;
        }
    const std::string number = formatnumberthousands(count);
    // The colour follows the number of items in the bag, the words follow the wardrobe. A look
    // that is owned with no item left therefore gets the colour for missing and the words for held
    // or worn.
    owned_.setColour(count > 0 ? colours::good : colours::missing);
    owned_.setText(!isHeld ? i18n("skin_text_23", {{"num", number}})
                           : i18n(isWorn ? "common_text_4297" : "common_text_4296", {{"var", number}}));
    build(backpackltCtrl::isSkinShow(itemID), backpackltCtrl::getPreviewDress(itemID));
}

void commonDressPreview::initCustomData(const CustomData& data) {
    frame_.setTitleName(data.title);
    describe_.setText(data.des);
    build(data.skinType, 0);
}

// Chips are shown like the whole thing they belong to. The castle node serves every type but NONE
// and the two of the march, so palace and signature appear on it as well; the line about ownership
// is left to castles and their chips.
void commonDressPreview::build(int skinType, int64_t dress) {
    using namespace DRESS_PREVIEW_TYPE;
    troop_.setVisible(skinType == TROOP || skinType == TROOPCHIPS);
    castle_.setVisible(skinType != NONE && !troop_.visible());
    owned_.setVisible(skinType == CASTLE || skinType == CASTLECHIPS);
    // Palace and signature must be tested before the general case, since the castle node is
    // visible for them too and showCastle() would otherwise take them.
    if (skinType == PALACE) showPalace();
    else if (skinType == SIGN) showSignature();
    else if (troop_.visible()) showTroop(dress);
    else if (castle_.visible()) showCastle(dress);
}

// --- A castle on the map's ground

void commonDressPreview::showCastle(int64_t dress) {
    tip_.setText(i18n("common_title_04"));
    const auto castle = engine::create<worldMapBuildingPreview>();
    castle_.add(castle);
    castle->initCityData({.playerID = gametop::getPlayerID(), .castleSkin = dress});
    castle->image_level.setVisible(false);
    worldMapDefine::showOncePainted(castle->curCityImage, castle->curCityImage.frame(), 1);
    const auto offset = castleSkinConfigRead::getSkinPreViewOffset(castleSkinRead::getCastleType(dress));
    // Shifts the castle by half its picture's width less 150: a picture 400 wide lands at x = 50,
    // one 300 wide at 0, both at y = -80. A look with an offset of its own in the configuration
    // has that added; the others add zero.
    castle->node().setPosition(Vec2(castle->curCityImage.size().w / 2 - 150, -80) + offset.value_or(Vec2(0)));
    fillAttributes(dress);
}

void commonDressPreview::showSignature() {
    tip_.setText(i18n("atlantiswar_text_0395"));
    describeGround_.setVisible(false);
    describe_.setVisible(false);
    const auto castle = engine::create<worldMapBuildingPreview>();
    castle_.add(castle);
    castle->node().setPosition({50, -50});
    // Unlike showCastle(), this passes the player's own level, stars and present castle look, so
    // the signature box is seen on the castle as he has it. The signature is a single space, which
    // is not an empty string but shows no words.
    castle->initCityData({.playerID = gametop::getPlayerID(),
                          .cityLevel = VeskDGetBuildLv(),
                          .starLv = VeskDGetBuildStarLv(),
                          .castleSkin = VeskDGetCtrl<dressCtrl>().getDressOfCastle(),
                          .look = {.signature = " ", .signatureBox = 1}});
    castle->image_level.setVisible(false);
    attributes_.refreshList<Attr>(Attr::Rows{
        {.title = i18n("common_text_001"), .nodeStyle = Attr::NodeStyle::narrow},
        {.nodeType = Attr::NodeType::describe, .describe = i18n("atlantiswar_text_0396"), .nodeStyle = Attr::NodeStyle::narrow}});
}

void commonDressPreview::showPalace() {
    tip_.setText(i18n("atlantiswar_text_0421"));
    auto& picture = castle_.add(engine::create<engine::Sprite>(palaceInfoRead::getImg(palaceInfoRead::championsPalace)));
    picture.setPosition({-38, 0});
    picture.setScale(0.7f);
    Attr::Rows rows{{.title = i18n("skin_title_02"), .nodeStyle = Attr::NodeStyle::narrow}};
    // The size is read before the row is added, and the title already counts as one. The three
    // lines see 1, 2 and 3, so the middle one gets the background.
    for (const char* line : {"atlantiswar_text_0273", "atlantiswar_text_0274", "atlantiswar_text_0275"})
        rows.push_back({.nodeType = Attr::NodeType::attr_custom,
                        .attrName = i18n(line),
                        .isShowBg = rows.size() == 2,
                        .nodeStyle = Attr::NodeStyle::narrow});
    attributes_.refreshList<Attr>(std::move(rows));
}

// --- A march

void commonDressPreview::showTroop(int64_t dress) {
    tip_.setText(i18n("common_title_05"));
    constexpr Vec2 start{0, 0}, end{150, 180};
    const auto troops = engine::create<troopsMatrixPreview>();
    troops->name = "warMatrix";
    troop_.add(troops);
    troops->initData(start, end, {{401, 1000}, {501, 1000}, {601, 1000}, {710, 1000}});
    troops->marchEffect(castleSkinRead::getMarchType(dress));
    troops->setScale(1.5f);

    const auto line = engine::create<worldMapMoveLine>(start, end);
    line->name = "MoveLine";
    // Order -1 keeps the line beneath the troops, which were added first with the default order.
    troop_.add(line, -1);
    line->setMoveLineColor(gMapMoveLineColor::moveLineColorGreen);
    line->showMoveline(0);

    using enum troopsMatrixUtil::EffectType;
    // The effect type is read after marchEffect() has been given the look's march type. If both
    // conditions below hold, the later position wins; troops that meet neither stay where
    // initData() put them.
    const auto effect = troops->getEffectType();
    if (castleSkinRead::getSubType(dress) == gDressSubType::MARCH_EFFECT_JACK) troops->setPosition({50, 50});
    if (effect == EffectType_Panther || effect == EffectType_Lion) troops->setPosition({150, 150});
    fillAttributes(dress);
}

void commonDressPreview::fillAttributes(int64_t dress) {
    const int64_t subType = castleSkinRead::getSubType(dress);
    // Without a subtype there is nothing to look up, and the list is left as it was.
    if (!subType) return;
    Attr::Rows rows;
    // What owning the look gives comes first, then what using it gives.
    Attr::addSection(rows, "skin_title_02", castleSkinRead::getOwnAttrBySubType(subType), true, Attr::Stripes::even,
                     Attr::NodeStyle::narrow);
    Attr::addSection(rows, "skin_title_01", castleSkinRead::getUseAttrBySubType(subType), true, Attr::Stripes::even,
                     Attr::NodeStyle::narrow);
    attributes_.refreshList<Attr>(std::move(rows));
    attributes_.jumpToTop();
}
