using Game.Common.Definitions.Enums;

namespace Client.Rewards;

public static class ResourceTypeExtensions
{
    /// <summary>Returns the name for icons in texts, as in "Icons-GoldKrobles". All other resources get the icon of krobles.</summary>
    public static string CurrencyIconName(this ResourceType type) =>
        type == ResourceType.GoldKrobles ? nameof(ResourceType.GoldKrobles) : nameof(ResourceType.Krobles);
}
