/*
 * Checks the order of posted actions and update handlers, and what remains queued after an action
 * throws.
 */
using Game.Common.Entities;

namespace Entities.Tests.Lifetime;

public class LoopProviderTests
{
    [Fact]
    public void UpdateRunsPostedActionsBeforeTheHandlers()
    {
        var loop = new LoopProvider();
        var done = new List<string>();
        loop.Init(TimeSpan.FromMilliseconds(100));
        loop.OnUpdate += frame => done.Add($"frame {frame} at {loop.GameNow.TotalMilliseconds}");
        loop.Post(() => loop.Post(() => done.Add("posted while posting")));

        loop.Update();
        loop.Post(() => throw new InvalidDataException());
        loop.Post(() => done.Add("kept"));
        // The failed update still counts as frame 2 but skips the handlers, and "kept" waits for
        // the third update, at 300 ms.
        Assert.Throws<InvalidDataException>(loop.Update);
        loop.Update();

        Assert.Equal(["posted while posting", "frame 1 at 100", "kept", "frame 3 at 300"], done);
    }
}
