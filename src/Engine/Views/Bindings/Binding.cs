using Engine.Properties;

namespace Engine.Views;

/// <summary>Keeps one value of a view up to date.</summary>
internal abstract class Binding(string member)
{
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
        (Binding)Activator.CreateInstance(
            typeof(PropertyBinding<,>).MakeGenericType(from.Type, to.Type), source, from, target, to, convert)!;

    protected abstract void ShowValue();
}

internal sealed class PropertyBinding<TFrom, TTo>(object source, Property from, object target, Property to, Delegate convert)
    : Binding(from.Name)
{
    private readonly Property<TFrom> _from = (Property<TFrom>)from;
    private readonly Property<TTo> _to = (Property<TTo>)to;
    private readonly Func<TFrom, TTo> _convert = (Func<TFrom, TTo>)convert;

    public override string ToString() => $"{target}.{_to.Name}";

    protected override void ShowValue() => _to.Set(target, _convert(_from.Get(source)));
}
