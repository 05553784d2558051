#pragma once

#include <string>

namespace engine {

// What every node that shows a text has in common, whatever draws its letters.
class TextNode {
public:
    virtual ~TextNode() = default;
    virtual void setString(const std::string& text) = 0;
    virtual const std::string& getString() const = 0;
};

}  // namespace engine
