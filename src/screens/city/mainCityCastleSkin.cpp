/*
 * Replaces the drawing of the city's castle with a chosen look. cityCastleDress listens for
 * changes and sends them through wear, which settles which look is due, falls back to the plain
 * building or tries again shortly while a picture is not ready, and then calls show. show takes
 * the old look away and builds a mainCityCastleSkin beside the hidden drawing, which adds a figure
 * and a night layer where needed. stands_, isWaiting_ and wanted_ carry the state between tries.
 */
#include "screens/city/mainCityCastleSkin.h"

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/fileNames.h"
#include "base/records/platform.h"
#include "base/records/wardrobe.h"
#include "engine/layout/layout.h"
#include "engine/net/net.h"
#include "engine/texture/texture.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "screens/city/walls/cityBuildWallDef.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/playerFacts.h"
#include "ui/timers.h"

using engine::Node;
using engine::Ref;
using engine::Vec2;

/// "ccsCommonFiles/castleSkin/castleSkin_7.csb" -> "castleSkin_7".
static std::string stemOf(std::string_view path) { return std::string(VeskDStripExtension(VeskDGetFileName(path).value_or(""))); }
/// Looks without one are pictures, all of one size.
static bool hasLayout(const cityBuildCastleSkinConfig::SkinInfo& info) { return engine::hasLayout(stemOf(getSkinCsb(info))); }
// A look with a layout is loaded whole; without one its name is taken as a picture, centred on its
// position.
static Ref<Node> lookOf(const std::string& csb) {
    const std::string name = stemOf(csb);
    if (engine::hasLayout(name)) return engine::loadLayout(name);
    auto picture = engine::create<engine::Sprite>(name + ".png");
    picture->setAnchor({0.5f, 0.5f});
    return picture;
}

mainCityCastleSkin::mainCityCastleSkin(const std::string& csb) : baseView(lookOf(csb)) {}

// Layout looks are shifted relative to the default one, which therefore gets 0; pictures stay in
// place.
Vec2 mainCityCastleSkin::asideOf(const cityBuildCastleSkinConfig::SkinInfo& info) {
    using namespace cityBuildCastleSkinConfig;
    return hasLayout(info) ? getSkinOffset(info) - getSkinOffset(getSkinInfo(BUILD_CASTLE_MODEL_DEFAULT)) : Vec2(0);
}

// Call it once the node has its position and z, since the figure copies both. The figure hangs on
// `owner`, not on this node, and so has to be taken away by removeRelation.
void mainCityCastleSkin::initModel(int model, Node* owner, const cityBuildCastleSkinConfig::SkinInfo& info) {
    model_ = model;
    if (auto* timeline = node().timeline()) timeline->play(info.isLoop);
    if (!info.spineInfo || !owner) return;
    // Figures are as large as the wall's drawing. Beside a picture they are small, and stand at its gate.
    using cityBuildWallDef::groundScale;
    constexpr Vec2 gate{-96, -133};
    const bool isWhole = hasLayout(info);
    auto figure = engine::Figure::load(info.spineInfo->skel, isWhole ? groundScale : groundScale * 0.6f);
    figure->play(info.spineInfo->dayModel, true);
    figure->setPosition(node().position() + (isWhole ? info.spineInfo->offset * groundScale : gate));
    owner->add(figure, node().z());
    figure_ = figure;
}
/// What shines of it at night lies over it.
void mainCityCastleSkin::showNight(bool night, const cityBuildCastleSkinConfig::SkinInfo& info) {
    if (figure_ && info.spineInfo) figure_->play(night ? info.spineInfo->nightModel : info.spineInfo->dayModel, true);
    // Removing the old layer first lets this be called repeatedly without stacking layers; by day
    // none is left.
    if (const auto old = std::exchange(nightLook_, nullptr)) old->remove();
    if (!night) return;
    nightLook_ = lookOf(cityBuildCastleSkinConfig::getSkinNightCsb(info));
    nightLook_->setAnchor({0, 0});
    nightLook_->setInherit(false);
    node().add(nightLook_);
}
// Needed before the look's own node goes, or its figure would stay on the building. The exchange
// makes a second call do nothing.
void mainCityCastleSkin::removeRelation() {
    if (const auto figure = std::exchange(figure_, nullptr)) figure->remove();
}

/// The castle of the city wears what its player chose, or what he tries on in the wardrobe.
class cityCastleDress : public baseView {
public:
    explicit cityCastleDress(mainCityView& city) : baseView(Ref<Node>(engine::create<Node>())), city_(city) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_CASTLE_SKIN_CHANGE>(this, [this](auto& wish) {
            // After trying on, 0 is no castle, so wear returns to the one that is worn.
            triedOn_ = wish.isEnd ? 0 : wish.skinID;
            wear(triedOn_);
        });
        VeskDAddMessage<MESSAGE_ITEM_CASTLE_DRESS_CHANGE>(this, [this](auto&) { wear(triedOn_); });
        VeskDAddMessage<MESSAGE_CITY_CELL_CHANGED>(this, [this](auto& change) {
            if (change.index == castle || change.index == miracle) wear(triedOn_);
        });
        // wear leaves the plain building standing while a pack is missing but keeps the id in
        // wanted_, so the look can be put on when its pack arrives.
        VeskDAddMessage<MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY>(this, [this](auto& arrived) {
            if (arrived.key == packOf(VeskDGetCastleModel(wanted_).model)) wear(wanted_);
        });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_NIGHT_CFG>(this, [this](auto&) {
            // The plain building has no skin_ and needs no night layer from here.
            if (skin_) skin_->showNight(city_.isNight, cityBuildCastleSkinConfig::getSkinInfo(skin_->model()));
        });
    }
    void onEnterOther() override {
        VeskDCallOnNextFrame(node(), [this] { wear(triedOn_); });  // the castle is still to come
    }

private:
    static constexpr int64_t castle = cityBuildConstDef::buildIndexDef::index_Castle,
                             miracle = cityBuildConstDef::buildIndexDef::index_Miracle;
    /// What is no castle, and 0, shows the one that is worn. The classical one is the building itself.
    void wear(int64_t skinId) {
        if (!castleSkinRead::getCastleType(skinId)) skinId = VeskDGetCtrl<dressCtrl>().getDressOfCastle();
        int model = VeskDGetCastleModel(skinId).model;
        const bool isOnItsWay = !engine::hasPack(packOf(model));
        // From here on 0 means the building's own drawing.
        if (model == BUILD_CASTLE_MODEL::CLASSICAL || isOnItsWay) model = 0;
        // The last one stays until the next is painted, so that trying them on never stops the city.
        constexpr float again = 0.05f;
        // The first time there is no earlier look to keep, so that one is shown without waiting.
        const bool stood = std::exchange(stands_, true);
        // Set anew on each call, so a choice that can be shown at once also ends an earlier wait.
        isWaiting_ = model && stood && !isPainted(cityBuildCastleSkinConfig::getSkinInfo(model));
        wanted_ = skinId;
        if (!isWaiting_) return show(model);
        // Tries again every 0.05 until the picture is ready. The callback reads wanted_ when it
        // runs, so it follows the latest choice, and does nothing if another call has ended the
        // wait.
        VeskDDelayCallOnce(
            id(), "wear",
            [this] {
                if (isWaiting_) wear(wanted_);
            },
            again);
    }
    static std::string packOf(int model) { return "mainCitySkin_" + std::to_string(model); }
    static bool isPainted(const cityBuildCastleSkinConfig::SkinInfo& info) {
        // Looks with a layout count as ready at once; just single pictures are waited for.
        return hasLayout(info) || engine::prepareFrame(stemOf(getSkinCsb(info)));
    }
    void show(int model) {
        auto* build = city_.getBuildByIndex(castle);
        // Done before the building is looked up, so no old look is held when the castle is
        // missing. The figure goes first, as it is no child of the look's node.
        if (const auto old = std::exchange(skin_, nullptr)) old->removeRelation(), old->node().remove();
        Node* picture = build ? build->getNode("buildImg") : nullptr;
        if (!picture) return;
        picture->setVisible(!model);
        placeLevel(*build, model);
        auto* rider = city_.buildings->find("wanderer", true);
        // Brings the wanderer back after a look that hid him, also when the plain building
        // follows.
        if (rider) rider->setVisible(true);
        if (!model) return;
        using namespace cityBuildCastleSkinConfig;
        const SkinInfo& info = getSkinInfo(model);
        if (rider) rider->setVisible(!info.isHideNpc);
        skin_ = engine::create<mainCityCastleSkin>(getSkinCsb(info));
        skin_->node().setPosition(picture->position() + mainCityCastleSkin::asideOf(info) * cityBuildWallDef::groundScale);
        // Position and parent are set before initModel, which reads the position and z. showNight
        // comes after it, because it switches the figure that initModel makes.
        build->node().add(skin_, picture->z());
        skin_->initModel(model, &build->node(), info);
        skin_->showNight(city_.isNight, info);
    }
    static void placeLevel(cityBuildBaseEntity& build, int model) {
        using namespace cityBuildCastleSkinConfig;
        // Pictures keep the places of the plain building; a layout look has its own.
        const LvPos places = getCastleLvPos(hasLayout(getSkinInfo(model)) ? model : 0);
        for (const auto& [name, at] :
             {std::pair("imgUpgrade", places.mark), std::pair("buildLvBg", places.badge), std::pair("textLv", places.text)})
            if (auto* sign = build.getNode(name)) sign->setPosition(at);
        build.updateStarLvPos();
    }

    mainCityView& city_;
    Ref<mainCityCastleSkin> skin_;
    bool stands_ = false, isWaiting_ = false;
    int64_t triedOn_ = 0;  // in the wardrobe
    int64_t wanted_ = 0;
};
REGISTER_CITY_PART(cityCastleDress)
