/*
 * Lets the player choose a picture and a frame from two tabbed tables, see them combined in a
 * preview, and type a name. Both tables share one code path: kKinds supplies the files, texts and
 * ProfileData members that differ, indexed by ProfileType. A tap goes from an item to didSelect,
 * which changes the album's pending id and refreshes the marks, the preview and the confirm
 * button. Confirming writes both ids to the profile, while the name is written as soon as editing
 * ends, and a new item loses its reminder as soon as it is chosen.
 */
#include "settings/EditProfileAlert.h"

#include <algorithm>
#include <map>

#include "common/EventManager.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "framework/view/TDScrollMenu.h"
#include "ui/AlertMenuItem.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kColumns = 4;
// Four tiles of 330 fill the width of 1320. The height of 880 holds two rows and two thirds of a
// third, so a cut row hints at more.
constexpr Size kRow{1320, 330}, kTile{330, 330}, kView{1320, 880};
constexpr Vec2 kPreview{350, 1800};
// The field is 815 wide, so its left edge is 975 - 815 / 2 = 567.5.
constexpr float kNameLeft = 567.5f;  // of the field, whose middle is at 975
constexpr int kLongestName = 15;
constexpr const char* kNameFont = "Arial";
constexpr float kNameFontSize = 84;
constexpr float kEndOfEdit = 0.2f;  // the touch that ends it presses nothing

constexpr TextLook kTabOff{
    .size = 78, .color = 0xc76439ff, .shadow = 0xfff5d2ff, .shadowOffset = {0, -2}, .shadowBlur = 1};
constexpr TextLook kTabOn{
    .size = 80, .outline = 0xd16e0dff, .shadow = 0xd16e0dff, .shadowOffset = {0, -3}, .shadowBlur = 3};
constexpr ByLanguage kTabTitleLift{3, {{kLanguageHindi, -2}}};

constexpr TextLook kLockedLook{.outline = 0x404040ff, .shadow = 0x00000099};
constexpr ByLanguage kLockedFontSize{80,
                                     {{kLanguageSimplifiedChinese, 70},
                                      {kLanguageTraditionalChinese, 70},
                                      {kLanguageJapanese, 70},
                                      {kLanguageThai, 90}}};

// What differs between the pictures and the frames.
struct Kind {
    const char* name;  // of its files
    const char* tabTitle;
    float scale;  // of a picture on its tile
    // Where the dot of a new item sits on the tile.
    Vec2 reminder;
    const char* tile;  // null: none
    // The frame has the higher one, so it lies over the picture whichever of the two was replaced
    // last.
    int zOrder;        // in the preview
    // By id. A locked id without an entry here gets an empty notice.
    std::map<int, const char*> unlockHints;

    // Pointers to members, called on the profile as (profile->*kind.chosen)(). The entries of
    // kKinds fill them by position, so a new field has to be added at the same place in both.
    int (ProfileData::*chosen)() const;
    void (ProfileData::*choose)(int);
    const std::vector<int>& (ProfileData::*standard)() const;
    const std::vector<int>& (ProfileData::*unique)() const;
    bool (ProfileData::*isLocked)(int) const;
    const std::vector<int>& (ProfileData::*news)() const;
    bool (ProfileData::*isNew)(int) const;
    void (ProfileData::*clearNew)(int);

    // For pictures, id 1001 gives "Profile/Avatar/Avatar_1001.webp", and with the prefix "Locked"
    // it gives "Profile/Avatar/LockedAvatar_1001.webp".
    std::string file(const char* prefix, int id) const {
        return std::string("Profile/") + name + "/" + prefix + name + "_" + std::to_string(id) + ".webp";
    }
};

// In the order of ProfileType, which is used as the index: pictures at 0, frames at 1.
const Kind kKinds[] = {
    {"Avatar",
     "EditProfile.avatar",
     0.87f,
     {255, 255},
     "EditProfileAlert/avatarBg.png",
     1,
     {{1001, "AvatarUnlock.TreasureSeason"},
      {1002, "AvatarUnlock.Halloween"},
      {1003, "AvatarUnlock.Easter"},
      {1004, "AvatarUnlock.Valentine"},
      {1005, "AvatarUnlock.Valentine"}},
     &ProfileData::getAvatarID,
     &ProfileData::setAvatarID,
     &ProfileData::getAvatarIDList,
     &ProfileData::getUniqueAvatarIDList,
     &ProfileData::isAvatarLocked,
     &ProfileData::getReminderNewAvatars,
     &ProfileData::isReminderNewAvatar,
     &ProfileData::clearReminderNewAvatar},
    {"Frame",
     "EditProfile.frame",
     0.75f,
     {250, 250},
     nullptr,
     2,
     {{1001, "FrameUnlock.Valentine"},
      {1002, "FrameUnlock.TreasureSeason"},
      {1003, "FrameUnlock.Halloween"},
      {1004, "FrameUnlock.Easter"},
      {1005, "FrameUnlock.5thAnniversary"},
      {1006, "FrameUnlock.Valentine"},
      {1007, "FrameUnlock.SaintPatrick"}},
     &ProfileData::getFrameID,
     &ProfileData::setFrameID,
     &ProfileData::getFrameIDList,
     &ProfileData::getUniqueFrameIDList,
     &ProfileData::isFrameLocked,
     &ProfileData::getReminderNewFrames,
     &ProfileData::isReminderNewFrame,
     &ProfileData::clearReminderNewFrame},
};

class EditProfileTabItem : public RadioMenuItem {
public:
    static EditProfileTabItem* create(const std::string& title, const Callback& callback) {
        return engine::createWith<EditProfileTabItem>([&](EditProfileTabItem& item) {
            return item.RadioMenuItem::init(look("EditProfileAlert/buttonBg_2.png", title, kTabOff),
                                            look("EditProfileAlert/buttonBg_1.png", title, kTabOn), callback);
        });
    }
    Vec2 getReminderPosition() override { return design(Vec2{595, 140}); }

private:
    // Builds one state of the tab. The title is made anew for each plate because its size, color
    // and outline differ between on and off.
    static Node* look(const char* background, const std::string& title, const TextLook& letters) {
        SpriteExt* const plate = frame(background);
        put(plate, label(title, letters, {490}), anchor::middle, {0, kTabTitleLift});
        return plate;
    }
};

}  // namespace

// One picture or frame to choose.
class ProfileMenuItem : public MenuItemSpriteExt {
public:
    static ProfileMenuItem* create(EditProfileAlert::ProfileType type, int id, ProfileData* profile) {
        return engine::create<ProfileMenuItem>(type, id, profile);
    }
    bool init(EditProfileAlert::ProfileType type, int id, ProfileData* profile) {
        if (!initWithImages(group({280, 280}), nullptr, nullptr, nullptr)) return false;
        // Has to be set before the first use of kind(), which would otherwise pick the entry for
        // pictures.
        type_ = type;
        id_ = id;
        profile_ = profile;
        if (kind().tile) put(this, frame(kind().tile), anchor::middle);
        // A locked item has its own picture file and a lock on top, but it can still be tapped:
        // didSelect then previews it and tells how to get it.
        const bool isLocked = (profile->*kind().isLocked)(id);
        put(this, picture(kind().file(isLocked ? "Locked" : "", id)), anchor::middle)->setScale(kind().scale);
        if (isLocked) put(this, frame("EditProfileAlert/lock.png"), anchor::bottomLeft, {40, 40});
        if ((profile->*kind().isNew)(id)) showDotReminder();
        return true;
    }

    EditProfileAlert::ProfileType getType() const { return type_; }
    int getID() const { return id_; }
    // Sets or removes the check mark. Being chosen also counts as having been seen, so the
    // reminder goes from both the tile and the profile. As rows call this when they are filled,
    // that happens to an item chosen earlier too, without a tap.
    void setChosen(bool isChosen) {
        mark(check_, isChosen, this, "EditProfileAlert/check.png", anchor::bottomLeft, {240, 55});
        if (!isChosen || !(profile_->*kind().isNew)(id_)) return;
        hiddenReminder();
        (profile_->*kind().clearNew)(id_);
    }
    Vec2 getReminderPosition() override { return design(kind().reminder); }

private:
    const Kind& kind() const { return kKinds[type_]; }

    EditProfileAlert::ProfileType type_ = EditProfileAlert::kAvatars;
    int id_ = 0;
    Ptr<ProfileData> profile_;
    Ptr<SpriteExt> check_;
};

namespace {

class ProfileTableLayerCell : public TDTableLayerCell {
public:
    static constexpr const char* kIdentifier = "ProfileTableLayerCell";

    static ProfileTableLayerCell* create() {
        return engine::createWith<ProfileTableLayerCell>([](ProfileTableLayerCell& cell) {
            if (!cell.init(kIdentifier)) return false;
            cell.setContentSize(design(kRow));
            cell.menu_ = TDScrollMenu::create();
            cell.menu_->setContentSize(cell.getContentSize());
            put(&cell, cell.menu_.get(), anchor::bottomLeft)->setAnchorPoint(anchor::bottomLeft);
            return true;
        });
    }
    void reload(const Vector<ProfileMenuItem*>& items) {
        // A reused cell still holds the tiles of the row it showed before.
        menu_->removeAllChildren();
        items_ = items;
        for (int i = 0; i < items.size(); ++i)
            put(menu_.get(), items[i], anchor::topLeft, gridPlace(i, kColumns, kTile));
    }
    // Goes through the whole row, so the tile chosen before loses its mark in the same pass. A row
    // without the id ends up with no mark.
    void showChosen(int id) {
        for (ProfileMenuItem* const item : items_) item->setChosen(item->getID() == id);
    }

private:
    Ptr<TDScrollMenu> menu_;
    Vector<ProfileMenuItem*> items_;
};

}  // namespace

// --- The window ---

EditProfileAlert::EditProfileAlert(ProfileType tab)
    : AlertBoard([] {
          AlertLook look = card({1531, 2350}, {1450, 2055});
          look.sheets = {"Alert/Settings/EditProfileAlert"};
          return look;
      }()),
      firstTab_(tab),
      profile_(&current::profile()) {
    // Takes copies of the chosen ids and the lists, so that closing the window without confirming
    // leaves the picture and frame in the profile as they were. The standard ids come first, then
    // the unique ones, and this order is the order of the tiles.
    for (const ProfileType type : {kAvatars, kFrames}) {
        Album& album = albums_[type];
        album.chosen = (profile_->*kKinds[type].chosen)();
        album.ids = (profile_->*kKinds[type].standard)();
        const std::vector<int>& unique = (profile_->*kKinds[type].unique)();
        album.ids.insert(album.ids.end(), unique.begin(), unique.end());
    }
}

bool EditProfileAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(text("EditProfile.title"));
    put(this, stretched("EditProfileAlert/cellBg.png", {1370, 1165}), anchor::bottom, {0, 390})
        ->setAnchorPoint(anchor::bottom);
    createTab(kAvatars, -330);
    createTab(kFrames, 330);
    createNameBox();
    // Made before a tile can be tapped, since didSelect switches this button on and off without a
    // check.
    confirmItem_ = addAnswer({text("EditProfile.confirm"), [this] { confirmMenuItemAction(); }}, 235);
    // Needs both tabs, because it switches each of them.
    openTab(firstTab_);
    updatePreview(kAvatars);
    updatePreview(kFrames);
    return true;
}

void EditProfileAlert::createTab(ProfileType type, float x) {
    const Ptr<RadioMenuItem> tab =
        EditProfileTabItem::create(text(kKinds[type].tabTitle), onClick([this, type] { openTab(type); }));
    // The tab carries a dot as long as its kind has new items; didSelect takes it off once the
    // last one has been seen.
    if (!(profile_->*kKinds[type].news)().empty()) tab->showDotReminder();
    albums_[type].tab = put(menu_.get(), tab.get(), anchor::bottom, {x, 1405});
}

void EditProfileAlert::createNameBox() {
    put(this, stretched("EditProfileAlert/nameBg.png", {815, 0}), anchor::bottomLeft, {975, 1740});
    put(this, label(text("ProfileAlert.Name", kMergeTextFile), style::info.sized(86), {800, 150}),
        anchor::bottomLeft, {kNameLeft, 1900})
        ->setAnchorPoint(anchor::left);

    nameBox_ = EditBox::create(design(Size{550, 165}));
    nameBox_->setFont(kNameFont, design(kNameFontSize));
    nameBox_->setFontColor(kInfoLabelColor4B);
    nameBox_->setMaxLength(kLongestName);
    nameBox_->setString(profile_->getUserName());
    // Makes this window hear the start and the end of typing, on which the hold and the saving of
    // the name depend.
    nameBox_->setDelegate(this);
    put(this, nameBox_.get(), anchor::bottomLeft, {630, 1745})->setAnchorPoint(anchor::left);

    // A second way into the name field: the pencil opens the same keyboard.
    MenuItemSpriteExt* const edit = MenuItemSpriteExt::create(
        frame("EditProfileAlert/icon_edit.png"), [this](Ref*) { nameBox_->openKeyboard(); }, Size::zero);
    put(menu_.get(), edit, anchor::bottomLeft, {1300, 1735});
}

// --- Choosing ---

void EditProfileAlert::openTab(ProfileType type) {
    for (const ProfileType other : {kAvatars, kFrames}) {
        albums_[other].tab->switchMenuItem(other == type);
        // A tab that hasn't been opened yet has no table to hide.
        if (albums_[other].table) albums_[other].table->setVisible(other == type);
    }
    Album& album = albums_[type];
    // The table is made on the first visit and kept, so coming back to a tab only shows it again.
    if (!album.table) {
        album.table = TDTableLayer::create(design(kView), this);
        album.table->setRowHeight(design(kRow.height));
        put(this, album.table.get(), anchor::bottom, {0, 428})->setAnchorPoint(anchor::bottom);
    }
    // The notice may belong to an item of the tab being left.
    if (lockedInfo_) lockedInfo_->setVisible(false);
    const auto chosen = std::ranges::find(album.ids, album.chosen);
    // Brings the row of the chosen item to the top: index 9 lies in row 9 / 4 = 2. An id missing
    // from the list leaves the table where it is.
    if (chosen != album.ids.end())
        album.table->scrollRowToTop(static_cast<int>(chosen - album.ids.begin()) / kColumns, false);
}

void EditProfileAlert::updatePreview(ProfileType type) {
    Album& album = albums_[type];
    // The old image has to go first, as the new one is put at the same place.
    if (album.preview) album.preview->removeFromParent();
    album.preview = put(this, ::picture(kKinds[type].file("", album.chosen)), anchor::bottomLeft, kPreview,
                        kKinds[type].zOrder);
}

void EditProfileAlert::didSelect(ProfileMenuItem* item) {
    // While the name is being typed, and shortly after, a tap on a tile does nothing.
    if (editHold_) return;
    playEffect(kSoundButtonClick);
    const ProfileType type = item->getType();
    const Kind& kind = kKinds[type];
    Album& album = albums_[type];
    album.chosen = item->getID();
    // Only the visible rows need the change; the others read album.chosen when
    // tableLayerCellForRow fills them.
    for (const auto& [row, cell] : album.table->getVisibleCells())
        static_cast<ProfileTableLayerCell*>(cell.get())->showChosen(album.chosen);
    updatePreview(type);

    // The pending choice has already moved to the locked item at this point, so the preview shows
    // it; the disabled button below keeps it from being confirmed.
    if ((profile_->*kind.isLocked)(album.chosen)) {
        const auto hint = kind.unlockHints.find(album.chosen);
        showLockedInfo(hint == kind.unlockHints.end() ? "" : text(hint->second));
    }
    // Must follow showChosen, which is what removes the chosen id from the new ones.
    if ((profile_->*kind.news)().empty()) album.tab->hiddenReminder();
    // Both kinds count, whichever tab is open: picking an unlocked frame doesn't enable the button
    // while a locked picture is still chosen.
    confirmItem_->setEnabled(!profile_->isAvatarLocked(albums_[kAvatars].chosen) &&
                             !profile_->isFrameLocked(albums_[kFrames].chosen));
}

void EditProfileAlert::showLockedInfo(const std::string& info) {
    // Replaces the last notice, so that quick taps on several locked items don't pile up texts.
    if (lockedInfo_) lockedInfo_->removeFromParent();
    lockedInfo_ =
        put(this, label(info, kLockedLook.sized(kLockedFontSize), {1210, 300}), anchor::middle, {}, 20);
    floatAway(lockedInfo_, {0, -415}, {.rise = 100});
}

void EditProfileAlert::confirmMenuItemAction() {
    // Both ids are written before the event is posted, so whoever handles it reads the new ones.
    // The name isn't written here, because editBoxReturn has done that.
    for (const ProfileType type : {kFrames, kAvatars}) (profile_->*kKinds[type].choose)(albums_[type].chosen);
    EventManager::postEventUpdatedProfile();
    dismissAlert();
}

// --- The rows ---

unsigned int EditProfileAlert::tableLayerNumberOfRows(TDTableLayer* table) {
    const Album& album = albums_[table == albums_[kFrames].table ? kFrames : kAvatars];
    // Rounds up, so a last row that isn't full still counts: 9 ids give (9 + 3) / 4 = 3 rows, 8
    // give 2, and none give 0.
    return (album.ids.size() + kColumns - 1) / kColumns;
}

TDTableLayerCell* EditProfileAlert::tableLayerCellForRow(TDTableLayer* table, unsigned int row) {
    // The table itself tells which album is asked for; one that isn't the frames' table is taken
    // for the pictures'.
    const ProfileType type = table == albums_[kFrames].table ? kFrames : kAvatars;
    const Album& album = albums_[type];
    auto* cell = static_cast<ProfileTableLayerCell*>(
        table->dequeueReusableCellWithIdentifier(ProfileTableLayerCell::kIdentifier));
    // No cell to reuse, as when the table is first filled. The cast above relies on the identifier
    // belonging to this cell class alone.
    if (!cell) cell = ProfileTableLayerCell::create();
    Vector<ProfileMenuItem*> items;
    // The last row may be short: with 10 ids, row 2 starts at 8 and ends at min(12, 10) = 10, so
    // it gets two tiles.
    const size_t first = row * kColumns, end = std::min(first + kColumns, album.ids.size());
    for (size_t i = first; i < end; ++i) {
        ProfileMenuItem* const item = ProfileMenuItem::create(type, album.ids[i], profile_);
        // The item is captured as a plain pointer, since its own callback holding a counted
        // reference would keep it alive for good.
        item->setCallback([this, item](Ref*) { didSelect(item); });
        items.append(item);
    }
    cell->reload(items);
    // Comes after reload, as fresh tiles carry no check mark.
    cell->showChosen(album.chosen);
    return cell;
}

// --- The name ---

void EditProfileAlert::setEditing(bool isEditing) { editHold_ = isEditing ? hold() : nullptr; }

// Takes the hold that didSelect looks at; editBoxReturn lets it go with a delay.
void EditProfileAlert::editBoxEditingDidBegin(EditBox*) { setEditing(true); }

void EditProfileAlert::editBoxReturn(EditBox* box) {
    // Saved before the check below, so a name typed just as the window closes isn't lost.
    profile_->setUserName(box->getString());
    if (isDidDismiss()) return;
    runAction(after(kEndOfEdit, [this] {
        // Asked again because the window may have been dismissed during the delay.
        if (!isDidDismiss()) setEditing(false);
    }));
}
