/*
 * Reads and writes one property through delegates bound once in the constructor, which avoids
 * reflection and boxing on each access. Copy uses the same delegates to carry the value to another
 * owner.
 */
using System.Reflection;

namespace Engine.Properties;

internal sealed class PropertyOf<TOwner, T>(PropertyInfo property) : Property<T>(property.Name)
    where TOwner : class
{
    private readonly Func<TOwner, T> _get = property.GetGetMethod(nonPublic: true)!.CreateDelegate<Func<TOwner, T>>();
    /// <summary>
    /// Private setters are found too, so CanWrite is true for them.
    /// </summary>
    private readonly Action<TOwner, T>? _set = property.GetSetMethod(nonPublic: true)?.CreateDelegate<Action<TOwner, T>>();

    public override bool CanWrite => _set is not null;

    public override T Get(object owner) => _get((TOwner)owner);

    public override void Set(object owner, T value)
    {
        if (_set is null)
            throw new InvalidOperationException($"{typeof(TOwner)}.{Name} can only be changed in place.");
        _set((TOwner)owner, value);
    }

    internal override void Copy(object from, object to, in TemplateCopy copy)
    {
        var value = Get(from);
        // Without a setter, a list is refilled in place; if either side is null or the value's
        // type has no copier, the target stays as it is.
        if (_set is not null)
            _set((TOwner)to, copy.Of(value));
        else if (value is not null && Get(to) is { } target)
            Copier.Of(value.GetType())?.Fill(value, target, copy);
    }
}
