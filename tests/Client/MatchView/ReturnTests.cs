using Engine;
using Engine.Hosting;
using Engine.Ui;
using Game.Common.Definitions.Models.GameModes;
using Visual.Matches;

namespace Client.Tests.MatchView;

public class ReturnTests
{
    /// <summary>The same matches are played twice. Nothing that he reads may come from what he alone has seen, or has seen last.</summary>
    [Fact]
    public void WhoComesBackReadsWhatHeWouldHaveReadAnyway()
    {
        using var matches = new StagedMatches(WindowKind.None);
        // Some things are only told once.
        Play(GameModeCode.BattleForKrobles, comesBack: false);
        foreach (var mode in new[] { GameModeCode.BattleForKrobles, GameModeCode.FlagCapture, GameModeCode.CoopHotSpot, GameModeCode.CoopLama })
            Assert.Equal(Play(mode, comesBack: false), Play(mode, comesBack: true));

        List<string> Play(GameModeCode mode, bool comesBack)
        {
            matches.Begin((long)mode, seed: 7);
            var read = new List<string>();
            foreach (var tick in new[] { 150, 400 })
            {
                RunUntil(tick - 30);
                if (comesBack)
                    matches.ComeBack();
                RunUntil(tick);
                for (var frame = 0; frame < 60; frame++)
                    matches.Show(StagedMatches.FrameTime);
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

    /// <summary>Deaths and other news are for those who were there.</summary>
    private static IEnumerable<string> Read() => SceneManager.FindComponents<Label>()
        .Where(static label => label.Text.Length > 0 && GetOpacity(label.Transform) > 0.99f)
        .Select(static label => $"{label.Transform} {label.Text}")
        .Where(static text => !text.Contains("/Deaths/", StringComparison.Ordinal) && !text.Contains("MessageContainer", StringComparison.Ordinal));

    private static float GetOpacity(Transform? place) =>
        place is null ? 1f : (place.SceneObject.GetComponent<CanvasGroup>()?.Opacity ?? 1f) * GetOpacity(place.Parent);
}
