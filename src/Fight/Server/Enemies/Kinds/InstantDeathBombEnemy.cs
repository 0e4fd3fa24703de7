using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>A bomb that a player's perk leaves behind. It only damages players.</summary>
[EnemyKind(EnemyBehaviorTypes.InstantDeathBomb)]
[ServerSyncedEntity(EntityTypeCode.InstantDeathBombEnemy)]
public sealed partial class InstantDeathBombEnemy : Enemy
{
    private const string SelfExplodeTimerName = "SelfExplodeTimer";
    private const string DamageExplodeTimerName = "DamageExplodeTimer";

    private int _selfDestroyDelayMs;
    private int _damageDelayMs;
    private int _explodeDamage;
    private float _explodeDamageRadius;

    public override bool DefaultEnabled => true;

    public override bool CannotAct => true;

    public override bool IsEnableChangeTarget => false;

    public override bool CanReceiveDamage => false;

    public override byte GetKillAssistNetId(byte victimNetId) => OwnerId;

    public override void SetAggressiveTarget(Player target)
    {
    }

    /// <param name="ownerNetId">The net id of the player who has left the bomb.</param>
    /// <param name="timeToExplode">The time until the explosion starts, in milliseconds.</param>
    /// <param name="explodeDamage">The damage to each player.</param>
    public void StartSelfExplodeTimer(byte ownerNetId, ActorType ownerType, int timeToExplode, int explodeDamage, float explodeDamageRadius)
    {
        OwnerType = ownerType;
        OwnerId = ownerNetId;
        _selfDestroyDelayMs = timeToExplode;
        _damageDelayMs = SettingsData.GetEnemyViewDef().DamageAnimationDurationMs;
        _explodeDamage = explodeDamage;
        _explodeDamageRadius = explodeDamageRadius;
        NamedTimers.Start(SelfExplodeTimerName);
        EnablePhysics(false);
    }

    public override void Step()
    {
        base.Step();
        if (NamedTimers.TryEnd(SelfExplodeTimerName, _selfDestroyDelayMs))
        {
            NamedTimers.Start(DamageExplodeTimerName);
            StartDieEnemy();
        }
        if (NamedTimers.TryEnd(DamageExplodeTimerName, _damageDelayMs))
            Explode();
    }

    protected override Player? PickTarget() => null;

    private void Explode()
    {
        IImpactData impact = new DamageImpactData(OwnerType, _explodeDamage, this, OwnerId, 0f);
        foreach (var player in this.Living<Player>())
        {
            if (_explodeDamageRadius > Vector2.Distance(Position, player.ServerPosition) - PlayerCommon.Radius)
                player.Impact(impact);
        }
    }
}
