/*
 * Shows server bullets on the client and plays particle effects, with views from four pools that
 * are keyed by resource id. Init creates the pools and has to run before Warmup and before any
 * effect is requested. Rules turns activated bullets into views, while effects come in through the
 * public methods. Both ways take a view with Take, and TakeBack returns it when its lifetime ends
 * or the caller ends the effect. Cleanup drops the pools; from then on bullets are skipped and
 * requests for effects throw.
 */
using System.Numerics;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Game.Client.Vellum.GameViewEvents.Weapons;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Entities.GameNodes;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using KrobleView.MatchView.Bullets.BulletViews;
using KrobleView.MatchView.Effects;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Pools;
using Screens.Resources;

namespace KrobleView.MatchView.Bullets;

/// <summary>Shows bullets and plays effects. The views are pooled, so that shots don't create new ones in the middle of a fight.</summary>
/// <example><code>
/// provider.CreateParticleExplosionEffect(position, 1f, "fxs_prefabs_battle_selfheal", null);       // plays it once
/// var burning = provider.GetParticleEffect(Vector2.Zero, Graphics, "fxs_prefabs_battle_fx_fireburn");
/// provider.EndParticleEffect(burning, Graphics);                                                    // ends a lasting effect
/// </code></example>
public sealed partial class ZaridoroEffectViewProvider : Entity, ISingleton, IListener
{
    /// <summary>
    /// Views now in use, not those waiting in a pool. Cleanup needs the list, because the pools are
    /// disposed separately.
    /// </summary>
    private readonly List<View> _activeCreatedView = [];
    /// <summary>
    /// Messages of the errors already logged by ShowBullet.
    /// </summary>
    private readonly HashSet<string> _failures = [];
    /// <summary>
    /// One object for all effects, overwritten by each ShowEffect. A view that kept a reference to
    /// it would later read the values of another effect.
    /// </summary>
    private readonly ParticlesPoolableEffectDescription _description = new();
    /// <summary>
    /// The descriptors are created with the first bullet of their kind and then reused, with only
    /// ServerBullet replaced.
    /// </summary>
    private CommonClientBulletDescriptor<ServerStraightforwardBullet>? _straightDescriptor;
    private CommonClientBulletDescriptor<ServerBallisticBullet>? _ballisticDescriptor;
    private ViewObjectPoolGroup<ParticlesPoolableEffectView>? _effects;
    private ViewObjectPoolGroup<StraightforwardBulletView>? _straightBullets;
    private ViewObjectPoolGroup<CumulativeBulletView>? _cumulativeBullets;
    private ViewObjectPoolGroup<BallisticBulletView>? _ballisticBullets;
    /// <summary>
    /// Set once Warmup has gone through its whole list, and passed on to the pools with each
    /// request for a view.
    /// </summary>
    private bool _isWarm;

    public IResourcesLocator Resources { get; private set; } = null!;

    public IClientBulletSystem ClientBulletSystem { get; private set; } = null!;

    public IGameNodeFactory BulletFactory { get; private set; } = null!;

    public IBulletDefHolder BulletDefHolder { get; private set; } = null!;

    public IWeaponDefHolder ZaridoroWeaponDefHolder { get; private set; } = null!;

    public Container Container { get; private set; } = null!;

    private static new ILogger Log => field ??= LogManager.GetLogger<ZaridoroEffectViewProvider>();

    public void Init()
    {
        _effects = Group<ParticlesPoolableEffectView>(static (view, id) => view.Prepare(id));
        _straightBullets = Group<StraightforwardBulletView>(static (view, id) => view.Prepare(id));
        _cumulativeBullets = Group<CumulativeBulletView>(static (view, id) => view.Prepare(id));
        _ballisticBullets = Group<BallisticBulletView>(static (view, id) => view.Prepare(id));

        // Builds a pool whose factory creates a view and prepares it for the resource id, so that
        // a view belongs to one id from the start.
        ViewObjectPoolGroup<TView> Group<TView>(Action<TView, string> prepare)
            where TView : View, IPoolableView => new(
                id =>
                {
                    var view = this.Create<TView>();
                    prepare(view, id);
                    return view;
                },
                Log);
    }

    public void Cleanup()
    {
        _effects?.Dispose();
        _straightBullets?.Dispose();
        _cumulativeBullets?.Dispose();
        _ballisticBullets?.Dispose();
        // Cleared before the views are destroyed: a view whose lifetime ends from here on finds no
        // pool in TakeBack and is destroyed instead of returned to a disposed pool.
        _effects = null;
        _straightBullets = null;
        _cumulativeBullets = null;
        _ballisticBullets = null;
        // Goes through a copy, because TakeBack removes entries from the list and would break the
        // loop if destroying a view led to it.
        foreach (var view in _activeCreatedView.ToArray())
            Container.Destroy(view);
        _activeCreatedView.Clear();
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // Only activation matters. When a bullet turns inactive, nothing happens here; its view
        // leaves through its own OnViewLiveTimeEnd.
        context.For<ServerStraightforwardBullet>().On(bullet => bullet.IsActive).BindToValueFrom((bullet, isActive) =>
        {
            if (isActive)
                AddServerStraightforwardBullet(bullet);
        });
        context.For<ServerBallisticBullet>().On(bullet => bullet.IsActive).BindToValueFrom((bullet, isActive) =>
        {
            if (isActive)
                AddServerBallisticBullet(bullet);
        });
        context.For<ServerDelayedEffectBullet>().On(bullet => bullet.IsActive).BindToValueFrom((bullet, isActive) =>
        {
            if (isActive)
                AddServerDelayedEffectBullet(bullet);
        });
        // The pool field is read when the event arrives, not when the rule is set up, so TakeBack
        // gets null after Cleanup.
        context.For<ParticlesPoolableEffectView>().On(view => view.OnViewLiveTimeEnd).Called(view => TakeBack(view, _effects));
        context.For<StraightforwardBulletView>().On(view => view.OnViewLiveTimeEnd).Called(view => TakeBack(view, _straightBullets));
        context.For<CumulativeBulletView>().On(view => view.OnViewLiveTimeEnd).Called(view => TakeBack(view, _cumulativeBullets));
        context.For<BallisticBulletView>().On(view => view.OnViewLiveTimeEnd).Called(view => TakeBack(view, _ballisticBullets));
    }

    /// <summary>Plays an effect once.</summary>
    /// <returns>The transform of the effect, for example to turn it.</returns>
    public Transform CreateParticleExplosionEffect(Vector2 position, float scale, string id, Transform? parent) =>
        ShowEffect(position, scale, id, parent, isOwned: false).Transform;

    /// <summary>Plays an effect until the caller ends it.</summary>
    public ParticlesPoolableEffectView GetParticleEffect(Vector2 position, Transform? parent, string id) =>
        ShowEffect(position, 1f, id, parent, isOwned: true);

    /// <summary>Ends an effect. It will be reused, so the caller must not keep a reference.</summary>
    public void EndParticleEffect(ParticlesPoolableEffectView effect, Transform? parent)
    {
        ArgumentNullException.ThrowIfNull(effect);
        // Detached first, since the view goes back to the pool and must not stay under the
        // caller's transform.
        effect.DeattachFromParentAndStop(parent);
        TakeBack(effect, _effects);
    }

    /// <summary>Creates views for all weapons, perks and frequent effects in advance, so that the first ones don't cause delays.</summary>
    /// <param name="loaded">The ids of the resources that the room has loaded.</param>
    public IEnumerator<YieldData> Warmup(HashSet<string> loaded)
    {
        // The list is produced step by step while this runs, and its actions read the pools, so
        // these have to exist until the warmup is done.
        foreach (var (id, count, warm) in FXWarmupSettings.List(this))
        {
            // Effects whose resources the room has not loaded are left out. Their views are
            // created when first needed.
            if (!loaded.Contains(Resources.ConvertResourceId(id)))
                continue;
            for (var i = 0; i < count; i++)
            {
                warm(id);
                // Checked after each single view, so even the views of one id can be spread over
                // several frames.
                if (FrameHelper.IsFrameTooHeavy())
                    yield return 0f;
            }
        }
        _isWarm = true;
    }

    private void AddServerStraightforwardBullet(ServerStraightforwardBullet bullet)
    {
        _straightDescriptor ??= new CommonClientBulletDescriptor<ServerStraightforwardBullet>(BulletDefHolder, ZaridoroWeaponDefHolder);
        // The cumulative bullet is also a ServerStraightforwardBullet and arrives through the same
        // rule, so it has to be singled out here. Both kinds share the descriptor.
        if (bullet is ServerStraightCumulativeBullet)
            ShowBullet<ServerStraightforwardBullet, ClientCumulativeBullet, CumulativeBulletView>(_straightDescriptor, bullet, _cumulativeBullets);
        else
            ShowBullet<ServerStraightforwardBullet, ClientStraightforwardBullet, StraightforwardBulletView>(_straightDescriptor, bullet, _straightBullets);
    }

    private void AddServerBallisticBullet(ServerBallisticBullet bullet)
    {
        _ballisticDescriptor ??= new CommonClientBulletDescriptor<ServerBallisticBullet>(BulletDefHolder, ZaridoroWeaponDefHolder);
        ShowBullet<ServerBallisticBullet, ClientBallisticBullet, BallisticBulletView>(_ballisticDescriptor, bullet, _ballisticBullets);
    }

    /// <summary>Shows a delayed bullet: a single effect contains both the wait and the explosion.</summary>
    private void AddServerDelayedEffectBullet(ServerDelayedEffectBullet bullet)
    {
        // ShowEffect throws without a pool, whereas a bullet that arrives before Init or after
        // Cleanup is just skipped.
        if (_effects is null)
            return;
        var weapon = ZaridoroWeaponDefHolder.GetWeaponDefById(bullet.SourceWeaponDefId);
        var skin = BulletDefHolder.GetBulletSkinDefByWeaponSkinId(bullet.SourceWeaponSkinDefId);
        // The effect is placed at the target from the start; no moving bullet is shown.
        var position = bullet.TargetPosition.ToVellum();
        CreateParticleExplosionEffect(position, skin.Scale, skin.GraphicsName + weapon.GraphicsPostfixForClient, null);
        new GameViewEventBulletHit(weapon.SoundPostfixForClient + "/BulletHit", new Vector3(position, 0f)).Publish();
    }

    /// <summary>Shows a bullet. A bullet that can't be shown still hits.</summary>
    private void ShowBullet<TServer, TClient, TView>(
        CommonClientBulletDescriptor<TServer> descriptor, TServer bullet, ViewObjectPoolGroup<TView>? pool)
        where TServer : BaseServerBulletEntity
        where TClient : BaseClientBullet
        where TView : View, IPoolableEntity, IPoolableViewWithModel<TClient>
    {
        // Checked before anything is created, so without a pool no client bullet is registered
        // either.
        if (pool is null)
            return;
        try
        {
            // The factory gets only the descriptor, so the bullet has to be set on it before
            // Create.
            descriptor.ServerBullet = bullet;
            if (BulletFactory.Create<TClient>(descriptor) is not { } shown)
                return;
            // Registered before a view is taken, so the client bullet stays in the system even if
            // its view then fails.
            ClientBulletSystem.RegisterBullet(shown);
            Take(pool, shown.GetBulletResourceId()).SetModel(shown);
        }
        catch (Exception error)
        {
            // Errors in the graphics must not end the match. Each is logged once.
            if (_failures.Add(error.Message))
                Log.Error($"Unable to show {bullet}", error);
        }
    }

    private ParticlesPoolableEffectView ShowEffect(Vector2 position, float scale, string id, Transform? parent, bool isOwned)
    {
        // All five values are set each time, because the description still holds those of the
        // previous effect.
        _description.ParentObject = parent;
        _description.EffectPosition = position;
        _description.EffectResourceId = id;
        _description.EffectScale = scale;
        // True if the caller will end the effect through EndParticleEffect, false if it plays
        // once.
        _description.IsWillBeOwned = isOwned;
        var view = Take(_effects ?? throw new InvalidOperationException("Effects can't be shown after cleanup"), id);
        view.SetModel(_description);
        return view;
    }

    /// <summary>
    /// The counterpart of TakeBack: activates the view in the container and records it as in use.
    /// Callers set the model afterwards.
    /// </summary>
    private TView Take<TView>(ViewObjectPoolGroup<TView> pool, string id)
        where TView : View, IPoolableEntity, IPoolableView
    {
        var view = pool.GetView(id, _isWarm);
        Container.ActivatePoolable(view);
        _activeCreatedView.Add(view);
        return view;
    }

    private void TakeBack<TView>(TView view, ViewObjectPoolGroup<TView>? pool)
        where TView : View, IPoolableEntity, IPoolableView
    {
        // Comes first, so that the view is off the list whether it is destroyed or pooled.
        _activeCreatedView.Remove(view);
        if (pool is null)
        {
            Container.Destroy(view);
            return;
        }
        // Undoes ActivatePoolable before the pool can hand the view out again.
        Container.Release(view);
        pool.ReturnView(view);
    }

    /// <summary>The number of views to create in advance, per effect.</summary>
    private static class FXWarmupSettings
    {
        private const int SmallPoolSize = 2;
        private const int Burst = 5;

        private static readonly string[] Common =
        [
            "fxs_prefabs_battle_fxorangeexplosionvar1", "fxs_prefabs_battle_fxorangeexplosionvar2", "fxs_prefabs_battle_fxblueexplosion",
            "fxs_prefabs_battle_fxdronexp",
            "fxs_prefabs_battle_selfheal", "fxs_prefabs_battle_fxteleportedcharacter", "fxs_prefabs_battle_fxteleportperkshield",
            "fxs_prefabs_battle_toyhit", "fxs_prefabs_battle_toyspawn", "fxs_prefabs_battle_spawn", "fxs_prefabs_battle_nettrap",
            "fxs_prefabs_battle_weaknesses", "fxs_prefabs_battle_vigour",
        ];

        public static IEnumerable<(string Id, int Count, Action<string> Make)> List(ZaridoroEffectViewProvider provider)
        {
            var data = BaseDataFacade.Instance;
            foreach (var weapon in data.WeaponDefs.Values)
            {
                // Uses the skin that has the same id as the weapon. Weapons without one add
                // nothing.
                if (!data.WeaponSkinDefs.TryGetValue(weapon.Id, out var skin))
                    continue;
                // The ids in this list have to be put together exactly as at the time of the shot,
                // name plus postfix. Otherwise the prepared views lie under an id that is never
                // requested.
                if (!string.IsNullOrEmpty(skin.Animations?.ShootEffectName))
                    yield return (skin.Animations.ShootEffectName + weapon.ShootPostfixForClient, SmallPoolSize, id => Make(provider, provider._effects!, id));
                if (skin.Bullet is not { } bullet)
                    continue;
                if (!string.IsNullOrEmpty(bullet.DeathAnimation))
                    yield return (bullet.DeathAnimation + weapon.DeathPostfixForClient, SmallPoolSize, id => Make(provider, provider._effects!, id));
                if (string.IsNullOrEmpty(bullet.GraphicsName))
                    continue;
                // Has to choose the same pool as the methods that show the bullets. A delayed
                // bullet, for example, is shown as an effect and so belongs in _effects.
                Action<string> make = weapon.Projectile switch
                {
                    WeaponDef.ProjectileType.BallisticProjectile => id => Make(provider, provider._ballisticBullets!, id),
                    WeaponDef.ProjectileType.CumulativeBullet => id => Make(provider, provider._cumulativeBullets!, id),
                    WeaponDef.ProjectileType.DelayedEffect => id => Make(provider, provider._effects!, id),
                    _ => id => Make(provider, provider._straightBullets!, id),
                };
                // Main weapons get 2 views per bullet id and all others 5.
                yield return (bullet.GraphicsName + weapon.GraphicsPostfixForClient, weapon.WeaponType == WeaponType.Main ? SmallPoolSize : Burst, make);
            }
            foreach (var effect in Common)
                yield return (effect, SmallPoolSize, id => Make(provider, provider._effects!, id));
            // One view per perk, under the id that PerkView gives for its area.
            foreach (var perk in data.PerkDefs.Values)
                yield return (PerkView.GetAreaId(perk), 1, id => Make(provider, provider._effects!, id));
        }

        private static void Make<TView>(ZaridoroEffectViewProvider provider, ViewObjectPoolGroup<TView> pool, string id)
            where TView : View, IPoolableEntity, IPoolableView
        {
            // GetView would return the same view each time.
            var view = pool.GetNewView(id);
            // Ends like TakeBack, but without the list of active views, since this view was never
            // handed out.
            provider.Container.Release(view);
            pool.ReturnView(view);
        }
    }
}
