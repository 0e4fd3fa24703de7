using Block = Client.Features.ClientStoreGroupType;

namespace Lobby.Shop;

/// <summary>The scroll position of a tab.</summary>
/// <param name="BorderValue">The position, from 0 at the beginning of the strip to 1 at its end.</param>
public sealed record ShopGroupScrollBorders(float BorderValue, ClientStoreGroupType GroupType);

/// <summary>Calculates the positions of the blocks in the shop's scrollable strip. All sizes match the view, in canvas units.</summary>
internal sealed class ShopLayout
{
    /// <summary>The width that is used until the view has reported its own.</summary>
    public const float ScreenSize = 2436f;

    private const float StartEndOffset = 150f;
    private const float GroupOffset = 40f;
    private const float DefaultBorders = 30f;
    private const float DefaultOffset = 40f;
    private const float CardWidth = 445f;

    // When the shop scrolls to a block, this much of the previous one stays visible.
    private const float LeftFocus = 400f;

    // When the shop scrolls to a card, this many cards before it stay visible.
    private const int CardsBefore = 2;

    // Within this distance from the beginning of a block, its tab is always selected.
    private const float Tolerance = 300f;

    // Scroll positions are never reached exactly.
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

    /// <param name="cards">Returns the number of cards in a block.</param>
    /// <param name="getTab">Returns the tab of a block.</param>
    /// <param name="viewWidth">The width of the visible part.</param>
    /// <param name="isHardCurrencyFirst">Whether gold krobles follow the offers, instead of being at the end.</param>
    public ShopLayout(Func<Block, int> cards, Func<Block, Block> getTab, float viewWidth, bool isHardCurrencyFirst)
    {
        // The whole strip may fit into a wide window.
        _scrollWidth = Math.Max((2f * StartEndOffset) + GetSize(static _ => true) - viewWidth, 1f);
        var scrolled = StartEndOffset;
        foreach (var block in GetOrder(isHardCurrencyFirst))
        {
            var tab = getTab(block.Type);
            if (cards(block.Type) == 0 || _scrollPoints.Exists(point => point.GroupType == tab))
                continue;
            var blockStart = scrolled > LeftFocus ? scrolled - LeftFocus : scrolled;
            // The strip can't scroll beyond its end, but in a wide window several blocks may begin there.
            _scrollPoints.Add(new(Math.Min(blockStart / _scrollWidth, 1f), tab));
            scrolled += GetSize(block => getTab(block.Type) == tab);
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

    /// <summary>Returns the scroll position at which a card of the block is visible.</summary>
    public float GetScrollPosition(ShopGroupScrollBorders tab, int card) =>
        Math.Min(tab.BorderValue + (Math.Max(card - CardsBefore, 0) * (CardWidth + DefaultOffset) / _scrollWidth), 1f);

    /// <summary>Returns the tab for a scroll position.</summary>
    /// <param name="attention">The scroll position, from 0 to 1.</param>
    /// <param name="active">The selected tab, which stays selected between two blocks.</param>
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

    /// <summary>Whether the strip has reached the position of a tab.</summary>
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

    /// <param name="Width">The width of a card.</param>
    /// <param name="Offset">The distance between two cards.</param>
    /// <param name="Borders">The margin on each side.</param>
    /// <param name="HasGroupOffset">Whether there is a gap to the next block.</param>
    /// <param name="HasTwoRows">Whether the cards are arranged in two rows.</param>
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
