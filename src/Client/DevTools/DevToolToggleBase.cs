using System.Runtime.CompilerServices;
using Core.Rx;

namespace Game.Client.DevTools;

/// <summary>The base class of tools that toggle one flag of a group of settings.</summary>
/// <param name="state">The group of settings.</param>
/// <param name="get">Reads the flag.</param>
/// <param name="set">Writes the flag.</param>
/// <param name="property">The source text of <paramref name="get"/>, which names the property to observe.</param>
public abstract class DevToolToggleBase<TState>(
    TState state, Func<TState, bool> get, Action<TState, bool> set, [CallerArgumentExpression(nameof(get))] string property = "")
    : IDevToolToggle
    where TState : ReactiveObject<TState>
{
    public abstract string Name { get; }

    // Subscribers start with the current value: it replaces the dummy that StartWith emits.
    public IObservable<bool> StateStream => state.When(get, property).StartWith(false).Select(_ => GetValue());

    public bool GetValue() => get(state);

    public void SetValue(bool value) => set(state, value);

    public void Use() => SetValue(!GetValue());
}
