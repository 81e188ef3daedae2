#include "screens/league/playoffs/pyramidPlayoffsGroupNode.h"

#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/earlier/leagueFigures.h"
#include "screens/league/playoffs/playoffScreens.h"
#include "state/alliance/allianceMgr.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/ornaments.h"
#include "ui/viewClass.h"

REGISTER_VIEW(pyramidPlayoffsGroupNode)

using engine::part;
using engine::Text;

namespace {
constexpr int lines = 29, groupRounds = 3;
constexpr engine::Colour emptyChampion{214, 203, 180}, championName{246, 198, 141}, beatenName{200, 203, 212};

/// By round, and by the place among those who fight it. Both sides of a match share the last line, which leads to the next one.
const std::vector<pyramidPlayoffsGroupNode::Path> lineModule[groupRounds] = {
    {{1, 9, 17}, {2, 10, 17}, {3, 11, 18}, {4, 12, 18}, {5, 13, 19}, {6, 14, 19}, {7, 15, 20}, {8, 16, 20}},
    {{21, 25}, {22, 25}, {23, 26}, {24, 26}},
    {{27, 29}, {28, 29}}};

const pyramidWarCtrl& leagueOfGroup() { return VeskDGetCtrl<pyramidWarCtrl>(); }
int64_t ownAlliance() { return VeskDGetCtrl<allianceMgr>().getOwnAid(); }
}  // namespace

// --- Lines

PyramidPlayoffsLine::PyramidPlayoffsLine(engine::Image& line, engine::Node& bracket) : line_(&line), oSize_(line.size()) {
    if (!VeskDFIsRA()) line.setRotation(-line.rotation());  // a layout mirrors places, not angles
    const auto way = line.clone();                          // stays, for whoever wins to walk
    way->name = "Image_way";
    dynamic_cast<engine::Image&>(*way).setFrame("playoff_way_ahead");
    bracket.add(way, -1);
    reset();
}

void PyramidPlayoffsLine::reset() {
    line_->stopActions();
    grow(0);
}

void PyramidPlayoffsLine::grow(float width) {
    line_->setSize({width, oSize_.h});
    line_->setVisible(width > 0);
}

void PyramidPlayoffsLine::run() {
    constexpr float pointsASecond = 5 * 60;
    reset();
    const auto grows = engine::tween(oSize_.w / pointsASecond, 0, oSize_.w, [this](float width) { grow(width); });
    line_->run(engine::sequence({grows, engine::call([this] { callBack_(); })}));
}

void pyramidPlayoffsGroupNode::reset() {
    for (PyramidPlayoffsLine& line : lineOcx_) line.reset();
}

void pyramidPlayoffsGroupNode::loadLine(const Path& path, const engine::Fn<>& ended) {
    if (path.empty()) {
        if (ended) ended();
        return;
    }
    PyramidPlayoffsLine& first = lineOcx_[size_t(path.front()) - 1];
    first.setHandle([this, rest = Path(path.begin() + 1, path.end()), ended] { loadLine(rest, ended); });
    first.run();
}

void pyramidPlayoffsGroupNode::playBySpawn(const std::vector<Path>& paths, const engine::Fn<>& ended) {
    for (const Path& path : paths) loadLine(path, &path == &paths.back() ? ended : engine::Fn<>());
}

void pyramidPlayoffsGroupNode::playBySeq(const std::vector<Path>& paths) {
    Path whole;
    for (const Path& path : paths) whole.insert(whole.end(), path.begin(), path.end());
    loadLine(whole);
}

// --- The group

pyramidPlayoffsGroupNode::pyramidPlayoffsGroupNode(engine::Body body)
    : baseView(std::move(body)),
      own_({child<engine::Button>("Button_selectTime"), child<engine::Button>("Button_enter"), child<engine::Button>("Button_manager"),
            child<Text>("Text_state"), child<Text>("Text_next")},
           "pyramidPlayoffsView") {
    auto& name = part<Text>(champion_, "Text_name");
    part(champion_, "Node_flag").setVisible(false);
    crown_.setVisible(false);
    name.setText(i18n("common_text_4001"));
    name.setColour(emptyChampion);
    lineOcx_.reserve(lines);
    for (int i = 1; i <= lines; ++i) lineOcx_.emplace_back(child<engine::Image>("Light_line_" + std::to_string(i)), node());
}

void pyramidPlayoffsGroupNode::fillBlockInfo(const Matches& matches, const std::string& group) {
    infoData_ = matches, groupKey_ = group;
    child<Text>("Text_gruopName").setText(playoffScreens::titleOfGroup(group));
    int block = 0;
    for (const auto& match : infoData_)
        for (const PlayoffEntrant& entrant : match) initSingleData(child("Image_root_" + std::to_string(++block)), entrant);
    updateBtn();
    begin2Run();
    isInit_ = true;
}

void pyramidPlayoffsGroupNode::updateView() {
    if (isInit_) fillBlockInfo(Matches(infoData_), std::string(groupKey_));
}

void pyramidPlayoffsGroupNode::initSingleData(engine::Node& block, const PlayoffEntrant& entrant) {
    constexpr int64_t anyFlag = 1;
    auto& name = part<Text>(block, "Text_name");
    auto& flag = part(block, "Node_flag");
    const auto alliance = entrant.aid > 0 ? leagueOfGroup().getPostSeasonAllianceInfo(entrant.aid) : std::nullopt;
    if (!alliance) {
        flag.setVisible(false);
        name.setText(i18n("common_text_927"));
        return changeBlock(block, anyFlag);
    }
    name.setText(serviceFunctions::getKingdomFormatName(leagueFigures::nameOf(*alliance), alliance->kid));
    engine::onTap(part(block, "Button_showAlliance"),
                  [entrant](engine::Touch&) { playoffScreens::askForCard("pyramidPlayoffsView", entrant.kid, entrant.aid); });
    if (leagueOfGroup().getPostSeasonAidIsKnockout(entrant.aid)) return changeBlock(block, alliance->flag);

    allianceDesRead::getFlagWithParticle(alliance->flag, flag);
    if (entrant.aid != ownAlliance() || block.find("Image_light", true)) return;
    constexpr float wider = 8;
    const auto glow = engine::create<engine::Image>();
    glow->name = "Image_light";
    glow->setFrame("glow_pyramid_yellow.png");
    glow->setNineSlice({20, 20, 43, 43});
    glow->setSize({block.size().w + wider, block.size().h + wider});
    glow->setPosition({block.size().w / 2, block.size().h / 2});
    block.add(glow, -1);
}

/// Grey: it is out, or nobody is there.
void pyramidPlayoffsGroupNode::changeBlock(engine::Node& block, int64_t flag) {
    constexpr float drawnFlagSize = 80;
    auto& holder = part(block, "Node_flag");
    const auto drawing = VeskDGetAllianceFlagByFid(flag, true);
    drawing->setScale(holder.size().w / drawnFlagSize);
    drawing->setPosition({holder.size().w / 2, holder.size().h / 2});
    holder.removeChildren();
    holder.add(drawing);
    block.setGrey(true);
    part<Text>(block, "Text_name").setColour(beatenName);
}

void pyramidPlayoffsGroupNode::showChampion(const PlayoffEntrant& champion) {
    part<Text>(champion_, "Text_name").setColour(championName);
    part(champion_, "Image_cup").setVisible(false);
    initSingleData(champion_, champion);
    part(champion_, "Node_flag").setVisible(true);
    crown_.setVisible(true);
}

void pyramidPlayoffsGroupNode::updateBtn() {
    own_.hide();
    if (leagueOfGroup().findPostSeasonKnockoutGroup(ownAlliance()) != groupKey_) return;
    own_.showButtons();
    if (!own_.countDown() && !own_.countToNextTimes()) own_.countToMatch();
}

/// Draws the ways of all winners anew when there are more of them.
void pyramidPlayoffsGroupNode::begin2Run() {
    std::vector<PlayoffEntrant> entrants;
    for (const auto& match : infoData_) entrants.insert(entrants.end(), match.begin(), match.end());
    std::vector<std::vector<Path>> paths;
    for (int round = 1; round <= std::min(leagueOfGroup().pinnacleRound(), groupRounds); ++round) {
        const auto& ways = lineModule[round - 1];
        std::vector<Path>& won = paths.emplace_back();
        std::vector<PlayoffEntrant> winners;
        for (size_t i = 0; i < std::min(entrants.size(), ways.size()); ++i)
            if (leagueOfGroup().getIsPromote(round, entrants[i].aid)) won.push_back(ways[i]), winners.push_back(entrants[i]);
        if (winners.empty()) break;
        if (round == groupRounds) showChampion(winners.front());
        entrants = std::move(winners);
    }
    bool isNew = false;
    for (size_t round = 0; round < paths.size(); ++round)
        isNew |= round >= oldActArray_.size() || oldActArray_[round].size() != paths[round].size();
    oldActArray_ = std::move(paths);
    if (!isNew) return;
    reset();
    playRound(0);
}

void pyramidPlayoffsGroupNode::playRound(size_t round) {
    if (round < oldActArray_.size() && !oldActArray_[round].empty())
        playBySpawn(oldActArray_[round], [this, round] { playRound(round + 1); });
}
