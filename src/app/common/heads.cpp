#include "app/common/heads.h"

#include "engine/scene/node.h"

void VeskDGetHeadFromManager(engine::Sprite& picture, int64_t imageId, std::string_view) {
    constexpr int64_t heads = 12;
    picture.setFrame("head_" + std::to_string((std::max<int64_t>(imageId, 1) - 1) % heads + 1));
}
