using System.Reflection;

namespace Engine.Properties;

/// <summary>An authored value of a class, read and written by name.</summary>
public abstract class Property
{
    private protected Property(string name, Type type) => (Name, Type) = (name, type);

    public string Name { get; }

    public Type Type { get; }

    /// <summary>False for lists and data that are changed in place.</summary>
    public abstract bool CanWrite { get; }

    public abstract object? GetValue(object owner);

    public abstract void SetValue(object owner, object? value);

    internal static Property Create(PropertyInfo property) => (Property)Activator.CreateInstance(
        typeof(PropertyOf<,>).MakeGenericType(property.DeclaringType!, property.PropertyType), property)!;

    internal abstract void Copy(object from, object to, in TemplateCopy copy);
}

/// <summary>The same without boxing, for whoever knows the type of the value.</summary>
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
