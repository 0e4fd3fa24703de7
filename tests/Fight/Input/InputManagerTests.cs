/*
 * Checks how raw stick positions and states become the input that a player's profile holds. Each
 * test sets sticks on an input entity and calls CalculateInputDTO, after which the result is read
 * from the profile. A released shot counts for one such calculation, so Aim sets it again each
 * time. Automatic shots also depend on the surroundings, for which tests create targets or spawn
 * enemies in a match that the constructor has run for a few ticks.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Input;
using Game.Common.Fight.PhysicSystem;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using static Game.Common.Fight.Input.InputAxisState;

namespace Fight.Tests.Input;

public sealed class InputManagerTests : IDisposable
{
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1);
    private readonly Player _player;
    private readonly InputManagerEntity _sticks;

    public InputManagerTests()
    {
        _match.Run(5);
        _player = _match.Players[0];
        // Puts the player at the origin, so the position of a target is also its offset from the
        // player.
        _player.ServerMovementController!.ForceSetPosition(Vector2.zero);
        _sticks = _match.Match.Core.Container.Create<InputManagerEntity>(sticks => sticks.Player = _player);
    }

    /// <summary>
    /// Looks the object up on each access, so an assertion sees the latest result.
    /// </summary>
    private InputDTO Input => _player.Profile!.Input!;

    public void Dispose() => _match.Dispose();

    [Theory]
    [InlineData(0.02f, 0.02f, 0f, 0f)]
    [InlineData(0.03f, 0.04f, 0.6f, 0.8f)]
    [InlineData(5f, 0f, 1f, 0f)]
    public void TheWalkingInputIsAUnitVectorOrZeroAndInkInvertsIt(float x, float y, float expectedX, float expectedY)
    {
        // A length of about 0.028 counts as no input, while 0.05 already gives a full unit vector:
        // (0.03, 0.04) / 0.05 = (0.6, 0.8).
        _sticks.SetWalkRawAxis(new Vector2(x, y));
        _sticks.CalculateInputDTO();
        Assert.Equal(new Vector2(expectedX, expectedY), Input.WalkAxis);

        _player.StatusEffectHolder.ApplyStatusEffect(1, StatusEffectType.Ink, 10);
        _sticks.CalculateInputDTO();
        Assert.Equal(-new Vector2(expectedX, expectedY), Input.WalkAxis);
    }

    [Fact]
    public void AReleasedShotIsKeptUntilTheNextTickAndLocksTheOtherStick()
    {
        _sticks.SetMainWeaponAxisState(GoodAiming);
        _sticks.SetMainWeaponRawAxis(Vector2.up);
        // The main stick is already aiming, so this shot of the rage stick is ignored.
        _sticks.SetRageWeaponAxisState(ManualShoot);
        _sticks.SetMainWeaponAxisState(ManualShoot);
        // The stick is let go before the calculation reads it, yet the shot and its direction must
        // survive.
        _sticks.SetMainWeaponAxisState(None);
        _sticks.SetMainWeaponRawAxis(Vector2.zero);
        _sticks.CalculateInputDTO();
        Assert.Equal((ActiveAttackAxis.Main, ManualShoot, Vector2.up), (Input.AttackAxisCurrentType, Input.AttackAxisState, Input.AttackAxis));

        _sticks.SetRageWeaponAxisState(ManualShootHold);
        // A tilt of 0.01 is too small to make the rage stick the active one, so Main stays.
        _sticks.SetRageWeaponRawAxis(new Vector2(0.01f, 0f));
        _sticks.CalculateInputDTO();
        Assert.Equal((ActiveAttackAxis.Main, None, Vector2.zero), (Input.AttackAxisCurrentType, Input.AttackAxisState, Input.AttackAxis));

        _sticks.SetPerkRawAxis(Vector2.up);
        _sticks.SetPerkAxisState(AutoShoot);
        _sticks.CalculateInputDTO();
        // An automatic shot ignores the raw perk axis, and the calculation resets the stick's
        // state.
        Assert.Equal((AutoShoot, Vector2.zero, None), (Input.PerkAxisState, Input.PerkAxis, _sticks.PerkAxisState));
    }

    /// <summary>In tutorial matches, players often hold a stick before its shots are enabled.</summary>
    [Theory]
    [InlineData(ManualShootHold, true, true, ManualShootHold)]
    [InlineData(AutoShootHold, true, false, AutoShootHold)]
    [InlineData(ManualShootHold, true, false, None)]
    [InlineData(None, true, true, None)]
    public void AHeldStickTakesEffectAsSoonAsItsShotsAreAllowed(InputAxisState held, bool isAutoAllowed, bool isManualAllowed, InputAxisState expected)
    {
        var sticks = _match.Match.Core.Container.Create<InputManagerTutorialEntity>(sticks => sticks.Player = _player);
        sticks.SetAttackStyle(false, false);
        sticks.SetMainWeaponRawAxis(Vector2.up);
        sticks.SetMainWeaponAxisState(held);
        sticks.CalculateInputDTO();
        Assert.Equal(None, Input.AttackAxisState);
        // The stick isn't touched again; enabling its kind of shot is enough for the held state to
        // count.
        sticks.SetAttackStyle(isAutoAllowed, isManualAllowed);
        sticks.CalculateInputDTO();
        Assert.Equal(expected, Input.AttackAxisState);
        sticks.SetAttackStyle(false, false);
        sticks.CalculateInputDTO();
        Assert.Equal(None, Input.AttackAxisState);
    }

    [Fact]
    public void AutomaticShotsAimAtTheNearestTargetOrInWalkingDirection()
    {
        var range = _player.GetRageModel()!.MainWeapon!.Range;
        // With no target and no walking, the aim falls back to the right.
        Assert.Equal(Vector2.right, Aim());
        _sticks.SetWalkRawAxis(new Vector2(0f, -3f));
        Assert.Equal(Vector2.down, Aim());

        // None of these three counts: one stands at the full weapon range, one is a player and one
        // can't receive damage.
        CreateTarget(new Vector2(0f, range));
        CreateTarget(new Vector2(0f, 0.5f), ActorType.Player);
        CreateTarget(new Vector2(0f, 0.5f)).CanReceiveDamage = false;
        Assert.Equal(Vector2.down, Aim());
        CreateTarget(new Vector2(-3f, 0f));
        // At equal distance, the target created first wins.
        CreateTarget(new Vector2(3f, 0f));
        Assert.Equal(Vector2.left, Aim());
        CreateTarget(new Vector2(0f, 2f));
        Assert.Equal(Vector2.up, Aim());
    }

    /// <summary>Inactive enemies can't be damaged.</summary>
    [Fact]
    public void AutomaticShotsIgnoreInactiveEnemies()
    {
        var sleeper = _match.Spawn(EnemyBehaviorTypes.BrannikZombie, new Vector2(0f, 1.5f));
        _match.Spawn(EnemyBehaviorTypes.BrannikZombie, new Vector2(-3f, 0f));
        Assert.Equal(Vector2.up, Aim());
        sleeper.Enabled = false;
        Assert.Equal(Vector2.left, Aim());
    }

    [Theory]
    [InlineData(1f, 0.1f, 75f)]
    [InlineData(1f, -0.1f, -75f)]
    [InlineData(-1f, 0f, 180f)]
    public void PlayersWhoRunIntoAnObstacleAreRedirectedAlongIt(float x, float y, float expectedDegrees)
    {
        // Reports a collision directly, with the obstacle on the player's right.
        _player.ServerMovementController!.OnStaticObjectCollided(new CollisionInfo(new Obstacle(), Vector2.left));
        _sticks.SetWalkRawAxis(new Vector2(x, y));
        _sticks.CalculateInputDTO();
        // Walking right and slightly up, at about 6 degrees, is turned to 75 degrees, so a small
        // push towards the obstacle remains. Walking away from it stays at 180.
        Assert.Equal(expectedDegrees, Mathf.Atan2(Input.WalkAxis.y, Input.WalkAxis.x) * Mathf.Rad2Deg, 1f);
    }

    private Vector2 Aim()
    {
        _sticks.SetMainWeaponAxisState(AutoShoot);
        _sticks.CalculateInputDTO();
        return Input.AttackAxis;
    }

    private Target CreateTarget(Vector2 position, ActorType type = ActorType.Enemy) => _match.Match.Core.Container.Create<Target>(target =>
    {
        target.Position = position;
        target.ActorType = type;
    });

    private sealed class Target : Entity, IUniversalImpactApi
    {
        public ActorType ActorType { get; set; }

        public Vector2 Position { get; set; }

        public float Radius => 0.3f;

        public bool CanReceiveDamage { get; set; } = true;

        /// <summary>
        /// Empty because these targets are only aimed at, never hit.
        /// </summary>
        public void Impact(IImpactData data)
        {
        }
    }
}
