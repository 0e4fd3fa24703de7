using System.Reflection;

namespace Engine.Properties;

/// <summary>A property of a class, for access by name.</summary>
public abstract class Property
{
    private protected Property(string name, Type type) => (Name, Type) = (name, type);

    public string Name { get; }

    public Type Type { get; }

    /// <summary>Whether the property has a setter. If not, its value may still be changed in place, like a list.</summary>
    public abstract bool CanWrite { get; }

    public abstract object? GetValue(object owner);

    public abstract void SetValue(object owner, object? value);

    internal static Property Create(PropertyInfo property) => (Property)Activator.CreateInstance(
        typeof(PropertyOf<,>).MakeGenericType(property.DeclaringType!, property.PropertyType), property)!;

    internal abstract void Copy(object from, object to, in TemplateCopy copy);
}

/// <summary>A property that is accessed without boxing by code that knows its type.</summary>
public abstract class Property<T> : Property
{
    private protected Property(string name)
        : base(name, typeof(T))
    {
    }

    public abstract T Get(object owner);

    public abstract void Set(object owner, T value);

    public sealed override object? GetValue(object owner) => Get(owner);

    public sealed override void SetValue(object owner, object? value) => Set(owner, (T)value!);
}
