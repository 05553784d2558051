/*
 * Sorts the gallery's entries into titled sections and gives each a number by which it can be
 * found. A fixed table names the known entries; those of the gallery that it doesn't name are
 * gathered into a last section. The whole list is built once, on first use, and findTestAlert()
 * searches it by number. Entries are tied to the gallery by name alone, so both sides have to
 * spell it alike.
 */
#include "debug/TestAlerts.h"

#include <algorithm>
#include <set>

#include "debug/Gallery.h"

namespace {

// One above 75, the highest number in the table. A new named entry has to stay below it, or this
// has to be raised, so that no number occurs twice.
constexpr int kFirstOtherTag = 76;

// Each row holds the number, the title and the gallery's name for the entry. The numbers needn't
// follow the order of the rows, as 16 after 19 shows, but each may occur only once, since a search
// stops at the first match.
std::vector<TestSection> namedSections() {
    return {
        {"新版本", {{1, "版本更新提醒", "UpdateReminder"}, {2, "版本更新奖励", "UpdateReward"}}},
        {"IAP",
         {{3, "购买成功_钻石", "PurchasedDiamonds"},
          {4, "购买成功_礼包", "PurchasedPack"},
          {5, "购买失败_钻石", "PurchaseFailedDiamonds"},
          {6, "购买失败_礼包", "PurchaseFailedPack"},
          {7, "预注册奖励领取界面", "ClaimPreregPack"},
          {8, "普通奖励领取界面", "ClaimRewards"},
          {17, "新手礼包", "BeginSale"},
          {18, "超级充能礼包", "ClockSale"},
          {19, "主厨礼包", "CookSale"},
          {16, "能量促销3X", "EnergySale"}}},
        {"合成",
         {{11, "合成图鉴", "ItemCollection"},
          {12, "合成仓库", "Inventory"},
          {13, "能量商店", "EnergyStore"},
          {14, "合成商店", "Store"},
          {15, "随机棋子信息", "RandomItemInfo"},
          {20, "能量助力", "EnergyBoost"},
          {21, "能量助力TipNode_X2", "EnergyBoostTipX2"},
          {22, "能量助力TipNode_X4", "EnergyBoostTipX4"},
          {23, "能量助力TipNode_X2_Extra", "EnergyBoostTipX2Extra"},
          {24, "能量助力TipNode_X4_Extra", "EnergyBoostTipX4Extra"},
          {25, "能量助力帮助_X2", "EnergyBoostHelpX2"},
          {26, "能量助力帮助_X4", "EnergyBoostHelpX4"},
          {27, "使用五彩棋子", "UseRainbow"},
          {28, "使用剪刀棋子", "UseScissors"},
          {29, "使用三选一宝箱", "UseChoice"},
          {30, "戳破泡泡二次确认", "BreakBubbleEnsure"},
          {32, "烹饪过量菜品二次确认", "CookMoreOrderEnsure"},
          {33, "烹饪无用菜品二次确认", "CookNoOrderEnsure"},
          {31, "原料无用变化二次确认", "IngredientChangeEnsure"},
          {34, "撤销做菜二次确认", "CancelCookEnsure"},
          {35, "加速券说明", "CookingBoostInfo"},
          {36, "烹饪帮助", "CookHelp"},
          {37, "烈焰模式帮助_五火", "FlambeHelp"},
          {38, "烈焰模式帮助_接力", "FlambeHelpRelay"},
          {39, "烈焰加速开始_五火", "FlambeChef"},
          {40, "烈焰加速开始_接力", "FlambeChefRelay"},
          {41, "烹饪升级奖励", "LevelUp"}}},
        {"餐厅",
         {{10, "视频转盘大奖领取", "ClaimFromChest"},
          {9, "视频转盘弹框", "VideoSpin"},
          {42, "餐厅主宝箱奖励", "ClaimMainChest"},
          {43, "餐厅装修任务", "RestaurantTask"},
          {44, "餐厅敬请期待", "ComingSoon"},
          {45, "餐厅完成", "RestaurantComplete"},
          {46, "餐厅解锁", "RestaurantUnlock"},
          {47, "餐厅帮助", "RestaurantHelp"},
          {48, "餐厅选择", "RestaurantChose"},
          {49, "餐厅评价", "RestaurantRate"},
          {50, "餐厅卡片_已完成", "RestaurantCardCompleted"},
          {51, "餐厅卡片_当前房间", "RestaurantCardCurrent"},
          {52, "餐厅卡片_未解锁", "RestaurantCardLocked"},
          {53, "餐厅卡片_敬请期待", "RestaurantCardComingSoon"}}},
        {"其他",
         {{67, "编辑资料", "EditProfile"},
          {68, "设置", "Settings"},
          {69, "选择语言", "Languages"},
          {70, "关于游戏_个性化广告", "About"},
          {71, "个性化广告_OK", "PersonalizedAds"},
          {72, "个性化广告_更新授权", "PersonalizedAdsRefused"},
          {74, "更多游戏", "MoreGames"},
          {75, "退出游戏", "QuitGame"}}},
        {"引导",
         {{54, "1_1 ~ 5_1", "Guides1"},
          {55, "6_1 ~ 10_1", "Guides6"},
          {56, "11_1 ~ 15_1", "Guides11"},
          {57, "16_1 ~ 20_1", "Guides16"},
          {58, "21_1 ~ 25_1", "Guides21"},
          {59, "26_1 ~ 30_1", "Guides26"},
          {60, "31_1 ~ 35_1", "Guides31"},
          {61, "36_1 ~ 40_1", "Guides36"},
          {62, "41_1 ~ 45_1", "Guides41"},
          {63, "46_1 ~ 49_1", "Guides46"},
          {64, "能量助力X2引导", "GuidesEnergyBoostX2"},
          {65, "能量助力X4引导", "GuidesEnergyBoostX4"},
          {66, "开局对白引导", "DialogueGuide"}}},
    };
}

// Live events, endless sales and whatever else has come since.
TestSection othersThan(const std::vector<TestSection>& sections) {
    // Collects the names of all sections first, so each gallery entry below needs only one lookup.
    std::set<std::string> named;
    for (const TestSection& section : sections)
        for (const TestAlert& alert : section.alerts) named.insert(alert.entry);
    TestSection others{"更多", {}};
    // Goes up only when an entry is taken, so these numbers have no gaps. They follow the order of
    // the gallery: a new unnamed entry shifts the number of each unnamed one after it. Such an
    // entry has no title of its own and shows its name instead.
    int tag = kFirstOtherTag;
    for (const GalleryEntry& entry : Gallery::entries())
        if (!named.contains(entry.name)) others.alerts.push_back({tag++, entry.name, entry.name});
    return others;
}

}  // namespace

const std::vector<TestSection>& testSections() {
    // The lambda runs on the first call only. The list is constant afterwards, so references and
    // pointers into it stay valid for later callers.
    static const std::vector<TestSection> all = [] {
        std::vector<TestSection> sections = namedSections();
        // The last section is worked out from the named ones before it is added to them.
        sections.push_back(othersThan(sections));
        return sections;
    }();
    return all;
}

const TestAlert* findTestAlert(int tag) {
    for (const TestSection& section : testSections()) {
        // Compares the tag member of each alert with the number.
        const auto found = std::ranges::find(section.alerts, tag, &TestAlert::tag);
        // Turns the iterator into a pointer into the static list, which the caller must not
        // delete.
        if (found != section.alerts.end()) return &*found;
    }
    // Reached for a number that no section has, such as 73 or 0, so callers have to check for
    // null.
    return nullptr;
}
