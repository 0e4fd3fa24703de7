/*
 * Keeps track of who holds the flag and what that does to them. RegisterFlagForPlayer marks the
 * owner, raises their enemy limits and applies the modifiers of level 0; LogicTick raises the
 * level over time; ResetFlagOwner takes it all back. Each change must be undone with the values it
 * was made with, so the order of steps around FlagOwner and OwnerDebuffLevel matters. The leader
 * is whoever holds the flag, regardless of score.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.AttributeSystem;
using Game.Common.Fight.SignalParameters;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes.PlaceCalculator;

namespace Game.Server.Fight.GameModes.FlagCapture;

[ServerSyncedEntity(EntityTypeCode.FlagCaptureGameModeLogic)]
public sealed partial class FlagCaptureGameModeLogic : TableGameModeLogic<TotalKroblesPlaceCalculator>, IListener, IGameModeLogicWithLeader
{
    private const string OwnerDebuffLevelTimer = "OwnerDebuffLevelTimer";
    private const int AdditionalMaxEnemiesForFlagOwner = 5;
    private const int FlagLootTableId = 1023;
    private const int InfinityStatusEffectDuration = 9999;

    /// <summary>
    /// Indexed by level, then by modifier. The cache lets CancelBuffs pass the very instances that
    /// ApplyBuffs added.
    /// </summary>
    private AttributeModifier[][]? _flagOwnerDebuffs;

    [Sync] public partial Player? FlagOwner { get; set; }

    /// <summary>The level of the flag's effects on its owner. It rises with the time for which they have held the flag.</summary>
    [Sync] public partial byte OwnerDebuffLevel { get; set; }

    /// <summary>The stage of the flag's income. It rises with the duration of the match.</summary>
    [Sync] public partial byte FlagSpeedStage { get; set; }

    [Tracked] public partial Player? Leader { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    private static new ILogger Log => field ??= LogManager.GetLogger<FlagCaptureGameModeLogic>();

    private FlagCaptureConfig Rule => MatchStaticParameters.GetConfig<FlagCaptureConfig>()!;

    private AttributeModifier[][] FlagOwnerDebuffs => _flagOwnerDebuffs ??= InitOwnerDebuffs();

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // UpdateLeader looks only at FlagOwner, so a change of score or a death alone does not
        // give the lead to another player.
        context.For<Player>().On(player => player.Profile!.Team!.Score).BindToValueFrom((_, _) => UpdateLeader());
        context.For<Player>().On(player => player.IsDead).BindToValueFrom((_, _) => UpdateLeader());
        context.For<BattleProfile>().On(profile => profile.Team!.Score).BindToValueFrom(RaiseMaxKrobles);
    }

    /// <summary>
    /// Differs from the table rules in the reward type: the krobles are credited as delivered
    /// instead of carried. A place outside the table yields an amount of 0.
    /// </summary>
    public override RewardDescription GetRewardForKillAssist(BattleProfile killer, BattleProfile killed) =>
        Rule.KillAssistKrobleRewards is { Length: > 0 } rewards
            ? new RewardDescription(RewardType.TransferredKrobles, ByPlace(rewards, killed, 0))
            : NoReward;

    public override int GetDroppedKroblesOnDeath(Player deadPlayer) => -1;

    /// <summary>Returns the loot table that drops the flag if its owner dies.</summary>
    public override int GetLootTableIdOnPlayerDeath(Player deadPlayer) => deadPlayer == FlagOwner ? FlagLootTableId : -1;

    public override void UpdateScore(PlayerTeam playerTeam)
    {
        ArgumentNullException.ThrowIfNull(playerTeam);
        playerTeam.Score = CountKrobles(playerTeam);
    }

    public override void CalculateFinalResults() => DeliverCarriedKrobles();

    public void LogicTick()
    {
        // The timer is not restarted between levels, so timings count from the pickup. With 100,
        // 250 and 400, level 1 comes at 100 and level 2 at 250; the last value is not used,
        // because there is no level after it.
        if (FlagOwner is null
            || OwnerDebuffLevel + 1 >= Rule.BuffsLevelTickTiming.Length
            || !NamedTickTimers.IsFinished(OwnerDebuffLevelTimer, Rule.BuffsLevelTickTiming[OwnerDebuffLevel]))
        {
            return;
        }
        // CancelBuffs selects the modifiers by the current level, so it must run before the level
        // rises. Otherwise the old modifiers would stay on the owner.
        CancelBuffs(FlagOwner);
        OwnerDebuffLevel++;
        ApplyBuffs(FlagOwner);
    }

    public void RegisterFlagForPlayer(Player player)
    {
        ArgumentNullException.ThrowIfNull(player);
        // The previous owner has to be released while OwnerDebuffLevel still holds their level.
        // This also keeps the limits from being raised twice if the same player takes the flag
        // again.
        ResetFlagOwner();
        FlagOwner = player;
        Mark(player, InfinityStatusEffectDuration);
        player.ExtraMaxAggressiveEnemies += AdditionalMaxEnemiesForFlagOwner;
        player.ExtraMaxPassiveEnemies += AdditionalMaxEnemiesForFlagOwner;
        // Must come before ApplyBuffs, which reads the level.
        OwnerDebuffLevel = 0;
        NamedTickTimers.Start(OwnerDebuffLevelTimer);
        ApplyBuffs(player);
        UpdateLeader();
    }

    public void ResetFlagOwner()
    {
        // Without an owner there is nothing to undo, so repeated calls do not lower the enemy
        // limits again.
        if (FlagOwner is not { } owner)
            return;
        CancelBuffs(owner);
        // The mark is not removed directly but applied again, with a duration of 1 in place of
        // 9999.
        Mark(owner, 1);
        owner.ExtraMaxAggressiveEnemies -= AdditionalMaxEnemiesForFlagOwner;
        owner.ExtraMaxPassiveEnemies -= AdditionalMaxEnemiesForFlagOwner;
        FlagOwner = null;
        UpdateLeader();
    }

    private static void Mark(Player player, int duration) =>
        player.StatusEffectHolder.ApplyStatusEffect(player.PlayerNetId, StatusEffectType.FlagOwner, duration);

    /// <summary>
    /// The modifiers go to two attribute sets, that of the main weapon in the rage model and that
    /// of the profile. CancelBuffs has to mirror both.
    /// </summary>
    private void ApplyBuffs(Player owner)
    {
        var modifiers = FlagOwnerDebuffs[OwnerDebuffLevel];
        owner.Profile!.RageModel!.MainWeapon!.AttributeSet!.AddModifiers(modifiers);
        owner.Profile.AttributeSet!.AddModifiers(modifiers);
    }

    private void CancelBuffs(Player owner)
    {
        var modifiers = FlagOwnerDebuffs[OwnerDebuffLevel];
        owner.Profile!.RageModel!.MainWeapon!.AttributeSet!.RemoveModifiers(modifiers);
        owner.Profile.AttributeSet!.RemoveModifiers(modifiers);
    }

    /// <summary>
    /// Creates one array per entry of BuffsLevelTickTiming, using only its index as the level.
    /// Three timings and two known ids give three arrays of two modifiers. An unknown id is logged
    /// and left out, so the flag still works with the rest.
    /// </summary>
    private AttributeModifier[][] InitOwnerDebuffs()
    {
        var modifierDefs = new List<AttributeModifierDef>();
        foreach (var id in Rule.FlagOwnerBuffs)
        {
            if (BaseDataFacade.Instance.AttributeModifiers.TryGetValue(id, out var modifierDef))
                modifierDefs.Add(modifierDef);
            else
                Log.Error($"Cannot find AttributeModifier {id}");
        }
        return
        [
            .. Rule.BuffsLevelTickTiming.Select((_, level) =>
                modifierDefs.ConvertAll(modifierDef => new AttributeModifier(level, modifierDef)).ToArray()),
        ];
    }

    /// <summary>
    /// Copies the flag owner into Leader, including null when nobody holds the flag.
    /// </summary>
    private void UpdateLeader()
    {
        if (Leader == FlagOwner)
            return;
        Leader = FlagOwner;
        Log.Debug($"Leader changed: {Leader}");
    }
}
