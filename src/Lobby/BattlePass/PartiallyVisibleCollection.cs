using System.Globalization;

namespace Lobby.BattlePass;

public interface IPartiallyVisibleCollectionFactory
{
    /// <param name="labelFormat">"+{0}": what is written beside the list about the rest.</param>
    PartiallyVisibleCollection Create(string labelFormat);
}

public sealed class PartiallyVisibleCollectionFactory : IPartiallyVisibleCollectionFactory
{
    public PartiallyVisibleCollection Create(string labelFormat) => new(labelFormat);
}

/// <summary>Counts what of a list nobody has seen yet, because there is no room for all of it.</summary>
public sealed partial class PartiallyVisibleCollection(string labelFormat) : ReactiveObject<PartiallyVisibleCollection>
{
    private int _hiddenCount;

    /// <summary>None when everything has been seen.</summary>
    [Observable] public partial string? Label { get; private set; }

    public void Begin(int count) => Show(count);

    /// <summary>Once for each of them.</summary>
    public void See() => Show(_hiddenCount - 1);

    private void Show(int hiddenCount)
    {
        _hiddenCount = hiddenCount;
        Label = hiddenCount > 0 ? string.Format(CultureInfo.InvariantCulture, labelFormat, hiddenCount) : null;
    }
}
