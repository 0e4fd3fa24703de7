using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Server.Definitions;

/// <summary>The rewards of a match besides the krobles that were delivered.</summary>
[ProtoRecord]
public sealed partial class HostMatchPay
{
    /// <summary>The battle points for each place. All further places get as many as the last one.</summary>
    public int[] BattlePoints = [];

    /// <summary>The reputation for each place.</summary>
    public int[] Reputation = [];

    /// <summary>
    /// The battle points for any place in the first matches. New players see no places there, and all of them enter the lobby with the same points.
    /// </summary>
    [Range(0, 100)] public int NewcomerBattlePoints;

    /// <summary>The reputation for any place in the first matches.</summary>
    [Range(0, 100)] public int NewcomerReputation;
}

/// <summary>What players get instead of things that they already have, so that no reward is empty.</summary>
[ProtoRecord]
public sealed partial class HostDoubles
{
    /// <summary>For a character: cards of this character.</summary>
    [Range(1, 1000)] public int CardsForCharacter = 1;

    /// <summary>For a customization item: cards that upgrade it.</summary>
    [Range(1, 1000)] public int CardsForLook = 1;

    /// <summary>For a weapon or a perk: cards of its character.</summary>
    [Range(1, 1000)] public int CardsForWeapon = 1;

    /// <summary>For a card of a character with the highest level.</summary>
    [Range(1, 1000)] public int KroblesForCard = 1;

    /// <summary>For a card of a customization item with the highest level.</summary>
    [Range(1, 1000)] public int KroblesForLookCard = 1;
}

/// <summary>A slot of the mode selection. If it has several modes, they change from day to day.</summary>
[ProtoRecord]
public sealed partial class HostModeSlot
{
    /// <summary>The reputation that unlocks the slot.</summary>
    [Range(0, 100000)] public int Reputation;

    public GameModeCode[] Modes = [];
}
