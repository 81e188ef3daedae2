/*
 * Lists the boosts a lord has or could start, on up to three tabs: the city's, those for new
 * lords, and others. Each tab has a method that builds rows_, a list of fill functions with a flag
 * for running time; the virtual list measures, makes and fills cards from it. suitView() decides
 * which tabs exist, choose() switches between them, and showRows() rebuilds the current one. City
 * and new-lord changes arrive as messages and act at once, while changes on the third tab are
 * gathered by a flag and handled by a timer.
 */
#include "screens/city/buffs/citybuffView.h"

#include "base/constants/atlantisWarDef.h"
#include "base/constants/edition.h"
#include "base/records/seasonalWar.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/city/buffs/citybuffSingle.h"
#include "state/city/buffCtrl.h"
#include "state/descriptions/buffDesRead.h"
#include "state/descriptions/cityEffectInfoRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/itemLogic.h"
#include "state/items/shopCtrl.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/wars/intetiorCtrl.h"
#include "state/wars/titleCtrls.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(citybuffView)

namespace {
const buffCtrl& buffs() { return VeskDGetCtrl<buffCtrl>(); }

/// One of its items is his or can be bought, and may be used now.
bool judgeCanShow(int64_t effect) {
    return std::ranges::any_of(buffs().getBuffItemArray(effect), [](ItemId item) {
        const bool isAtHand = VeskDGetCtrl<backpackCtrl>().getItemCount(item) > 0 || VeskDGetCtrl<shopCtrl>().getShopItemByItemID(item);
        return isAtHand && itemLogic::checkUseCond(item);
    });
}

bool isOwned(ItemId item) { return VeskDGetCtrl<backpackCtrl>().getItemCount(item) > 0; }

/// The kingdom's achievements, in the edition that tells of them.
std::vector<legendMCtrl::Achievement> runningAchievements() {
    if (!IsArClient()) return {};
    // `auto` makes a copy, so erasing the passed and expired ones leaves the controller's data
    // alone.
    auto achievements = VeskDGetCtrl<legendMCtrl>().isHaveKingdomAchieveData();
    std::erase_if(achievements, [](const auto& each) { return each.isPass || each.finishTime <= serverTime(); });
    return achievements;
}

/// On the battlefield; those of bosses are shown with the skills.
std::vector<AtlantisBoost> battlefieldBoosts() {
    const auto& war = VeskDGetCtrl<atlantisWarCtrl>();
    std::vector<AtlantisBoost> boosts = war.getPlayerBuffList();
    std::ranges::copy(war.getAtlentisWarData(), std::back_inserter(boosts));
    // Erased after the two lists are joined, so boss boosts are dropped from both.
    std::erase_if(boosts, [](const AtlantisBoost& each) { return ATLANTIS_WAR_BOSS_ACTIVE_BUFF(each.effect).has_value(); });
    return boosts;
}
}  // namespace

citybuffView::citybuffView()
    : basePanel("citybuffView"),
      tabs_(widget<commonTabBtn>("Top_CCS_commonTabBtn_tab")),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_bufflist")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_citybuff").setTitle(i18n("common_text_014"));
    // The callbacks read rows_ whenever the list asks, so rows_ and the list must change together;
    // showRows() sees to that.
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .measure = [this](int index) { return citybuffSingle::sizeOf(rows_[size_t(index)].isRunning); },
                     .make = makeCell<citybuffSingle>,
                     .fill = [this](engine::Node& row, int index) { rows_[size_t(index)].fill(row.attach<citybuffSingle>()); }});
    // Comes last because it may choose a tab at once, which refreshes the list and needs its
    // source.
    suitView();
}

void citybuffView::onMessageListener() {
    const auto rebuild = [this](auto&) {
        // Other tabs need nothing here, as choose() builds the city rows anew when that tab is
        // opened.
        if (curTabType_ == CITYBUFF) showRows();
    };
    // Only marks the change; however many of these messages arrive between two ticks, the timer
    // below rebuilds once.
    const auto mark = [this](auto&) { isStale_ = true; };
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR, MESSAGE_MAINCITYVIEW_CITYBUFF_ADD>(this, rebuild);
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_NEWPLAYER_BUFF_END>(this, [this](auto&) { updateNewPlayer(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_CITY_BUFF_VIEW, MESSAGE_ATLANTISWAR_BUFF_NOTIFY, MESSAGE_ATLANTISWAR_SKILL_NOTIFY>(this,
                                                                                                                                   mark);
}

void citybuffView::onEnterOther() {
    basePanel::onEnterOther();
    VeskdCreateTimer(id(), [this](float) {
        // Counted as at least 1, so that an empty list also passes the test below and
        // updateOther() can take the tab away.
        const size_t shown = std::max<size_t>(1, rows_.size());
        // With 3 rows shown and 2 found now, a boost has ended and the tab is rebuilt. The rows
        // are built for this only while the tab is open.
        const bool hasEnded = curTabType_ == OTHER && otherRows().size() < shown;  // nobody tells of a battlefield's boosts
        // The exchange stands first so that the mark is cleared on every tick, even when hasEnded
        // alone would be enough.
        if (std::exchange(isStale_, false) || hasEnded) updateOther();
    });
}

// --- Tabs

/// A tab without anything in it isn't there; a single one needs no bar.
void citybuffView::suitView() {
    commonTabBtn::Tabs tabs;
    const auto add = [&](tabType tab, std::string_view title) {
        tabs.tabsetArray.push_back({.title = i18n(title), .tag = tab, .handle = [this](int tag, const std::string&) { choose(tag); }});
    };
    add(CITYBUFF, "common_text_014");
    if (buffs().isNewPlayerBuffOpen()) add(NEWPLAYER, "guide_text_159");
    // Remembered so that updateOther() can tell a tab that has emptied from one that was never
    // there.
    hasOther_ = !otherRows().empty();
    if (hasOther_) add(OTHER, "buff_title_01");
    // Must be known before fitToScreen(), which leaves more room above the list when there is a
    // bar.
    hasTabs_ = tabs.tabsetArray.size() > 1;
    tabs_.node().setVisible(hasTabs_);
    fitToScreen();
    if (hasTabs_) tabs_.initView(tabs);
    else choose(CITYBUFF);
}

void citybuffView::fitToScreen() {
    constexpr float belowTabs = 145, belowTitle = 80;
    // Of a panel height of 900 the list gets 755 below the tabs, or 820 with only the title above
    // it.
    const float height = getPanelOffsetHeight() - (hasTabs_ ? belowTabs : belowTitle);
    list_.setSize({640, height});
    list_.setPosition({list_.position().x, height});
}

void citybuffView::openNewPlayerView() { tabs_.clickByTag(NEWPLAYER); }

void citybuffView::choose(int tab) {
    curTabType_ = tab;
    engine::Node& note = child("Panel_1");
    note.setVisible(tab == NEWPLAYER);
    // The note is shown only for new lords, and this node is raised by the note's height to make
    // room; on other tabs it goes back to 0.
    child("Node_landscape").setPosition({0, note.visible() ? note.size().h : 0});
    showRows(true);
}

void citybuffView::showRows(bool fromTop) {
    // The rows are replaced before the refresh, since the list asks them for count, height and
    // content.
    rows_ = curTabType_ == CITYBUFF ? cityRows() : curTabType_ == NEWPLAYER ? newPlayerRows() : otherRows();
    // A newly chosen tab starts at the top, while a rebuild of the open one keeps the place
    // scrolled to.
    list_.refresh(fromTop ? engine::VirtualList::Hold::Start : engine::VirtualList::Hold::Offset);
}

void citybuffView::updateNewPlayer() {
    // Once the time for new lords is over the tab itself has to go, so the whole set of tabs is
    // built again.
    if (!buffs().isNewPlayerBuffOpen()) return suitView();
    if (curTabType_ == NEWPLAYER) showRows();
}

/// A tab that is due only now waits for the next opening.
void citybuffView::updateOther() {
    if (hasOther_ && otherRows().empty()) return suitView();
    if (curTabType_ == OTHER) showRows();
}

// --- Rows

std::vector<citybuffView::Row> citybuffView::cityRows() const {
    std::vector<Row> rows;
    // `isRunning` must agree with what the fill function does: a row that starts a bar needs the
    // height of 160, one that doesn't gets 128. The order of the calls below is the order on the
    // screen.
    const auto add = [&](bool isThere, Row::Fill fill, bool isRunning = false) {
        if (isThere) rows.push_back({std::move(fill), isRunning});
    };
    const auto& legend = VeskDGetCtrl<legendLordCtrl>();
    const auto& star = VeskDGetCtrl<kingStarCtrl>();
    const auto& hegemon = VeskDGetCtrl<hegemonCtrl>();
    constexpr int64_t starMap = worldMapDefine::KINGSTAR_KINGDOM_ID;
    // The title is read again when the card is filled, so the fill function keeps the controller
    // and not the id.
    add(legend.getLordTitleID() > 0, [&legend](auto& row) { row.initLegendPersonalOfficial(legend.getLordTitleID()); });
    add(star.getLordTitleID() > 0, [&star](auto& row) { row.initLegendPersonalOfficial(star.getLordTitleID(), starMap); });
    add(hegemon.getLordTitleID() > 0, [&hegemon](auto& row) { row.initHegemonOfficial(hegemon.getLordTitleID()); });
    add(legend.getKingdomTitleID() > 0, [&legend](auto& row) { row.initLegendWorldOfficial(legend.getKingdomTitleID()); });
    add(star.getKingdomTitleID() > 0, [&star](auto& row) { row.initLegendWorldOfficial(star.getKingdomTitleID(), starMap); });
    add(
        VeskDGetCtrl<conquestWarCtrl>().isConquestWarWinBuffActive(), [](auto& row) { row.initKingBattleData(); }, true);

    const auto& tricks = VeskDGetCtrl<intetiorCtrl>();
    for (const auto& trick : intetiorRead::getTrickSkillTable()) {
        // Tricks he isn't in are skipped before their data is looked up with at().
        if (!tricks.isSelfInTrick(trick.type)) continue;
        intetiorTrickSkill skill(trick);
        skill.setSkillPolicyData(tricks.getTrickData().at(trick.type));
        // The skill is a local of this loop, so the fill function takes its own copy.
        add(
            skill.isSkillEffect(), [skill](auto& row) { row.initIntetiorTrickData(skill); }, true);
    }

    for (const int64_t effect : cityEffectInfoRead::getList()) {
        // One answer serves for both presence and height. A running boost is listed even if no
        // item for it is at hand, and judgeCanShow() is then not asked.
        const bool runs = buffs().queryCityBuff(effect).has_value();
        add(
            runs || judgeCanShow(effect), [effect](auto& row) { row.initData(effect); }, runs);
    }
    for (const ItemId item : eventBuffItems) {
        const bool runs = buffs().queryHalloweenBuff(buffltCtrl::getEffectOfItem(item)).has_value();
        // For these an item must be owned; being for sale in the shop isn't enough, unlike for the
        // boosts above.
        add(
            runs || isOwned(item), [item](auto& row) { row.initHalloweenData(item); }, runs);
    }
    const bool runs = buffs().queryCityBuff(buffltCtrl::getEffectOfItem(attackMonsterItem)).has_value();
    add(
        runs || isOwned(attackMonsterItem), [](auto& row) { row.initAttackMonsterData(attackMonsterItem); }, runs);
    return rows;
}

std::vector<citybuffView::Row> citybuffView::newPlayerRows() const {
    std::vector<Row> rows;
    // Only running ones get a row here, so the flag for running time is simply true.
    for (const auto& boost : buffDesRead::getNewPlayerBuff())
        if (buffs().queryNewPlayerBuff(buffltCtrl::getEffectType(boost.buffID)))
            rows.push_back({[id = boost.buffID](auto& row) { row.initNewPlayerBuffData(id); }, true});
    return rows;
}

std::vector<citybuffView::Row> citybuffView::otherRows() const {
    std::vector<Row> rows;
    // Achievements are added before the check for Atlantis, so they are listed wherever the lord
    // is.
    for (const auto& achievement : runningAchievements())
        rows.push_back({[achievement](auto& row) { row.initLegendMBuffData(achievement); }, true});
    if (!worldMapDefine::isInAtlantis()) return rows;

    // A skill hides the weaker boost of the map that does the same, and the other way round.
    using Atlantis = atlantisActivityCtrl;
    const int64_t mapId = worldMapDefine::ownMapId();
    const auto& map = VeskDGetCtrl<mapBuffCtrl>();
    const auto inPerMille = [](int64_t attribute, int64_t value) {
        // Skills and map boosts state some values in different units; for type 1 the skill's is
        // multiplied by ten, so 15 is compared as 150.
        return Atlantis::getMapBufValueType(attribute) == 1 ? value * 10 : value;
    };
    std::set<int64_t> shown;
    for (const UsedAtlantisSkill& used : VeskDGetCtrl<Atlantis>().getSkillData().usedSkills) {
        const AtlantisSkill* skill = Atlantis::getSkillConfig(used.skillId);
        const auto attribute = skill ? Atlantis::skillTypeToAttr(skill->type) : std::nullopt;
        const auto strongest = attribute ? map.getMaxBuff(mapId, *attribute) : std::nullopt;
        // A skill of 15 (150) gives way to a map boost of 200, which gets its row below. One of 20
        // (200) is equal and stays, as only a weaker one is skipped.
        if (strongest && inPerMille(*attribute, skill->value) < strongest->plus) continue;
        // Marks the attribute as taken, so the loop below leaves out the map's boost. A skill
        // without a matching attribute is listed without any comparison.
        if (attribute) shown.insert(*attribute);
        if (skill) rows.push_back({[used](auto& row) { row.initAtlantisOutWarBuff(used); }, true});
    }
    for (const int64_t attribute : map.getMapBuff(mapId)) {
        const auto strongest = map.getMaxBuff(mapId, attribute);
        if (shown.contains(attribute) || !strongest) continue;
        // The reverse of inPerMille: 200 becomes 20 for type 1, the unit in which a skill of equal
        // value is searched for. That skill lends the card its name and icon, and without one
        // there is no row.
        const int64_t value = Atlantis::getMapBufValueType(attribute) == 1 ? strongest->plus / 10 : strongest->plus;
        const int64_t skill = Atlantis::getSkillIdByTypeAndValue(Atlantis::attrToSkillType(attribute), value);
        if (Atlantis::getSkillConfig(skill))
            rows.push_back({[=, plus = strongest->plus](auto& row) { row.initAtlantisMapBuff({skill, attribute, plus}); }});
    }
    // The list of boosts is temporary, so each fill function keeps its own copy.
    for (const AtlantisBoost& boost : battlefieldBoosts()) rows.push_back({[boost](auto& row) { row.initAtlantisInWarBuff(boost); }, true});
    return rows;
}
