#pragma once

#include "liveops/EventWindows.h"
#include "ui/HelpAlert.h"

// The windows around that of the pinata party.

extern const EventHeader kPinataPartyHeader;

// The party begins, all pinatas are broken, or its time is over.
class PinataPartyStateAlert : public EventStateAlert {
public:
    enum Status : int { Start = 1, Finish, Timeout };

    static PinataPartyStateAlert* createStartAlert() { return createAlert<PinataPartyStateAlert>(Start); }
    static PinataPartyStateAlert* createFinishAlert() { return createAlert<PinataPartyStateAlert>(Finish); }
    static PinataPartyStateAlert* createTimeoutAlert() { return createAlert<PinataPartyStateAlert>(Timeout); }
    explicit PinataPartyStateAlert(Status status);

    bool createView() override;

private:
    const Status status_;
};

class PinataPartyHelpAlert : public HelpAlert {
public:
    static PinataPartyHelpAlert* create() { return createAlert<PinataPartyHelpAlert>(); }
    PinataPartyHelpAlert();
};
