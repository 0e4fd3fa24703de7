using System.ComponentModel;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using Screens.Formatting;
using Screens.Skeletons;
using Component = Engine.Component;

namespace Client.Rewards;

/// <summary>
/// Displays a value of an item in a template: "text Name …", and below it "+ StuffPropertyText PropertyName=Name Converter=LocalizedText".
/// </summary>
public abstract class StuffPropertyBase : TankoBase, INotifyPropertyChanged
{
    private static readonly PropertyChangedEventArgs ValueChanged = new("Value");

    public event PropertyChangedEventHandler? PropertyChanged;

    /// <summary>The name of the value in <see cref="StuffData.Data"/>, or "Amount" for the amount of the item.</summary>
    public string PropertyName { get; set; } = "";

    public StuffPropertyConverterType Converter { get; set; }

    /// <summary>Whether the value may be missing. The part of the template then stays as it is.</summary>
    public bool IsOptional { get; set; }

    public virtual void SetValue(object? value) => PropertyChanged?.Invoke(this, ValueChanged);

    protected T GetShown<T>()
        where T : Component => SceneObject.GetComponent<T>() ?? throw new InvalidOperationException($"{SceneObject} has no {typeof(T).Name}");
}

/// <typeparam name="T">The type of the value after its conversion.</typeparam>
public abstract class StuffPropertyBase<T> : StuffPropertyBase
{
    [Authored(false)]
    public T? Value { get; private set; }

    public sealed override void SetValue(object? value)
    {
        if (value is not T typedValue)
            throw new InvalidCastException($"invalid type {value?.GetType().Name ?? "null"} to {typeof(T).Name}");
        Value = typedValue;
        Show(typedValue);
        base.SetValue(value);
    }

    /// <summary>Displays the value with the object itself or with another of its components.</summary>
    protected abstract void Show(T value);
}

/// <summary>Shows or hides its object.</summary>
public sealed class StuffPropertyBool : StuffPropertyBase<bool>
{
    protected override void Show(bool value) => SceneObject.SetActive(value);
}

/// <summary>Shows its object only if there is a text, or only if there is none.</summary>
public sealed class StuffPropertyHasText : StuffPropertyBase<string>
{
    public bool IsForNone { get; set; }

    protected override void Show(string value) => SceneObject.SetActive(value.Length == 0 == IsForNone);
}

public sealed class StuffPropertyColor : StuffPropertyBase<Color>
{
    protected override void Show(Color value) => GetShown<Graphic>().Color = value;
}

/// <summary>Sets how far a bar is filled.</summary>
public sealed class StuffPropertyFloat : StuffPropertyBase<float>
{
    protected override void Show(float value) => GetShown<Panel>().FillAmount = Math.Clamp(value, 0f, 1f);
}

/// <summary>Shows a number. Without a label on the same object, only other components use the value.</summary>
public sealed class StuffPropertyInt : StuffPropertyBase<int>
{
    protected override void Show(int value) => SceneObject.GetComponent<Label>()?.Text = value.ToStringInvariant();
}

public sealed class StuffPropertySprite : StuffPropertyBase<Sprite>
{
    protected override void Show(Sprite value) => GetShown<Image>().Sprite = value;
}

public sealed class StuffPropertyText : StuffPropertyBase<string>
{
    protected override void Show(string value) => GetShown<Label>().Text = value;
}

public sealed class StuffPropertySkeltaDescription : StuffPropertyBase<ISkeltaSkeletonDescriptor>
{
    protected override void Show(ISkeltaSkeletonDescriptor value) => GetShown<SkeltaConfigurableWidget>().SkeltaSkeletonDescriptor = value;
}
