/*
 * Holds the keys of tests in the server's group entries, so each value must match its spelling
 * exactly.
 */
namespace Game.Common.ABTest;

public static class AbTestNames
{
    public const string DynamicShop = "dynamic_shop";
    public const string SkipMetaTutorial = "skip_meta_tutor";
    public const string WarmupCommonResources = "warmup_common_resources";
    public const string HardCurrencyLocation = "hard_currency_location";
}
