#pragma once

/// The camera stops at the ground's edge, so a building near it misses the point of the screen that was just asked for. A panel that
/// covers all around that point lets the city go the rest of the way, until the camera is asked for anything else.
struct MESSAGE_MAINCITYVIEW_PASS_EDGE {};
