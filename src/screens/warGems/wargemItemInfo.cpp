#include "screens/warGems/wargemItemInfo.h"

#include "base/records/heroes.h"
#include "base/text/i18n.h"
#include "screens/warGems/wargemCompositeView.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(wargemItemInfo)

wargemItemInfo::wargemItemInfo(engine::Body body) : baseView(furnished(std::move(body), "wargemItemInfo")) {
    onPress(btnUse, [this] { tableItem.hole ? inlay() : merge(); });
}

void wargemItemInfo::initData(const Data& data) {
    constexpr float beside = 390, whole = 536, height = 90;
    tableItem = data;
    btnUse.setVisible(!warGemltCtrl::isEnchantedItem(data.id) && (data.isComposite || data.hole));
    btnUse.setTitle(i18n(data.hole ? "common_text_3879" : "common_text_1352"));
    btnUse.setBright(data.hole || warGemltCtrl::getGemMaterialIDAfterMerge(data.id));
    child<engine::Text>("Text_title").setText(wargemResRead::getName(data.id));
    text_.setFit(engine::Fit::Shrink, {btnUse.visible() ? beside : whole, height});
    text_.setText(wargemResRead::getDes(data.id));
    constexpr float middle = 1.5f;  // of four columns
    const float apart = data.hole ? 145 : 155;
    arrow_.setPosition({node().size().w / 2 + VeskDFSign(apart * (middle - float(data.column))), arrow_.position().y});
}

void wargemItemInfo::merge() const {
    if (!warGemltCtrl::getGemMaterialIDAfterMerge(tableItem.id)) return VeskDShowMsgTip(i18n("common_text_3900"));
    const auto merging = engine::create<wargemCompositeView>();
    merging->initData(tableItem.id);
    merging->show();
}

void wargemItemInfo::inlay() const {
    if (!gemCtrl().checkVip(tableItem.hole->curIndex, true)) return;
    VeskDShowMsgBox(
        i18n("common_text_3884", {{"level", warGemltCtrl::levelOf(tableItem.id)}, {"name", wargemResRead::getName(tableItem.id)}}),
        i18n("common_text_204"), {},
        [gem = tableItem.id, hole = *tableItem.hole](int answer, commonPromptBox&) {
            if (answer != MSGBOX_CALLBACK_YES) return;
            VeskDPlaySound("warGem", 3);
            gemCtrl().reqMountInPanel(hole.curIndex, gem, hole.lv, hole.idx);
            VeskDSendMessage(MESSAGE_UI_WARGEM_MOUNT_REQ{});
        },
        {}, true);
}
