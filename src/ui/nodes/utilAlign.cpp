#include "ui/nodes/utilAlign.h"

namespace utilAlign {
namespace {
/// One axis.
struct Line {
    bool fromStart;  // left or bottom
    float begin, total, item;
    std::optional<float> margin;
    int num;
};
/// None when the first item is to stand at an edge of the other axis.
int countOf(Direction given, Direction start, Direction end, int num) { return given == start || given == end ? num : 0; }
Line row(const Param& p) {
    const int num = countOf(p.directionx, Direction::LEFT, Direction::RIGHT, p.numx);
    return {p.directionx == Direction::LEFT, p.beginx + p.offsetx, p.totalWidth, p.itemWidth, p.marginx, num};
}
Line column(const Param& p) {
    const int num = countOf(p.directiony, Direction::DOWN, Direction::UP, p.numy);
    return {p.directiony == Direction::DOWN, p.beginy + p.offsety, p.totalHeight, p.itemHeight, p.marginy, num};
}

/// Middles that begin `first` after the start, `step` apart.
std::vector<float> middles(const Line& line, float first, float step) {
    std::vector<float> places;
    for (int i = 0; i < line.num; ++i) {
        const float way = first + float(i) * step;
        places.push_back(line.begin + (line.fromStart ? way : line.total - way));
    }
    return places;
}

std::vector<float> grid(const Line& line) {
    const int gaps = line.margin ? line.num - 1 : line.num + 1;
    const float left = line.total - 2 * line.margin.value_or(0) - line.item * float(line.num), gap = gaps > 0 ? left / float(gaps) : 0;
    return middles(line, line.margin.value_or(gap) + line.item / 2, line.item + gap);
}

void setX(NodeList nodes, const std::vector<float>& x) {
    for (size_t i = 0; i < std::min(nodes.size(), x.size()); ++i) nodes[i]->setPosition({x[i], nodes[i]->position().y});
}
void setY(NodeList nodes, const std::vector<float>& y) {
    for (size_t i = 0; i < std::min(nodes.size(), y.size()); ++i) nodes[i]->setPosition({nodes[i]->position().x, y[i]});
}
}  // namespace

std::vector<float> calcHGrid(const Param& param) { return grid(row(param)); }
std::vector<float> calcVGrid(const Param& param) { return grid(column(param)); }
std::vector<float> calcHFit(const Param& param) {
    const float margin = param.marginx.value_or(0), share = (param.totalWidth - 2 * margin) / float(std::max(1, param.numx));
    return middles(row(param), margin + share / 2, share);
}

void alignHGrid(NodeList nodes, const Param& param) { setX(nodes, calcHGrid(param)); }
void alignHFit(NodeList nodes, const Param& param) { setX(nodes, calcHFit(param)); }
void alignVGrid(NodeList nodes, const Param& param) { setY(nodes, calcVGrid(param)); }

Places calcHGrids(Param param) {
    param.numx = std::max(1, param.numx);
    param.numy = (param.totalNum + param.numx - 1) / param.numx;
    param.marginy = param.marginy.value_or(0);
    param.totalHeight = float(param.numy) * param.itemHeight + 2 * *param.marginy + float(param.numy - 1) * param.paddingy;
    return {calcHGrid(param), calcVGrid(param)};
}

void alignHGrids(NodeList nodes, Param param) {
    param.totalNum = int(nodes.size());
    const Places places = calcHGrids(param);
    const size_t columns = size_t(std::max(1, param.numx));
    for (size_t i = 0; i < nodes.size(); ++i) {
        const engine::Vec2 was = nodes[i]->position();
        nodes[i]->setPosition({places.x.empty() ? was.x : places.x[i % columns], places.y.empty() ? was.y : places.y[i / columns]});
    }
}

void alignHFits(NodeList nodes, Param param) {
    alignHGrids(nodes, param);
    const int rest = int(nodes.size()) % std::max(1, param.numx);
    if (!rest) return;
    if (param.isSamePadding) {
        const float missing = float(param.numx - rest) * param.itemWidth;
        param.totalWidth -= missing;
        param.beginx += missing / 2;
    }
    param.numx = rest;
    alignHFit(nodes.last(size_t(rest)), param);
}
}  // namespace utilAlign
