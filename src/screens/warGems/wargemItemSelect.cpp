/*
 * Lets the player pick a gem for an empty hole and waits for the answer to mounting it. Opened
 * from a record or directly through initData, it keeps the hole and hands colour and hole to the
 * bag it contains. The loading sign goes up with the request message and comes down with the
 * answer; a success also closes the panel.
 */
#include "screens/warGems/wargemItemSelect.h"

#include "base/records/heroes.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/warGems/wargemItem.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(wargemItemSelect)

wargemItemSelect::wargemItemSelect() : touchBaseView("wargemItemSelect"), bag_(widget<wargemItem>("CCS_wargemItem_node")) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_3880"));
    child<engine::Text>("Text_title_tip").setText(i18n("common_text_3888"));
    auto& shop = child<engine::Button>("gem_help");
    shop.setTitle(i18n("common_text_3882"));
    VeskDAutoSizeButtonText(shop, engine::Size{140, 55});
    onPress(shop, [] { gemParts::openGemShop(); });
}

void wargemItemSelect::open(const engine::Value& record) {
    // The record names just the hole; the colour by which the bag is filled is looked up from
    // level and index.
    const GemHoleRecord hole = gemParts::holeIn(record);
    initData(gemCtrl().getGemHoleColor(hole.lv, hole.idx), hole);
}

void wargemItemSelect::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_WARGEM_MOUNT_REQ>(this, [this](auto&) { VeskDShowLoading(&node()); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_MOUNT_RSP>(this, [this](auto& answer) {
        // An error has to pass this test, since after a failure the hole is still empty and the
        // loading sign must still go.
        if (!answer.err && !gemCtrl().getGemID(hole_.curIndex, hole_.lv, hole_.idx)) return;  // late, and about another hole
        VeskDCloseLoading(&node());
        // The panel stays open after an error, so another gem can be chosen.
        if (answer.err) return gemParts::tellError(answer.err, answer.errCode);
        VeskDShowMsgTip(i18n("common_text_3885"));
        closePanel();
    });
}

void wargemItemSelect::initData(int gemType, const GemHoleRecord& hole) {
    hole_ = hole;
    bag_.initData(gemType, hole);
}

engine::Node* wargemItemSelect::gameGuide_getTarget(std::string_view itemName) {
    // The guide's gem lies inside the bag, so the bag has to find it.
    return itemName == "gemSingle" ? bag_.gameGuide_getTarget(itemName) : touchBaseView::gameGuide_getTarget(itemName);
}
