using Core.Collections;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Fight.Generated;
using Game.Common.Protocol;

namespace Protocol.Tests.Records;

/// <summary>A member of each kind of collection.</summary>
[ProtoRecord]
public sealed partial class Collections : IDeepCloneable<Collections>
{
    public List<int>? List;
    public string?[]? Texts;
    public List<byte>? Numbers;
    public byte[]? Bin;
    public SortedSet<int>? Sorted;
    public Dictionary<string, int>? Map;
    public SortedDictionary<GameModeCode, short[]>? SortedMap;
    public HashSet<int>? Set;
}

[ProtoRecord]
public abstract partial class Base
{
    public byte First;
    public virtual int Ignored => 7;
}

/// <summary>A record with a base, a value record, a number that stands for a value, and what does not travel.</summary>
[ProtoRecord]
public sealed partial class Mixed : Base
{
    public Pair Pair;

    [NotSent]
    public string Note = "kept";

    public GameModeIdent Ident { get; private set; }

    public override int Ignored => 8;

    public static Mixed Of(int ident) => new() { First = 200, Pair = new Pair { Left = 1, Right = -1 }, Ident = new GameModeIdent(ident) };
}

[ProtoRecord]
public partial struct Pair
{
    public sbyte Left;
    public long Right;
}

[ProtoRecord]
public sealed partial class Room
{
    public RoomExtendDescriptor? Descriptor;
    public int After;
    [NotSent(SubtypeOf = nameof(Descriptor))] public RoomExtendDescriptor.Type Code;
}

/// <summary>Can hold itself without end.</summary>
[ProtoRecord]
public sealed partial class Chain
{
    public List<Chain?>? Links;
}

/// <summary>A class of a family whose base lies in another project.</summary>
[ProtoSubtype(NetEventTypeCode.FcInt32Dto)]
public sealed partial class HealthChanged : NetEventDtoBase
{
    public int PropertyTypeId;
    public int PropertyId;
    public int NewValue;
}
