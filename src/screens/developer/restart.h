#pragma once

/// Logs out, forgets tables, texts, layouts, pictures and switches, and logs in again: what lies in the replacement folders now is
/// shown. The realm keeps everything.
void capi_update_reloadScriptEngine();
inline void capi_replaceSrc_launchReloadScript() { capi_update_reloadScriptEngine(); }  // after a replacement came or went
