#pragma once

/// What research, VIP, looks and all else add up to for him changed: whatever tells a price, a time or a strength tells it anew.
struct MESSAGE_EFFECTS_CHANGED {};
