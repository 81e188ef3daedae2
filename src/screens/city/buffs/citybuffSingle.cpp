/*
 * Fills one card of the boost list from whichever source a boost comes from. The init methods
 * gather name, icon, words and frame into a Look and pass it to resetSingle(), which puts the card
 * back to its low form without a bar. Those with a running time then call showBar() or
 * showIfRuns(), which make the card taller and start the bar. The order is fixed: resetSingle()
 * undoes the bar, the source line and the icon's scale, so whatever a source changes in these must
 * follow it.
 */
#include "screens/city/buffs/citybuffSingle.h"

#include "base/constants/legendDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/city/buffs/citybuffDesView.h"
#include "screens/city/buffs/citybuffHalloweenItemView.h"
#include "screens/city/buffs/citybuffItemView.h"
#include "screens/city/buffs/citybuffProgressBar.h"
#include "state/city/buffCtrl.h"
#include "state/descriptions/cityEffectInfoRead.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/officeNames.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/wars/intetiorCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(citybuffSingle)

using cityEffectInfoRead::OfAchievements;
using cityEffectInfoRead::OfNewPlayers;
using engine::part;
using engine::Text;

namespace {
constexpr int titleFrame = 5;
// Skill quality 1 gives frame level 2, quality 2 gives level 3, and any other quality gives level
// 5.
int frameOfSkill(int quality) { return quality == 1 ? 2 : quality == 2 ? 3 : 5; }

// The record is moved into the action and kept there, so the screen can be created at the tap,
// long after the init method has returned.
template <class Screen>
engine::Fn<> opening(CityBuffRecord record) {
    return [record = std::move(record)] {
        const auto screen = engine::create<Screen>();
        screen->initData(record);
        screen->show();
    };
}
// The action keeps `court` as a view without copying its letters, so it must be given text that
// outlives the card, such as the literals used below.
engine::Fn<> openingTitle(std::string_view court, int64_t title, int64_t mapId = 0) {
    return [=] { VeskDOpenPanel("legendaryKingBuff", {{"court", court}, {"title", title}, {"mapId", mapId}}); };
}
}  // namespace

citybuffSingle::citybuffSingle(engine::Body body)
    : baseView(std::move(body)), bar_(widget<citybuffProgressBar>("CCS_citybuffProgressBar_bufftime")) {}

/// Without an action there is no arrow.
void citybuffSingle::resetSingle(const Look& look, engine::Fn<> tapped) {
    part<Text>(node(), "Text_name").setText(look.name);
    auto& icon = part<engine::Image>(node(), "Image_head");
    icon.setFrame(look.icon);
    // initHegemonOfficial() may have made the icon smaller; a card filled again must not keep
    // that.
    icon.setScale(1);
    // A frame given by name wins over the one for the level.
    part<engine::Image>(node(), "Image_itemBg").setFrame(look.frame.empty() ? publicRead::getBgByQuality(look.level) : look.frame);
    description_.setText(look.des);
    source_.setVisible(false);
    part(node(), "Image_left").setVisible(bool(tapped));
    // Has to follow the setting of the description, whose drawn height is measured in there.
    setRunning(false);
    engine::onTap(part(node(), "Panel_Touch"), [tapped](engine::Touch&) {
        if (!tapped) return;
        VeskDPlaySound();
        tapped();
    });
}

/// Where no time runs the card is lower, and its words stand in the middle.
void citybuffSingle::setRunning(bool isRunning) {
    constexpr float margins = 10, beside = 50, alone = 66;
    // The list measures its rows with the same sizeOf(), so the card and the space kept for it
    // agree as long as both are told the same state.
    const engine::Size size = sizeOf(isRunning);
    node().setSize(size);
    part(node(), "Panel_Touch").setSize(size);
    engine::Node& ground = part(node(), "Image_d");
    ground.setSize({ground.size().w, size.h - margins});
    description_.setSize({description_.size().w, isRunning ? beside : alone});
    // Words that don't fill their box are moved by half of the unused height. Drawn 26 high in a
    // box of 66 they leave 40, so in the card of 128 Node_words stands at 64 - 20 = 44 while the
    // others stand at 64. Words taller than the box leave 0, not a negative height.
    const float below = isRunning ? 0 : std::max(0.f, alone - description_.drawnSize().h);
    for (const auto& [name, y] : {std::pair{"Image_d", size.h / 2}, {"Node_middle", size.h / 2}, {"Node_words", size.h - below / 2}})
        part(node(), name).setPosition({part(node(), name).position().x, y});
    // This hides the whole widget, unlike the bar's own setVisible(), which acts on its parts.
    bar_.node().setVisible(isRunning);
}

citybuffProgressBar& citybuffSingle::showBar() {
    // The card is made taller before the caller fills the bar it gets back.
    setRunning(true);
    return bar_;
}

void citybuffSingle::showIfRuns(const std::optional<Buff>& buff) {
    // With nothing running the card stays as resetSingle() left it: low and without a bar.
    if (buff) showBar().initData(*buff);
}

// --- Boosts that items give

void citybuffSingle::initData(int64_t effect) {
    using namespace cityEffectInfoRead;
    // The item id stays 0, because such a boost belongs to an effect that several items may give.
    const CityBuffRecord record{effect,          getName(effect),      getDes(effect),    getTip(effect),
                                getIcon(effect), getClashType(effect), getQuaitly(effect)};
    resetSingle({record.buffname, record.icon, record.bufdes, record.quaitly}, opening<citybuffItemView>(record));
    showIfRuns(VeskDGetCtrl<buffCtrl>().queryCityBuff(effect));
}

void citybuffSingle::initAttackMonsterData(ItemId itemID) {
    const int64_t effect = buffltCtrl::getEffectOfItem(itemID);
    const std::string name = i18n("common_text_2734");
    // The name also serves as the tip, so the item screen shows it instead of looking up the
    // item's description. The record holds the item's icon, while the card below has a fixed one.
    const CityBuffRecord record{effect, name, itemDesRead::getDes(itemID), name, itemDesRead::getIcon(itemID), 0, 4, itemID};
    resetSingle({name, "icon_buff_8202.png", record.bufdes, 4}, opening<citybuffItemView>(record));
    showIfRuns(VeskDGetCtrl<buffCtrl>().queryCityBuff(effect));
}

void citybuffSingle::initHalloweenData(ItemId itemID) {
    const int64_t effect = buffltCtrl::getEffectOfItem(itemID);
    // The id is part of the text keys: item 5001 would take its words from
    // item_interface_text_5001 and its tip from item_interface_notice_5001.
    const std::string id = std::to_string(itemID), name = itemDesRead::getName(itemID), icon = itemDesRead::getIcon(itemID);
    const CityBuffRecord record{effect, name, i18n("item_interface_text_" + id), i18n("item_interface_notice_" + id), icon, 0, 3, itemID};
    resetSingle({name, icon, record.bufdes, 3, itemDesRead::getBg(itemID)}, opening<citybuffHalloweenItemView>(record));
    // Event boosts have a query of their own; the one for city boosts isn't asked here.
    showIfRuns(VeskDGetCtrl<buffCtrl>().queryHalloweenBuff(effect));
}

// --- Boosts for new lords, and for the whole kingdom

void citybuffSingle::initNewPlayerBuffData(int64_t buffID) {
    using namespace cityEffectInfoRead;
    const int64_t effect = buffltCtrl::getEffectType(buffID);
    resetSingle(
        {getName(effect, OfNewPlayers), getIcon(effect, OfNewPlayers), getDes(effect, OfNewPlayers), getQuaitly(effect, OfNewPlayers)});
    showIfRuns(VeskDGetCtrl<buffCtrl>().queryNewPlayerBuff(effect));
    // Must come last, since starting the bar shows all its parts, the value among them.
    bar_.setValueVisible(false);
}

void citybuffSingle::initLegendMBuffData(const legendMCtrl::Achievement& achievement) {
    using namespace cityEffectInfoRead;
    // Different boosts may share an effect, so the boost's own id goes along with each description
    // lookup.
    const int64_t buff = achievement.buffID, effect = buffltCtrl::getEffectType(buff);
    resetSingle({getName(effect, OfAchievements, buff), getIcon(effect, OfAchievements, buff), getDes(effect, OfAchievements, buff),
                 getQuaitly(effect, OfAchievements, buff)});
    // resetSingle() has just hidden this line, so it is shown only after that call.
    source_.setVisible(true);
    source_.setText(i18n("history_name_11"));
    showBar().initLegendMData({achievement.finishTime, achievement.totalTime});
    bar_.setValueVisible(false);
}

void citybuffSingle::initKingBattleData() {
    resetSingle({i18n("common_text_3036"), "icon_conquestwar_buff_01.png", i18n("common_text_3037"), titleFrame}, [] {
        const auto details = engine::create<citybuffDesView>();
        details->initKingBattleData();
        details->show();
    });
    showBar().initKingBattleData();
}

void citybuffSingle::initIntetiorTrickData(const intetiorTrickSkill& skill) {
    resetSingle({skill.getSkillName(), skill.getSkillIcon(), skill.getSkillBuffDes(), 4});
    showBar().initTrickData(skill);
}

// --- Titles

void citybuffSingle::initLegendPersonalOfficial(int64_t titleID, int64_t mapId) {
    const auto office = legendKingRead::getOfficialInfo(gLegendBuffType::PLAYER, titleID, mapId);
    // The map decides only the words under the title; the title's name and icon come from the same
    // lookup for both kinds of map.
    const bool isStar = worldMapDefine::isKingStarMapId(mapId);
    resetSingle({office.name, office.img, i18n(isStar ? "kingstarbattle_text_68" : "legendaryking_text_04"), titleFrame},
                openingTitle("personal", titleID, mapId));
}

void citybuffSingle::initLegendWorldOfficial(int64_t titleID, int64_t mapId) {
    const auto office = legendKingRead::getOfficialInfo(gLegendBuffType::KINGDOM, titleID, mapId);
    const bool isStar = worldMapDefine::isKingStarMapId(mapId);
    resetSingle({office.name, office.img, i18n(isStar ? "kingstarbattle_text_69" : "legendaryking_text_05"), titleFrame},
                openingTitle("kingdom", titleID, mapId));
}

void citybuffSingle::initHegemonOfficial(int64_t titleID) {
    constexpr float emperor = 0.65f;
    resetSingle({i18n("hegemon_title_20"), hegemonRead::getOfficialIcon(titleID), i18n("hegemon_text_25"), titleFrame},
                openingTitle("hegemon", titleID));
    // Title 1 has its icon drawn at 0.65 of its size. This must follow resetSingle(), which sets
    // the scale to 1.
    part(node(), "Image_head").setScale(titleID == 1 ? emperor : 1);
}

// --- The Atlantis war

void citybuffSingle::initAtlantisOutWarBuff(const UsedAtlantisSkill& skill) {
    const AtlantisSkill* look = atlantisActivityCtrl::getSkillConfig(skill.skillId);
    // Without a config the card is left untouched, old content included. citybuffView adds no row
    // for such a skill.
    if (!look) return;
    resetSingle({i18n(look->name), look->img, i18n(look->describe), frameOfSkill(look->quality)});
    showBar().initAtlantisOutWarBuff(skill);
}

void citybuffSingle::initAtlantisMapBuff(const MapBuff& buff) {
    const AtlantisSkill* look = atlantisActivityCtrl::getSkillConfig(buff.skillId);
    if (!look) return;
    const std::string gives = atlantisActivityCtrl::getMapBuffDescribe(buff.buffId, buff.plus);
    // No bar is started, so this card stays low, and citybuffView lists its row as not running to
    // match.
    resetSingle({i18n(look->name), look->img, gives + "\n" + i18n("atlantiswar_text_0418"), frameOfSkill(look->quality)});
}

void citybuffSingle::initAtlantisInWarBuff(const AtlantisBoost& boost) {
    const auto look = atlantisActivityCtrl::getBuffConfig(boost.effect, boost.src);
    // There are two wordings, one for a boost with a count and one without; where one is empty the
    // other stands in for it.
    const std::string& plain = look.describe.empty() ? look.describe2 : look.describe;
    const std::string& counted = look.describe2.empty() ? look.describe : look.describe2;
    // The count, if there is one, is added to the name. The value is divided by ten for the text,
    // so 125 is told as 12.5.
    resetSingle({i18n(look.name) + (boost.addCount ? " " + timesText(*boost.addCount) : ""), look.icon,
                 i18n(boost.addCount ? counted : plain, {{"var", numberText(double(boost.value) / 10)}}), frameOfSkill(look.itemquality)});
    showBar().initAtlantisInWarBuff(boost);
}
