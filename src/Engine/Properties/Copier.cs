/*
 * Decides by type whether an object is copied or shared, and makes the copies. Of picks a copier
 * once per type and caches it, also when the answer is null. Copy creates an empty target and
 * passes it to Fill, while a property without a setter calls Fill directly on the object it
 * already holds. Elements and keys go through TemplateCopy one by one.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Properties;

/// <summary>Copies values that belong to a single component: arrays, lists, dictionaries and data objects. All other objects are shared.</summary>
internal abstract class Copier
{
    private static readonly ConcurrentDictionary<Type, Copier?> Copiers = [];

    /// <summary>Returns the copier for a type, or null if its objects are shared.</summary>
    public static Copier? Of(Type type) => Copiers.GetOrAdd(type, static type =>
    {
        if (type.IsSZArray)
            return Create(typeof(ArrayCopier<>), type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Create(typeof(ListCopier<>), type.GetGenericArguments());
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            return Create(typeof(MapCopier<,>), type.GetGenericArguments());
        // The generic checks above match exact types, so a class derived from List<> gets here and
        // is copied only if it is marked as authored. Abstract types can't be instantiated and so
        // have no copier.
        return type.GetCustomAttribute<AuthoredAttribute>() is { IsAuthored: true } && !type.IsAbstract ? new DataCopier(type) : null;
    });

    /// <summary>Whether copies always get the same value for properties of this type.</summary>
    public static bool IsShared(Type type)
    {
        if (type.IsValueType && !type.IsPrimitive && !type.IsEnum)
        {
            var fields = type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
            if (fields.Any(field => IsPartOfScene(field.FieldType)))
                throw new NotSupportedException($"{type} refers to parts of a scene, so it must be a class with the attribute Authored.");
        }
        // An unsealed class gives false, because a property of type object may hold a list at
        // runtime. For string the result is true: it is sealed, outside the scene and has no
        // copier.
        return type.IsValueType || (type.IsSealed && !IsPartOfScene(type) && Of(type) is null);
    }

    public object Copy(object from, in TemplateCopy copy)
    {
        var to = Create(from);
        Fill(from, to, copy);
        return to;
    }

    /// <summary>
    /// Overwrites the content of an existing object of the same type. Both must be different
    /// objects, since lists and dictionaries clear the target before they read the source.
    /// </summary>
    public abstract void Fill(object from, object to, in TemplateCopy copy);

    protected abstract object Create(object from);

    private static bool IsPartOfScene(Type type) => type == typeof(Transform) || type.IsAssignableTo(typeof(EngineObject));

    private static Copier Create(Type definition, params Type[] arguments) =>
        (Copier)Activator.CreateInstance(definition.MakeGenericType(arguments))!;

    private sealed class ArrayCopier<T> : Copier
    {
        public override void Fill(object from, object to, in TemplateCopy copy)
        {
            var (source, target) = ((T[])from, (T[])to);
            // The target must be at least as long as the source, which Create ensures for new
            // arrays.
            for (var i = 0; i < source.Length; i++)
                target[i] = copy.Of(source[i]);
        }

        protected override object Create(object from) => new T[((T[])from).Length];
    }

    private sealed class ListCopier<T> : Copier
    {
        public override void Fill(object from, object to, in TemplateCopy copy)
        {
            var target = (List<T>)to;
            // A constructor may have filled the list already; without this, the copied items would
            // be appended to those.
            target.Clear();
            foreach (var item in (List<T>)from)
                target.Add(copy.Of(item));
        }

        protected override object Create(object from) => new List<T>(((List<T>)from).Count);
    }

    private sealed class MapCopier<TKey, T> : Copier
        where TKey : notnull
    {
        public override void Fill(object from, object to, in TemplateCopy copy)
        {
            var target = (Dictionary<TKey, T>)to;
            target.Clear();
            foreach (var (key, item) in (Dictionary<TKey, T>)from)
                target.Add(copy.Of(key), copy.Of(item));
        }

        /// <summary>
        /// Keeps the comparer, so that a dictionary that ignores case still does so in the copy.
        /// </summary>
        protected override object Create(object from) => new Dictionary<TKey, T>(((Dictionary<TKey, T>)from).Comparer);
    }

    private sealed class DataCopier(Type type) : Copier
    {
        private readonly PropertyTable _properties = PropertyTable.Of(type);

        public override void Fill(object from, object to, in TemplateCopy copy) => _properties.Copy(from, to, copy);

        /// <summary>
        /// Needs a parameterless constructor, which may be private. It runs before Fill, so lists
        /// that it creates for properties without a setter are there to be filled.
        /// </summary>
        protected override object Create(object from) => Activator.CreateInstance(type, nonPublic: true)!;
    }
}
