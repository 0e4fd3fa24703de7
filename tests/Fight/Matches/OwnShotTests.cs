/*
 * Checks that a player's own shot appears in the frame of the click, flies smoothly and matches
 * the bullet that the server fires later. A TestMatch plays the server and a TestClient the
 * player, with a delay in milliseconds and a share of late messages. Client.Run advances whole
 * ticks, while client.Show draws a single frame, so a test can look at the client before the
 * server has had a tick to react. Eyes keeps count of what a viewer would notice between two
 * looks.
 */
using Game.Client.Fight.WeaponSystem;
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Input;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using Game.Server.Fight.Actors.Enemies;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Fight.Tests.Matches;

/// <summary>What players see of their own shots, with ten frames to the tick.</summary>
public class OwnShotTests
{
    private const int FramesPerTick = 10;
    /// <summary>
    /// In seconds, so ten frames make a tick of 0.1 seconds, and a shot covers about 0.13 units per
    /// frame.
    /// </summary>
    private const float Frame = 0.01f;
    private const float ShotSpeed = 13.15f;

    public static TheoryData<ProjectileType, int, float> Lines
    {
        // Combines each of the three projectile types with four connections, from one without
        // delay to one of 900 ms with a fifth of late messages, which makes 12 cases.
        get
        {
            var lines = new TheoryData<ProjectileType, int, float>();
            foreach (var projectile in new[] { ProjectileType.Bullet, ProjectileType.BallisticProjectile, ProjectileType.DelayedEffect })
            {
                foreach (var (delay, late) in new[] { (0, 0f), (100, 0.05f), (300, 0.05f), (900, 0.2f) })
                    lines.Add(projectile, delay, late);
            }
            return lines;
        }
    }

    [Theory]
    [MemberData(nameof(Lines))]
    public void A_shot_leaves_with_the_click_and_is_seen_once(ProjectileType projectile, int delayMs, float lateShare)
    {
        const int Clicks = 30;
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, mainWeapon: TestGame.PromptWeapon + (int)projectile);
        using var client = new TestClient(match, delayMs, lateShare);
        client.Run(40, static (_, _) => { });
        // Has to come after the ticks above, because Eyes takes the OwnShots from the client's
        // domain as soon as it is built.
        var eyes = new Eyes(client);
        for (var click = 1; click <= Clicks; click++)
        {
            // Shifts the click within the tick: none of these frames pass before click 10, one
            // before click 11 and nine before click 19.
            for (var frame = 0; frame < click % FramesPerTick; frame++)
                eyes.Show();
            client.Input!.SetMainWeaponRawAxis(Vector2.right);
            client.Input.SetMainWeaponAxisState(InputAxisState.ManualShoot);
            eyes.Show();
            Assert.Equal(WeaponServerStates.Shoot, client.Weapon.CurrentServerState);
            // Checked in the frame of the click, with no tick run since, so the shot can't have
            // come from the server's answer.
            Assert.Equal(click, eyes.Shots);
            // Waits 16, 24 or 8 ticks in turn. With a delay of 900 ms, 8 ticks are too short for
            // an answer, so the next click comes while the previous shot is still unconfirmed.
            for (var tick = 0; tick < 8 + click % 3 * 8; tick++)
            {
                client.Run(1, static (_, _) => { });
                eyes.Look();
            }
        }
        // Lets delayed messages arrive and the last shots end before the totals are compared.
        client.Run(40, (_, _) => eyes.Look());
        Assert.Equal((Clicks, Clicks, Clicks, 0), (eyes.Flashes, eyes.Shots, eyes.RealShots, eyes.Strangers));
        Assert.Empty(client.Core.Domain.All<BaseClientBullet>());
    }

    /// <summary>It ends where it is seen to hit, long before the server says so.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    public void A_shot_flies_without_a_jump_to_what_it_hits(int delayMs)
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, mainWeapon: TestGame.PromptWeapon + (int)ProjectileType.Bullet);
        using var client = new TestClient(match, delayMs, 0f);
        client.Run(40, static (_, _) => { });
        var toy = match.Spawn(EnemyBehaviorTypes.Black, match.Players[0].Position + new Vector2(4f, 0f));
        client.Run(8, static (_, _) => { });
        var health = toy.Health;
        client.Input!.SetMainWeaponRawAxis((toy.Position - client.Place).normalized);
        client.Input.SetMainWeaponAxisState(InputAxisState.ManualShoot);
        client.Show(Frame);
        // Exactly one shot must exist after a single frame, and the rest of the test follows this
        // object.
        var shot = Assert.Single(client.Core.Domain.All<ClientStraightforwardBullet>());
        var last = shot.VisualPosition;
        var frame = 0;
        // The limit keeps a shot that never lands from looping forever; its 100 frames then fail
        // the range check below.
        for (; !shot.IsLanded && frame < 100; frame++)
        {
            client.Show(Frame);
            // A frame may move the shot by 0.1315 units at most, plus one percent for rounding. A
            // correction towards the server's position would show up as a longer step.
            Assert.InRange((shot.VisualPosition - last).magnitude, 0f, ShotSpeed * Frame * 1.01f);
            last = shot.VisualPosition;
        }
        // Four units take about 30 frames at this speed. The hit comes somewhat sooner because
        // bodies have a size, and it must not wait for the delayed answer.
        Assert.InRange(frame, FramesPerTick, 3 * FramesPerTick);
        Assert.InRange((last - toy.Position).magnitude, 0f, 1f);
        client.Run(20, static (_, _) => { });
        Assert.True(toy.Health < health);
    }

    [Fact]
    public void A_shot_ends_where_something_stands_in_its_way()
    {
        var obstacle = new Vector2(8f, 4f);
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, location: TestGame.Location, mainWeapon: TestGame.PromptWeapon + (int)ProjectileType.Bullet);
        using var client = new TestClient(match, 0, 0f);
        match.Players[0].ServerMovementController!.ForceSetPosition(obstacle - new Vector2(4.5f, 0f));
        // The client has to learn of the forced position first, or its shot would start from the
        // old place.
        client.Run(10, static (_, _) => { });
        client.Input!.SetMainWeaponRawAxis(Vector2.right);
        client.Input.SetMainWeaponAxisState(InputAxisState.ManualShoot);
        client.Show(Frame);
        var shot = Assert.Single(client.Core.Domain.All<ClientStraightforwardBullet>());
        ServerStraightforwardBullet? real = null;
        for (var tick = 0; tick < 12; tick++)
        {
            client.Run(1, static (_, _) => { });
            // Keeps the first bullet found, since it may leave the domain when it ends; the kept
            // object still tells its last position.
            real ??= match.Match.Core.Domain.All<ServerStraightforwardBullet>().FirstOrDefault();
        }
        Assert.InRange(real!.Position.x, obstacle.x - 2f, obstacle.x);
        // Both sides must stop at the same place, give or take 0.1 units.
        Assert.Equal(real.Position.x, shot.VisualPosition.x, 0.1f);
    }

    [Fact]
    public void The_shot_that_was_seen_is_the_one_that_is_fired()
    {
        using var match = new TestMatch(GameModeCode.DevMode, players: 1, mainWeapon: TestGame.PromptWeapon + (int)ProjectileType.Bullet);
        using var client = new TestClient(match, 0, 0f);
        client.Run(10, static (_, _) => { });
        client.Input!.SetMainWeaponRawAxis(Vector2.right);
        client.Input.SetMainWeaponAxisState(InputAxisState.ManualShootHold);
        client.Show(Frame);
        // Turns the aim after the shot was shown but before any tick has run. The server's bullet
        // must still fly to the right, as the player saw it.
        client.Input.SetMainWeaponRawAxis(Vector2.up);
        ServerStraightforwardBullet? real = null;
        for (var tick = 0; tick < 5 && real is null; tick++)
        {
            client.Run(1, static (_, _) => { });
            real = match.Match.Core.Domain.All<ServerStraightforwardBullet>().FirstOrDefault();
        }
        Assert.Equal(ShotSpeed, real!.Velocity.x, 0.1f);
        Assert.Equal(0f, real.Velocity.y, 0.1f);
    }

    /// <summary>Draws what the views of a match would.</summary>
    private sealed class Eyes(TestClient client)
    {
        /// <summary>
        /// Both sets hold what was there at the last look. Whatever vanishes is removed, so a
        /// bullet or shot that flickers is counted again and spoils the totals.
        /// </summary>
        private readonly HashSet<BaseServerBulletEntity> _real = [];
        private readonly HashSet<BaseClientBullet> _shots = [];
        private readonly OwnShots _ownShots = client.Core.Domain.All<OwnShots>()[0];
        private WeaponServerStates _state;

        public int Flashes { get; private set; }

        public int Shots { get; private set; }

        public int RealShots { get; private set; }

        /// <summary>Shots of the server that would be drawn although they have been seen.</summary>
        public int Strangers { get; private set; }

        public void Show()
        {
            client.Show(Frame);
            Look();
        }

        public void Look()
        {
            var state = client.Weapon.CurrentServerState;
            // Counts the change into the shooting state, not each look during it.
            if (state == WeaponServerStates.Shoot && _state != state)
                Flashes++;
            _state = state;
            var flying = client.Core.Domain.All<BaseClientBullet>();
            var real = client.Core.Domain.All<BaseServerBulletEntity>().FindAll(static bullet => bullet.IsActive);
            _real.RemoveWhere(bullet => !real.Contains(bullet));
            foreach (var bullet in real)
            {
                // A known bullet is skipped, so TryFollow is asked once per appearance.
                if (!_real.Add(bullet))
                    continue;
                RealShots++;
                // A bullet is a stranger if no own shot takes it over, or if it flies straight and
                // no client shot still in flight is linked to it.
                if (!_ownShots.TryFollow(bullet)
                    || (bullet is ServerStraightforwardBullet && !flying.Exists(shot => shot is ClientStraightforwardBullet straight && straight.ServerBullet == bullet)))
                {
                    Strangers++;
                }
            }
            _shots.RemoveWhere(shot => !flying.Contains(shot));
            foreach (var shot in flying)
            {
                if (_shots.Add(shot))
                    Shots++;
            }
        }
    }
}
