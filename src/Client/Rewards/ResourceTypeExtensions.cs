using Game.Common.Definitions.Enums;

namespace Client.Rewards;

public static class ResourceTypeExtensions
{
    /// <summary>For icons in texts, as in "Icons-GoldKrobles". What is no currency is shown as krobles.</summary>
    public static string CurrencyIconName(this ResourceType type) =>
        type == ResourceType.GoldKrobles ? nameof(ResourceType.GoldKrobles) : nameof(ResourceType.Krobles);
}
