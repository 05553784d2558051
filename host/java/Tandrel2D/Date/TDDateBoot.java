package Tandrel2D.Date;

import engine.Engine;

public final class TDDateBoot {
    private TDDateBoot() {}

    static double getSystemRealUpTime() {
        return Engine.bootSeconds();
    }
}
