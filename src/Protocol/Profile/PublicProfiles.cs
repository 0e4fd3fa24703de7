using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Inventory;
using Game.Common.Protocol;

namespace Game.Common.Entities.Profile;

/// <summary>The part of a profile that other players see.</summary>
[ProtoRecord]
public partial class UserProfileProtectedEntry
{
    public long Id;
    public int Level;
    public string? Name = "UNDEFINED";
    public InventorySlotEntry? InventorySlot = new();

    /// <summary>The selected character with its equipment.</summary>
    public UserCharacterDto? Character;

    [NotSent] public GameModeCode GameMode;
}

/// <summary>A player in a match, a queue or a team.</summary>
[ProtoRecord]
public partial class UserProfileBattleEntry : UserProfileProtectedEntry
{
    public byte NetPlayerId;
    public byte TeamId;
    public HashSet<BattleBoosterType>? Boosters = [];
    public UserBadgesEntry? Badges;
}

/// <summary>The public statistics of a player.</summary>
[ProtoRecord]
public sealed partial class UserProfileStatsEntry
{
    public long Id;
    public string? Name = "UNDEFINED";
    public int AvatarId;
    public string? CountryCode;
    public int MaxChampLeague;
    public int BattleCount;

    /// <summary>Matches finished in first place.</summary>
    public int BattleWinCount;

    public int TotalReputationMax;
    public UserBadgesEntry? Badges;
    public int UnlockedCharacters;
}
