/*
 * Tells whether there is a network; init has nothing to prepare.
 */
#pragma once

class NetworkManager {
public:
    static void init() {}
    static bool isNetworkAvailable();
};
