/*
 * Turns a kill with assistance into a reward and passes deaths on to the clients. KillAssisted
 * finds the player behind the source of the kill, asks the game mode for the reward, announces it
 * through ScoreChanged, credits it and updates the score of the team. CreateDeathSignal only fills
 * and calls PlayerDead, and changes no counts itself.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.SignalParameters;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes;

namespace Game.Server.Fight.MatchLogic;

/// <summary>Gives rewards for kills and reports deaths to all clients.</summary>
[ServerSyncedEntity(EntityTypeCode.ActivityTracker)]
public sealed partial class ActivityTracker : Entity, ISingleton
{
    [Sync] public partial Signal<ActivityRewardParameters> ScoreChanged { get; private set; }

    [Sync] public partial Signal<PlayerDeadParameters> PlayerDead { get; private set; }

    /// <summary>
    /// Has to be assigned before KillAssisted is called, because both the reward and the score come
    /// from it.
    /// </summary>
    public IGameModeLogic GameModeLogic { get; set; } = null!;

    /// <param name="killer">The source of the kill. The player to whom it belongs must be in the match.</param>
    public RewardDescription KillAssisted(IKillAssistance<IEntity> killer, Player killed)
    {
        ArgumentNullException.ThrowIfNull(killer);
        ArgumentNullException.ThrowIfNull(killed);
        var player = this.FindPlayer(killer.GetKillAssistNetId(killed.PlayerNetId))!;
        var profile = player.Profile!;
        var reward = GameModeLogic.GetRewardForKillAssist(profile, killed.Profile!);
        ScoreChanged.Call(new ActivityRewardParameters
        {
            NetPlayerId = player.PlayerNetId,
            ActivityType = ActivityType.KillAssist,
            RewardType = reward.RewardType,
            RewardValue = reward.RewardValue,
        });
        // The type decides where the value goes: transferred krobles are added to the results of
        // the profile, the others to those of the player. A new type of reward needs a case here,
        // or the call ends with an exception.
        switch (reward.RewardType)
        {
            case RewardType.TransferredKrobles:
                profile.Results!.TransferredKrobles += reward.RewardValue;
                break;
            case RewardType.Krobles:
                player.Krobles += reward.RewardValue;
                break;
            default:
                throw new InvalidOperationException($"Unknown reward type: {reward.RewardType}");
        }
        // Runs after the reward was credited, so that the mode can include it in the score.
        GameModeLogic.UpdateScore(profile.Team!);
        return reward;
    }

    /// <summary>
    /// The killer and the reason may be null and are passed on as such, but the reward is required.
    /// </summary>
    public void CreateDeathSignal(IBattleProfile? killer, IEntity? reason, BattleProfile victim, RewardDescription reward)
    {
        ArgumentNullException.ThrowIfNull(reward);
        PlayerDead.Call(new PlayerDeadParameters
        {
            Victim = victim,
            Killer = killer,
            Reason = reason,
            RewardType = reward.RewardType,
            RewardValue = reward.RewardValue,
        });
    }
}
