#include "screens/city/ring/cityBuildLvTip.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildLvTip)

cityBuildLvTip::cityBuildLvTip(engine::Body body) : baseView(std::move(body)) { setIsCanUpgrade(false); }

void cityBuildLvTip::open(const engine::Value& record) {
    setLv(record.value("lv", 12));
    setIsCanUpgrade(record.value("isCanUpgrade", true));
}

void cityBuildLvTip::setLv(int level) { level_.setText(i18n("common_text_034", {{"commonStr", std::to_string(level)}})); }
