#include "screens/chat/input/chatEmotionPageView.h"

#include "base/constants/SDKDef.h"
#include "screens/chat/input/chatEmotionSingleItem.h"
#include "state/chat/chatDesRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(chatEmotionPageView)

static constexpr engine::Size tabSize{62, 70}, cellSize{125, 130};

chatEmotionPageView::chatEmotionPageView(engine::Body body)
    : baseView(furnished(std::move(body), "chatEmotionPageView")),
      grid_(child("PageView_Emotion").attach<commonAutoScrollList>()),
      strip_(child<engine::ScrollView>("scroll_list")) {
    strip_.setAxis(engine::ScrollView::Axis::Horizontal);
    grid_.setIsRight(VeskDFIsRA());  // emoticons begin on the left in every language
    grid_.setSingleCreate([] { return makeCell<chatEmotionSingleItem>(); });
}

void chatEmotionPageView::init(chatDelegate& delegate) {
    setChatDelegate(delegate);
    showPackages();
}

void chatEmotionPageView::showPackages() {
    for (const Tab& old : tabs_) old.button->remove();
    tabs_.clear();
    selected_.reset();
    const auto& packages = chatDesRead::getEmotionList();
    strip_.setContentSize({std::max(float(packages.size()) * tabSize.w, strip_.size().w), strip_.size().h});
    for (const auto& package : packages) addTab(package.packageid, package.icon);
    if (!tabs_.empty()) select(0);
}

void chatEmotionPageView::addTab(int64_t packageid, std::string_view icon) {
    constexpr engine::Size frameSize{62, 62}, iconSize{50, 50};
    const size_t index = tabs_.size();
    auto& button = strip_.content().add(engine::create<engine::Button>());
    button.name = "tab_" + std::to_string(packageid);
    button.setFrames("bg_transparent.png");
    button.setSize(tabSize);
    button.setPosition(
        {VeskDFPosX(strip_.contentSize().w - (float(index) + 0.5f) * tabSize.w, strip_.contentSize().w), strip_.size().h / 2});
    const auto put = [&](std::string_view frame, engine::Size size) -> engine::Node& {
        auto& image = button.add(engine::create<engine::Image>());
        image.setFrame(frame);
        image.setSize(size);
        image.setPosition({tabSize.w / 2, tabSize.h / 2});
        return image;
    };
    engine::Node& frame = put("frame_ltyh_bq_xz.png", frameSize);
    frame.setVisible(false);
    put(icon.empty() ? "chat_icon_face.png" : icon, iconSize);
    button.onClick([this, index] {
        if (selected_ == index) return;
        VeskDPlaySound();
        select(index);
    });
    tabs_.push_back({packageid, &button, &frame});
}

void chatEmotionPageView::select(size_t index) {
    if (selected_) tabs_[*selected_].frame->setVisible(false);
    selected_ = index;
    const Tab& tab = tabs_[index];
    tab.frame->setVisible(true);
    grid_.updateScrollView(cellSize, chatDesRead::getEmotionData(tab.packageid),
                           [this](engine::Node& cell, const chatDesRead::Emoticon& emoticon) {
                               cell.attach<chatEmotionSingleItem>().initWithData(emoticon, chatDelegate_);
                           },
                           {.widthNum = 5});
    grid_.jumpIndexToTop();
    userSDKManager::logEvent(gSDKDef::TDonEvent::click_emoticon_group, {{"grupid", tab.packageid}});
}
