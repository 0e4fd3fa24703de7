using Game.Common.Definitions.Models.GameModes;
using GameServer.Matches;

namespace Fight.Tests.Matches;

public class MirrorTests
{
    [Theory]
    [MemberData(nameof(GameModeTests.Modes), MemberType = typeof(GameModeTests))]
    public void Clients_that_get_nothing_but_bytes_equal_the_match(GameModeCode mode, GameModeConfigBase config)
    {
        const int Joins = 300;
        var errors = TestLogging.CollectErrors();
        using var match = new TestMatch(mode, bots: 6, config: config, location: TestGame.Location);
        using var early = new MatchMirror(match.Host);
        MatchMirror? late = null;
        for (var tick = 1; tick <= 1200 && !match.Host.IsOver; tick++)
        {
            match.Run(1);
            if (tick == Joins)
                late = new MatchMirror(match.Host);
            foreach (var mirror in new[] { early, late })
            {
                if (mirror is null)
                    continue;
                mirror.Step();
                var differences = mirror.FindDifferences();
                Assert.True(
                    differences.Count == 0,
                    $"{(mirror == early ? "early" : "late")}, tick {tick}: {string.Join('\n', differences.Take(5))}\n{string.Join('\n', errors.Take(3))}");
            }
        }
        late?.Dispose();
        Assert.True(errors.IsEmpty, string.Join('\n', errors.Take(3)));
    }
}
