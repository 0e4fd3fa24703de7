/*
 * Assembles the decision logic of a bot from the delegates of ILegacyBotSequenceOperations and a
 * few node objects. CreateSequence selects a builder by the game mode. The builders start with
 * Decide, which adds the precondition and the waits, then let Standard or Chaser add the steps for
 * moving, perks and shooting, and finally append the goals in a fixed order. The modes with roles
 * build one complete sequence per role and nest them in an outer sequence through Apply. The
 * sequences of one bot share its context, and with it the named timers and the MoveStrategy.
 */
using Game.Server.Fight.GameModes.BattleForKrobles;
using Game.Server.Fight.GameModes.FlagCapture;
using Game.Server.Fight.GameModes.Lama;
using Game.Server.Fight.Providers;

namespace Game.Server.Fight.Bot.SequenceFactories;

/// <summary>Creates the behaviour of bots, which depends on the game mode.</summary>
public sealed class RootBehaviourSequenceFactory : Entity, IBehaviourSequenceFactory
{
    public BehaviourSequence CreateSequence(IBotContext context, ILegacyBotSequenceOperations operations)
    {
        ArgumentNullException.ThrowIfNull(context);
        ArgumentNullException.ThrowIfNull(operations);
        // The type of the mode is examined only here, when the sequence is created. The
        // preconditions read the state of the mode later, whenever they are called. The two
        // collecting variants differ just in their first goal, the delivery of krobles.
        return context.GameModeLogic switch
        {
            BattleForKroblesGameModeLogic battle => CreateBattleForKrobles(context, operations, battle),
            FlagCaptureGameModeLogic flagCapture => CreateFlagCapture(context, operations, flagCapture),
            CoopLamaGameModeLogic => CreateCollecting(
                context,
                operations,
                new GoToPulledCollectorNode(
                    context, this.GetSingleton<IProviderContainerEntity>().PathAgentProvider.GetPathAgent(Vector2.zero)!).Tick),
            _ => CreateCollecting(context, operations, operations.GoToCollector),
        };
    }

    /// <summary>Creates a sequence that decides only at intervals, and not for a while after the bot was stuck.</summary>
    private static BehaviourSequence Decide(IBotContext context, Func<bool>? precondition = null) =>
        new BehaviourSequence(precondition).AddWaits(
            () => !context.NamedTimers.Delay("decision_delay", context.Parameters.DecisionDelay),
            () => !context.NamedTimers.IsFinished(BotEntity.ChangePositionTimer, context.Parameters.ChangingPosDelay),
            context.MoveStrategy.Update);

    private static BehaviourSequence Standard(BehaviourSequence sequence, ILegacyBotSequenceOperations operations) =>
        sequence.AddAlways(operations.MoveToNextNavPoint, operations.UseRageWeapon, operations.PerkUseGeneral, operations.Shoot);

    /// <summary>
    /// Unlike Standard, this leaves out the rage weapon and replaces the general use of perks with
    /// the one against the leader.
    /// </summary>
    private static BehaviourSequence Chaser(BehaviourSequence sequence, ILegacyBotSequenceOperations operations) =>
        sequence.AddAlways(operations.MoveToNextNavPoint, operations.PerkUseAgainstLeader, operations.Shoot);

    /// <summary>Creates the behaviour for collecting krobles. How they are delivered depends on the mode.</summary>
    private static BehaviourSequence CreateCollecting(IBotContext context, ILegacyBotSequenceOperations operations, Func<bool> bringIn) =>
        Standard(Decide(context), operations).AddConditional(
            bringIn,
            operations.ChangePosition,
            operations.MoveToHeal,
            operations.MoveToGrave,
            operations.MoveToKroble,
            operations.GoToPriorityEnemy,
            operations.MoveToRageEnergy,
            operations.MoveForEnemies);

    /// <summary>During the final countdown, bots chase a leader who carries more krobles than they do. A parameter scales this comparison.</summary>
    private static BehaviourSequence CreateBattleForKrobles(
        IBotContext context, ILegacyBotSequenceOperations operations, BattleForKroblesGameModeLogic logic)
    {
        // IsChasing is the precondition of this sequence alone. The collecting sequence below has
        // none, so it remains available when there is nobody to chase.
        var chaser = Chaser(Decide(context, IsChasing), operations).AddConditional(
            operations.ChangePosition,
            operations.MoveToHeal,
            operations.MoveToLeader,
            operations.MoveToGrave,
            operations.MoveToKroble,
            operations.GoToPriorityEnemy,
            operations.MoveForEnemies);
        return new BehaviourSequence().AddConditional(chaser.Apply, CreateCollecting(context, operations, operations.GoToCollector).Apply);

        // The logic is read again on each call, because the leader and the krobles change during
        // the match. Without a leader, or before the final timer, the result is false. The
        // comparison is strict: with a parameter of 1 and a leader with 6 krobles, a bot with 5
        // chases and a bot with 6 doesn't.
        bool IsChasing() =>
            logic is { IsFinalTimerStarted: true, Leader: { } leader }
            && context.Parameters.BattleForKroblesDiffToChase * leader.Krobles > context.Player.Krobles;
    }

    /// <summary>While nobody has the flag, bots look for it. Then the player with the flag runs away, and the others chase them.</summary>
    private BehaviourSequence CreateFlagCapture(
        IBotContext context, ILegacyBotSequenceOperations operations, FlagCaptureGameModeLogic logic)
    {
        // The pattern is false while the flag has no owner, and the second check keeps the owner
        // from chasing itself.
        var chaser = Chaser(Decide(context, () => logic.FlagOwner is { } owner && owner != context.Player), operations).AddConditional(
            operations.ChangePosition, operations.MoveToHeal, operations.MoveToLeader, operations.MoveToGrave);
        // The entity id is part of the seed, so that bots in the same domain get different random
        // numbers. The addition and the cast may wrap around, which is harmless for a seed and
        // must not throw. The node is created once per sequence, not once per decision.
        var leader = Standard(Decide(context, () => logic.Leader == context.Player), operations).AddConditional(
            operations.ChangePosition,
            operations.MoveToHeal,
            new AvoidOtherPlayersNode(context, new Rnd(unchecked(context.Player.EntityId + (int)Node.Domain.RndSeed))).Tick);
        // Has no precondition, so it is the fallback after the two roles. The goals for the flag
        // come before all others, even before healing.
        var seeker = Standard(Decide(context), operations).AddConditional(
            operations.MoveToFlagBox,
            operations.MoveToFlag,
            operations.ChangePosition,
            operations.MoveToHeal,
            operations.MoveToGrave,
            operations.MoveToKroble,
            operations.MoveToRageEnergy,
            operations.MoveForEnemies);
        return new BehaviourSequence().AddConditional(chaser.Apply, leader.Apply, seeker.Apply);
    }
}
