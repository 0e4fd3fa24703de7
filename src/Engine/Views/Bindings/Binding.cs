using System.Collections.Concurrent;
using Engine.Properties;

namespace Engine.Views;

/// <summary>Updates a property of a view from a property of its view-model, or the other way round.</summary>
internal abstract class Binding(string member)
{
    private static readonly ConcurrentDictionary<(Type From, Type To), Maker> Makers = [];

    private bool _hasFailed;

    /// <summary>The name of the source property.</summary>
    public string Member { get; } = member;

    /// <summary>Copies the current value. If that fails, the target keeps its old one.</summary>
    public void Show()
    {
        try
        {
            ShowValue();
        }
        catch (Exception error)
        {
            // Logged instead of thrown: the code that changes a value isn't responsible for the view.
            if (!_hasFailed)
                EngineLog.Error(typeof(Binding), $"{Member} can't be copied to {this}", error);
            _hasFailed = true;
        }
    }

    public static Binding Create(object source, Property from, object target, Property to, Delegate convert) =>
        Makers.GetOrAdd((from.Type, to.Type), static types => (Maker)Activator.CreateInstance(typeof(Maker<,>).MakeGenericType(types.From, types.To))!)
            .Make(source, from, target, to, convert);

    protected abstract void ShowValue();

    // Creates bindings for a pair of types. Cached, because a screen has hundreds of bindings, but only a few dozen pairs.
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
