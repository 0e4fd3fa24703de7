/*
 * Turns the death of an enemy into an area attack: OnDie leaves a fire trap and damages living
 * non-enemies in reach in the name of the killer, then lets the base class clean up.
 */
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.InteractiveObjects;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>An enemy that explodes when it dies, and leaves fire on the ground.</summary>
[EnemyKind(EnemyBehaviorTypes.Black)]
[EnemyKind(EnemyBehaviorTypes.BlackFly)]
[ServerSyncedEntity(EntityTypeCode.BlackEnemy)]
public sealed partial class BlackEnemy : Enemy
{
    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    public override byte GetKillAssistNetId(byte victimNetId) => KillerOrBooster(victimNetId);

    protected override void OnDie()
    {
        InteractiveObjectFacade.LeaveTrap("FirePuddle", Position, KilledByNetId);
        var explosion = CommonSettings.ExplosionEffect;
        IImpactData impact = new DamageImpactData(GetActualTypeAndId().Type, explosion.Damage, this, KilledByNetId, 0f);
        foreach (var target in this.Living<IUniversalImpactApi>())
        {
            // The target's body counts, not just its centre: with an explosion radius of 3 and a
            // player radius of 0.5, a distance of 3.4 is a hit and 3.5 is not.
            if (target.ActorType != ActorType.Enemy && explosion.Radius > Vector2.Distance(Position, target.Position) - PlayerCommon.Radius)
                target.Impact(impact);
        }
        base.OnDie();
    }
}
