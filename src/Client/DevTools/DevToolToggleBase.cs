using System.Runtime.CompilerServices;
using Core.Rx;

namespace Game.Client.DevTools;

/// <summary>Flips one flag of a group of settings.</summary>
/// <param name="state">The group.</param>
/// <param name="get">Reads the flag.</param>
/// <param name="set">Writes it.</param>
/// <param name="property">The text of the reading function.</param>
public abstract class DevToolToggleBase<TState>(
    TState state, Func<TState, bool> get, Action<TState, bool> set, [CallerArgumentExpression(nameof(get))] string property = "")
    : IDevToolToggle
    where TState : ReactiveObject<TState>
{
    public abstract string Name { get; }

    // Whoever subscribes late starts with what holds by then.
    public IObservable<bool> StateStream => state.When(get, property).StartWith(false).Select(_ => GetValue());

    public bool GetValue() => get(state);

    public void SetValue(bool value) => set(state, value);

    public void Use() => SetValue(!GetValue());
}
