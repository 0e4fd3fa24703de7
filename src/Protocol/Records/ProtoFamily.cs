using System.Runtime.CompilerServices;

namespace Game.Common.Protocol;

/// <summary>
/// The classes of a polymorphic family by subtype code. When an assembly is first used, it registers its classes and those of the assemblies
/// that it references, so a program knows all classes from the start. A test that reads records before it uses the assembly of their classes
/// has to call <see cref="RuntimeHelpers.RunModuleConstructor"/>.
/// </summary>
public sealed class ProtoFamily<TBase, TCode>(byte code, string name)
    where TBase : class, IProtoPolyMessage<TCode>
    where TCode : struct, Enum
{
    private readonly Lock _adding = new();

    // By subtype code. Replaced as a whole when it grows, because readers take no lock.
    private Member?[] _members = [];

    /// <summary>The type of the family's extension blocks.</summary>
    public byte Code => code;

    /// <summary>The known classes in the order of their codes.</summary>
    public IReadOnlyList<Type> Children => [.. _members.OfType<Member>().Select(static member => member.Class)];

    public void Add(TCode subtype, Type type, Func<PlayerProto.Reader, TBase?> read)
    {
        var index = ToInt(subtype);
        lock (_adding)
        {
            if (Find(index) is { } other)
                throw new InvalidOperationException($"{type} and {other.Class} have the same code {subtype} in the family of {name}");
            var members = _members;
            if (index >= members.Length)
                Array.Resize(ref members, index + 1);
            members[index] = new Member(type, read);
            Volatile.Write(ref _members, members);
        }
    }

    /// <summary>Writes an extension block, or nil.</summary>
    public void Write(PlayerProto.Writer writer, TBase? value)
    {
        if (value is null)
        {
            writer.WriteNull();
            return;
        }
        writer.BeginExtendedType();
        value.WriteInner(writer);
        writer.EndExtendedType(code);
    }

    /// <summary>Reads an extension block or nil. Unknown subtypes are skipped and give null.</summary>
    /// <param name="subtype">The subtype code, even of an unknown class.</param>
    /// <param name="takeUsed">Returns an object of the subtype for reuse, or null.</param>
    public TBase? Read(PlayerProto.Reader reader, out TCode subtype, Func<TCode, TBase?>? takeUsed = null)
    {
        subtype = default;
        if (reader.TestIsNull())
            return null;
        var type = reader.ReadExtendedTypeCode(out var length);
        if (type != code)
            throw PlayerProto.Reader.UnexpectedExtendedType(type, name);
        var end = reader.Stream.Position + length;
        subtype = ReadCode(reader);
        if (takeUsed?.Invoke(subtype) is { } used)
            return used.ReadInner(reader) ? used : null;
        if (Find(ToInt(subtype)) is { } member)
        {
            using (reader.Nest())
                return member.Read(reader);
        }
        reader.SkipTo(end);
        return null;
    }

    /// <summary>
    /// Reads what <see cref="IProtoPolyMessage{TCode}.WriteInner"/> has written. Throws for unknown subtypes, because their length isn't known.
    /// </summary>
    /// <param name="takeUsed">Returns an object of the subtype for reuse, or null.</param>
    public TBase? ReadInner(PlayerProto.Reader reader, out TCode subtype, Func<TCode, TBase?>? takeUsed = null)
    {
        subtype = ReadCode(reader);
        if (takeUsed?.Invoke(subtype) is { } used)
            return used.ReadInner(reader) ? used : null;
        var member = Find(ToInt(subtype)) ?? throw new InvalidDataException($"Unknown ClassType ({subtype}) for {name}");
        return member.Read(reader);
    }

    private static int ToInt(TCode value) =>
        Unsafe.SizeOf<TCode>() == sizeof(byte) ? Unsafe.BitCast<TCode, byte>(value) : Unsafe.BitCast<TCode, int>(value);

    private static TCode ReadCode(PlayerProto.Reader reader) => Unsafe.SizeOf<TCode>() == sizeof(byte)
        ? Unsafe.BitCast<byte, TCode>(reader.Read1ByteUnsignedInteger())
        : Unsafe.BitCast<int, TCode>(reader.Read4ByteSignedInteger());

    private Member? Find(int index)
    {
        var members = _members;
        return (uint)index < (uint)members.Length ? members[index] : null;
    }

    private sealed record Member(Type Class, Func<PlayerProto.Reader, TBase?> Read);
}
