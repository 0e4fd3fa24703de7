/*
 * Checks that a client which rejoins a running match shows the same things as one that stayed
 * connected. Both tests drive a StagedMatches without a window, stepping it to a chosen point,
 * calling ComeBack and letting frames pass. They then search the scene through SceneManager for
 * visible labels or the leader's crown. The comparison only holds because reconnecting is the one
 * difference between the two runs.
 */
using Client.Hud.World;
using Engine;
using Engine.Hosting;
using Engine.Ui;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors;
using Visual.Matches;

namespace Client.Tests.MatchView;

public class ReturnTests
{
    /// <summary>Plays each match twice. The texts must not depend on what the client has seen before the reconnect.</summary>
    [Fact]
    public void ScreensShowTheSameTextsAfterAReconnect()
    {
        using var matches = new StagedMatches(WindowKind.None);
        // Some texts are only shown the first time.
        Play(GameModeCode.BattleForKrobles, comesBack: false);
        foreach (var mode in new[] { GameModeCode.BattleForKrobles, GameModeCode.FlagCapture, GameModeCode.CoopHotSpot, GameModeCode.CoopLama })
            Assert.Equal(Play(mode, comesBack: false), Play(mode, comesBack: true));

        List<string> Play(GameModeCode mode, bool comesBack)
        {
            // The same seed for both plays leaves the reconnect as the only intended difference.
            matches.Begin((long)mode, seed: 7);
            var read = new List<string>();
            foreach (var tick in new[] { 150, 400 })
            {
                // Reconnecting happens at ticks 120 and 370, which leaves 30 ticks to rebuild the
                // screen before it is read at 150 and 400.
                RunUntil(tick - 30);
                if (comesBack)
                    matches.ComeBack();
                RunUntil(tick);
                // Shows 60 more frames without stepping the match, so that fades can finish before
                // Read drops labels that aren't fully opaque.
                for (var frame = 0; frame < 60; frame++)
                    matches.Show(StagedMatches.FrameTime);
                // Sorting removes the order in which labels are found, and the prefix tells which
                // mode and tick a differing text belongs to.
                read.AddRange(Read().Order(StringComparer.Ordinal).Select(text => $"{mode} {tick}: {text}"));
            }
            matches.Leave();
            return read;
        }

        void RunUntil(int tick)
        {
            while (matches.Match!.Match.Core.LoopProvider.FrameNumber < tick)
                matches.Step(StagedMatches.FrameTime);
        }
    }

    [Fact]
    public void LeadersCrownIsShownAfterAReconnect()
    {
        using var matches = new StagedMatches(WindowKind.None);
        matches.Begin((long)GameModeCode.BattleForKrobles);
        matches.Match!.Match.Core.Domain.All<Player>()[1].Krobles = 120;
        foreach (var comesBack in new[] { false, true })
        {
            if (comesBack)
                matches.ComeBack();
            // The crown fades in and out.
            matches.Run(seconds: 5f);
            Assert.Single(
                SceneManager.FindComponents<Image>(),
                static image => image.SceneObject.Name == "Crown" && image.SceneObject.GetComponentInParent<PlayerInformerKroblesWidget>() is not null);
        }
    }

    /// <summary>Returns the visible texts except deaths and messages, which only players see who were connected at that time.</summary>
    private static IEnumerable<string> Read() => SceneManager.FindComponents<Label>()
        .Where(static label => label.Text.Length > 0 && GetOpacity(label.Transform) > 0.99f)
        .Select(static label => $"{label.Transform} {label.Text}")
        .Where(static text => !text.Contains("/Deaths/", StringComparison.Ordinal) && !text.Contains("MessageContainer", StringComparison.Ordinal));

    /// <summary>
    /// Multiplies the opacity of all ancestors, where a missing CanvasGroup counts as 1. A label at
    /// 1 inside a group at 0.5 gets 0.5, so Read skips it.
    /// </summary>
    private static float GetOpacity(Transform? place) =>
        place is null ? 1f : (place.SceneObject.GetComponent<CanvasGroup>()?.Opacity ?? 1f) * GetOpacity(place.Parent);
}
