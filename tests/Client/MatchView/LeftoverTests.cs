using Engine;
using Engine.Hosting;
using Screens.Resources;
using Visual.Matches;

namespace Client.Tests.MatchView;

public class LeftoverTests
{
    private const int Megabyte = 1 << 20;

    /// <summary>Without a window, pictures are in managed memory: an arena that isn't released takes 36 MB.</summary>
    [Fact]
    public void MatchesReleaseTheirComponentsAndMemory()
    {
        using var matches = new StagedMatches(WindowKind.None);
        var first = Play(20);
        Play(101);
        Play(40);
        var last = Play(20);
        Assert.Equal(first.Parts, last.Parts);
        Assert.InRange(last.Memory, 0, first.Memory + (10 * Megabyte));
        // Resources that a screen doesn't release would stay in memory until the game is closed.
        var (resources, atlases) = (matches.Client.Get<IResourceManager>(), new AtlasProvider());
        resources.UnloadUnused();
        Assert.DoesNotContain([atlases.CommonPvPAtlas, atlases.AvatarsAtlas, atlases.MinimapAvatarsAtlas, atlases.PedestalsAtlas], resources.IsCached);

        (int Parts, long Memory) Play(int mode)
        {
            matches.Begin(mode);
            matches.Run(seconds: 3f);
            matches.Leave();
            matches.Run(seconds: 0.5f);
            return (SceneManager.FindComponents<Component>(includeInactive: true).Count, GC.GetTotalMemory(forceFullCollection: true));
        }
    }
}
