package IAP;

import Network.NetworkManager;
import host.Game;
import host.Options;
import host.Saves;
import host.Table;
import java.util.Arrays;
import java.util.Properties;

/** A shop that takes no money: it answers as the option "shop" says. */
public final class IAPManager {
    private static final double ANSWER_SECONDS = 0.5;
    private static final double LATE_SECONDS = 20;
    private static final int CANCELLED = 1;
    private static final int CONNECTION_FAILED = 4;

    private IAPManager() {}

    private static native boolean jniIsConsumableProduct(String id);
    private static native void jniUpdateAllPricesSuccess(String[] ids, String[] prices);
    private static native void jniUpdateAllPricesFailed();
    private static native void jniPurchaseCompleted(String id, String transaction, boolean alert);
    private static native void jniPurchaseCompletedQuantity(String id, String transaction, int quantity, boolean alert);
    private static native void jniPurchaseCompletedMutiProducts(String[] ids, String transaction, int quantity, boolean alert);
    private static native void jniPurchaseFailed(String id, int code);
    private static native void jniPurchasePending();

    static void staticInit() {
        for (String transaction : PendingPurchases.transactions()) Game.report(() -> complete(transaction));
    }

    static void staticSetSystemAlert(int mode) {}

    static void staticShowAlertPurchaseSuccess(String text) {}

    static void staticUpdateAllPrices(String[] ids) {
        Game.report(ANSWER_SECONDS, () -> {
            final Properties prices = Table.read("prices.properties");
            if (prices.isEmpty() || !NetworkManager.isNetworkAvailable()) {
                jniUpdateAllPricesFailed();
            } else {
                jniUpdateAllPricesSuccess(ids,
                        Arrays.stream(ids).map(id -> prices.getProperty(id, "")).toArray(String[]::new));
            }
        });
    }

    static void staticPurchaseProduct(String id, boolean consumable) {
        switch (Options.get("shop", "success")) {
            case "cancelled" -> Game.report(ANSWER_SECONDS, () -> jniPurchaseFailed(id, CANCELLED));
            case "failed" -> Game.report(ANSWER_SECONDS, () -> jniPurchaseFailed(id, CONNECTION_FAILED));
            default -> pay(id);
        }
    }

    /** Once it is kept the purchase is paid: what this run does not report, the next one does. */
    private static void pay(String id) {
        final String transaction = PendingPurchases.add(id);
        if (transaction == null) {
            // The game tells the player of no other failure.
            Game.report(ANSWER_SECONDS, () -> jniPurchaseFailed(id, CANCELLED));
            return;
        }
        switch (Options.get("shop", "success")) {
            case "restart" -> {}
            case "late" -> Game.report(LATE_SECONDS, () -> complete(transaction));
            case "pending" -> {
                Game.report(ANSWER_SECONDS, IAPManager::jniPurchasePending);
                Game.report(LATE_SECONDS, () -> complete(transaction));
            }
            case "twice" -> {
                Game.report(ANSWER_SECONDS, () -> jniPurchaseCompleted(id, transaction, false));
                Game.report(2 * ANSWER_SECONDS, () -> complete(transaction));
            }
            default -> Game.report(ANSWER_SECONDS, () -> complete(transaction));
        }
    }

    private static void complete(String transaction) {
        final String id = PendingPurchases.product(transaction);
        if (id == null) return;
        jniPurchaseCompleted(id, transaction, false);
        // What the game could not save the next start reports again.
        if (!Saves.areWaiting()) PendingPurchases.remove(transaction);
    }
}
