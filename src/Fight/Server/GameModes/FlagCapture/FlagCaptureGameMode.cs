/*
 * Pays the flag owner and decides when the match is over, while the game mode logic keeps the
 * owner and the effects on them. Picking up a flag resource calls RegisterFlagForPlayer, and the
 * death of the owner calls ResetFlagOwner. Each update first advances the owner's effects and the
 * income stage, then pays a kroble if the interval has passed, and last checks the results against
 * KroblesToCollect.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes.PlaceCalculator;
using Game.Server.Fight.MatchLogic.Pickups;

namespace Game.Server.Fight.GameModes.FlagCapture;

/// <summary>The player with the flag earns krobles at regular and ever shorter intervals, and attracts more enemies.</summary>
[GameMode(GameModeCode.FlagCapture)]
[ServerSyncedEntity(EntityTypeCode.FlagCaptureGameMode)]
public sealed partial class FlagCaptureGameMode : SteppedGameMode<FlagCaptureGameModeLogic, TotalKroblesPlaceCalculator>
{
    private const string FlagScoreTimer = "FlagScoreTimer";
    private const string MatchDurationTimer = "MatchDurationTimer";

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    private FlagCaptureConfig Rule => MatchStaticParameters.GetConfig<FlagCaptureConfig>()!;

    public override void OnStart()
    {
        base.OnStart();
        this.GetSingleton<IPickupManager>().RegisterTransferHandler(
            ArenaResourceType.Flag, (player, _, _) => GameModeLogic.RegisterFlagForPlayer(player));
        GameModeLogic.FlagSpeedStage = 0;
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(mode => mode.IsTimeUp).BindToValue(FinishWhenTimeIsUp);
        context.For<Player>().On(player => player.PreDeath).Called(player =>
        {
            if (player == GameModeLogic.FlagOwner)
                GameModeLogic.ResetFlagOwner();
        });
    }

    protected override void OnBegin()
    {
        base.OnBegin();
        NamedTickTimers.Start(FlagScoreTimer);
        // Never restarted, so the time marks of the income stages count from the beginning of the
        // match.
        NamedTickTimers.Start(MatchDurationTimer);
    }

    protected override void UpdateMatch()
    {
        GameModeLogic.LogicTick();
        UpdateSpeed();
        // The timer also runs while nobody has the flag, so that a player who takes it after a while earns a kroble at once.
        if (GameModeLogic.FlagOwner is { } owner && NamedTickTimers.IsFinished(FlagScoreTimer, Rule.TicksForOneKroble[GameModeLogic.FlagSpeedStage]))
        {
            // Paid as a delivered kroble, so the owner keeps it on death. UpdateResults runs
            // afterwards and can count it in the same update.
            owner.Profile!.Results!.TransferredKrobles++;
            NamedTickTimers.Start(FlagScoreTimer);
        }
        UpdateResults(Rule.KroblesToCollect);
    }

    private void UpdateSpeed()
    {
        var stage = GameModeLogic.FlagSpeedStage;
        // The stage is an index into both arrays, so it stops at the end of the shorter one. With
        // marks 600, 1200 and 1800 and three intervals, stage 1 starts at 600 and stage 2 at 1200,
        // and the last mark is not used.
        if (stage + 1 < Rule.FlagSpeedTimeMarksInTicks.Length
            && stage + 1 < Rule.TicksForOneKroble.Length
            && NamedTickTimers.IsFinished(MatchDurationTimer, Rule.FlagSpeedTimeMarksInTicks[stage]))
        {
            GameModeLogic.FlagSpeedStage++;
        }
    }
}
