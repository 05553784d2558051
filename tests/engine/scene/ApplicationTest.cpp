/*
 * Checks which addresses openUrl() passes to the urlOpener callback: https and mailto get through,
 * while http, file and an empty string are dropped, and with no callback set it returns false.
 */
#include "engine/scene/Application.h"

#include <gtest/gtest.h>

#include <vector>

using namespace engine;

TEST(Application, OpensOnlyWebPagesAndMails) {
    struct Quiet : Application {
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override {}
        void applicationWillEnterForeground() override {}
    } application;
    EXPECT_FALSE(application.openUrl("https://velmorrand.example/"));  // nobody is there to open it

    std::vector<std::string> opened;
    application.urlOpener = [&](const std::string& url) { opened.push_back(url); };
    for (const char* url : {"https://velmorrand.example/", "mailto:help@velmorrand.example",
                            "http://velmorrand.example/", "file:///etc/passwd", ""})
        application.openUrl(url);
    // Comparing the whole list also checks the order and that nothing is opened twice.
    EXPECT_EQ(opened,
              (std::vector<std::string>{"https://velmorrand.example/", "mailto:help@velmorrand.example"}));
}
