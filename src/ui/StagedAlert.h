#pragma once

#include <array>
#include <string>
#include <vector>

#include "ui/AlertBoard.h"
#include "ui/Look.h"

// A page that explains: its pieces pop in one after another, then a tap anywhere closes it. Places are design
// units from the middle of the page.
class StagedAlert : public AlertBoard {
public:
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;

protected:
    explicit StagedAlert(float height, std::vector<std::string> sheets = {});

    // The piece appears in its turn, the next one `gap` seconds later.
    template <class T>
    T* stage(T* piece, engine::Vec2 at, float gap = 0.05f) {
        pieces_.push_back({piece, gap});
        return put(this, piece, anchor::middle, at);
    }
    template <class T>
    T* stageItem(T* item, engine::Vec2 at, float gap = 0.05f) {  // a button
        pieces_.push_back({item, gap});
        return put(menu_.get(), item, anchor::middle, at);
    }
    void stageTitle(const std::string& title, float y);
    void stageTapToContinue(const TextLook& look, float y);

    // A picture with its text, each moved from the middle of the two.
    engine::Node* tip(const std::string& file, engine::Vec2 pictureAt, LocalizedLabel* text,
                      engine::Vec2 textAt);

    // Three steps in rows, their pictures left, right and left, with the words beside them. Arrows lead to
    // the next one between the rows, where no language's words come.
    struct Step {
        engine::Node* picture;
        std::string words;
    };
    static constexpr const char* kStepsSheet = "RestaurantLayer/RestaurantHelpAlert/RestaurantHelpAlert";
    void stageSteps(const std::array<Step, 3>& steps, float y);

    void runShowAlertAction(Animation animation) override;
    void runDismissAlertAction(Animation animation, bool done) override;
    void showActionDone() override;

private:
    struct Piece {
        engine::Ptr<engine::Node> node;
        float gap;
    };
    std::vector<Piece> pieces_;
    bool closesOnTouch_ = false;
};
