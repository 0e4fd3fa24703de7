/*
 * Builds random object graphs by reflection and turns them into text, so that records without an
 * equality of their own can be compared. Fill picks a value by type and calls itself for members
 * and items, while Content decides how empty the result is. Dump visits the same members as Fill,
 * since both get them from Members. Randomness comes only from the Random passed in, so an
 * additional draw shifts the values after it.
 */
using System.Collections;
using System.Reflection;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Protocol.Tests.Messages;

/// <summary>Creates records with all members set, and dumps them for comparison.</summary>
internal static class Filler
{
    /// <summary>
    /// Affects texts, collections and references. Numbers, enums, booleans and times are random in
    /// each mode.
    /// </summary>
    public enum Content
    {
        Full,
        /// <summary>
        /// Records are still created, but their texts are "" and their collections have no items.
        /// </summary>
        Empty,

        /// <summary>Collections only contain nil, if they can.</summary>
        Gaps,
        /// <summary>
        /// Texts and collections are null, and so are record classes, even at the top level. A
        /// struct is still created.
        /// </summary>
        Nil,
    }

    /// <summary>The start of all generated texts. Tests search for it where no text may appear.</summary>
    public const string Text = "text";

    /// <summary>
    /// The order of the checks matters: special types must return before the general path, which
    /// sets members one by one. Null comes back for nil content, beyond the depth limit and for a
    /// family without classes.
    /// </summary>
    public static object? Fill(Type type, Content content, Random random, int depth = 0)
    {
        // A nullable number is treated like a plain one, so it is never null, not even with Nil.
        type = Nullable.GetUnderlyingType(type) ?? type;

        // A random size and sign.
        var number = random.NextInt64(long.MinValue, long.MaxValue) >> random.Next(64);
        // The number rarely matches a named member, so codes unknown to the enum are covered too.
        if (type.IsEnum)
            return Enum.ToObject(type, number);
        if (type == typeof(string))
            return content == Content.Nil ? null : content == Content.Empty ? "" : Text + random.Next(1000);
        if (type == typeof(bool))
            return random.Next(2) == 1;
        if (type == typeof(DateTime))
            return new DateTime(random.NextInt64(DateTime.MaxValue.Ticks));
        if (type == typeof(TimeSpan))
            return new TimeSpan(random.NextInt64());
        if (type.IsPrimitive)
            return Number(type, number);
        // Such a type is built from the value it is sent as, and needs a constructor that takes
        // just that value.
        if (type.GetInterfaces().FirstOrDefault(static i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IProtoCustomContract<>)) is { } contract)
            return Activator.CreateInstance(type, Fill(contract.GetGenericArguments()[0], content, random));
        if (type == typeof(Vector2))
            return new Vector2(random.NextSingle(), random.NextSingle());
        if (type == typeof(Rect))
            return new Rect(random.NextSingle(), 1f, 2f, 3f);
        if (type == typeof(IntegerInterval))
            return new IntegerInterval { Min = random.Next(), Max = 4 };
        if (type == typeof(Polygon))
            return Polygon.NewBox(random.NextSingle());
        // The limit ends types that contain themselves. If a record holds a list of its own type,
        // the record has depth 0, the list 1, its items 2, and the items at depth 6 become null.
        // Structs are exempt, as they can't be null.
        if (!type.IsValueType && (content == Content.Nil || depth > 5))
            return null;
        // Strings are enumerable as well, but have already returned above.
        if (typeof(IEnumerable).IsAssignableFrom(type))
            return FillCollection(type, content == Content.Empty ? 0 : 3, content, random, depth);
        // An abstract type must be the base of a family with a static Children property, from
        // which one class is drawn.
        if (type.IsAbstract)
        {
            var classes = (IReadOnlyList<Type>)type.GetProperty("Children")!.GetValue(null)!;
            if (classes.Count == 0)
                return null;
            type = classes[random.Next(classes.Count)];
        }
        // As an object, a struct stays in one box, and SetValue changes that box rather than a
        // copy.
        var record = Activator.CreateInstance(type)!;
        foreach (var member in Members(type))
        {
            if (member is FieldInfo field)
                field.SetValue(record, Fill(field.FieldType, content, random, depth + 1));
            else if (member is PropertyInfo property)
                property.SetValue(record, Fill(property.PropertyType, content, random, depth + 1));
        }

        return record;
    }

    /// <summary>Describes a value with all members that are sent.</summary>
    public static string Dump(object? value) => value switch
    {
        null => "nil",
        string text => $"'{text}'",
        IDictionary map => $"[{string.Join(",", map.Keys.Cast<object>().Select(key => $"{Dump(key)}:{Dump(map[key])}"))}]",
        IEnumerable items => $"[{string.Join(",", items.Cast<object?>().Select(Dump))}]",
        _ when value.GetType() is { IsPrimitive: false, IsEnum: false } type
                && type.Namespace!.StartsWith("Game", StringComparison.Ordinal)
                && Members(type).Any() =>
            $"{type.Name}("
            + string.Join(",", Members(type).Select(member => Dump(member is FieldInfo field ? field.GetValue(value) : ((PropertyInfo)member).GetValue(value))))
            + ")",
        DateTime time => time.Ticks.ToString(),
        _ => value.ToString()!,
    };

    /// <summary>
    /// The cast to object in the first arm matters: without it, the arms would share the type
    /// double, and the boxed result could not be assigned to an int member.
    /// </summary>
    private static object Number(Type type, long number) => Type.GetTypeCode(type) switch
    {
        TypeCode.SByte => (object)(sbyte)number,
        TypeCode.Byte => (byte)number,
        TypeCode.Int16 => (short)number,
        TypeCode.Int32 => (int)number,
        TypeCode.UInt32 => (uint)number,
        TypeCode.Int64 => number,
        TypeCode.UInt64 => (ulong)number,
        TypeCode.Single => (float)number,
        _ => (double)number,
    };

    /// <summary>
    /// Fields that are not readonly and properties with a public setter count, unless they are
    /// marked as not sent. A property with a private setter is therefore neither filled nor dumped.
    /// </summary>
    private static IEnumerable<MemberInfo> Members(Type type) => type
        .GetMembers(BindingFlags.Public | BindingFlags.Instance)
        .Where(static member => !member.IsDefined(typeof(NotSentAttribute))
            && member is FieldInfo { IsInitOnly: false } or PropertyInfo { SetMethod.IsPublic: true });

    private static object FillCollection(Type type, int count, Content content, Random random, int depth)
    {
        // Arrays need their length in advance and can't grow.
        if (type.IsArray)
        {
            var array = Array.CreateInstance(type.GetElementType()!, count);
            for (var i = 0; i < count; i++)
                array.SetValue(Item(type.GetElementType()!), i);
            return array;
        }

        var collection = Activator.CreateInstance(type)!;
        var arguments = type.GetGenericArguments();
        for (var i = 0; i < count; i++)
        {
            // The indexer replaces an equal key where Add would throw, so a map can end up with
            // fewer than three entries. Keys bypass Item because they must not be null, even with
            // Gaps.
            if (collection is IDictionary map)
                map[Fill(arguments[0], content, random, depth + 1)!] = Item(arguments[1]);
            else
                type.GetMethod("Add")!.Invoke(collection, [Item(arguments[0])]);
        }

        return collection;

        object? Item(Type item) => content == Content.Gaps && !item.IsValueType ? null : Fill(item, content, random, depth + 1);
    }
}
