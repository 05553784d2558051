#pragma once

// Lays the screen out as the resolution manager has decided: its points, the pixels of its pictures and the
// folders that these come from. Whoever changes something there calls it.
void fitResolution();
