#include "screens/worldMap/objects/worldMapBuildingPreview.h"

#include <fmt/format.h>

#include "base/constants/buildDef.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "engine/scene/part.h"
#include "screens/wardrobe/castleChangeSettingView.h"
#include "screens/worldMap/mapColours.h"
#include "screens/worldMap/objects/worldMapObject.h"
#include "state/city/buildFacts.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/wardrobe/castleSkinRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"

REGISTER_VIEW(worldMapBuildingPreview)

namespace {
constexpr int firstLevelOfLook[] = {1, 5, 10, 16, 22, 30};
constexpr int64_t allianceFlags = 20;

bool isOn(const Setting<bool>& setting) { return VeskDConfigGet(setting).value_or(true); }
}  // namespace

std::string worldMapDefine::getCityImageName(int level, int64_t dress) {
    const int skin = castleSkinRead::isWorldDress(dress) ? castleSkinRead::getCastleType(dress) : 0;
    if (skin && skin != BUILD_CASTLE_MODEL::CLASSICAL) return "map_skin_" + std::to_string(skin);
    const auto look = std::ranges::count_if(firstLevelOfLook, [&](int first) { return first <= std::max(1, level); });
    return "map_castle_" + std::to_string(look);
}
engine::Ref<engine::Sprite> worldMapDefine::createCityImageWithLevel(int level) {
    return engine::create<engine::Sprite>(getCityImageName(level));
}

worldMapBuildingPreview::worldMapBuildingPreview() : mapObjectView("worldMapBuildingPreview") {}

void worldMapBuildingPreview::open(const engine::Value& record) {
    initCityData(mapCtrl().getCityData(record.value("uid", gametop::getPlayerID())));
}

void worldMapBuildingPreview::show(const MapObject& city) {
    const auto& map = mapCtrl();
    CityData data = map.getCityData(city.holder);
    if (!isOn(Config::castleChangeSetting_ShowCastle)) data.castleSkin = 0;
    nameColour_ = colourOfSide(map.getSideOf(city));
    initCityData(std::move(data));
}

void worldMapBuildingPreview::initCityData(CityData city) {
    city_ = std::move(city);
    showCastle();
    showName();
    updateOfficeIcon();
    updatePrisionIcon();
    updateWarLvEffect();
}

void worldMapBuildingPreview::updateData(const Change& change) {
    city_.castleSkin = change.castleSkin.value_or(city_.castleSkin);
    city_.nameBox = change.nameBox.value_or(city_.nameBox);
    showCastle();
    showName();
}

void worldMapBuildingPreview::showCastle() {
    standOnGround(curCityImage, worldMapDefine::getCityImageName(city_.cityLevel, city_.castleSkin));
    shield_.setVisible(city_.isSafe);
}

/// The level leans over the plate's edge where reading starts, the alliance's flag over the other.
void worldMapBuildingPreview::showName() {
    writeOnPlate(text_Name, image_name, formatPlayerName(city_.leagueAbbrName, city_.nickName), nameColour_);
    image_name.setVisible(!city_.nickName.empty());
    const castleSkinRead::Look* plate = castleSkinRead::findLook(castleSkinRead::getSubType(city_.nameBox));
    image_nameBgSkin.setVisible(plate && !plate->classic && image_name.visible());
    if (image_nameBgSkin.visible()) image_nameBgSkin.setFrame(plate->icon);
    image_nameBgSkin.setSize({image_name.size().w + 8, image_nameBgSkin.size().h});
    signature_.setText(city_.look.signature);
    signatureBox_.setVisible(city_.look.signatureBox > 0);

    const float start = (image_name.size().w / 2 + 8) * (VeskDFIsRA() ? 1.f : -1.f);
    const ShownLevel level = VeskDGetBuildWarLv(city_.cityLevel);
    image_level.setFrame(level.isShowWarLv ? "map_level_danger" : "map_level");
    engine::part(image_level, "Image_war").setVisible(level.isShowWarLv);
    image_level.setPosition({start, image_level.position().y});
    level_.setText(std::to_string(level.textLv));
    flag_.setVisible(city_.leagueID != 0);
    flag_.setFrame(fmt::format("alliance_flag_{:02}", std::clamp<int64_t>(city_.leagueFlag, 1, allianceFlags)));
    flag_.setPosition({-start, flag_.position().y});
}

void worldMapBuildingPreview::updateOfficeIcon() {
    image_crown.setVisible(city_.official && isOn(Config::worldMapOfficeIcon_OfficeIcon));
    image_crown.setFrame(city_.official == gKingOfficialType::king ? "map_office_king" : "map_office");
}

void worldMapBuildingPreview::updatePrisionIcon() {
    prison_.setVisible(city_.look.hasPrisoners && isOn(Config::castleChangeSetting_PrisonHeroIcon));
}

void worldMapBuildingPreview::updateWarLvEffect() {
    const bool shines = VeskDGetBuildWarLv(city_.cityLevel).isShowWarLv && !VeskDGetCtrl<lordInfoCtrl>().isHideWarLvEffect();
    warLvBaseNode.setVisible(shines);
    warLVnode.setVisible(shines);
}
