#pragma once
#include "engine/input/touch.h"
#include "ui/baseView.h"
#include "ui/nodes/util.h"

/// A carousel: a few cells, one for each place of its style, show a longer row of data. A drag moves all of them along their places.
/// Places and data count from 1.
class ActionLayer : public baseView {
public:
    enum class Style { moveScale, ellipseMove, rotate3DMove, cardMove, petCardMove, cardFan };
    using UpdateCell = engine::Fn<engine::Node&, int>;
    explicit ActionLayer(engine::Body body = engine::Body(engine::create<engine::Node>())) : baseView(std::move(body)) {}

    void onExitOther() override { scrolling_ = false; }  // the movement ends there

    /// False, with a line in the log, when there is nothing to show. Cards have 7 places, what turns in depth 5.
    bool init(Style style, int showNum, int dataNum, const std::function<engine::Ref<engine::Node>()>& createCell, UpdateCell updateCell);
    void updateNum(int dataNum);
    void refreshData();

    void scrollToIndex(int dataIndex, int showIndex, engine::Fn<> arrived = {}, bool fast = false);
    void jumpToIndex(int dataIndex, int showIndex) { updateNode(indexToOffset(dataIndex, showIndex)); }
    void scrollToNode(float offset, engine::Fn<> arrived = {}, bool fast = false);  // none while another one runs
    void updateNode(float offset);
    float offset() const { return offset_; }
    bool isActionFinish() const { return !scrolling_; }

    void bindDataToShow(int slot);                       // where the first datum stands at offset 0
    void setDataRound(bool round) { isRound_ = round; }  // the last datum is followed by the first
    /// With any ratio but 0 it comes to rest at whole places; else wherever it is let go.
    void setCellBounceRatio(float ratio) { bounces_ = ratio != 0; }
    void setCellBounceThreshold(float places) { threshold_ = places; }  // the drag from which it goes on, not back
    void setCellBounceCb(engine::Fn<> turned) { turned_ = std::move(turned); }
    void reverseMoveDirection() { direction_ = -direction_; }
    void addTouchEventListener(engine::Fn<engine::Touch&, engine::Phase> listener) { listener_ = std::move(listener); }

private:
    struct Pose {
        engine::Vec2 place{0};
        float scale = 1, opacity = 255, z = 0;
        uint8_t light = 255;
        engine::Vec3 turn{0};
    };
    using Way = std::vector<util::Action>;  // from a place to the one before it
    struct Cell {
        engine::Ref<engine::Node> node;
        int shows = 0;
    };
    static int placesOf(Style style, int asked);
    Pose poseAt(int place) const;
    Way wayFrom(int place) const;
    void onTouch(engine::Touch& touch, engine::Phase phase);
    void updateShowNode();
    void updateDataNode();
    void doBounce();
    int indexToOffset(int dataIndex, int showIndex) const;

    Style style_ = Style::moveScale;
    int places_ = 0, dataNum_ = 0, showStart_ = 1;
    UpdateCell updateCell_;
    std::vector<Way> ways_;
    std::vector<Cell> cells_;
    float offset_ = 0, pressedAt_ = 0, direction_ = 1;
    float threshold_ = 0;
    bool bounces_ = false, isRound_ = false, scrolling_ = false;
    engine::Fn<> turned_;
    engine::Fn<engine::Touch&, engine::Phase> listener_;
};
