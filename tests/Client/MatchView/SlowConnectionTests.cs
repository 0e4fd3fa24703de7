/*
 * Plays a staged match over a line with a chosen delay and packet loss, and compares what the
 * client shows from one frame to the next with what the server knows. Begin sets up the line,
 * starts the match and lets it settle, so it must come before any use of the player view or the
 * server match. Run advances single frames and Measure records how far the player view moves in
 * each. Keys are pressed through the global input devices, which Dispose releases again.
 */
using System.Numerics;
using Engine.Hosting;
using Engine.Input;
using KrobleView;
using KrobleView.MatchView;
using Visual.Matches;
using ServerEnemy = Game.Server.Fight.Actors.Enemies.Enemy;
using ServerPlayer = Game.Server.Fight.Actors.Player;

namespace Client.Tests.MatchView;

/// <summary>Tests what a player sees, frame by frame, when the latency is high and packets are lost.</summary>
public sealed class SlowConnectionTests : IDisposable
{
    private const int DeveloperMode = 9999;

    private readonly StagedMatches _matches = new(WindowKind.None);

    /// <summary>
    /// Pairs of a delay in milliseconds and a share of lost packets: 0.05 loses about 5 in 100.
    /// </summary>
    public static TheoryData<int, float> Lines => new() { { 0, 0f }, { 100, 0.05f } };

    /// <summary>
    /// Looks the view up at each access and counts on Begin having run, because there is no current
    /// player view before that.
    /// </summary>
    private PlayerView Own => _matches.Own.Core.Domain.All<PlayerView>().Find(static view => view.IsCurrent)!;

    public void Dispose()
    {
        // The pressed keys are global. If an assertion fails while a key is down, the next test
        // would start with a running player.
        InputDevices.ReleaseAll();
        _matches.Dispose();
    }

    /// <summary>The key is pressed at different moments of a tick, with good and bad connections.</summary>
    [Theory]
    [InlineData(0, 0f)]
    [InlineData(300, 0.05f)]
    public void CurrentPlayerStartsWithTheNextTickAndMovesEvenly(int delayMs, float lostShare)
    {
        Begin(DeveloperMode, players: 1, delayMs, lostShare);
        var player = _matches.Match!.Match.Core.Domain.All<ServerPlayer>()[0];
        for (var round = 0; round < 12; round++)
        {
            // Enemies attack meanwhile.
            player.Health = player.MaxHealth;
            // The pause grows from 45 to 56 frames, which shifts the key press against the ticks.
            Run(frames: 45 + round);
            var start = Own.Transform.Position;
            // The direction alternates, so the player runs back and forth and stays near the
            // start.
            InputDevices.Press(round % 2 == 0 ? Key.D : Key.A);
            Run(frames: 8);
            // The lower limit proves that the movement has begun, and the upper one that the view
            // has not jumped to catch up.
            Assert.InRange(Vector3.Distance(start, Own.Transform.Position), 0.01f, 0.3f);
            // The frames in which the player gets up to speed are left out of the measurement.
            Run(frames: 24);
            var steps = Measure(frames: 24);
            Assert.False(player.IsDead);
            // The longest and the shortest step may differ by 15 percent of the mean: with a mean
            // of 0.05, by 0.0075.
            Assert.InRange(steps.Max() - steps.Min(), 0f, 0.15f * steps.Average());
            InputDevices.ReleaseAll();
        }
    }

    /// <summary>In the corner above the start, the player is pushed to one side and to the other in turn.</summary>
    [Fact]
    public void PlayersWhoRunAgainstWallsDoNotFlip()
    {
        Begin(DeveloperMode, players: 1, delayMs: 0, lostShare: 0f);
        var player = _matches.Match!.Match.Core.Domain.All<ServerPlayer>()[0];
        // The position is forced on the server, and the following frames give the client time to
        // arrive there.
        player.ServerMovementController!.ForceSetPosition(new Game.Common.Base.Vector2(4.4f, -4.5f));
        Run(frames: 30);
        var turns = 0;
        for (var frame = 0; frame < 360; frame++)
        {
            // The key is held for 300 frames. The last 60 frames check that letting go does not
            // turn the player either.
            if (frame == 0)
                InputDevices.Press(Key.W);
            else if (frame == 300)
                InputDevices.ReleaseAll();
            player.Health = player.MaxHealth;
            var wasRight = Own.DirectionIsRight;
            Run(frames: 1);
            // The direction is compared across a single frame, so a quick flip there and back
            // counts as two turns instead of going unnoticed.
            turns += Own.DirectionIsRight == wasRight ? 0 : 1;
        }
        // This is the position of the corner.
        Assert.Equal(5.5f, player.Position.x, 0.3f);
        Assert.Equal(0, turns);
    }

    /// <summary>A lost packet delays all later ones.</summary>
    [Theory]
    [MemberData(nameof(Lines))]
    public void EnemiesKeepMovingWhileUpdatesAreDelayed(int delayMs, float lostShare)
    {
        Begin(mode: 20, players: null, delayMs, lostShare);
        var (client, server) = (_matches.Own.Core.Domain, _matches.Match!.Match.Core.Domain);
        var lastPositions = new Dictionary<EnemyView, (Vector2 Seen, Game.Common.Base.Vector2 Real)>();
        var (walking, stuck) = (0, 0);
        for (var tick = 0; tick < 250; tick++)
        {
            Run(frames: 6);
            foreach (var view in client.All<EnemyView>())
            {
                // Leaves out hidden views, views without a model and enemies that the server no
                // longer has, since there is no real position to compare with.
                if (view is not { SceneObject.IsActive: true, Model: { } toy }
                    || !server.TryGetById(toy.Node.Id, server.NetPlayerManager.CurrentNetPlayer!, out var real))
                {
                    continue;
                }
                var positions = (Seen: view.Transform.Position2d(), Real: ((ServerEnemy)real).Position);
                // Counts an enemy when its server position has moved between 0.15 and 1 since the
                // last comparison. Less is standing about, and more is no walk but a jump.
                if (lastPositions.TryGetValue(view, out var last) && (positions.Real - last.Real).magnitude is > 0.15f and < 1f)
                {
                    walking++;
                    // If the server enemy moved by 0.2 and its view by 0.01, both counters go up.
                    stuck += Vector2.Distance(positions.Seen, last.Seen) < 0.03f ? 1 : 0;
                }
                lastPositions[view] = positions;
            }
        }
        // With 1000 walking samples, fewer than 70 may be stuck. The strict comparison also fails
        // when no enemy walked at all, since 0 is not less than 0.
        Assert.True(stuck < 0.07f * walking, $"{stuck} of {walking}");
    }

    private void Begin(long mode, int? players, int delayMs, float lostShare)
    {
        // The line is set before the match begins, so the start already happens under these
        // conditions.
        _matches.Line = (delayMs, lostShare);
        _matches.Begin(mode, players);
        Run(frames: 60);
    }

    private void Run(int frames)
    {
        for (var frame = 0; frame < frames; frame++)
            _matches.Step(StagedMatches.FrameTime);
    }

    /// <summary>
    /// Returns one distance per frame. The count must be positive, because the caller takes the
    /// maximum and the average of the result.
    /// </summary>
    private float[] Measure(int frames)
    {
        var steps = new float[frames];
        for (var frame = 0; frame < frames; frame++)
        {
            var last = Own.Transform.Position;
            Run(frames: 1);
            steps[frame] = Vector3.Distance(last, Own.Transform.Position);
        }
        return steps;
    }
}
