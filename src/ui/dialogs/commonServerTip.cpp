#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "ui/dialogs/commonFixPopWindow.h"
#include "ui/viewClass.h"

/// A notice from the server, as high as its text.
class commonServerTip : public commonFixPopWindow {
public:
    void open(const engine::Value& record) override {
        initData(record.value("title", i18n("common_text_notice")), {record.value("content", i18n("common_text_maintenance"))}, {},
                 {.autoHeight = true});
    }
};
REGISTER_VIEW(commonServerTip)
