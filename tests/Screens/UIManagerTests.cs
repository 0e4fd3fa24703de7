/*
 * Checks which screens are visible and focused, and in what order their models start and end, as
 * screens are opened, closed, hidden or fail. Scenarios are strings of steps, which Play carries
 * out through _screens and its Manager; the tests then compare Shown, Story or the log. xUnit
 * makes a new instance of the class for each test case, so no screen carries over.
 */
namespace Screens.Tests;

public class UIManagerTests
{
    private readonly Screens _screens = new();

    [Theory]
    // Each step opens a screen "name@layer" or does something else. The result lists the visible screens, with a star for the focused one.
    [InlineData("a@stack_1 b@stack_1", "b*")]
    [InlineData("a@Stack_1 b@Stack_1 back", "a*")]
    [InlineData("a@my_stack_1 b@my_stack_1", "b*")]
    [InlineData("a@my_stack_1 b@my_stack_1 back", "")]
    [InlineData("a@stack_1 b@top_2", "a b*")]
    [InlineData("b@top_2 a@stack_1", "b* a")]
    [InlineData("a@stack_1 b@top_2 back", "a*")]
    [InlineData("a@stack_1 back back", "")]
    [InlineData("a@main_1 b@!info_2", "a* b")]
    [InlineData("a@main_1 b@!info_2 back", "b")]
    [InlineData("a@main_1 b@!info_2 home", "a* b")]
    [InlineData("a@main_1 b@!info_2 reset", "")]
    [InlineData("a@stack_1 b@stack_1 c@stack_1 d@top_2 home", "a*")]
    [InlineData("a@main_1 b@stack_2 c@stack_2 home home", "a*")]
    [InlineData("a@main_1 b@stack_2 c@stack_2 back", "a b*")]
    [InlineData("a@stack_1 b@stack_1 -b", "a*")]
    [InlineData("a@top_1 -a", "")]
    // A screen that closes while others cover it doesn't come back.
    [InlineData("a@stack_1 b@stack_1 c@stack_1 -b back", "a*")]
    [InlineData("a@stack_1 b@stack_1 -a back", "")]
    public void TopmostScreensAreShownAndFocused(string steps, string shown)
    {
        Play(steps);
        Assert.Equal(shown, _screens.Shown);
        Assert.Empty(_screens.Log.Take());
    }

    /// <summary>
    /// Story is cleared after the first steps, so only the effects of the tested step are compared.
    /// The rows fix the order: on a main layer the new screen is initialized before the old one is
    /// disposed, and a reset starts at the lowest layer number but takes a stack from the top down,
    /// so b ends before a on stack_1.
    /// </summary>
    [Theory]
    [InlineData("a@stack_1 b@stack_1", "back", "b disposed, b released, a refreshed")]
    [InlineData("a@main_1", "b@main_1", "b initialized, a disposed, a released")]
    [InlineData("a@stack_1 b@stack_1", "reset", "b disposed, b released, a disposed, a released")]
    [InlineData("a@stack_1 b@main_2", "reset", "a disposed, a released, b disposed, b released")]
    public void ModelsAreInitializedAndDisposedWithTheirScreens(string before, string step, string story)
    {
        Play(before);
        _screens.Story.Clear();
        Play(step);
        Assert.Equal(story, string.Join(", ", _screens.Story));
    }

    [Fact]
    public void DisposedViewModelClosesItsScreen()
    {
        Play("a@stack_1 b@stack_1 c@top_2");
        _screens["b"].Dispose();
        _screens["c"].Dispose();
        Assert.Equal("a*", _screens.Shown);
        Assert.False(_screens["b"].Model.IsInitialized);
        Assert.False(_screens["c"].Model.IsInitialized);
    }

    [Fact]
    public void CoveredScreensGetNoFocusWhileOthersClose()
    {
        Play("a@main_1 b@stack_2 c@stack_2 d@top_3");
        // Fails the test at any focus change of a, which stays visible on main_1 while d and then
        // c close above it and b takes the focus.
        _screens["a"].Focused = isFocused => Assert.Fail($"focus {isFocused}");
        Play("d@top_3 back back");
        Assert.Equal("a b*", _screens.Shown);
    }

    [Fact]
    public void HiddenScreenGetsTheFocusBackWhenItIsShownAgain()
    {
        Play("a@main_1");
        _screens["a"].IsShown = false;
        Play("b@!info_2");
        _screens["b"].Dispose();
        _screens["a"].IsShown = true;
        Assert.Equal("a*", _screens.Shown);
    }

    [Fact]
    public void HiddenScreenPassesTheFocusToTheOneBelow()
    {
        Play("a@main_1 b@console_2");
        _screens["b"].IsShown = false;
        Assert.Equal("a*", _screens.Shown);
    }

    [Theory]
    [InlineData(true, "popup* main")]
    [InlineData(false, "popup* main other")]
    public void ScreenCanOpenAnotherOneWhenItsFocusChanges(bool onFocus, string shown)
    {
        _screens.Prepare("popup", "popup_9");
        _screens.Prepare("main", "main_1").Focused = isFocused =>
        {
            // The check on popup keeps it from being opened twice if the focus of main changes
            // again. With false, main loses the focus to other, and popup, opened from within that
            // change, must still end up focused.
            if (isFocused == onFocus && !_screens["popup"].IsInitialized)
                _screens.Open("popup");
        };
        _screens.Open("main");
        if (!onFocus)
            Play("other@other_5");
        Assert.Equal(shown, _screens.Shown);
    }

    [Fact]
    public void OpenScreenCannotBeShownAgain()
    {
        Play("a@stack_1 b@stack_1");
        Assert.Null(_screens.Open("a"));
        Assert.Equal(["Unable to show view! UI Model is not supposed to be initialized!"], _screens.Log.Take());
        Assert.Equal("b*", _screens.Shown);
    }

    [Fact]
    public void ScreenThatFailsToCloseIsRemovedAnyway()
    {
        Play("a@stack_1 b@stack_1");
        // Closing b takes its focus away, so this throws in the middle of CloseLastView. The
        // caller gets the exception, but b must be gone and a focused.
        _screens["b"].Focused = _ => throw new InvalidDataException();
        Assert.Throws<InvalidDataException>(_screens.Manager.CloseLastView);
        Assert.Equal("a*", _screens.Shown);
    }

    [Fact]
    public void ScreenThatFailsToOpenKeepsThePreviousOneAndCanOpenLater()
    {
        Play("a@stack_1");
        // Opening fails at two stages, first while initializing and then on a focus change. After
        // both, the same model must still be able to open.
        var failing = _screens.Prepare("b", "stack_1");
        failing.Initializing = () => throw new InvalidDataException("no shop");
        Assert.Null(_screens.Open("b"));
        failing.Initializing = null;
        failing.Focused = isFocused => throw new InvalidDataException("no focus");
        Assert.Null(_screens.Open("b"));

        Assert.Equal("a*", _screens.Shown);
        // Reads Lines, because Take would empty the log before the second message is checked.
        Assert.Contains("Unable to show view! no shop", _screens.Log.Lines);
        Assert.Contains("Unable to show view! no focus", _screens.Log.Take());

        failing.Focused = null;
        Assert.Same(failing.Model, _screens.Open("b"));
        Assert.Equal("b*", _screens.Shown);
    }

    /// <summary>
    /// Runs the steps from left to right. A step with exactly one @ opens a screen, "-b" disposes
    /// the model of b, and any word other than back and home resets the layers, so a misspelled
    /// step does that too.
    /// </summary>
    private void Play(string steps)
    {
        foreach (var step in steps.Split(' '))
        {
            if (step.Split('@') is [var name, var layer])
                _screens.Open(name, layer);
            else if (step[0] == '-')
                _screens[step[1..]].Model.Dispose();
            else if (step == "back")
                _screens.Manager.CloseLastView();
            else if (step == "home")
                _screens.Manager.ToMainView();
            else
                _screens.Manager.ResetLayers();
        }
    }
}
