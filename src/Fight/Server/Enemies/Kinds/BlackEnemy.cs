using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.InteractiveObjects;

namespace Game.Server.Fight.Actors.Enemies;

/// <summary>Explodes when it dies and leaves fire on the ground.</summary>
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
            if (target.ActorType != ActorType.Enemy && explosion.Radius > Vector2.Distance(Position, target.Position) - PlayerCommon.Radius)
                target.Impact(impact);
        }
        base.OnDie();
    }
}

internal static class TrapExtensions
{
    private static ILogger Log => field ??= LogManager.GetLogger(typeof(TrapExtensions));

    /// <param name="facade">Makes it.</param>
    /// <param name="trapName">The trap's name among the definitions.</param>
    /// <param name="position">Where it lies.</param>
    /// <param name="triggeredByNetId">Who is credited with its kills.</param>
    /// <param name="lifetime">Ticks; that of the definition when not given.</param>
    public static void LeaveTrap(
        this IInteractiveObjectFacade facade, string trapName, Vector2 position, byte triggeredByNetId, int? lifetime = null)
    {
        if (BaseDataFacade.Instance.TrapDefs.Values.FirstOrDefault(trapDef => trapDef.Name == trapName) is { } trapDef)
            facade.Create(new TrapDescriptor(position, trapDef.Id, triggeredByNetId, lifetime ?? trapDef.Lifetime));
        else
            Log.Error($"There is no trap {trapName}");
    }
}
