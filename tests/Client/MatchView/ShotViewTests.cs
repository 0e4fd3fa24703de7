/*
 * Checks what a shot or a thrown perk shows besides its bullet, such as marks, bursts, streams,
 * camera shakes and sounds. The abstract base class starts a match with a character whose weapon
 * fires the requested projectile type and gives the weapon skin a bullet with known names, which
 * the tests then look for. A typical test steers the server player, runs ticks until the client
 * has created the expected entity, and compares it with server data or definitions. The
 * definitions come from a shared instance, so changes to them are taken back in Dispose or in a
 * finally block.
 */
using Core.Rx;
using Engine;
using Engine.Effects;
using Game.Client.Vellum.GameViewEvents.Weapons;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem.Weapons.Client;
using Game.Server.Fight.Actors.Enemies;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.Bullets.BulletViews;
using KrobleView.MatchView.Effects;
using Screens.Events;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;
using Point = Game.Common.Base.Vector2;

namespace Client.Tests.MatchView;

/// <summary>Base class for tests of what a shot shows besides the bullet.</summary>
public abstract class ShotViewTests : MatchViewTests
{
    /// <summary>
    /// The skin below uses this as its DeathAnimation, so an effect with this ViewResourceId marks
    /// the place where a bullet ended or hit.
    /// </summary>
    private protected const string Impact = "impact";

    private readonly WeaponSkinDef _skin;
    private readonly int _character;

    private protected ShotViewTests(ProjectileType projectile)
        : base(character: TestGame.CharacterWith(projectile))
    {
        // The character is looked up a second time because a base constructor argument cannot be
        // stored in a field of the object under construction.
        _character = TestGame.CharacterWith(projectile);
        // This is the shared definition, not a private one, so the bullet set here outlives the
        // test until Dispose removes it.
        _skin = BaseDataFacade.Instance.WeaponSkinDefs[1];
        _skin.Bullet =
            new WeaponSkinDef.BulletSkinInfo { GraphicsName = "shot", DeathAnimation = Impact, ExplosionCameraShake = WeaponSkinDef.CameraShakeType.Hard };
    }

    private protected Game.Server.Fight.Actors.Player Shooter => Match.Players[0];

    /// <summary>
    /// Gives the shared definition, so a test that changes a value here changes it for the running
    /// match and has to put it back.
    /// </summary>
    private protected WeaponDef Weapon => BaseDataFacade.Instance.WeaponDefs[TestGame.MainWeapon(_character)];

    public override void Dispose()
    {
        // The test framework disposes the object after each test case, so the next case starts
        // with a skin without a bullet. Null is written rather than a remembered value.
        _skin.Bullet = null;
        base.Dispose();
    }

    /// <summary>
    /// Fires through the input of the first player instead of calling the weapon, and the axis
    /// gives the direction. Callers then run ticks until the client shows something, because they
    /// cannot rely on a fixed tick.
    /// </summary>
    private protected void Shoot(Point axis) => Match.Steer(Shooter, 2, input =>
    {
        input.AttackAxis = axis;
        input.AttackAxisState = InputAxisState.ManualShoot;
        input.ShootWasMade = true;
        input.AttackAxisCurrentType = ActiveAttackAxis.Main;
    });
}

public sealed class ThrownShotViewTests() : ShotViewTests(ProjectileType.BallisticProjectile)
{
    [Fact]
    public void LandingPointIsMarkedDuringTheFlight()
    {
        Shoot(new Point(0.8f, 0f));
        BulletExplosionContainer? mark = null;
        // The pattern is also true for null, so the loop goes on both while there is no mark and
        // while the mark is still hidden. Ten ticks are the limit, after which the assertions
        // fail.
        for (var i = 0; i < 10 && mark is not { SceneObject.IsActive: true }; i++)
        {
            Run(1);
            // SingleOrDefault throws if there are two landing marks, so this also checks that the
            // shot has no more than one.
            mark = Domain.All<BulletExplosionContainer>().SingleOrDefault(static part => part.BulletGraphicsName == "landing");
        }
        // The attribute is a diameter and the scale a radius: a size of 3 must give a scale of
        // 1.5.
        var radius = Weapon.AttributeBaseValues[AttributeType.WeaponAoeSize] / 2f;
        Assert.Equal(radius, mark!.Transform.LocalScale.X);
        Assert.Equal(Domain.All<BallisticBulletView>().Single().Model!.TargetPosition.ToVellum(), mark.Transform.Position2d());
        // These ticks outlast the flight. The mark is kept in a variable, so it can be checked
        // that it was hidden after the landing.
        Run(30);
        Assert.False(mark.SceneObject.IsActive);
    }

    /// <summary>Shots of others shake the camera less, and only area attacks have a sound.</summary>
    [Theory]
    [InlineData(1, AttackTypes.AOEAttack, WeaponSkinDef.CameraShakeType.Hard, 1)]
    [InlineData(2, AttackTypes.AOEAttack, WeaponSkinDef.CameraShakeType.Soft, 1)]
    [InlineData(1, AttackTypes.StraightAttack, WeaponSkinDef.CameraShakeType.Hard, 0)]
    public void ExplosionsShakeTheCameraAndPlayASound(byte shooter, AttackTypes type, WeaponSkinDef.CameraShakeType shake, int bangs)
    {
        using var owner = RxExtensions.CreateCompositeDisposable();
        var hitSounds = new List<GameViewEventBulletHit>();
        owner.Subscribe<GameViewEventBulletHit>(hitSounds.Add, GameEventQueue.Immediately);
        // The flag belongs to the shared definition. It is remembered here and restored in the
        // finally block, even if the shot throws.
        var before = Weapon.AttackTypesFlag;
        Weapon.AttackTypesFlag = type;
        try
        {
            // The weapon is taken from the server and fired directly, because Shoot steers the
            // first player and one case needs a shot by player 2.
            var weapon = Match.Match.Core.Domain.All<Game.Server.Fight.WeaponSystem.Weapons.BallisticWeapon>()
                .First(weapon => weapon.Player!.PlayerNetId == shooter);
            weapon.AttackVector = new Point(0.8f, 0f);
            weapon.PerformShoot();
            Run(30);
        }
        finally
        {
            Weapon.AttackTypesFlag = before;
        }
        // Comparing whole lists also checks the number: one explosion must shake the camera
        // exactly once.
        Assert.Equal([shake], Shakes);
        Assert.Equal(bangs, hitSounds.Count);
    }
}

public sealed class LeftBehindViewTests() : ShotViewTests(ProjectileType.DelayedEffect)
{
    [Fact]
    public void DelayedBulletsAreShownByASingleEffect()
    {
        using var owner = RxExtensions.CreateCompositeDisposable();
        var hitSounds = new List<GameViewEventBulletHit>();
        owner.Subscribe<GameViewEventBulletHit>(hitSounds.Add, GameEventQueue.Immediately);
        EffectModel = Square(1f);
        Shoot(Point.right);
        ParticlesPoolableEffectView[] seen = [];
        // Stops at the first tick with an effect, so that the effect is examined while it is still
        // alive.
        for (var i = 0; i < 10 && seen is []; i++)
        {
            Run(1);
            seen = [.. Domain.All<ParticlesPoolableEffectView>()];
        }
        // The name is the GraphicsName of the skin, which tells this effect from the impact. A
        // second effect for the same bullet would fail here.
        Assert.Equal("shot", Assert.Single(seen).ViewResourceId);
        Run(30);
        // When the delay is over, the effect must be gone and the hit must have been reported
        // once, not once for each tick.
        Assert.Empty(Domain.All<ParticlesPoolableEffectView>());
        Assert.Single(hitSounds);
    }
}

public sealed class BlowViewTests() : ShotViewTests(ProjectileType.DamageInSector)
{
    [Fact]
    public void MeleeAttacksShowEffectsOnlyOnTheirTargets()
    {
        Container.Create<SectorDamageZaridoroWeaponView>(
            view => view.Model = Domain.All<SectorDamageWeapon>().First(weapon => weapon.Player!.PlayerNetId == 1));
        // The two enemies stand at equal distances on opposite sides. With the shooter at x = 0
        // they are at 2 and -2, so distance alone cannot explain why one is hit and the other is
        // not.
        var shooterPosition = Shooter.Position;
        var near = Match.Spawn(EnemyBehaviorTypes.FatEnemyForTests, shooterPosition + new Point(2f, 0f));
        Match.Spawn(EnemyBehaviorTypes.FatEnemyForTests, shooterPosition - new Point(2f, 0f));
        // Lets the client learn of both enemies before the blow.
        Run(2);
        EffectModel = Square(1f);
        Shoot(Point.right);
        for (var i = 0; i < 10 && !Hits.Any(); i++)
            Room.Run(1);
        // Single rules out an effect on the enemy behind the shooter, and the tolerance of 0.5
        // allows for small movements of the one in front.
        Assert.Equal(near.Position.x, Assert.Single(Hits).Transform.Position.X, 0.5f);
    }

    /// <summary>
    /// The query runs again at each use, so the waiting loop above sees effects that were created
    /// in the meantime.
    /// </summary>
    private IEnumerable<ParticlesPoolableEffectView> Hits => Domain.All<ParticlesPoolableEffectView>().Where(static effect => effect.ViewResourceId == Impact);
}

public sealed class StreamViewTests() : ShotViewTests(ProjectileType.Flamethrower)
{
    [Fact]
    public void StreamFollowsTheShotsAndEndsWithItsOwner()
    {
        // The animations are part of the shared skin, so the effect name is removed again in the
        // finally block.
        var animations = BaseDataFacade.Instance.WeaponSkinDefs[1].Animations!;
        animations.ContinuousShootingEffectName = "stream";
        try
        {
            var player = Domain.All<Game.Client.Fight.Actors.Player>().Single(static player => player.PlayerNetId == 1);
            Container.Create<PlayerView>(view => view.Model = player);
            Container.Create<WeaponView>(view => view.Model = Domain.All<FlameThrowerWeapon>().First(weapon => weapon.Player == player));
            Run(3);
            // Without this check, a stream that burns from the beginning would pass as the result
            // of the shot.
            Assert.Empty(Domain.All<WeaponShootEffect>());
            Shoot(Point.left);
            for (var i = 0; i < 10 && Domain.All<WeaponShootEffect>().Count == 0; i++)
                Run(1);
            var stream = Domain.All<WeaponShootEffect>().Single();
            // Left can be expressed as 180 or as -180 degrees, and the absolute value accepts
            // both.
            Assert.Equal(180f, Math.Abs(stream.EffectTransform!.LocalAngle), 1f);
            // Negative values take health away. Ten times the maximum kills whatever the current
            // health is.
            Shooter.ImpactHealth(-10 * Shooter.MaxHealth, null);
            Run(3);
            Assert.False(stream.IsAlive());
        }
        finally
        {
            animations.ContinuousShootingEffectName = null;
        }
    }
}

public sealed class ThrownPerkViewTests() : MatchViewTests(character: TestGame.CharacterWith(AbilityLogic.Pooper))
{
    /// <summary>
    /// Both tests let this many ticks pass before they use the perk.
    /// </summary>
    private const int CooldownTicks = 52;

    /// <summary>The picture has a front and a back. Only the player who throws the perk shows it.</summary>
    [Theory]
    [InlineData(-0.75f, -1f)]
    [InlineData(0.75f, 1f)]
    public void ThrownPerksFaceTheDirectionOfFlight(float aim, float side)
    {
        EffectModel = Square(2f, isLasting: true);
        // All players get a view, so that the check below can notice if somebody other than the
        // thrower shows the perk.
        foreach (var player in Domain.All<Game.Client.Fight.Actors.Player>())
            Container.Create<PlayerView>(view => view.Model = player);
        Room.Run(CooldownTicks);
        Match.Steer(Match.Players[0], 1, input => (input.PerkAxis, input.PerkAxisState) = (new Point(aim, 0f), InputAxisState.ManualShoot));
        Run(1);
        // A perk view with more than two children is taken as one that shows a thrown picture.
        // Exactly one may do so.
        var perk = Assert.Single(Domain.All<PerkView>(), static perk => perk.Transform.Children.Count > 2);
        // The picture is the last child and is mirrored by the sign of its Y scale: an aim of
        // -0.75 must give -1, whatever the strength of the aim.
        Assert.Equal(side, perk.Transform.Children[^1].LocalScale.Y);
        var mark = perk.SceneObject.GetComponentInChildren<Effect>()!;
        Assert.Equal((false, true), (mark.IsOthers, mark.IsPlaying));
        Run(20);
        // The effect was created as a lasting one, so it does not end by itself. It has to be
        // stopped when the flight is over.
        Assert.False(mark.IsPlaying);
    }

    /// <summary>Perks around their owner end with the owner and hurt nobody. Thrown perks arrive.</summary>
    [Theory]
    [InlineData(AimingType.InOwnerActor, false)]
    [InlineData(AimingType.InPointRelease, true)]
    public void OnlyThrownPerksTakeEffectAfterTheirOwnersDeath(AimingType aimingType, bool isSeen)
    {
        var player = Match.Players[0];
        var perk = BaseDataFacade.Instance.PerkDefs[player[0]!.PerkDefId];
        // The aiming type is part of the shared perk definition and is restored in the finally
        // block.
        var before = perk.AimingType;
        (perk.AimingType, EffectModel) = (aimingType, Square(2f));
        try
        {
            Container.Create<PlayerView>(view => view.Model = Domain.All<Game.Client.Fight.Actors.Player>().Single(static player => player.PlayerNetId == 1));
            Room.Run(CooldownTicks);
            Match.Steer(player, 1, input => (input.PerkAxis, input.PerkAxisState) = (new Point(0.5f, 0f), InputAxisState.ManualShoot));
            Run(1);
            // The owner has to die during the launch. If the perk had already taken effect, the
            // rest of the test would prove nothing.
            Assert.True(player.InLaunching);
            player.ImpactHealth(-10 * player.MaxHealth, null);
            Run(8);
            Assert.Equal(isSeen, Domain.All<ParticlesPoolableEffectView>().Exists(effect => effect.ViewResourceId == PerkView.GetAreaId(perk)));
        }
        finally
        {
            perk.AimingType = before;
        }
    }
}

public sealed class StraightShotViewTests() : ShotViewTests(ProjectileType.Bullet)
{
    /// <summary>Bullets start at the position of their owner, and would otherwise explode on the owner's body.</summary>
    [Fact]
    public void ShotsAtCloseTargetsExplodeInFrontOfTheWeapon()
    {
        EffectModel = Square(1f);
        // This is the x position where bullets leave the weapon. The enemy is placed 0.3 further
        // on: with the shooter at 0 and an offset of 1, it stands at 1.3.
        var start = Shooter.Position.x + Weapon.BulletSpawnOffset.x;
        Match.Spawn(EnemyBehaviorTypes.BrannikZombie, Shooter.Position + new Point(Weapon.BulletSpawnOffset.x + 0.3f, 0f));
        Run(8);
        Shoot(Point.right);
        ParticlesPoolableEffectView? burst = null;
        for (var i = 0; i < 10 && burst is null; i++)
        {
            Run(1);
            burst = Domain.All<ParticlesPoolableEffectView>().Find(static effect => effect.ViewResourceId == Impact);
        }
        // The burst must lie more than 0.9 beyond the muzzle. A burst on the owner's body would be
        // at or behind the start and give a value near zero or below.
        Assert.True(burst!.Transform.Position.X - start > 0.9f);
    }
}
