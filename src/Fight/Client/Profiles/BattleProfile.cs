using Game.Client.Fight.RageSystem;
using Game.Common.Fight.Actors;

namespace Game.Client.Fight;

[ClientSyncedEntity(EntityTypeCode.BattleProfile)]
public sealed partial class BattleProfile : BattleProfileCommon, IBattleProfile
{
    [Sync] public partial PlayerTeam? Team { get; set; }

    [Sync] public partial PlayerScores? Results { get; set; }

    [Sync] public partial RageModel? RageModel { get; set; }

    IPlayerTeam? IBattleProfile.Team => Team;
}

[ClientSyncedEntity(EntityTypeCode.PlayerTeam)]
public sealed partial class PlayerTeam : Entity, IPlayerTeam
{
    [Sync] public partial byte Id { get; set; }

    [Sync] public partial int Score { get; set; }
}

[ClientSyncedEntity(EntityTypeCode.PlayerScores)]
public sealed partial class PlayerScores : Entity
{
    [Sync] public partial BattleProfile? Profile { get; set; }

    /// <summary>Krobles that the player has brought to collectors, plus rewards in some modes.</summary>
    [Sync] public partial int TransferredKrobles { get; set; }

    /// <summary>The highest score of the player's team since this client joined.</summary>
    [Tracked] public partial int MaxKrobles { get; set; }
}
