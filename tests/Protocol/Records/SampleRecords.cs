using Core.Collections;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Fight.Generated;
using Game.Common.Protocol;

namespace Protocol.Tests.Records;

/// <summary>A record with a member for each type of collection.</summary>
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

/// <summary>A record with a base class, a value record, a custom contract and members that aren't sent.</summary>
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

/// <summary>A record that can contain itself.</summary>
[ProtoRecord]
public sealed partial class Chain
{
    public List<Chain?>? Links;
}

/// <summary>A class of a family whose base class belongs to another project.</summary>
[ProtoSubtype(NetEventTypeCode.FcInt32Dto)]
public sealed partial class HealthChanged : NetEventDtoBase
{
    public int PropertyTypeId;
    public int PropertyId;
    public int NewValue;
}
