#include "ui/dialogs/commonRewardPopView.h"

#include "base/text/i18n.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonRewardRow.h"

REGISTER_VIEW(commonRewardPopView)

void commonRewardPopView::open(const engine::Value&) {
    initData({{{500501, 5}, {502001, 1}}, i18n("privilege_text_118"), i18n("privilege_text_117"), i18n("common_text_1146")});
}

void commonRewardPopView::initData(Data data) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(data.title);
    child<engine::Text>("Text_des").setText(data.description);
    widget<commonRewardRow>("CCS_commonRewardRow_rewards").initData(std::move(data.rewards));
    auto& button = child<engine::Button>("Button_ok");
    button.setTitle(data.buttonText);
    button.onClick([this, handle = std::move(data.handle)] {
        VeskDPlaySound();
        closePanel();
        handle();
    });
}
