using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Server.Definitions;

/// <summary>What a match is worth besides the krobles that were brought home.</summary>
[ProtoRecord]
public sealed partial class HostMatchPay
{
    /// <summary>By place. Whoever is behind the last one here gets as much as he.</summary>
    public int[] BattlePoints = [];

    /// <summary>By place.</summary>
    public int[] Reputation = [];

    /// <summary>At any place of the first matches: newcomers see no places there, and all of them begin in the lobby with the same.</summary>
    [Range(0, 100)] public int NewcomerBattlePoints;

    /// <summary>As above.</summary>
    [Range(0, 100)] public int NewcomerReputation;
}

/// <summary>What comes in place of things that a player has already, so that no present is empty.</summary>
[ProtoRecord]
public sealed partial class HostDoubles
{
    /// <summary>Of the character himself.</summary>
    [Range(1, 1000)] public int CardsForCharacter = 1;

    /// <summary>Of the thing to wear, which grow with them.</summary>
    [Range(1, 1000)] public int CardsForLook = 1;

    /// <summary>Of the character who carries it.</summary>
    [Range(1, 1000)] public int CardsForWeapon = 1;

    /// <summary>For a card of somebody who has learned everything.</summary>
    [Range(1, 1000)] public int KroblesForCard = 1;

    /// <summary>For a card of something to wear that can't grow any more.</summary>
    [Range(1, 1000)] public int KroblesForLookCard = 1;
}

/// <summary>A place for modes to choose from. Those that share it take turns from day to day.</summary>
[ProtoRecord]
public sealed partial class HostModeSlot
{
    /// <summary>Opens it.</summary>
    [Range(0, 100000)] public int Reputation;

    public GameModeCode[] Modes = [];
}
