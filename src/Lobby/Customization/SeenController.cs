using System.Diagnostics.CodeAnalysis;
using Core.Rx.IoC;

namespace Lobby.Customization;

/// <summary>Something in a list that scrolls, and that can be new.</summary>
public interface ISeenElement
{
    bool IsInViewport { get; }

    bool IsAttentionMarkerActive { get; }

    /// <summary>Gives something whenever either changes.</summary>
    IObservable<bool> DataChanged { get; }
}

/// <summary>Where new things are, beside the part of the list that is seen.</summary>
[Flags]
public enum State
{
    None = 0,
    Begin = 1,
    Center = 2,
    End = 4,
}

public enum UpdateStateTypes
{
    Always = 0,

    /// <summary>Nothing is told before the list has been laid out.</summary>
    AnyOneMustBeInViewport = 1,
}

/// <summary>Tells whether there is anything new farther up or down in a list, and where.</summary>
public interface ISeenController<T> : IReactiveObject<ISeenController<T>>
    where T : class, ISeenElement
{
    State State { get; }

    /// <summary>After <see cref="Reset"/>, if there was a list before.</summary>
    void Set(IReadOnlyList<T> scrollables);

    void Reset();

    /// <summary>The nearest new one before those that are seen.</summary>
    bool TryGetClosestToCenterFromBeginningWithNew([NotNullWhen(true)] out T? closest, out int index);

    /// <summary>The nearest new one after those that are seen.</summary>
    bool TryGetClosestToCenterFromEndingWithNew([NotNullWhen(true)] out T? closest, out int index);
}

/// <inheritdoc cref="ISeenController{T}"/>
public sealed partial class SeenController<T>(IRxFacade rxFacade, UpdateStateTypes updateStateType) : ReactiveObject<ISeenController<T>>, ISeenController<T>
    where T : class, ISeenElement
{
    private IReadOnlyList<T> _scrollables = [];
    private ICompositeDisposable? _compositeDisposable;

    [Observable] public partial State State { get; private set; }

    public void Set(IReadOnlyList<T> scrollables)
    {
        _scrollables = scrollables;
        _compositeDisposable = rxFacade.CreateCompositeDisposable();
        foreach (var element in scrollables)
            element.DataChanged.Subscribe(_ => UpdateState()).AddTo(_compositeDisposable);
        UpdateState();
    }

    public void Reset()
    {
        State = State.None;
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    public bool TryGetClosestToCenterFromBeginningWithNew([NotNullWhen(true)] out T? closest, out int index) =>
        TryFind(Enumerable.Range(0, _scrollables.Count).Reverse(), out closest, out index);

    public bool TryGetClosestToCenterFromEndingWithNew([NotNullWhen(true)] out T? closest, out int index) =>
        TryFind(Enumerable.Range(0, _scrollables.Count), out closest, out index);

    private bool TryFind(IEnumerable<int> way, [NotNullWhen(true)] out T? closest, out int index)
    {
        foreach (var i in way.SkipWhile(i => !_scrollables[i].IsInViewport))
        {
            if (_scrollables[i] is not { IsInViewport: false, IsAttentionMarkerActive: true } found)
                continue;
            (closest, index) = (found, i);
            return true;
        }
        (closest, index) = (null, -1);
        return false;
    }

    private void UpdateState()
    {
        var state = State.None;
        var isAnySeen = false;
        foreach (var element in _scrollables)
        {
            isAnySeen |= element.IsInViewport;
            if (element.IsAttentionMarkerActive)
                state |= element.IsInViewport ? State.Center : isAnySeen ? State.End : State.Begin;
        }
        State = isAnySeen || updateStateType == UpdateStateTypes.Always ? state : State.None;
    }
}
