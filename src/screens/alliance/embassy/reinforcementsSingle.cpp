#include "screens/alliance/embassy/reinforcementsSingle.h"

#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/worldMap/marchLists/marchBands.h"
#include "state/army/armyltCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/navigation.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(reinforcementsSingle)

namespace {
constexpr float titleHeight = 74;
constexpr MarchBands bands{.banner = 130, .scale = 0.93f};
}  // namespace

float reinforcementsSingle::heightOf(const March& party, bool isFold) {
    constexpr float buttonRow = 90;
    return isFold ? titleHeight : titleHeight + bands.heightOf(party) + buttonRow;
}

int64_t reinforcementsSingle::countOf(const March& party) {
    int64_t troops = 0;
    for (const TroopCount& kind : party.army) troops += kind.num;
    return troops;
}

reinforcementsSingle::reinforcementsSingle(engine::Body body) : baseView(furnished(std::move(body), "reinforcementsSingle")) {
    engine::onTap(title_, [this](engine::Touch&) {
        VeskDPlaySound();
        fold(!isFold_);
        folded_();
    });
    engine::setTouch(title_, engine::Touch::Pass);
    makeLink(child<engine::Text>("Text_postion"), [this] { goToSender(); });
    goHome_.setTitle(i18n("common_text_302"));
    goHome_.onClick([this] {
        VeskDPlaySound();
        mapCtrl().reqBackQueueById(party_.id);
    });
}

void reinforcementsSingle::initData(const March& party, bool isFold) {
    party_ = party;
    child<engine::Text>("Text_name").setText(formatPlayerName(party.from.allianceAbb, party.from.name));
    widget<commonHead>("CCS_commonHead_head").setHeadSprite(party.from.headid, party.from.avatar);
    std::map<ItemId, int64_t> troops;
    for (const TroopCount& kind : party.army) troops[kind.id] += kind.num;
    child<engine::Text>("Text_battlePower").setText(i18n("common_text_555", {{"count", int64_t(armyltCtrl::powerOf(troops))}}));
    child<engine::Text>("Text_postion").setText(coordinatesText({party.from.x, party.from.y}));
    child<engine::Text>("Text_armyCount").setText(i18n("common_text_556", {{"count", getTotalArmyCount()}}));
    fold(isFold);
}

void reinforcementsSingle::fold(bool isFold) {
    constexpr float head = 110, foot = 50, belowTitle = 8;
    isFold_ = isFold;
    showFoldArrow(child("Image_arrow"), !isFold);
    goHome_.setVisible(!isFold);
    const float width = frame_.size().w;
    frame_.setSize({width, isFold ? titleHeight : head + bands.heightOf(party_) + foot});
    details_.removeChildren();
    if (!isFold) bands.hang(details_, party_, -titleHeight - belowTitle);

    // All of it hangs from the row's upper edge.
    node().setSize({node().size().w, getSingleHeight()});
    const float top = node().size().h;
    for (engine::Node* hanging : std::initializer_list<engine::Node*>{&title_, &details_, &frame_})
        hanging->setPosition({hanging->position().x, top});
    goHome_.setPosition({goHome_.position().x, top - frame_.size().h + goHome_.size().h / 2 + 12});
}

void reinforcementsSingle::goToSender() const {
    if (VeskDGotoWorldMapPoint({.tilePoint = Tile{party_.from.x, party_.from.y}, .isSelected = true})) VeskDRemoveAllPanelFromManager();
}
