#include "ui/dialogs/commonSharePic.h"

#include "base/lists.h"
#include "base/records/platform.h"
#include "base/text/i18n.h"
#include "engine/render/render.h"
#include "engine/store/files.h"
#include "engine/widget/widgets.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/device.h"
#include "ui/phone/sharing.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonSharePic)

static constexpr const char* file = "share.png";

commonSharePic::commonSharePic() : touchBaseView("commonSharePic") {
    widget<commonPopBox>("CCS_commonPopBox_bg").showTitle(i18n("screen_commonSharePic"));
    auto& share = child<engine::Button>("Button_share");
    share.setTitle(i18n("screen_btn_01"));
    share.onClick([] {
        VeskDPlaySound();
        userSDKManager::commonShare(i18n("screen_text_06"), file);
    });
    save_.setTitle(i18n("screen_btn_02"));
    save_.onClick([] {
        VeskDPlaySound();
        userSDKManager::saveShareImage(file);
    });
    child<engine::Button>("Button_close").onClick([this] { closePanel(); });
}

void commonSharePic::open(const engine::Value& record) {
    engine::Image* alarm = VeskDGetRedWarnning();  // warns him, not those who see the picture
    const bool isAlarmed = alarm && alarm->visible();
    if (isAlarmed) alarm->setVisible(false);
    commonPromptTip::showAll(false);
    engine::saveScreenshot(engine::playerFolder() + "/" + file);
    initData(VeskDCreateScreenShot(), record.value("mode", int{Own}));
    commonPromptTip::showAll(true);
    if (isAlarmed) alarm->setVisible(true);
}

void commonSharePic::initData(const engine::Ref<engine::Sprite>& picture, int mode) {
    engine::Node& place = child("Node_picture");
    const engine::Size all = picture->size(), room = place.size();
    picture->setScale(std::min(room.w / all.w, room.h / all.h));
    picture->setPosition(engine::Vec2(room.w, room.h) / 2.f);
    place.add(picture);
    if (mode != Phones) return;
    engine::Node& share = child("Button_share");
    share.setPosition((share.position() + save_.position()) / 2.f);
    save_.setVisible(false);
}

void commonSharePic::onMessageListener() {
    VeskDAddMessage<MESSAGE_TOP_COMMON_SHARE_BACK>(this, [this](auto& m) { ended(m.result); });
}
void commonSharePic::ended(const std::string& result) {
    static constexpr std::pair<std::string_view, std::string_view> texts[] = {{"saveSuccess", "screen_text_01"},
                                                                              {"saveFail", "screen_text_02"},
                                                                              {"shareSuccess", "screen_text_03"},
                                                                              {"shareFail", "screen_text_04"}};
    const auto* text = findIn(texts, result, &std::pair<std::string_view, std::string_view>::first);
    if (text) VeskDShowMsgTip(i18n(text->second));
    if (result == "shareSuccess") closePanel();
}
