package Analysis.ThinkingAnalytics;

import engine.Engine;
import java.util.Arrays;
import java.util.stream.Collectors;

/** Writes every event into the log in place of sending it. */
public final class TAManager {
    private TAManager() {}

    private static void write(String event, Object... values) {
        Engine.log("Analytics: " + event
                + Arrays.stream(values).map(value -> " " + value).collect(Collectors.joining()));
    }

    static void appLaunch(boolean first, String language, int cookLevel, int diamonds) {
        write("appLaunch", first, language, cookLevel, diamonds);
    }

    /** The transaction's id stays out of the log. */
    static void pay(int product, boolean first, float price, int scene, int userDiamonds, int diamonds, int cookLevel,
            String transaction) {
        write("pay", product, first, price, scene, userDiamonds, diamonds, cookLevel);
    }

    static void videoAdCompleted(int scene, int today) {
        write("videoAdCompleted", scene, today);
    }

    static void gemsChanged(boolean consumed, int consumeScene, int bonusScene, int diamonds, int userDiamonds) {
        write("gemsChanged", consumed, consumeScene, bonusScene, diamonds, userDiamonds);
    }

    static void restaurantBuild(int restaurant, int chest, int step) {
        write("restaurantBuild", restaurant, chest, step);
    }

    static void cookLevelUp(int level) {
        write("cookLevelUp", level);
    }

    static void purchaseEnergy(int offer, int cookLevel) {
        write("purchaseEnergy", offer, cookLevel);
    }

    static void seasonPass(int cookLevel, int pass, int passLevel) {
        write("seasonPass", cookLevel, pass, passLevel);
    }

    static void seasonPassPurchase(int cookLevel, int pass, int passLevel, int product) {
        write("seasonPassPurchase", cookLevel, pass, passLevel, product);
    }

    static void miniMerge(int cookLevel, int item, int itemLevel) {
        write("miniMerge", cookLevel, item, itemLevel);
    }

    static void leaderboard(int cookLevel, int action, int round, int stars) {
        write("leaderboard", cookLevel, action, round, stars);
    }

    static void mission(int orderLevel, int index) {
        write("mission", orderLevel, index);
    }

    static void missionCompleted(int orderLevel, int day, int mission) {
        write("missionCompleted", orderLevel, day, mission);
    }

    static void mergeOrder(int order, int type, int difficulty, int cookLevel) {
        write("mergeOrder", order, type, difficulty, cookLevel);
    }

    static void event(String name) {
        write(name);
    }

    static void event(String name, String[] properties, String[] values) {
        final StringBuilder line = new StringBuilder(name);
        for (int i = 0; i < Math.min(properties.length, values.length); ++i)
            line.append(' ').append(properties[i]).append('=').append(values[i]);
        write(line.toString());
    }

    static void abTest1(int tag) {
        write("abTest1", tag);
    }

    static void abTest2(int tag) {
        write("abTest2", tag);
    }

    static void abTest3(int tag) {
        write("abTest3", tag);
    }

    static void setUserPropertyInt(String name, int value) {
        write("property", name, value);
    }

    static void setUserPropertyOnceInt(String name, int value) {
        write("property once", name, value);
    }
}
