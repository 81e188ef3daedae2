/*
 * Reads the current founding price and dresses a given layout with it: a positive price shows the
 * gold parts and names the castle level, any other hides them and changes the sentence.
 */
#include "screens/alliance/joining/foundingPrice.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceMgr.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"

int64_t ownFoundingPrice() { return VeskDGetCtrl<allianceMgr>().getFoundingPrice(); }

void showFoundingPrice(engine::Node& condition) {
    const int64_t price = ownFoundingPrice();
    for (const char* name : {"Image_gold", "Text_money", "Text_xg"}) engine::part(condition, name).setVisible(price > 0);
    engine::part<engine::Text>(condition, "Text_money").setText(formatnumberthousands(price));
    engine::part<engine::Text>(condition, "Text_xg").setText(" / ");
    auto& words = engine::part<engine::Text>(condition, "Text_gold");
    words.setText(price > 0 ? i18n("common_text_169", {{"lv", CASTLE_LV6_LIMITED}}) : i18n("common_text_049"));
    // Comes last, since the texts set above differ in width from case to case.
    VeskDToCenter(*words.parent(), 2, VeskDFIsRA());
}
