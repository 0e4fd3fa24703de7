/*
 * Turns a type symbol into the fully qualified name of a codec class, with the names of the codecs
 * for its element, key or underlying types nested as type arguments. Of tries the fixed table in
 * Simple first, then enums, arrays and known generic collections, and last the attributes and the
 * interface that Marked looks for. The results are all put together by Name, which gives null as
 * soon as one argument is null, so one unsupported type deep inside makes the whole type
 * unsupported. Nothing is kept between calls.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>Names the codec of a type, put together from the codecs of its parts.</summary>
internal static class CodecNames
{
    public const string Space = "Game.Common.Protocol";
    public const string Record = Space + ".ProtoRecordAttribute";
    public const string Family = Space + ".ProtoFamilyAttribute";
    public const string Subtype = Space + ".ProtoSubtypeAttribute";
    public const string NotSent = Space + ".NotSentAttribute";

    /// <summary>
    /// The `2 is the number of type parameters, as in the collection names matched in Of, because
    /// this is compared with a result of FullName.
    /// </summary>
    private const string Contract = Space + ".IProtoCustomContract`2";

    /// <summary>Nothing for a type that cannot travel.</summary>
    public static string? Of(ITypeSymbol type) => Simple(type) ?? type switch
    {
        INamedTypeSymbol { TypeKind: TypeKind.Enum, EnumUnderlyingType: { } underlying } =>
            Name("EnumCodec", type, underlying, Of(underlying)),
        IArrayTypeSymbol { ElementType: var element } => Name("ArrayCodec", element, Of(element)),
        INamedTypeSymbol { TypeArguments.Length: 1 } set when FullName(set) is "System.Collections.Generic.List`1" =>
            Name("ListCodec", set.TypeArguments[0], Of(set.TypeArguments[0])),
        INamedTypeSymbol { TypeArguments.Length: 1 } set when FullName(set) is
            "System.Collections.Generic.HashSet`1" or "System.Collections.Generic.SortedSet`1" =>
            Name("SetCodec", type, set.TypeArguments[0], Of(set.TypeArguments[0])),
        INamedTypeSymbol { TypeArguments.Length: 2 } map when FullName(map) is
            "System.Collections.Generic.Dictionary`2" or "System.Collections.Generic.SortedDictionary`2" =>
            Name("MapCodec", type, map.TypeArguments[0], map.TypeArguments[1], Of(map.TypeArguments[0]), Of(map.TypeArguments[1])),
        INamedTypeSymbol named => Marked(named),
        _ => null,
    };

    public static string TypeName(ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    private static string FullName(INamedTypeSymbol type) => SymbolNames.FullName(type);

    /// <summary>
    /// Of asks here before it looks at shapes, so byte[] becomes BinCodec and not an ArrayCodec of
    /// UInt8Codec. The trailing ? of a nullable annotation is trimmed, so that Polygon and Polygon?
    /// meet the same case.
    /// </summary>
    private static string? Simple(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_Boolean => Name("BooleanCodec"),
        SpecialType.System_SByte => Name("Int8Codec"),
        SpecialType.System_Byte => Name("UInt8Codec"),
        SpecialType.System_Int16 => Name("Int16Codec"),
        SpecialType.System_Int32 => Name("Int32Codec"),
        SpecialType.System_UInt32 => Name("UInt32Codec"),
        SpecialType.System_Int64 => Name("Int64Codec"),
        SpecialType.System_UInt64 => Name("UInt64Codec"),
        SpecialType.System_Single => Name("SingleCodec"),
        SpecialType.System_Double => Name("DoubleCodec"),
        SpecialType.System_String => Name("StringCodec"),
        SpecialType.System_DateTime => Name("DateTimeCodec"),
        _ => type.ToDisplayString(SymbolDisplayFormat.CSharpErrorMessageFormat).TrimEnd('?') switch
        {
            "byte[]" => Name("BinCodec"),
            "System.TimeSpan" => Name("TimeSpanCodec"),
            // The shared math lies below the protocol and cannot carry its markers.
            "Game.Common.Base.Vector2" => Name("Vector2Codec"),
            "Game.Common.Base.Rect" => Name("RectCodec"),
            "Game.Common.Base.Polygon" => Name("PolygonCodec"),
            "Game.Common.Base.IntegerInterval" => Name("IntegerIntervalCodec"),
            _ => null,
        },
    };

    private static string? Marked(INamedTypeSymbol type)
    {
        // Tested before the record attributes, so a class that bears both kinds is named as a
        // family.
        if (type.HasAttribute(Family))
            return Name("FamilyCodec", type);
        if (type.HasAttribute(Record) || type.HasAttribute(Subtype))
            return Name(type.IsValueType ? "ValueRecordCodec" : "RecordCodec", type);
        // A type without any of the attributes can still travel through this interface, provided
        // that the interface's second type argument has a codec of its own.
        var contract = type.AllInterfaces.FirstOrDefault(static candidate => FullName(candidate) == Contract);
        return contract is null ? null : Name("ContractCodec", type, contract.TypeArguments[1], Of(contract.TypeArguments[1]));
    }

    // Type arguments are types or the names of codecs; without one of them there is no codec.
    private static string? Name(string codec, params object?[] arguments)
    {
        // A null comes from an Of call for a part that has no codec. Passing it on from here
        // spares the callers their own checks.
        if (arguments.Contains(null))
            return null;
        var names = arguments.Select(static argument => argument is ITypeSymbol type ? TypeName(type) : (string)argument!);
        // For List<int> the arguments are the type int and the name of its codec, which gives
        // global::Game.Common.Protocol.ListCodec<int, global::Game.Common.Protocol.Int32Codec>.
        // Without arguments the angle brackets are left out.
        return $"global::{Space}.{codec}{(arguments.Length == 0 ? "" : $"<{string.Join(", ", names)}>")}";
    }
}
