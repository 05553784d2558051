#pragma once

#include <map>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "compiler/Build.h"
#include "compiler/art/Icons.h"
#include "compiler/art/Lettering.h"

namespace pack {

// Draws art descriptions: SVG with more words. `content/art/README.md` describes the language; the words
// themselves stand in `content/art/kit/`.
class Kit {
public:
    using Values = std::map<std::string, std::string>;

    explicit Kit(const Folders& folders);

    // The children of `art` as a whole SVG document of this size in design units.
    std::string draw(pugi::xml_node art, double width, double height, const Values& values = {});

    // The children of `art` with every word of the kit written out, for descriptions that hold more than a
    // drawing.
    std::string writeOut(pugi::xml_node art, const Values& values);

    // `text` with every $name and $[sum] replaced.
    std::string fill(std::string_view text, const Values& values);

    Lettering& lettering() { return lettering_; }

    // What was wrong in the descriptions so far, each fault once.
    const std::set<std::string>& problems() const { return problems_; }

private:
    struct Scope {
        Values values;                  // the word's own parameters, `w`, `h` and `uid` among them
        pugi::xml_node content;         // what the caller put inside the word
        const Scope* caller = nullptr;  // where that content was written
    };
    struct Box {
        double x, y, width, height;
    };

    void readWords(const std::filesystem::path& folder);
    void nameFonts();

    void drawChildren(pugi::xml_node parent, const Scope& scope);
    void drawNode(pugi::xml_node node, const Scope& scope);
    void drawContent(const Scope& scope);
    void drawWord(pugi::xml_node word, pugi::xml_node call, const Scope& scope);
    void drawPlain(pugi::xml_node node, const Scope& scope);
    void drawIcon(pugi::xml_node node, const Scope& scope);
    void drawLetters(pugi::xml_node node, const Scope& scope);
    void drawRepeat(pugi::xml_node node, const Scope& scope);
    void openPlaced(const Box& box, pugi::xml_node call, const Scope& scope);
    void writeAttribute(std::string_view name, std::string_view value);
    std::string paint(const std::string& value);

    std::string attribute(pugi::xml_node node, const char* name, const Scope& scope,
                          const char* otherwise = "");
    double number(pugi::xml_node node, const char* name, const Scope& scope, double otherwise);
    std::string lookUp(std::string_view name, const Values& values);
    void fail(std::string problem) { problems_.insert(std::move(problem)); }

    Icons icons_;
    Lettering lettering_;
    std::vector<std::unique_ptr<pugi::xml_document>> files_;
    std::map<std::string, pugi::xml_node, std::less<>> words_;
    std::map<std::string, pugi::xml_node, std::less<>> palette_;
    std::set<std::string> problems_;
    std::string out_;
    int lastId_ = 0;
    int depth_ = 0;
};

}  // namespace pack
