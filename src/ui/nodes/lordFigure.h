#pragma once
#include "engine/animation/animation.h"
#include "state/descriptions/lordSpineDef.h"

/// The lord with that picture, who moves; null for an id that only has a still one.
inline engine::Ref<engine::Figure> lordFigure(int64_t imageId) {
    const auto info = lordSpineDef::getLordSpineInfo(imageId);
    if (!info) return {};
    auto figure = engine::Figure::load(info->json);
    figure->name = info->json;
    figure->setPosition(info->offset);
    figure->play("animation", true);
    return figure;
}
