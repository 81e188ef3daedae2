#include "state/chat/chatSkinRead.h"

#include "base/lists.h"
#include "base/text/richText.h"
#include "engine/store/table.h"
#include "state/wardrobe/dressltCtrl.h"

namespace chatSkinRead {
namespace {
const engine::Table<BubbleCfg> bubbles("chatBubbles");
const engine::Table<BubbleWidget> ornaments("chatBubbleWidgets");
const engine::Table<AvatarFrameCfg> frames("chatAvatarFrames");
const engine::Table<HeadWearCfg> wears("chatHeadWears");

void readSkin(const engine::Cells& cells, Skin& skin) { cells("id", skin.id), cells("dress", skin.dress), cells("restype", skin.restype); }

/// left|right|top|bottom
void readSides(const engine::Cells& cells, std::string_view column, Sides& sides) {
    std::vector<int64_t> numbers;
    cells(column, numbers);
    if (numbers.empty()) return;
    if (numbers.size() != 4) return cells.fault("four sides are wanted in " + std::string(column));
    sides = {float(numbers[0]), float(numbers[1]), float(numbers[2]), float(numbers[3])};
}
void readColour(const engine::Cells& cells, std::string_view column, engine::Colour& colour) {
    std::string text;
    cells(column, text);
    if (!text.empty()) colour = VeskDHtmlColor2RGB(text);
}

/// All variants of a look bring the same.
template <class Row>
int64_t broughtBy(const engine::Table<Row>& table, int64_t dress) {
    const int64_t look = dressltCtrl::getSubType(dress);
    const auto* found = findIf(table.rows(), [=](const Row& row) { return dressltCtrl::getSubType(row.dress) == look; });
    return look && found ? found->id : 0;
}
}  // namespace

void BubbleCfg::read(const engine::Cells& cells) {
    readSkin(cells, *this);
    cells("rightbg", rightbg), cells("leftbg", leftbg);
    readSides(cells, "margin", margin), readSides(cells, "padding", padding), readSides(cells, "bottompadding", bottompadding);
    Sides caps;
    readSides(cells, "capinsets", caps);  // x|y|width|height
    capinsets = {caps.left, caps.right, caps.top, caps.bottom};
    cells("widgets", widgets);
    readColour(cells, "fontcolor", fontcolor_rgb), readColour(cells, "bottomcolor", bottomcolor_rgb);
    readColour(cells, "linkcolor", linkcolor);
    readColour(cells, "audiocolor", audiocolor_rgb), readColour(cells, "audioplaycolor", audioplaycolor_rgb);
}
void BubbleWidget::read(const engine::Cells& cells) {
    cells(NAMED(id, widgettype, rightbg, leftbg, param.scale, param.astart, param.aend));
    readSides(cells, "padding", padding);
}
void AvatarFrameCfg::read(const engine::Cells& cells) {
    readSkin(cells, *this);
    cells("img", img), cells("index", index);
}
void HeadWearCfg::read(const engine::Cells& cells) {
    readSkin(cells, *this);
    cells(NAMED(img, scale, imgHeight)), cells("offsetX", offset.x), cells("offsetY", offset.y);
}

const BubbleCfg* getBubbleCfg(int64_t id) { return bubbles.find(id); }
const BubbleWidget* getBubbleWidget(int64_t bubble, int64_t widget) {
    const BubbleCfg* cfg = getBubbleCfg(bubble);
    return cfg && std::ranges::count(cfg->widgets, widget) ? ornaments.find(widget) : nullptr;
}
const AvatarFrameCfg* getAvatarFrameCfg(int64_t id) { return frames.find(id); }
const HeadWearCfg* getHeadWearCfg(int64_t id) { return wears.find(id); }
int64_t getBubbleIDByCid(int64_t dress) { return broughtBy(bubbles, dress); }
int64_t getHeadIDByCid(int64_t dress) { return broughtBy(frames, dress); }
int64_t getHeadWearIDByCid(int64_t dress) { return broughtBy(wears, dress); }

const std::vector<BubbleCfg>& bubble_cfg() { return bubbles.rows(); }
const std::vector<AvatarFrameCfg>& avatarframe_cfg() { return frames.rows(); }
const std::vector<HeadWearCfg>& headwear_cfg() { return wears.rows(); }
}  // namespace chatSkinRead
