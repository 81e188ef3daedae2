#include "screens/warGems/wargemCompositeListSingle.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/warGems/gemParts.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(wargemCompositeListSingle)

wargemCompositeListSingle::wargemCompositeListSingle(engine::Body body)
    : baseView(furnished(std::move(body), "wargemCompositeListSingle")) {
    light_.setVisible(false);
    onPress(child<engine::Button>("Button_bg"), [this] { tapped(); });
}

void wargemCompositeListSingle::initData(ItemId gem, int level, bool lock) {
    tid = gem;
    index = level;
    updateView(lock);
}

void wargemCompositeListSingle::updateView(bool lock) {
    lock_ = lock || !tid;
    lockNode_.setVisible(lock_);
    item_.setVisible(!lock_);
    child<engine::Button>("Button_bg").setEnabled(!lock_);
    if (lock_) return;
    const int64_t held = gemCtrl().getItemCount(tid);
    const auto need = warGemltCtrl::getGemMaterialCount(warGemltCtrl::getGemMaterialIDAfterMerge(tid), tid);
    child<engine::Text>("Text_lv").setText(wargemResRead::levelText(warGemltCtrl::levelOf(tid)));
    number_.setText(formatnumberthousands(held) + (need ? "/" + formatnumberthousands(*need) : ""));
    number_.setColour(need && held < *need ? colours::missing : COLOR3::WHITE);
    child<engine::Image>("Sprite_icon").setFrame(wargemResRead::getIcon(tid));
    child<engine::Image>("Sprite_bg").setFrame(wargemResRead::getBg(tid));
}

void wargemCompositeListSingle::tapped() {
    if (!warGemltCtrl::getGemMaterialIDAfterMerge(tid)) return VeskDShowMsgTip(i18n("common_text_3900"));
    if (handle_) handle_(tid, index);
}
