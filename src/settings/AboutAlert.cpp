/*
 * Shows the game's information text with buttons for the terms and the privacy policy, and, where
 * needed, an entry about personalized ads. Whether that entry exists is settled in the
 * constructor, because createView moves the other contents up to make room for it.
 */
#include "settings/AboutAlert.h"

#include "common/BuildSettings.h"
#include "framework/system/TDAppHelper.h"
#include "platform/AdManager.h"
#include "settings/PersonalizedAdsAlert.h"
#include "ui/AlertInfoLabel.h"
#include "ui/AlertMenuItem.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kPageX = 340;
constexpr float kMakeRoom = 50;  // for the entry below

}  // namespace

int AboutAlert::m_personalizedType = 0;

AboutAlert::AboutAlert(bool forceEntry)
    : AlertBoard(card({1531, 1200}, {1455, 905}), FromTop),
      hasEntry_(forceEntry || AdManager::isUMPConsentOptionsRequired()) {}

bool AboutAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(text("Settings.about"));
    // With the entry the text moves from 665 to 715 and the page buttons from 280 to 330, which
    // leaves 150 free for it.
    const float lift = hasEntry_ ? kMakeRoom : 0;
    AlertInfoLabel* const info = AlertInfoLabel::create(text("About.info"), 0);
    info->setPerfectDimension(design(Size{1250, 500}));
    put(this, info, anchor::bottom, {0, 665 + lift});

    const auto addPage = [&](const char* title, const char* address, float x) {
        // The address is captured by value, since the handler outlives this call of addPage.
        const auto open = onClick([address] { TDAppHelper::openInAppUrl(address); });
        put(menu_.get(), PrivacyAlertMenuItem::createWithTitle(text(title), open), anchor::bottom,
            {x, 280 + lift});
    };
    addPage("About.TermsofUse", kTermsOfUseUrl, -kPageX);
    addPage("About.PrivacyPolicy", kPrivacyPolicyUrl, kPageX);
    if (hasEntry_) createPersonalizedAdsEntry();
    return true;
}

void AboutAlert::createPersonalizedAdsEntry() {
    put(menu_.get(),
        underlinedItem(text("AboutUs.PersonalizedAds"), style::info.sized(70), 900,
                       onClick([this] { personalizedAdsAction(); })),
        anchor::bottom, {0, 150});
}

void AboutAlert::personalizedAdsAction() {
    // Zero means undecided, so neither kind may have that value. Once set, the kind stays, even if
    // the consent changes during the run.
    if (m_personalizedType == 0)
        m_personalizedType = AdManager::isUMPConsentObtainedAndRejected()
                                 ? PersonalizedAdsAlert::kConsentRefused
                                 : PersonalizedAdsAlert::kInformational;
    pushAlert(PersonalizedAdsAlert::create(m_personalizedType));
}
