/*
 * Pages through a list of castles and shows what the chosen one gives, where it comes from and how
 * it looks on the ground. initData takes the list and a place counted from 1, step moves that
 * place, and both end in showEntry, which rebuilds the rows and the layout and then has showCastle
 * swap the model. The ground stays hidden until the model's picture is ready.
 */
#include "screens/wardrobe/castleChangeDetailView.h"

#include "base/constants/buildDef.h"
#include "base/constants/factionDef.h"
#include "base/text/i18n.h"
#include "engine/object/bounded.h"
#include "engine/scene/part.h"
#include "engine/texture/texture.h"
#include "screens/city/mainCityCastleSkin.h"
#include "screens/wardrobe/castleChangeAttrNode.h"
#include "screens/wardrobe/dressSources.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/playerFacts.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonScrollView.h"

REGISTER_VIEW(castleChangeDetailView)

namespace {
/// The ground that suits the city of the player's faction; the other one is hidden.
engine::Node& groundOf(engine::Node& usual, engine::Node& byzantine) {
    const bool isUsual = VeskDGetFactionType() == FACTION_TYPE::FACTION_NORMAL;
    usual.setVisible(isUsual);
    byzantine.setVisible(!isUsual);
    return engine::part(isUsual ? usual : byzantine, "Node_Castle");
}
}  // namespace

castleChangeDetailView::castleChangeDetailView()
    : touchBaseView("castleChangeDetailView"),
      list_(castleChangeAttrNode::listOn(child("ScrollView"))),
      holder_(groundOf(child("Node_Bg"), child("Node_bzt"))) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("skin_text_18"));
    // Where reading goes from right to left the arrows change their meaning: the right one steps
    // back.
    const int forward = VeskDFIsRA() ? -1 : 1;
    onPress(child<engine::Button>("Button_Right"), [this, forward] { step(forward); });
    onPress(child<engine::Button>("Button_Left"), [this, forward] { step(-forward); });
    auto& go = child<engine::Button>("Button_Source");
    go.setTitle(i18n("common_text_477"));
    onPress(go, [this] {
        if (!listData_.empty()) dressSources::lead(castleSkinRead::getSourceBySubType(listData_[size_t(selIndex_ - 1)].data.subType));
    });
}

void castleChangeDetailView::open(const engine::Value& record) {
    std::vector<CollectionEntry> all;
    for (const CollectionRecord& castle : VeskDGetCtrl<dressCtrl>().getIllustratedCastle()) all.push_back({int(all.size()) + 1, castle});
    initData(std::move(all), int(record.value("index", int64_t{1})));
}

void castleChangeDetailView::initData(std::vector<CollectionEntry> listData, int index) {
    listData_ = std::move(listData);
    // An empty list has no valid place; showEntry, step and the source button check for that
    // before they use selIndex_.
    selIndex_ = engine::bounded(index, 1, int(listData_.size()));
    showEntry();
}

void castleChangeDetailView::step(int by) {
    const int count = int(listData_.size());
    if (!count) return;
    // Goes round at both ends. Of 5 castles, forward from 5 gives (4 + 1 + 5) % 5 + 1 = 1, and
    // back from 1 gives (0 - 1 + 5) % 5 + 1 = 5. Without the added count the remainder would be
    // negative there.
    selIndex_ = (selIndex_ - 1 + by + count) % count + 1;
    showEntry();
}

void castleChangeDetailView::showEntry() {
    if (listData_.empty()) return;
    const CollectionRecord& castle = listData_[size_t(selIndex_ - 1)].data;
    castleChangeAttrNode::Rows rows;
    // Owning and wearing are separate: a castle that is owned but not worn has its first section
    // lit and its second one grey.
    castleChangeAttrNode::addSection(rows, "skin_title_02", castleSkinRead::getOwnAttrBySubType(castle.subType), castle.isOwn);
    castleChangeAttrNode::addSection(rows, "skin_title_01", castleSkinRead::getUseAttrBySubType(castle.subType), castle.active);
    list_.refreshList<castleChangeAttrNode>(std::move(rows));
    list_.jumpToTop();

    const auto& sources = castleSkinRead::getSourceBySubType(castle.subType);
    sourceLine_.setVisible(!sources.empty());
    constexpr float withSource = 336, alone = 394, margins = 12;
    engine::Node &list = child("ScrollView"), &ground = child("Image_list");
    ground.setSize({ground.size().w, sources.empty() ? alone : withSource});
    // The list follows the ground it lies on: 324 high with the line of sources, 382 without it.
    list.setSize({list.size().w, ground.size().h - margins});
    source_.setText(dressSources::wordsOf(sources));
    name_.setText(castleSkinRead::getNameBySubType(castle.subType));
    showCastle(castle.dressID);
}

void castleChangeDetailView::showCastle(int64_t dress) {
    using namespace cityBuildCastleSkinConfig;
    // The old model drops its relation before its node leaves the scene. On the first call there
    // is none and both steps are skipped.
    if (const auto old = std::exchange(castleSkin_, nullptr)) old->removeRelation(), old->node().remove();
    const int model = castleSkinRead::getCastleType(dress);
    const SkinInfo& info = getSkinInfo(model);
    castleSkin_ = engine::create<mainCityCastleSkin>(getSkinCsb(info));
    // The offset is that of the default model, whichever castle is shown, so they share one base
    // point; asideOf then adds what this one needs.
    castleSkin_->node().setPosition(getSkinOffset(getSkinInfo(BUILD_CASTLE_MODEL_DEFAULT)) + mainCityCastleSkin::asideOf(info));
    holder_.add(castleSkin_);
    // castleSkin_ has to be set by now, as this call reads its node.
    showOncePainted();
    castleSkin_->initModel(model, &holder_, info);
}

/// Paging never waits for a picture.
void castleChangeDetailView::showOncePainted() {
    constexpr float again = 0.05f;
    const auto* picture = dynamic_cast<engine::Sprite*>(&castleSkin_->node());
    // A model whose node is no sprite has no frame to wait for and is shown at once.
    holder_.setVisible(!picture || engine::prepareFrame(picture->frame(), picture->size()));
    if (!holder_.visible())
        VeskDDelayCallOnce(
            id(), "castle", [this] { showOncePainted(); }, again);
}
