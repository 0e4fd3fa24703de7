/*
 * A reactive object that the property and stream tests share. The Observable properties raise
 * PropertyChanged when their value changes, and Level then calls OnLevelChanged, which also
 * reports the computed IsGrown. Log gathers what happened, in order.
 */
using Core.Reactive;
using Game.Common.Base;

namespace Core.Tests.Reactive;

internal interface INamed
{
    string? Name { get; }
}

internal interface IPlayer : IReactiveObject<IPlayer>, INamed
{
    int Level { get; set; }
}

internal sealed partial class Player : ReactiveObject<IPlayer>, IPlayer
{
    private string _title = "";

    [Observable] public partial int Level { get; set; } = 1;

    [Observable] public partial string? Name { get; set; }

    [Observable] public partial float Speed { get; set; }

    [Observable] public partial Vector2 Position { get; set; }

    public bool IsGrown => Level > 9;

    public List<string> Log { get; } = [];

    public string Title
    {
        get => _title;
        // Logs the result of SetField, which is true only if the value changed.
        set => Log.Add($"stored: {SetField(ref _title, value)}");
    }

    partial void OnLevelChanged(int oldValue, int newValue)
    {
        Log.Add($"{oldValue} to {newValue}");
        // Reports only a crossing of the limit: 9 to 10 does, 10 to 12 doesn't.
        if (oldValue > 9 != IsGrown)
            OnPropertyChanged(nameof(IsGrown));
    }
}
