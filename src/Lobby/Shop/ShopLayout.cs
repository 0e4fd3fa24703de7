using Block = Client.Features.ClientStoreGroupType;

namespace Lobby.Shop;

/// <summary>Where a tab leads.</summary>
/// <param name="BorderValue">From 0 at the beginning of the strip to 1 at its end.</param>
public sealed record ShopGroupScrollBorders(float BorderValue, ClientStoreGroupType GroupType);

/// <summary>Knows where the blocks lie on the strip. Its measures are those of the view, in units of the canvas.</summary>
internal sealed class ShopLayout
{
    /// <summary>Until the view tells how wide it is.</summary>
    public const float ScreenSize = 2436f;

    private const float StartEndOffset = 150f;
    private const float GroupOffset = 40f;
    private const float DefaultBorders = 30f;
    private const float DefaultOffset = 40f;
    private const float CardWidth = 445f;

    // A block comes into view with a piece of the one before.
    private const float LeftFocus = 400f;

    // A card that is wanted isn't seen without its neighbours.
    private const int CardsBefore = 2;

    // So far around the beginning of a block its tab is sure to be chosen.
    private const float Tolerance = 300f;

    // Where a block begins that somebody has asked for is never hit exactly.
    private const float Precision = 0.0005f;

    private static readonly BlockMeasures[] Blocks =
    [
        new(Block.Offers, Width: 784f),
        new(Block.OffersMedium),
        new(Block.VipPass, Width: 1056f, Borders: 80f),
        new(Block.DailyReward, Offset: 50f),
        new(Block.AdvertisingReward, Borders: 40f, HasGroupOffset: false),
        new(Block.VipPassReward, HasGroupOffset: false),
        new(Block.Chests),
        new(Block.Skins, Offset: 150f, Borders: 80f),
        new(Block.KrobleMultipliers),
        new(Block.BpMultipliers),
        new(Block.Championships),
        new(Block.SoftCurrency, Width: 505f, HasTwoRows: true),
        new(Block.HardCurrency, Width: 505f, HasGroupOffset: false, HasTwoRows: true),
    ];

    private readonly List<ShopGroupScrollBorders> _scrollPoints = [];
    private readonly float _scrollWidth;

    /// <param name="cards">How many there are in a block.</param>
    /// <param name="merge">Finds the tab that a block belongs to.</param>
    /// <param name="viewWidth">So much is seen at once.</param>
    /// <param name="isHardCurrencyFirst">Gold stands behind the offers instead of at the end.</param>
    public ShopLayout(Func<Block, int> cards, Func<Block, Block> merge, float viewWidth, bool isHardCurrencyFirst)
    {
        // A window may be wide enough for all of it.
        _scrollWidth = Math.Max((2f * StartEndOffset) + GetSize(static _ => true) - viewWidth, 1f);
        var scrolled = StartEndOffset;
        foreach (var block in GetOrder(isHardCurrencyFirst))
        {
            var tab = merge(block.Type);
            if (cards(block.Type) == 0 || _scrollPoints.Exists(point => point.GroupType == tab))
                continue;
            var place = scrolled > LeftFocus ? scrolled - LeftFocus : scrolled;
            // Nothing scrolls beyond the end, though many blocks may begin there in a wide window.
            _scrollPoints.Add(new(Math.Min(place / _scrollWidth, 1f), tab));
            scrolled += GetSize(block => merge(block.Type) == tab);
        }
        if (_scrollPoints.Count == 0)
            return;
        _scrollPoints[0] = _scrollPoints[0] with { BorderValue = 0f };
        _scrollPoints[^1] = _scrollPoints[^1] with { BorderValue = 1f };

        float GetSize(Predicate<BlockMeasures> isCounted)
        {
            var size = 0f;
            foreach (var block in Blocks)
                size += isCounted(block) ? block.GetSize(cards(block.Type)) : 0f;
            return size;
        }
    }

    public ShopGroupScrollBorders? Find(Block tab) => _scrollPoints.Find(point => point.GroupType == tab);

    /// <summary>Where the strip has to be for one of the block's cards to be seen.</summary>
    public float GetPlace(ShopGroupScrollBorders tab, int card) =>
        Math.Min(tab.BorderValue + (Math.Max(card - CardsBefore, 0) * (CardWidth + DefaultOffset) / _scrollWidth), 1f);

    /// <summary>Finds the tab of what the player looks at.</summary>
    /// <param name="attention">From 0 to 1.</param>
    /// <param name="active">The tab that is chosen now. Between two blocks it stays.</param>
    public Block Select(float attention, Block active)
    {
        var next = _scrollPoints.FindIndex(point => point.BorderValue > attention);
        var current = _scrollPoints[next < 0 ? ^1 : Math.Max(next - 1, 0)];
        var following = next < 0 ? current : _scrollPoints[next];
        var tolerance = Tolerance / _scrollWidth;
        if (attention <= current.BorderValue + tolerance)
            return current.GroupType;
        if (attention >= following.BorderValue - tolerance)
            return following.GroupType;
        return active == following.GroupType ? active : current.GroupType;
    }

    /// <summary>The strip has come to where a tab leads.</summary>
    public bool IsAt(Block tab, float attention) => Find(tab) is { } point && Math.Abs(point.BorderValue - attention) < Precision;

    private static List<BlockMeasures> GetOrder(bool isHardCurrencyFirst)
    {
        var order = Blocks.ToList();
        if (isHardCurrencyFirst)
        {
            var gold = order.Find(static block => block.Type == Block.HardCurrency)!;
            order.Remove(gold);
            order.Insert(order.FindIndex(static block => block.Type == Block.VipPass) + 1, gold);
        }
        return order;
    }

    /// <param name="Width">Of a card.</param>
    /// <param name="Offset">Between two cards.</param>
    /// <param name="Borders">On both sides.</param>
    /// <param name="HasGroupOffset">Stands away from the next block.</param>
    /// <param name="HasTwoRows">Two cards take the room of one.</param>
    private sealed record BlockMeasures(
        Block Type, float Width = CardWidth, float Offset = DefaultOffset, float Borders = DefaultBorders, bool HasGroupOffset = true, bool HasTwoRows = false)
    {
        public float GetSize(int cards)
        {
            if (cards == 0)
                return 0f;
            var columns = HasTwoRows ? (int)Math.Round(cards / 2f, MidpointRounding.ToEven) : cards;
            return (HasGroupOffset ? GroupOffset : 0f) + (2f * Borders) + (Width * columns) + (Offset * Math.Max(columns - 1, 0));
        }
    }
}
