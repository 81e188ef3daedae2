#include "app/game/commonView/commonAccountBonusBox.h"

#include "app/common/phone/userSDKManager.h"
#include "app/common/arrange.h"
#include "app/common/byName.h"
#include "app/common/costs.h"
#include "app/common/i18n.h"
#include "app/common/sound.h"
#include "app/constdef/SDKDef.h"
#include "app/game/commonUIWidget/commonItemAward.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(commonAccountBonusBox)

commonAccountBonusBox::commonAccountBonusBox() : touchBaseView("commonAccountBonusBox") {
    description_.setText(i18n("bind_phone_text_03"));
    go_.onClick([this] { go(); });
    initView();
    initAwards();
}

void commonAccountBonusBox::initView() {
    const auto bound = [](const char* platform) { return userSDKManager::returnAccountBindType(platform); };
    const engine::Value own = engine::ask("lordInfoCtrl", "getBaseInfo").value_or(engine::Value{});
    const bool accountBound = bound(gSDKDef::platformType::email), accountRewarded = own.value("hasBindAccountReward", false);
    const bool phoneBound = !IsArClient() || bound(gSDKDef::platformType::mobile), phoneRewarded = !IsArClient() || own.value("receiveBindPhone", false);
    phone_ = IsArClient() && accountBound && accountRewarded;

    struct Row {
        bool applies;
        Status status;
        const char *button, *picture, *tip, *phoneTip;
    };
    const Row rows[] = {
        {!accountBound, NOBIND, "common_text_477", "img_zhanghaobangding.png", "common_text_3673", ""},
        {accountBound && accountRewarded && !phoneBound, NOBIND, "common_text_477", "img_shoujibangding.png", "", "bind_phone_text_01"},
        {accountBound && !accountRewarded, BIND_NOREWARD, "common_text_1146", "img_zhanghaobangding.png", "bind_phone_text_06", ""},
        {phoneBound && !phoneRewarded, PHONE_NOREWARD, "common_text_1146", "img_shoujibangding.png", "", "bind_phone_text_02"},
    };
    const auto row = std::ranges::find(rows, true, &Row::applies);
    description_.setVisible(row != std::end(rows) && row->status == PHONE_NOREWARD);
    if (row == std::end(rows)) return;
    status_ = row->status;
    go_.setTitle(i18n(row->button));
    picture_.setFrame(row->picture);
    tip_.setText(i18n(row->tip));
    phoneText_.setText(i18n(row->phoneTip));
    phoneTip_.setVisible(*row->phoneTip);
}

void commonAccountBonusBox::initAwards() {
    constexpr size_t forAccount = 0, forPhone = 3;
    const engine::Value awards = engine::ask("lordLocalData", "getBindAward").value_or(engine::Value{});
    const size_t index = phone_ ? forPhone : forAccount;
    std::vector<int64_t> reward;
    if (index < awards.items().size())
        for (const engine::Value& number : awards.items()[index]["reward"].items()) reward.push_back(number.whole().value_or(0));
    for (const Reward& each : VeskDIntArr2FormatTable(reward)) {
        auto& cell = items_.add(engine::create<commonItemAward>());
        cell.initData(each.id, each.count);
        cell.setScale(0.9f);
    }
    award_.setVisible(!reward.empty());
    VeskDToCenter(items_, 12, false, true);
}

void commonAccountBonusBox::go() {
    VeskDPlaySound();
    if (status_ == NOBIND) userSDKManager::showBindView();
    else engine::ask("lordInfoCtrl", status_ == BIND_NOREWARD ? "sendGetBindAccountReward" : "sendGetBindPhoneAccountReward");
    node().remove();
}
