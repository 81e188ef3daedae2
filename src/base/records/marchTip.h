#pragma once

/// The tip of the march that the map follows has come or gone.
struct MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED { bool isOpen = false; };
