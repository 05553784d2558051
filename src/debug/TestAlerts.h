#pragma once

#include <string>
#include <vector>

// The windows that the developers' gallery lists, by section.
struct TestAlert {
    int tag;
    std::string title, entry;  // its name in the gallery of all windows and widgets
};

struct TestSection {
    std::string title;
    std::vector<TestAlert> alerts;
};

// Section 1 is the first. The last one has what the others lack.
const std::vector<TestSection>& testSections();
const TestAlert* findTestAlert(int tag);
