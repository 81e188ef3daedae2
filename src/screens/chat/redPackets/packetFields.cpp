#include "screens/chat/redPackets/packetFields.h"

#include <cmath>

#include "base/constants/chatClientDef.h"
#include "base/constants/chatTypeDef.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "engine/widget/looks.h"
#include "screens/chat/redPackets/mailViewFrame.h"
#include "state/alliance/allianceMgr.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/basePanel.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/uiManager.h"
#include "ui/sound.h"

using engine::EditBox;

NumberField::NumberField(EditBox& box, const engine::ScrollView& form, Range range, engine::Fn<> closed) : box_(box), range_(range) {
    box.setOpenFilter([&box, &form] { return form.contains(engine::lastTouch(box).point); });
    box.onEvent([this, closed = std::move(closed)](EditBox::Event event) {
        if (event == EditBox::Event::Began) VeskDPlaySound();
        if (event == EditBox::Event::Return) return;
        write(event == EditBox::Event::Ended);
        if (event == EditBox::Event::Ended) closed();
    });
}

int64_t NumberField::value() const {
    const double number = std::strtod(box_.text().c_str(), nullptr);
    return int64_t(std::floor(std::min(number, double(range_.most))));
}

void NumberField::write(bool reachesLeast) {
    const int64_t number = reachesLeast ? std::max(value(), range_.least) : value();
    box_.setText(std::to_string(number));
}

ChannelChoice::ChannelChoice(engine::Node& form)
    : alliance_(engine::part<engine::CheckBox>(form, "Button_alliance")), kingdom_(engine::part<engine::CheckBox>(form, "Button_kingdom")) {
    for (const bool alliance : {true, false})
        (alliance ? alliance_ : kingdom_).onChange([this, alliance](bool) {
            if (alliance != isAlliance_) VeskDPlaySound();
            choose(alliance);
        });
    choose(VeskDGetCtrl<allianceMgr>().hasJoinAlliance());
}

void ChannelChoice::choose(bool alliance) {
    isAlliance_ = alliance;
    alliance_.setChecked(alliance);
    kingdom_.setChecked(!alliance);
}

int ChannelChoice::getChannel() const { return isAlliance_ ? gChatChannel::ALLIANCE : gChatChannel::KINGDOM; }

bool ChannelChoice::isPossible() const {
    if (!isAlliance_ || VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return true;
    VeskDShowMsgBox(i18n("common_text_1793"), i18n("common_text_068"), {}, [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) uiManager::show("AllianceJoinView");
    });
    return false;
}

std::string packetWordsIn(const EditBox& message) { return message.text().empty() ? i18n("common_text_1832") : message.text(); }

EditBox& preparePacketForm(engine::Node& form, std::function<bool()> mayWrite) {
    auto& message = engine::part<EditBox>(form, "TextField_msg");
    message.setKind(EditBox::Kind::Sentences);
    message.setMaxLength(gChatMaxLength::redPacketContent);
    message.setPlaceholder(i18n("common_text_1832"));
    message.attach<engine::EditBoxLimit>().reached = [] {
        VeskDShowMsgTip(i18n("chat_text_packetFull", {{"count", gChatMaxLength::redPacketContent}}));
    };
    message.setOpenFilter([mayWrite = std::move(mayWrite)] {
        VeskDPlaySound();
        return !mayWrite || mayWrite();
    });
    return message;
}

void closeWithPacketEvent(basePanel& panel) {
    const auto lasts = [] { return clientEventMgr::judgeIsOpen(gActivityTimeActivityID::RED_PACKAGE_ACTIVITY); };
    if (lasts()) panel.onlyWhile(lasts, "mail_text_118");
}

void fitPacketForm(engine::ScrollView& form, engine::Node& content) {
    constexpr float least = 190, most = 330, corner = 48;
    auto& packet = engine::part<engine::Image>(content, "Image_packet");
    const float fields = packet.position().y, landscape = std::max(0.f, mailViewFrame::landscapeHeight() - form.box().y);
    const float room = std::clamp(form.size().h - fields - landscape, least, most);
    packet.setScale(room / packet.size().h);
    content.setSize({content.size().w, fields + room});
    if (engine::Node* help = content.find("Button_help")) help->setPosition({help->position().x, fields + room - corner});
    const float height = std::max(content.size().h, form.size().h);
    form.setContentSize({form.size().w, height}, engine::ScrollView::Hold::Start);
    content.setPosition({content.position().x, height - content.size().h});
}
