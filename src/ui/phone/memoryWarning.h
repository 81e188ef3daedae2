#pragma once

/// The phone runs short of memory: what can be read or painted again is given back. It calls this by itself.
void AppDidReceiveMemoryWarning();
