#pragma once

/// The league. None runs, so it forbids nothing.
namespace pyramidWarltCtrl {
inline bool checkPwXianXiaSai(bool = false) { return true; }
}  // namespace pyramidWarltCtrl
