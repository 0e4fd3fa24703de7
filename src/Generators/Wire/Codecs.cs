/*
 * Chooses, for each type in a record, the C# snippets that write, read and copy a value, with "$"
 * where the value's expression goes. Codecs.Of tries numbers, built-in types, collections,
 * contracts and records in that order, and calls itself for element types and contract values.
 * Each collection type it meets is also stored in _collections, from which CollectionSource later
 * writes the methods that the snippets call. Collections is therefore complete only after Of has
 * been called for all members. A null codec means the type can't be sent, while a null Copy only
 * means it can't be copied.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>
/// The code that writes, reads and copies values of a type, in which "$" stands for the value. <paramref name="Size"/> is the minimum number
/// of bytes per value.
/// </summary>
internal sealed record Codec(string Write, string Read, int Size, string? Copy = "$")
{
    /// <summary>Code that reads into the existing value of a member, if possible, since frequently received records are reused.</summary>
    public string? ReadAgain { get; init; }

    /// <summary>
    /// Fills in the expression by plain text replacement, so "$" must not occur in a snippet for
    /// any other purpose.
    /// </summary>
    public string WriteOf(string value) => Write.Replace("$", value);

    public string? CopyOf(string value) => Copy?.Replace("$", value);
}

/// <summary>
/// The names matter: Shape parses the name of a generic type into this enumeration, and they become
/// part of the generated method names. A new member makes Shape accept the type of that name in
/// System.Collections.Generic.
/// </summary>
internal enum CollectionKind
{
    List,
    Array,
    HashSet,
    SortedSet,
    Dictionary,
    SortedDictionary,
}

/// <summary>A collection type in a record. Only dictionaries have a key.</summary>
internal sealed record CollectionModel(CollectionKind Kind, string Type, string Name, string Entity, string ItemType, Codec? Key, Codec Item);

/// <summary>Finds the codecs of the types in a record, and collects the collection types among them.</summary>
internal sealed class Codecs
{
    /// <summary>
    /// Keyed by the generated name, so members with the same collection type share one pair of
    /// methods.
    /// </summary>
    private readonly Dictionary<string, CollectionModel> _collections = [];

    public IEnumerable<CollectionModel> Collections => _collections.Values;

    /// <summary>Returns the codec of a type, or null if it can't be sent.</summary>
    public Codec? Of(ITypeSymbol type)
    {
        // An enum travels as its underlying number. One over byte is written with
        // "writer.Write((byte)$)" and read with Read1ByteUnsignedInteger, cast back to the enum.
        // An underlying type without a number codec falls through to the cases below.
        if (type.TypeKind == TypeKind.Enum && GetNumberCodec(((INamedTypeSymbol)type).EnumUnderlyingType!) is { } number)
        {
            var underlying = ((INamedTypeSymbol)type).EnumUnderlyingType!.ToDisplayString();
            return new Codec($"writer.Write(({underlying})$)", $"({Name(type)}){number.Read}", number.Size);
        }
        // The order decides overlaps: byte[] is taken as a built-in type before it could count as
        // a collection, and a type with a custom contract uses that even if it is marked as a
        // record.
        return GetNumberCodec(type) ?? GetBuiltInCodec(type) ?? GetCollectionCodec(type) ?? GetContractCodec(type) ?? GetRecordCodec(type);
    }

    private static string Name(ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    private static Codec? GetNumberCodec(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_SByte => Primitive("Read1ByteSignedInteger"),
        SpecialType.System_Byte => Primitive("Read1ByteUnsignedInteger"),
        SpecialType.System_Int16 => Primitive("Read2ByteSignedInteger"),
        SpecialType.System_Int32 => Primitive("Read4ByteSignedInteger"),
        SpecialType.System_UInt32 => Primitive("Read4ByteUnsignedInteger"),
        SpecialType.System_Int64 => Primitive("Read8ByteSignedInteger"),
        SpecialType.System_UInt64 => Primitive("Read8ByteUnsignedInteger"),
        _ => null,
    };

    /// <summary>
    /// Polygon and IntegerInterval get a null Copy, so a record with a generated DeepClone can't
    /// contain them. The annotated names are listed because ToDisplayString keeps the "?" of a
    /// nullable reference.
    /// </summary>
    private static Codec? GetBuiltInCodec(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_Boolean => Primitive("ReadBoolean"),
        SpecialType.System_Single => Primitive("ReadFloat32", 5),
        SpecialType.System_Double => Primitive("ReadFloat64", 9),
        SpecialType.System_String => Primitive("ReadString"),
        SpecialType.System_DateTime => Primitive("ReadDateTime", 10),
        _ => type.ToDisplayString() switch
        {
            "System.TimeSpan" => Primitive("ReadTimeSpan", 10),
            "Game.Common.Base.Vector2" => Primitive("ReadVector2", 11),
            "Game.Common.Base.Rect" => Primitive("ReadRect", 21),
            "Game.Common.Base.Polygon" or "Game.Common.Base.Polygon?" => Primitive("ReadPolygon") with { Copy = null },
            "Game.Common.Base.IntegerInterval" or "Game.Common.Base.IntegerInterval?" => Primitive("ReadIntegerInterval") with { Copy = null },
            "byte[]" or "byte[]?" => Primitive("ReadBin") with { Copy = "(byte[])$.Clone()", ReadAgain = "reader.ReadBin($)" },
            _ => null,
        },
    };

    private static Codec Primitive(string read, int size = 1) => new("writer.Write($)", $"reader.{read}()", size);

    private static Codec? GetRecordCodec(ITypeSymbol type)
    {
        // An abstract class is accepted only as a family, since ReadProto of a plain record has to
        // create an instance.
        if (!type.IsFamily() && (!type.IsRecord() || type.IsAbstract))
            return null;
        // A struct is never nil, so it takes at least a header and one byte per sent member: 4 for
        // three members. A class may be a single nil byte.
        var size = type.IsValueType ? 1 + type.DataMembers().Count(WireTypes.IsSent) : 1;
        // A value without references is copied by assignment. Other types need DeepClone, and
        // without it there is no copy.
        var copy = type.IsUnmanagedType ? "$" : type.AllInterfaces.Any(contract => contract.IsCloneableTo(type)) ? "$.DeepClone()" : null;
        return new Codec($"{Name(type)}.WriteProto(writer, $)", $"{Name(type)}.ReadProto(reader)", size, copy);
    }

    private Codec? GetContractCodec(ITypeSymbol type)
    {
        var contract = type.AllInterfaces.FirstOrDefault(static contract => SymbolNames.FullName(contract) == WireNames.CustomContract);
        // The contract's first type argument is what travels. WriteOf puts "$.Serialize()" in
        // place of "$", which leaves a "$" for the real value: "writer.Write($)" becomes
        // "writer.Write($.Serialize())". ReadAgain is dropped because it would read into the
        // serialized value, not into this type.
        return contract is not null && Of(contract.TypeArguments[0]) is { } value
            ? value with
            {
                ReadAgain = null,
                Write = value.WriteOf("$.Serialize()"),
                Read = $"new {Name(type)}({value.Read})",
                Copy = type.IsUnmanagedType ? "$" : null,
            }
            : null;
    }

    private Codec? GetCollectionCodec(ITypeSymbol type)
    {
        if (Shape(type) is not var (kind, arguments))
            return null;
        // Resolving the parts first also registers nested collections, whose methods the methods
        // of this one call.
        var codecs = arguments.Select(Of).ToArray();
        if (codecs.Contains(null))
            return null;

        // The item's codec is the last one. Only a dictionary has two, and then the first is the
        // key's.
        var item = codecs[codecs.Length - 1]!;
        var name = $"{kind}Of{string.Join("And", arguments.Select(GetIdentifier))}";
        if (!_collections.ContainsKey(name))
        {
            var key = codecs.Length == 2 ? codecs[0] : null;
            _collections.Add(name, new CollectionModel(kind, Name(type), name, WireTypes.EntityName(type), Name(arguments.Last()), key, item));
        }
        // The minimum size is 1, because a null or empty collection is just a header.
        return new Codec($"{WireNames.Collections}.Write(writer, $)", $"{WireNames.Collections}.Read{name}(reader)", 1, Copy(kind, type, item))
        {
            ReadAgain = kind == CollectionKind.List ? $"{WireNames.Collections}.Read{name}(reader, $)" : null,
        };
    }

    /// <summary>
    /// Items that can be assigned allow a shallow copy of the whole collection. Otherwise each item
    /// is copied by the helper, which passes null items of reference types through. Sets have no
    /// such copy.
    /// </summary>
    private static string? Copy(CollectionKind kind, ITypeSymbol type, Codec item) => item.Copy switch
    {
        null => null,
        "$" => kind == CollectionKind.Array ? $"({Name(type)})$.Clone()" : $"new {Name(type)}($)",
        _ when kind is CollectionKind.HashSet or CollectionKind.SortedSet => null,
        _ => $"{WireNames.Copy}.Of($, static item => {(Shape(type)!.Value.Item2.Last().IsReferenceType ? "item is null ? item : " : "")}{item.CopyOf("item")})",
    };

    /// <summary>
    /// Only arrays of one dimension count, and only generic types whose simple name is in
    /// CollectionKind. An interface such as IList has no codec here.
    /// </summary>
    private static (CollectionKind, IReadOnlyList<ITypeSymbol>)? Shape(ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol { Rank: 1 } array => (CollectionKind.Array, [array.ElementType]),
        INamedTypeSymbol { IsGenericType: true } generic
            when generic.ContainingNamespace.ToDisplayString() == "System.Collections.Generic"
            && Enum.TryParse<CollectionKind>(generic.Name, out var kind) => (kind, generic.TypeArguments),
        _ => null,
    };

    /// <summary>
    /// Nested collections are spelled out, so the name of a List&lt;int[]&gt; begins with
    /// ListOfArrayOf. Dots are removed because the result must be a valid identifier.
    /// </summary>
    private static string GetIdentifier(ITypeSymbol type) => Shape(type) is var (kind, arguments)
        ? $"{kind}Of{string.Join("And", arguments.Select(GetIdentifier))}"
        : WireTypes.EntityName(type).Replace(".", "");
}
