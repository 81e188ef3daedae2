/*
 * Lists the takings of one battlefield building in a popup. open checks the id and settles the
 * title, initData keeps the id and sets the title, and showTakings fills the list from the records
 * of seasonalWar. The kept id also decides which building updates draw the list again.
 */
#include "base/calendar.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "screens/seasonalBattle/warPlaces.h"
#include "state/descriptions/textParser.h"
#include "ui/nodes/copies.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

using engine::part;
using engine::Text;

/// Who has taken a building of the battlefield, and when: the latest first.
class batteryStateViewLogRecord : public touchBaseView {
public:
    batteryStateViewLogRecord() : touchBaseView("batteryStateViewLogRecord") {
        scaleActTarget = &child("Center_Node");
        // The row of the layout serves as a pattern: it stays hidden, and the list is given shown
        // copies of it.
        single_.setVisible(false);
        list_.setSingleCreate([this] { return shownCopy(single_); });
    }
    void open(const engine::Value& record) override {
        // Without an id the palace is taken, and without a place the building's own name. An
        // unknown id is refused before its name is read.
        const int64_t buildId = record.value("buildId", atlantisMap::palace);
        const AtlantisPlace* known = atlantisMap::findPlace(buildId);
        if (!known) return refuseRecord("there is no such building on the battlefield");
        initData(record.value("place", i18n(known->name)), buildId);
    }
    void initData(const std::string& place, int64_t buildId) {
        buildId_ = buildId;
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(place);
        // Reads buildId_, so the id has to be stored first.
        showTakings();
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_ATLANTISWAR_BUILD_UPDATE>(this, [this](auto& changed) {
            if (changed.siteClassID == buildId_) showTakings();
        });
    }

private:
    void showTakings() {
        auto takings = seasonalWar().getTakings(buildId_);
        // The count is taken here because the next call moves takings away. With rows 80 high, 5
        // takings ask for a height of 400.
        fitList(list_.node(), single_.size().h * float(takings.size()));
        list_.updateScrollView(single_.size(), std::move(takings), [](engine::Node& row, const atlantisWarCtrl::Taking& taking) {
            const PlayerCard& lord = taking.lord;
            auto& head = part(row, "CCS_commonHead_head").attach<commonHead>();
            head.setHeadSprite(lord.iconID, lord.avatar);
            head.setPlayerID(lord.uid);
            head.setKid(lord.kid);
            part<Text>(row, "Text_name").setText(textParser::formatPlayerName(lord.allianceAbbr, lord.nickName, lord.kid));
            part<Text>(row, "Text_time").setText(dateText("%H:%M", taking.time));
        });
    }

    int64_t buildId_ = 0;
    engine::Node& single_ = child("Node_single");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("ScrollView_log");
};

REGISTER_VIEW(batteryStateViewLogRecord)
