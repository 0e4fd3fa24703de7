using System.Globalization;

namespace Lobby.BattlePass;

public interface IPartiallyVisibleCollectionFactory
{
    /// <param name="labelFormat">The format of the label with the number of unseen items, such as "+{0}".</param>
    PartiallyVisibleCollection Create(string labelFormat);
}

public sealed class PartiallyVisibleCollectionFactory : IPartiallyVisibleCollectionFactory
{
    public PartiallyVisibleCollection Create(string labelFormat) => new(labelFormat);
}

/// <summary>Counts the items of a scrollable list that the player hasn't seen yet.</summary>
public sealed partial class PartiallyVisibleCollection(string labelFormat) : ReactiveObject<PartiallyVisibleCollection>
{
    private int _hiddenCount;

    /// <summary>Null when everything has been seen.</summary>
    [Observable] public partial string? Label { get; private set; }

    public void Begin(int count) => Show(count);

    /// <summary>Counts one item as seen. Call it once per item.</summary>
    public void See() => Show(_hiddenCount - 1);

    private void Show(int hiddenCount)
    {
        _hiddenCount = hiddenCount;
        Label = hiddenCount > 0 ? string.Format(CultureInfo.InvariantCulture, labelFormat, hiddenCount) : null;
    }
}
