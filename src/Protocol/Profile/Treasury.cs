using Core.Collections;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Protocol;

namespace Game.Common.Entities.Treasury;

/// <summary>The treasury fills with time and pays the rewards of matches.</summary>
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

    /// <summary>The game modes with an increased reward for the first win of the day; false once the player has got it.</summary>
    public SortedDictionary<GameModeCode, bool> GameModes = [];

    public int BoosterLevel;
}
