/*
 * Checks that a function run through the fixture sees the open window and that exceptions come
 * back to the caller.
 */
using Raylib_cs;

namespace Engine.Tests.Window;

public class WindowFixtureTests(WindowFixture window)
{
    [Fact]
    public void ActionsRunOnTheWindowThreadAndPassOnTheirExceptions()
    {
        Assert.Equal(WindowFixture.Width, window.Run(Raylib.GetScreenWidth));
        Assert.Throws<InvalidOperationException>(() => window.Run(() => throw new InvalidOperationException()));
    }
}
