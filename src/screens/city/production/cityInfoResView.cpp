#include "screens/city/production/cityInfoResView.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/effects.h"
#include "base/records/mainCity.h"
#include "base/records/player.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/production.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/resDesRead.h"
#include "ui/navigation.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(cityInfoResView)
REGISTER_VIEW(cityinfoResHead)
REGISTER_VIEW(cityinfoResProgressBar)
REGISTER_VIEW(cityinfoResSingle)

std::string outputPerHour(double amount) { return perHourText(wholeOutput(amount)); }

void onOutputChange(baseView& listener, const engine::Fn<>& changed) {
    const auto heard = [changed](auto&) { changed(); };
    VeskDAddMessage<MESSAGE_EFFECTS_CHANGED, MESSAGE_MAINCITYVIEW_UPDATE_CITY_BUFF_VIEW, MESSAGE_BUILD_INFO_UPGRADE>(&listener, heard);
}

namespace {
struct Yield {
    std::vector<cityinfoResSingle::Building> buildings;  // the highest first
    Output sum;
};
Yield yieldOf(ItemId resid) {
    Yield yield;
    const auto bid = buildLogic::getBuildID(resid);
    if (!bid) return yield;
    for (const BuildCell& cell : VeskDGetCtrl<cityCtrl>().getBuildCellList(*bid)) {
        const Output output = buildLogic::getResOutputHour(cell.bid, cell.lv, cell.iid);
        yield.buildings.push_back({cell.bid, cell.iid, cell.lv, output.baseoutput, output.totaladd, output.add_tool, cell.state});
        for (const auto part : {&Output::baseoutput, &Output::total, &Output::skill_count, &Output::tech_count, &Output::vip_count,
                                &Output::build_count, &Output::wargem_count})
            yield.sum.*part += output.*part;
    }
    std::ranges::stable_sort(yield.buildings, std::greater(), &cityinfoResSingle::Building::level);
    return yield;
}

void describe(cityinfoResHead& head, ItemId resid, const Output& sum) {
    const double bonus = sum.skill_count + sum.tech_count + sum.vip_count + sum.build_count + sum.wargem_count;
    const double extra = sum.total - sum.baseoutput - bonus;  // activities, and fields that are boosted
    head.initData({resid, sum.baseoutput, sum.total, extra});
    head.initProgressBar({{i18n("common_text_416"), bonus, sum.vip_count},
                          {i18n("common_text_417"), bonus, sum.tech_count},
                          {i18n("common_text_418"), bonus, sum.skill_count},
                          {i18n("common_text_419"), bonus, sum.build_count},
                          {i18n("common_text_4111"), bonus, sum.wargem_count}});
}
}  // namespace

cityInfoResView::cityInfoResView() : basePanel("cityInfoResView") {}

void cityInfoResView::onMessageListener() {
    onOutputChange(*this, [this] { initData(resid_); });
}

void cityInfoResView::open(const engine::Value& record) { initData(record.value("resid", ItemId{gIDDef::FOOD})); }

void cityInfoResView::initData(ItemId resid) {
    constexpr float headHeight = 500, pitch = 110;
    const bool isNew = std::exchange(resid_, resid) != resid;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_cityres").setTitle(resDesRead::getName(resid));
    const Yield yield = yieldOf(resid);

    auto& list = child<engine::ScrollView>("Top_Size_ScrollView_Res");
    list.content().removeChildren();
    list.setContentSize({list.size().w, headHeight + pitch * float(yield.buildings.size())});
    float top = list.contentSize().h;
    const auto place = [&](baseView& row, float height) {
        list.content().add(engine::Ref<engine::Node>(&row.node()));
        row.node().setPosition({(list.size().w - row.node().size().w) / 2, top -= height});
    };
    const auto head = engine::create<cityinfoResHead>();
    place(*head, headHeight);
    describe(*head, resid, yield.sum);
    for (const auto& building : yield.buildings) {
        const auto row = engine::create<cityinfoResSingle>();
        place(*row, pitch);
        row->initData(building);
    }
    if (isNew) list.scrollTo(engine::ScrollView::Edge::Top);
}

// --- The sum

cityinfoResProgressBar::cityinfoResProgressBar(engine::Body body) : baseView(furnished(std::move(body), "cityinfoResProgressBar")) {}

void cityinfoResProgressBar::initData(const Bar& bar) {
    child<engine::Text>("Text_Name").setText(bar.title);
    child<engine::Text>("Text_Perhour").setText(outputPerHour(bar.curval));
    child<engine::ProgressBar>("LoadingBar_progress").setPercent(bar.max > 0 ? float(bar.curval / bar.max * 100) : 0);
}

cityinfoResHead::cityinfoResHead(engine::Body body) : baseView(furnished(std::move(body), "cityinfoResHead")) {}

void cityinfoResHead::initData(const Sum& sum) {
    child<engine::Image>("Sprite_head").setFrame(resDesRead::getBIcon(sum.resid));
    child<engine::Text>("Text_Title").setText(i18n("common_text_411", {{"name", resDesRead::getName(sum.resid)}}));
    child<engine::Text>("Text_Basicincome").setText(i18n("common_text_414"));
    child<engine::Text>("Text_Totalbonus").setText(i18n("common_text_415"));
    child<engine::Text>("Text_Perhour").setText(outputPerHour(sum.total));
    child<engine::Text>("Text_Incomehour").setText(outputPerHour(sum.base));
    auto& activity = child<engine::Text>("Text_ActivityCount");
    const int64_t extra = wholeOutput(sum.extra);
    activity.setText(extra > 0 ? i18n("alliance_stronghold_text_perHour", {{"var", extra}}) : "");
}

void cityinfoResHead::initProgressBar(const std::vector<cityinfoResProgressBar::Bar>& bars) {
    constexpr const char* slots[] = {"CCS_cityinfoResProgressBar_vip", "CCS_cityinfoResProgressBar_science",
                                     "CCS_cityinfoResProgressBar_ability", "CCS_cityinfoResProgressBar_building",
                                     "CCS_cityinfoResProgressBar_wargem"};
    double bonus = 0;
    for (size_t i = 0; i < bars.size(); ++i) {
        widget<cityinfoResProgressBar>(slots[i]).initData(bars[i]);
        bonus += bars[i].curval;
    }
    child<engine::Text>("Text_Bonushour").setText(outputPerHour(bonus));
}

// --- The buildings

cityinfoResSingle::cityinfoResSingle(engine::Body body) : baseView(furnished(std::move(body), "cityinfoResSingle")) {}

void cityinfoResSingle::initData(const Building& building) {
    child<engine::Image>("Image_building").setFrame(buildDescribeRead::getIcon(building.bid));
    const std::string level = buildLogic::getBuildLvStr(building.level);
    child<engine::Text>("Text_Level").setText(level);
    showOutput(building);
    const auto capacityAt = [&](int lv) { return formatnumberthousands(cityltCtrl::buildLvInfo(building.bid, lv, "capacity")); };
    const std::string arrow = VeskDFIsRA() ? "      ←      " : "      →      ";
    if (building.updating == BUILD_STATE::UPGRADEING)
        showWork(level + arrow + buildLogic::getBuildLvStr(building.level + 1) + "\n" + capacityAt(building.level) + arrow +
                     capacityAt(building.level + 1),
                 "#icon_main_build_upgrade.png");
    else if (building.updating == BUILD_STATE::DEMOLISHING)
        showWork(i18n("common_text_773", {{"level", level}, {"name", buildDescribeRead::getName(building.bid)}}),
                 "#icon_main_building.png");

    engine::Node& touched = child("Panel_touch");
    engine::onTap(touched, [bid = building.bid, iid = building.iid](engine::Touch&) {
        VeskDPlaySound();
        VeskDRemoveAllPanelFromManager();
        VeskDGotoCityBuild({.bid = bid, .iid = iid});
    });
    engine::setTouch(touched, engine::Touch::Pass);
}

/// (1,200+300)×2/h, without what adds nothing.
void cityinfoResSingle::showOutput(const Building& building) {
    const int64_t base = wholeOutput(building.curval), bonus = wholeOutput(building.addition);
    const bool isMultiplied = building.times > 1, hasBonus = bonus > 0;
    const auto text = [&](const char* name, const std::string& words) -> engine::Node* {
        auto& part = child<engine::Text>(name);
        part.setText(words);
        part.setVisible(!words.empty());
        return words.empty() ? nullptr : &part;
    };
    std::vector<engine::Node*> line{text("Text_y1", (isMultiplied && hasBonus ? "(" : "") + formatnumberthousands(base)),
                                    text("Text_g1", hasBonus ? directionMarks::after("+") + formatnumberthousands(bonus) : ""),
                                    text("Text_y2", isMultiplied && hasBonus ? ")" : ""),
                                    text("Text_g2", isMultiplied ? "×" + numberText(building.times) : ""),
                                    text("Text_y3", perHourText(""))};
    std::erase(line, nullptr);
    if (VeskDFIsRA()) std::ranges::reverse(line);
    const float length = VeskDAlignNodeArrayOnBeginX(0, line, false);
    engine::Node& place = child("Node_1");
    if (!VeskDFIsRA()) place.setPosition({place.position().x - length, place.position().y});  // it ends where the row does
    if (isMultiplied) addDoubleTeXiao();
}

void cityinfoResSingle::showWork(const std::string& text, std::string_view mark) {
    child<engine::Text>("Text_Level").setText(text);
    child("Node_1").setVisible(false);
    auto& icon = child("Image_building").add(engine::create<engine::Sprite>(mark));
    icon.setPosition({70, 20});
}

void cityinfoResSingle::addDoubleTeXiao() {
    engine::Node& icon = child("Image_building");
    auto& shine = icon.add(VeskDCreateEffectNode({{.plist = "et_fanbei_display_04.plist", .scale = {3.5f, 1.54f}},
                                                  {.plist = "et_fanbei_display_01.plist", .pos = {3, 21}, .scale = {3.12f, 2.4f}},
                                                  {.plist = "et_fanbei_display_02.plist", .pos = {1, 24}, .rotate = 20.3f},
                                                  {.plist = "et_fanbei_display_03.plist", .pos = {3, 16}, .scale = {1.7f, 1.7f}}}));
    constexpr float gentle = 110;  // the building stays to be seen
    shine.setOpacity(gentle);
    shine.setScale(0.5f);
    shine.setPosition({icon.size().w / 2, icon.size().h / 2 - 18});
}
