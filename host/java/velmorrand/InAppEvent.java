package velmorrand;

import host.Options;

public final class InAppEvent {
    private InAppEvent() {}

    /** 0 unknown, 1 the fall-back, 3 has the merge game unlocked from the start. */
    static int getUserGroup() {
        return Options.number("group", 0);
    }
}
