using System.Collections.Concurrent;
using Engine.Properties;

namespace Engine.Views;

/// <summary>Keeps one value of a view up to date.</summary>
internal abstract class Binding(string member)
{
    private static readonly ConcurrentDictionary<(Type From, Type To), Maker> Makers = [];

    private bool _hasFailed;

    /// <summary>The property of the view-model that it reads.</summary>
    public string Member { get; } = member;

    /// <summary>Brings the value into the view. What goes wrong never reaches whoever changed it: the view keeps the old value.</summary>
    public void Show()
    {
        try
        {
            ShowValue();
        }
        catch (Exception error)
        {
            // Whoever changes a value can't know who shows it.
            if (!_hasFailed)
                EngineLog.Error(typeof(Binding), $"{Member} can't be shown by {this}", error);
            _hasFailed = true;
        }
    }

    public static Binding Create(object source, Property from, object target, Property to, Delegate convert) =>
        Makers.GetOrAdd((from.Type, to.Type), static types => (Maker)Activator.CreateInstance(typeof(Maker<,>).MakeGenericType(types.From, types.To))!)
            .Make(source, from, target, to, convert);

    protected abstract void ShowValue();

    // A screen has hundreds of bindings, of a few dozen types.
    private abstract class Maker
    {
        public abstract Binding Make(object source, Property from, object target, Property to, Delegate convert);
    }

    private sealed class Maker<TFrom, TTo> : Maker
    {
        public override Binding Make(object source, Property from, object target, Property to, Delegate convert) =>
            new PropertyBinding<TFrom, TTo>(source, (Property<TFrom>)from, target, (Property<TTo>)to, (Func<TFrom, TTo>)convert);
    }
}

internal sealed class PropertyBinding<TFrom, TTo>(object source, Property<TFrom> from, object target, Property<TTo> to, Func<TFrom, TTo> convert)
    : Binding(from.Name)
{
    public override string ToString() => $"{target}.{to.Name}";

    protected override void ShowValue() => to.Set(target, convert(from.Get(source)));
}
