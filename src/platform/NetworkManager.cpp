/*
 * Asks the Java side on each call and keeps no answer.
 */
#include "platform/NetworkManager.h"

#include "platform/JavaClass.h"

bool NetworkManager::isNetworkAvailable() {
    return JavaClass{"Network/NetworkManager"}.call<bool>("isNetworkAvailable");
}
