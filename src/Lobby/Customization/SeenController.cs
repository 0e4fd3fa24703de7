using System.Diagnostics.CodeAnalysis;
using Core.Rx.IoC;

namespace Lobby.Customization;

/// <summary>An element of a scrollable list that may be new to the player.</summary>
public interface ISeenElement
{
    bool IsInViewport { get; }

    bool IsAttentionMarkerActive { get; }

    /// <summary>Emits when one of the two properties has changed.</summary>
    IObservable<bool> DataChanged { get; }
}

/// <summary>Where new elements are, relative to the visible part of the list.</summary>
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

    /// <summary>Reports nothing while no element is visible, as before the list has been laid out.</summary>
    AnyOneMustBeInViewport = 1,
}

/// <summary>Finds new elements of a list that are above or below its visible part.</summary>
public interface ISeenController<T> : IReactiveObject<ISeenController<T>>
    where T : class, ISeenElement
{
    State State { get; }

    /// <summary>Sets the list. Call <see cref="Reset"/> first if there was another one.</summary>
    void Set(IReadOnlyList<T> scrollables);

    void Reset();

    /// <summary>Finds the nearest new element before the visible ones.</summary>
    bool TryGetClosestToCenterFromBeginningWithNew([NotNullWhen(true)] out T? closest, out int index);

    /// <summary>Finds the nearest new element after the visible ones.</summary>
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

    private bool TryFind(IEnumerable<int> searchOrder, [NotNullWhen(true)] out T? closest, out int index)
    {
        foreach (var i in searchOrder.SkipWhile(i => !_scrollables[i].IsInViewport))
        {
            if (_scrollables[i] is not { IsInViewport: false, IsAttentionMarkerActive: true } element)
                continue;
            (closest, index) = (element, i);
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
