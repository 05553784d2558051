/*
 * Declares the window for the player's name, picture and frame, which also feeds its two tables
 * and listens to its name field. Those two roles are private bases, so outside code can't use the
 * window through them. What belongs to one kind, from the pending choice to its tab, table and
 * preview, sits in one Album.
 */
#pragma once

#include "data/player/ProfileData.h"
#include "engine/text/EditBox.h"
#include "framework/view/TDTableLayer.h"
#include "ui/AlertBoard.h"
#include "ui/RadioMenuItem.h"

class ProfileMenuItem;

// Chooses the player's name, picture and frame. The name is kept at once, the others when they are confirmed.
class EditProfileAlert : public AlertBoard,
                         private tandrel2d::TDTableLayerDataSource,
                         private engine::EditBoxDelegate {
public:
    // The values index albums_ here and kKinds in the source file, so they must stay 0 and 1 in
    // this order.
    enum ProfileType : int { kAvatars, kFrames };

    static EditProfileAlert* create(ProfileType tab) { return createAlert<EditProfileAlert>(tab); }
    explicit EditProfileAlert(ProfileType tab);

    bool createView() override;

private:
    struct Album {
        // The position in this list decides the row and column of a tile.
        std::vector<int> ids;
        // Pending until confirmed; it may be a locked id.
        int chosen = 0;
        engine::Ptr<RadioMenuItem> tab;
        engine::Ptr<tandrel2d::TDTableLayer> table;  // from the first visit on
        engine::Ptr<engine::Node> preview;
    };

    void createNameBox();
    void createTab(ProfileType type, float x);
    void openTab(ProfileType type);
    void updatePreview(ProfileType type);
    void didSelect(ProfileMenuItem* item);
    void showLockedInfo(const std::string& info);
    void confirmMenuItemAction();
    void setEditing(bool isEditing);

    unsigned int tableLayerNumberOfRows(tandrel2d::TDTableLayer* table) override;
    tandrel2d::TDTableLayerCell* tableLayerCellForRow(tandrel2d::TDTableLayer* table,
                                                      unsigned int row) override;
    void editBoxEditingDidBegin(engine::EditBox* box) override;
    void editBoxReturn(engine::EditBox* box) override;

    const ProfileType firstTab_;
    const engine::Ptr<ProfileData> profile_;
    Album albums_[2];  // by ProfileType
    Hold editHold_;    // while the name is typed
    engine::Ptr<engine::EditBox> nameBox_;
    engine::Ptr<PositiveAlertMenuItem> confirmItem_;
    // The latest notice about a locked item, null before the first.
    engine::Ptr<engine::Node> lockedInfo_;
};
