#pragma once

#include "platform/AdManager.h"
#include "ui/AlertBoard.h"
#include "ui/Look.h"

// An underlined text that can be tapped. The width is in design units.
MenuItemSpriteExt* underlinedItem(const std::string& title, const TextLook& look, float width,
                                  const engine::MenuItem::Callback& callback);

// Tells over the whole screen what personalised advertising is good for. Closes by itself once the consent
// service has answered.
class ConsentAlert : public AlertBoard {
public:
    bool createView() override;
    void onEnter() override;

protected:
    explicit ConsentAlert(const char* answerEvent);

    virtual void consentAnswered() = 0;  // a moment after the event
    void createReasons(float y);         // three ticked lines

private:
    const char* const answerEvent_;
};

// Leads to the options of the consent service.
class PersonalizedAdsAlert : public ConsentAlert {
public:
    using PersonalizedAdsType = int;
    static constexpr PersonalizedAdsType kInformational = 1, kConsentRefused = 2;

    static PersonalizedAdsAlert* create(PersonalizedAdsType type) {
        return createAlert<PersonalizedAdsAlert>(type);
    }
    explicit PersonalizedAdsAlert(PersonalizedAdsType type);

    bool createView() override;

private:
    void consentAnswered() override;

    const PersonalizedAdsType type_;
};

// Stands before the platform's own question about tracking.
class ATTPersonalizedAdsAlert : public ConsentAlert {
public:
    static constexpr ATTDisplayScene kMainScene = 0, kVideoSpin = 1;

    static ATTPersonalizedAdsAlert* create(ATTDisplayScene scene) {
        return createAlert<ATTPersonalizedAdsAlert>(scene);
    }
    explicit ATTPersonalizedAdsAlert(ATTDisplayScene scene);

    bool createView() override;

private:
    void consentAnswered() override { dismissAlert(); }
    void personalizedAdsAction();

    const ATTDisplayScene scene_;
    bool isRequesting_ = false;
};
