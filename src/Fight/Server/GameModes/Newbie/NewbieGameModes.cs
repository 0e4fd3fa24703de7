using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes.PlaceCalculator;

namespace Game.Server.Fight.GameModes.Newbie;

/// <summary>The first match of new players after the tutorial. A team wins by killing enough enemies.</summary>
[GameMode(GameModeCode.BattleNewbieLocation0)]
[ServerSyncedEntity(EntityTypeCode.NewbieKillZombiesGameMode)]
public sealed partial class NewbieKillZombiesGameMode : SteppedGameMode<NewbieKillZombiesGameModeLogic, AlwaysFirstPlaceCalculator>
{
    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(mode => mode.IsTimeUp).BindToValue(FinishWhenTimeIsUp);
    }

    protected override void UpdateMatch() => UpdateResults(MatchStaticParameters.GetConfig<NewbieKillZombiesConfig>()!.ZombiesToKill);
}

/// <summary>The second match of new players after the tutorial. A team wins by bringing enough krobles to the collectors.</summary>
[GameMode(GameModeCode.BattleNewbieLocation1)]
[ServerSyncedEntity(EntityTypeCode.NewbieTransferKroblesGameMode)]
public sealed partial class NewbieTransferKroblesGameMode
    : SteppedGameMode<NewbieTransferKroblesGameModeLogic, AlwaysFirstPlaceCalculator>
{
    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(mode => mode.IsTimeUp).BindToValue(FinishWhenTimeIsUp);
    }

    protected override void UpdateMatch() => UpdateResults(MatchStaticParameters.GetConfig<NewbiePickupKroblesConfig>()!.KroblesToPickup);
}

/// <summary>The rules for new players, who lose nothing when they die and earn nothing for killing other players.</summary>
public abstract class NewbieGameModeLogic : BaseGameModeLogic<AlwaysFirstPlaceCalculator>
{
    public override RewardDescription GetRewardForKillAssist(BattleProfile killer, BattleProfile killed) => NoReward;

    public override int GetDroppedKroblesOnDeath(Player deadPlayer) => 0;

    public override int GetLootTableIdOnPlayerDeath(Player deadPlayer) => -1;
}

[ServerSyncedEntity(EntityTypeCode.NewbieKillZombiesGameModeLogic)]
public sealed partial class NewbieKillZombiesGameModeLogic : NewbieGameModeLogic
{
    public override void UpdateScore(PlayerTeam playerTeam)
    {
        ArgumentNullException.ThrowIfNull(playerTeam);
        var counter = GameMode!.GameActivityCounter;
        playerTeam.Score = playerTeam.Players.Sum(player => counter.GetActiveCountersByNetId(player.PlayerNetId).ZombiesKilled);
    }
}

[ServerSyncedEntity(EntityTypeCode.NewbieTransferKroblesGameModeLogic)]
public sealed partial class NewbieTransferKroblesGameModeLogic : NewbieGameModeLogic
{
    public override void UpdateScore(PlayerTeam playerTeam)
    {
        ArgumentNullException.ThrowIfNull(playerTeam);
        playerTeam.Score = playerTeam.Players.Sum(static player => player.Profile!.Results!.TransferredKrobles);
    }
}
