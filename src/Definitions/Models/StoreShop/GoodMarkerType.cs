/*
 * Lists the stickers that goods can carry and maps them to localisation keys.
 */
namespace Game.Common.Definitions.Models.StoreShop;

public enum GoodMarkerType : byte
{
    None = 0,
    Discount = 1,
    Bestseller = 2,
    MostProfitable = 3,
    NPercentLarger = 4,
    TimeLimited = 5,
    Benefit = 6,
}

public static class GoodMarkerTypeExtensions
{
    /// <summary>
    /// None and numbers outside the enum give an empty string, not an exception, so a new marker
    /// silently has no key until it gets a case here.
    /// </summary>
    public static string GetLocalisationKey(this GoodMarkerType markerType) => markerType switch
    {
        GoodMarkerType.Discount => "GOOD_MARKER_DISCOUNT",
        GoodMarkerType.Bestseller => "GOOD_MARKER_BESTELLER",
        GoodMarkerType.MostProfitable => "GOOD_MARKER_MOST_PROFITABLE",
        GoodMarkerType.NPercentLarger => "GOOD_MARKER_NPERSENT_LARGER",
        GoodMarkerType.TimeLimited => "GOOD_MARKER_TIME_LIMITED",
        GoodMarkerType.Benefit => "GOOD_MARKER_BENEFIT",
        _ => "",
    };
}
