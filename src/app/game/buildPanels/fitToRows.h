#pragma once

namespace engine {
class ScrollView;
}

/// Makes a panel's list, and with it the panel, as high as its rows need. What stands above the list follows; the upper part of the
/// screen stays.
void fitToRows(engine::ScrollView& list, float height);
