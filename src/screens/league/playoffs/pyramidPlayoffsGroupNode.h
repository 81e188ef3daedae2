#pragma once
#include "engine/widget/widgets.h"
#include "screens/league/playoffs/playoffScreens.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/baseView.h"

/// A part of a winner's way through the bracket, which grows from its beginning.
class PyramidPlayoffsLine {
public:
    PyramidPlayoffsLine(engine::Image& line, engine::Node& bracket);
    void setHandle(engine::Fn<> ended) { callBack_ = std::move(ended); }
    void reset();
    void run();

private:
    void grow(float width);
    engine::Ref<engine::Node> line_;
    engine::Size oSize_;
    engine::Fn<> callBack_;
};

/// One group of the playoffs: eight alliances, three rounds and a champion. The ways of the winners are drawn round by round.
class pyramidPlayoffsGroupNode : public baseView {
public:
    using Matches = std::array<pyramidWarCtrl::PlayoffMatch, 4>;
    explicit pyramidPlayoffsGroupNode(engine::Body body = "pyramidPlayoffsGroupNode");
    void fillBlockInfo(const Matches& matches, const std::string& group);
    void updateView();  // once it is filled: who won and what the player's alliance can do may have changed
    void reset();

    using Path = std::vector<int>;  // numbers of lines, in the order in which they grow
    /// All at once; the last one's end is told.
    void playBySpawn(const std::vector<Path>& paths, const engine::Fn<>& ended = {});
    void playBySeq(const std::vector<Path>& paths);  // one after the other
    void loadLine(const Path& path, const engine::Fn<>& ended = {});

private:
    void initSingleData(engine::Node& block, const PlayoffEntrant& entrant);
    void changeBlock(engine::Node& block, int64_t flag);
    void showChampion(const PlayoffEntrant& champion);
    void updateBtn();
    void begin2Run();
    void playRound(size_t round);

    std::string groupKey_ = "A";
    Matches infoData_;
    bool isInit_ = false;
    std::vector<PyramidPlayoffsLine> lineOcx_;
    std::vector<std::vector<Path>> oldActArray_;  // of the last replay, by round
    engine::Node &champion_ = child("Image_rootKing"), &crown_ = child("Sprite_crown");
    ownPlayoffMatch own_;
};
