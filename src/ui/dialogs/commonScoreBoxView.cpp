#include "ui/dialogs/commonScoreBoxView.h"

#include "base/constants/gameDefines.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonScoreBoxView)

void commonScoreBoxView::open(const engine::Value& record) {
    initWithData({.receiveState = record.value("receiveState", gCommonScoreType::ACTIVE), .rewards = example});
    createTips(i18n(record.value("tips", "common_text_scoreReward")));
}

void commonScoreBoxView::initWithData(ScoreBoxData data) {
    using namespace gCommonScoreType;
    box_.setTitleName(i18n("common_text_reward"));
    initData(data.rewards);
    ok_.setTitle(i18n(data.receiveState == RECEIVED ? "common_text_claimed" : "common_text_1146"));
    setUsable(ok_, data.receiveState == ACTIVE);
    ok_.onClick([this, claim = std::move(data.eventHanler)] {
        VeskDPlaySound();
        closePanel();
        claim();
    });
}
