/*
 * Turns nearby enemies, objects and rival players into stick positions and states for a bot's main
 * weapon, rage weapon and perk. The public methods are steps for the behaviour sequence, which
 * Step applies after resetting the input and updating the excess lead that GetPause uses. Shoot
 * chooses a target with FindShootingTarget and passes it to ShootAt, which remembers it for the
 * next choice. UseRageWeapon may release the main weapon, so whichever of these two steps runs
 * later decides its state. Both perk methods end in PerkUse.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.WeaponSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Activatables;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.PerkSystem.Perks;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Server.Fight.Bot;

// Weapons and perks.
public sealed partial class BotEntity
{
    private const string ChangeShootTargetTimer = "CHANGE SHOOT TARGET";
    private const string PerkTimer = "PERK";
    private const string ChaserPerkTimer = "CHASER_PERK";

    /// <summary>
    /// In milliseconds. Runs on during a salvo and while there is no target, so after a long wait
    /// the bot shoots as soon as one appears.
    /// </summary>
    private float _timeSinceLastSalvo;
    private float _shootingTime;
    /// <summary>
    /// Node id of the actor last aimed at, whether or not the shot hit.
    /// </summary>
    private int _lastHitTarget;

    public void Shoot()
    {
        var tickMs = GlobalConfiguration.Shared.TickDurationMs;
        var weapon = Player.Profile!.RageModel!.MainWeapon!;
        // The pause grows with the lead: a WeaponShotFrequency of 500, a PauseForLead of 20 and an
        // excess lead of 30 give 500 + 20 * 30 = 1100 ms. It is tested first, so that no target is
        // searched for in a pause.
        if (GetPause(MaxPause) <= _timeSinceLastSalvo && FindShootingTarget(weapon) is { } target)
        {
            ShootAt(target, weapon);
            TraceShooting(true);
            _shootingTime += tickMs;
        }
        else
        {
            // The stick is also released in pauses, or else a weapon that fires while the stick is held would continue.
            _shootingTime = 0f;
            BotInputController.SetMainWeaponAxisState(InputAxisState.None);
            TraceShooting(false);
        }
        // Ends the salvo. With ticks of 50 ms and a maximum of 100, the third tick reaches 150 and
        // resets both; the time then restarts at 50, so a pause of 200 skips three ticks.
        if (_shootingTime > Parameters.ShootingTimeMax)
            _timeSinceLastSalvo = _shootingTime = 0f;
        _timeSinceLastSalvo += tickMs;
    }

    public void UseRageWeapon()
    {
        var rageModel = Player.Profile!.RageModel!;
        if (rageModel.IsRageWeaponBlocked || rageModel.RageWeapon is not { } weapon)
            return;
        // A dangerous nearest enemy makes the number of enemies irrelevant, but FindNearest must
        // still find a target in range.
        var isDangerous = Parameters.ShootSkillsWithRage && GetClosest<Enemy>() is BlackEnemy or FatEnemy or BrannikZombie;
        if (!isDangerous && MoveStrategy.GetEnemiesCountInRange(Parameters.EnemiesRangeToUseRage) < Parameters.EnemiesCountToUseRage)
            return;
        if (FindNearest(weapon, weapon.RangeOfAction, false) is { } target)
        {
            BotInputController.SetMainWeaponAxisState(InputAxisState.None);
            BotInputController.SetRageWeaponRawAxis(GetInputVectorFromAimingPoint(target.Position, weapon.AimingType, weapon.RangeOfAction));
            BotInputController.SetRageWeaponAxisState(InputAxisState.ManualShoot);
            if (IsTraced)
                Log.Trace("Use RageMode - " + (isDangerous ? "dangerous enemy" : "many enemies"));
        }
    }

    public void PerkUseGeneral()
    {
        if (!NamedTimers.Cooldown(PerkTimer, Parameters.PerkCooldown * 1000) || !IsProbable(Parameters.PerkProbability) || Player[0] is not { } perk)
            return;
        // The closest player may be at any distance here, because PerkUse checks the range.
        var target = perk is MagnetPerk
            ? GetFarthestInRange<Grave>(Parameters.PerkUseRange)?.Position ?? GetFarthestInRange<Pickup>(Parameters.PerkUseRange)?.Position
            : GetClosest<Player, BotEntity>(
                this, static (player, bot) => !bot.FightMatrix.IsTeammates(player.PlayerNetId, bot.Player.PlayerNetId))?.ServerPosition;
        if (target is { } point)
            PerkUse(point, perk);
    }

    public void PerkUseAgainstLeader()
    {
        if (GameModeLogic is not IGameModeLogicWithLeader { Leader: { } leader }
            || !NamedTimers.Cooldown(ChaserPerkTimer, Parameters.BattleForKroblesChaserPerkCooldown * 1000)
            || !IsProbable(Parameters.BattleForKroblesChaserPerkProbability)
            || Player[0] is not { } perk)
        {
            return;
        }
        var target = perk is MagnetPerk ? GetFarthestInRange<Grave>(Parameters.PerkUseRange)?.Position : leader.ServerPosition;
        if (target is { } point)
            PerkUse(point, perk);
    }

    private static bool FliesOverObstacles(BaseServerWeapon weapon) =>
        weapon.ProjectileType is ProjectileType.BallisticProjectile or ProjectileType.DelayedEffect;

    private static bool IsTarget(ActivatableObject activatable) =>
        MoveStrategy.IsLive(activatable) && activatable.ContainsTag(IdentityTag.TargetForBotShooting);

    private bool IsProbable(float probability) => Rnd.Value < probability;

    private void PerkUse(Vector2 point, IPlayerPerkEntity perk)
    {
        if (MoveStrategy.GetSqrDistance(point) > Parameters.PerkUsageSqrRange)
            return;
        BotInputController.SetPerkRawAxis(GetInputVectorFromAimingPoint(point, perk.AimingType, perk.Distance));
        // A second draw after the caller's. With a PerkProbability of 0.5, PerkUseGeneral passes
        // its own draw half the time and gets ManualShoot in half of these cases, a quarter
        // overall.
        BotInputController.SetPerkAxisState(IsProbable(Parameters.PerkProbability) ? InputAxisState.ManualShoot : InputAxisState.GoodAiming);
    }

    /// <summary>Returns the previous target if it is in range and was shot at recently, or else the nearest one that the bot can hit.</summary>
    private IActor? FindShootingTarget(BaseServerWeapon weapon)
    {
        var range = weapon.ShootDistance;
        // ShootAt restarts the timer, so the bot keeps its target while it goes on shooting. A
        // kept target isn't tested for obstacles again.
        return !NamedTimers.IsFinished(ChangeShootTargetTimer, Parameters.ChangeShootTargetDelay)
            && FindLastTarget() is { } last
            && SqrDistanceTo(last) <= range * range
                ? last
                : FindNearest(weapon, range, true);
    }

    private IActor? FindLastTarget()
    {
        foreach (var enemy in this.GetAll<Enemy>())
        {
            // A remembered target that is no longer valid ends the search with null, and the
            // caller then looks for a new one.
            if (enemy.Node.Id == _lastHitTarget)
                return MoveStrategy.IsLive(enemy) ? enemy : null;
        }
        foreach (var activatable in this.GetAll<ActivatableObject>())
        {
            if (activatable.Node.Id == _lastHitTarget)
                return IsTarget(activatable) ? activatable : null;
        }
        return null;
    }

    // May run for each bot in every tick, so it neither allocates nor sorts lists.
    private IActor? FindNearest(BaseServerWeapon weapon, float range, bool withObjects)
    {
        var (nearest, least) = (default(IActor), range * range);
        foreach (var enemy in this.GetAll<Enemy>())
        {
            if (MoveStrategy.IsLive(enemy))
                Consider(enemy);
        }
        if (!withObjects)
            return nearest;
        foreach (var activatable in this.GetAll<ActivatableObject>())
        {
            if (IsTarget(activatable))
                Consider(activatable);
        }
        return nearest;

        void Consider(IActor candidate)
        {
            var distance = SqrDistanceTo(candidate);
            // Enemies and objects compete for the same least distance, so an object wins only if
            // it is nearer. The distance is compared first, to spare raycasts for candidates that
            // can't win.
            if (distance < least && (FliesOverObstacles(weapon) || HasNoObstaclesOnPathToActor(candidate)))
                (nearest, least) = (candidate, distance);
        }
    }

    private void ShootAt(IActor target, BaseServerWeapon weapon)
    {
        var toTarget = target.Position - Player.PositionToBot;
        // For InPointRelease the length counts too: a target 4 away with a ShootDistance of 8
        // gives a stick position of length 0.5. Other types get only the direction.
        var aim = weapon.AimingType == AimingType.InPointRelease ? toTarget / weapon.ShootDistance : toTarget.normalized;
        if (Parameters.WeaponScatterChance >= Rnd.Value)
        {
            var draw = Rnd.Value;
            // One draw sets both the size and the side of the error: with limits of 2 and 10, a
            // draw of 0.75 gives 8 to one side, and 0.25 gives 4 to the other.
            var angle = Parameters.WeaponShotScatterMin + (Parameters.WeaponShotScatterMax - Parameters.WeaponShotScatterMin) * draw;
            aim = aim.Rotate(draw > 0.5f ? angle : -angle);
        }
        BotInputController.SetMainWeaponRawAxis(aim);
        BotInputController.SetMainWeaponAxisState(
            weapon.AimingType == AimingType.InSectorHold ? InputAxisState.ManualShootHold : InputAxisState.ManualShoot);
        NamedTimers.Start(ChangeShootTargetTimer);
        _lastHitTarget = target.Node.Id;
    }
}
