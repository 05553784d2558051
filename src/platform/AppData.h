#pragma once

#include "common/SavedRecord.h"
#include "platform/AppInfo.h"
#include "platform/AppPurchase.h"
#include "platform/AppSettings.h"

// What belongs to the installation, not to the progress in the game: one save file with three records. The
// data manager owns it.
class AppData : public SavedRecord {
public:
    static AppData* shared();  // the latest one made; before there is any, what the file holds

    AppData();
    ~AppData() override;

    AppInfo* getAppInfo() const { return info_; }
    AppSettings* getAppSettings() const { return settings_; }
    AppPurchase* getAppPurchase() const { return purchase_; }

    void applicationLaunched() { info_->applicationLaunched(); }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    engine::Ptr<AppInfo> info_;
    engine::Ptr<AppSettings> settings_;
    engine::Ptr<AppPurchase> purchase_;
};
