#pragma once

// How many orders of the present level are served. The first three of the game lead into it and don't count.
struct LevelProgress {
    int finished, total;

    static LevelProgress current();
};
