using System.Collections.Concurrent;

namespace Game.Common.Protocol;

/// <summary>
/// The subtypes of a polymorphic family. Each project registers its own when it is loaded, so a family can have members above the
/// project of its base; call <see cref="ProtoFamilies.Load"/> where they may arrive before anything else of that project is used.
/// </summary>
public static class ProtoFamily<TBase>
    where TBase : class, IProtoFamily<TBase>
{
    private static readonly ConcurrentDictionary<int, (Type Type, Func<PlayerProto.Reader, TBase?> Read)> Subtypes = new();

    public static IEnumerable<(int Code, Type Type)> Registered => Subtypes.Select(static entry => (entry.Key, entry.Value.Type));

    public static Type? TypeOf(int subtypeCode) => Subtypes.TryGetValue(subtypeCode, out var subtype) ? subtype.Type : null;

    public static void Register<T>(int subtypeCode)
        where T : TBase, IProtoRecord<T>
    {
        if (!Subtypes.TryAdd(subtypeCode, (typeof(T), static reader => T.ReadProto(reader))) && TypeOf(subtypeCode) != typeof(T))
            throw new InvalidOperationException($"{typeof(T)} and {TypeOf(subtypeCode)} have the same code {subtypeCode}.");
    }

    public static void Write(PlayerProto.Writer writer, TBase? value)
    {
        if (value is null)
        {
            writer.WriteNull();
            return;
        }

        writer.BeginExtendedType();
        value.WriteInner(writer);
        writer.EndExtendedType(TBase.FamilyCode);
    }

    public static TBase? Read(PlayerProto.Reader reader) => Read(reader, out _);

    /// <summary>Gives the subtype code also when nothing is registered for it; the value is then absent and its bytes are skipped.</summary>
    public static TBase? Read(PlayerProto.Reader reader, out int subtypeCode)
    {
        subtypeCode = 0;
        if (reader.TestIsNull())
            return null;
        var familyCode = reader.ReadExtendedTypeCode(out var length);
        if (familyCode != TBase.FamilyCode)
            throw new InvalidDataException($"Got unexpected extended type code {familyCode} for '{ProtoNames.Of(typeof(TBase))}'");
        var end = reader.Stream.At + length;
        if (TryReadInner(reader, out subtypeCode, out var value))
            return value;
        reader.Skip(end);
        return null;
    }

    /// <summary>Reads a value that stands without a block around it. A code that nothing is registered for leaves its record unread.</summary>
    public static bool TryReadInner(PlayerProto.Reader reader, out int subtypeCode, out TBase? value)
    {
        subtypeCode = TBase.ReadSubtypeCode(reader);
        var isKnown = Subtypes.TryGetValue(subtypeCode, out var subtype);
        value = isKnown ? subtype.Read(reader) : null;
        return isKnown;
    }
}

public static class ProtoFamilies
{
    /// <summary>Makes sure that the subtypes of a project are registered.</summary>
    public static void Load(Type anyTypeOfTheProject) =>
        System.Runtime.CompilerServices.RuntimeHelpers.RunModuleConstructor(anyTypeOfTheProject.Module.ModuleHandle);
}
