#pragma once

/// The ring of operations around a building opens or closes. What stands at the sides of the screen makes room for its buttons.
struct MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN {
    bool isShown = false;
};
