#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/phone/phone.h"
#include "ui/dialogs/gameWebView.h"
#include "ui/viewClass.h"

/// The realm rests, and why.
class commonMaintainView : public gameWebView {
public:
    void open(const engine::Value& record) override;  // {time, page, link}
};

REGISTER_VIEW(commonMaintainView)

void commonMaintainView::open(const engine::Value& record) {
    const std::string since = "<p>" + utcTimeText(record.value("time", serverTime())) + "</p>";
    initData(i18n("common_text_notice"), since + record.value("page", i18n("common_text_maintenance")));
    const std::string link = record.value("link", "");
    if (!link.empty()) setBtnInfo([link] { engine::openLink(link); }, i18n("common_text_more"));
}
