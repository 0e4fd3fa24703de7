using Core.Collections;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Protocol;

namespace Game.Common.Entities.Treasury;

/// <summary>A bank that fills with time and pays for what matches give.</summary>
[ProtoRecord]
public sealed partial class TreasuryEntry : IDeepCloneable<TreasuryEntry>
{
    public int Level;
    public int Krobles;

    /// <summary>Battle points.</summary>
    public int Bp;

    public DateTime StartRefillingTime;
    public bool IsRefillingStarted;
    public bool WasEmptied;

    /// <summary>Where the increased reward applies.</summary>
    public SortedDictionary<GameModeCode, bool> GameModes = [];

    public int BoosterLevel;
}
