/*
 * Checks when tooltips open and close, and where they are placed. The constructor builds two
 * panels from a view text, each with a balloon, and hands both balloons the same manager, through
 * which opening one closes the other. The tests then open them by code or by resting the mouse on
 * the owner, and run frames of 0.02 seconds to let delays pass.
 */
using System.Numerics;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Engine.Views;
using Screens.Widgets.Tooltips;

namespace Screens.Tests.Widgets;

public sealed class TooltipTests : IDisposable
{
    /// <summary>
    /// Only panel A opens its tooltip by hovering. Its balloon is 300 units wide above an owner of
    /// 200 at the left edge, so if centred it would stick out by 50 units. The balloon of B stands
    /// to the right of its owner and has its arrow on the left.
    /// </summary>
    private const string View = """
        view Owners
          panel A left=0 bottom=0 size=200,200
            + TooltipOnHover Tooltip=Why
            use Balloon:Why bottom=210 width=300 height=50
          panel B left=800 bottom=0 size=200,200
            use Balloon:Why left=210 width=300 height=50
              ArrowPosition=Left
        template Balloon
          + TooltipWidget Content=Words Arrows=Down,Left
          node Words
          node Down
          node Left
        """;

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly TooltipWidget _a;
    private readonly TooltipWidget _b;

    public TooltipTests()
    {
        // Keeps the mouse far from both panels, so that no tooltip opens by hovering before a test
        // wants it.
        InputDevices.MoveMouse(new Vector2(0f, 5000f));
        // The view text names component types, so their assembly has to be known before the view
        // is instantiated.
        ViewTypes.Add(typeof(TooltipWidget).Assembly);
        var library = new ViewLibrary();
        library.Add("Owners.view", View);
        var canvas = Canvas.Create("Interface");
        new SceneObject("Events").AddComponent<EventSystem>();
        var view = library.Instantiate("Owners", canvas.Transform);
        var manager = new TooltipManager();
        var balloons = view.GetComponentsInChildren<TooltipWidget>(includeInactive: true);
        foreach (var balloon in balloons)
            balloon.Constructor(manager);
        (_a, _b) = (balloons[0], balloons[1]);
        // Activated only now, when all balloons have their manager.
        view.SetActive(true);
        Step(1);
    }

    [Fact]
    public void OnlyOneTooltipIsOpenUntilThePlayerPressesAnywhere()
    {
        _a.ShowTooltip();
        Assert.True(_a.Content!.IsActive);
        // Hide doesn't close a tooltip that was opened by ShowTooltip: it is still visible 0.2
        // seconds later.
        _a.Hide();
        Step(10);
        Assert.True(_a.IsVisible);

        _b.ShowTooltip();
        Assert.Equal((false, true), (_a.Content.IsActive, _b.Content!.IsActive));
        Step(10);
        InputDevices.Press(Key.MouseLeft);
        Step(1);
        InputDevices.Release(Key.MouseLeft);
        // A request right after the press has no effect, so the click that closes a tooltip can't
        // open it again. The request ten frames later works at once.
        _b.ShowTooltip();
        Step(10);
        Assert.False(_b.Content.IsActive);
        _b.ShowTooltip();
        Assert.True(_b.Content.IsActive);

        // Hiding the screen closes the tooltip.
        _b.SceneObject.SetActive(false);
        _b.SceneObject.SetActive(true);
        Assert.False(_b.Content.IsActive);
        // A disabled tooltip ignores requests to open.
        _b.IsEnable = false;
        _b.ShowTooltip();
        Assert.False(_b.Content.IsActive);
    }

    [Fact]
    public void TooltipGrowsFromItsArrowAndKeepsItsPlace()
    {
        Assert.Equal(["Left"], _b.Arrows.Where(static arrow => arrow.IsActive).Select(static arrow => arrow.Name));
        // The pivot lies in the middle of the left edge, where the arrow is, so scaling starts
        // there.
        Assert.Equal(new Vector2(0f, 0.5f), _b.RectTransform.Pivot);
        // Moving the pivot must not move the balloon: its left side stays at the 210 units from
        // the view. Y is compared with itself, so only X counts.
        Assert.Equal(new Vector2(210f, _b.RectTransform.OffsetMin.Y), _b.RectTransform.OffsetMin);
        Assert.Equal(new Vector2(0.5f, 0f), _a.RectTransform.Pivot);
    }

    [Fact]
    public void TooltipAtTheEdgeStaysInTheWindowAndPointsToItsOwner()
    {
        _a.ShowTooltip();
        Step(10);
        var window = _a.SceneObject.GetComponentInParent<Canvas>()!.Transform.Rect!.WorldArea;
        Assert.Equal(window.X, _a.RectTransform.WorldArea.X, 0.01f);
        // The balloon was pushed into the window, but its arrow still points at the position of
        // the owner.
        Assert.Equal(_a.Transform.Parent!.Position.X, _a.Arrows[0].Transform.Position.X, 0.01f);
    }

    [Fact]
    public void TooltipOpensWhenTheMouseRestsOnItsObject()
    {
        var camera = _a.SceneObject.GetComponentInParent<Canvas>()!.Camera!;
        var owner = _a.Transform.Parent!.Position;
        Rest(0);
        Step(5);
        // The mouse leaves after 5 frames, or 0.1 seconds, which is too short to open the tooltip.
        // Later, 30 frames or 0.6 seconds are enough.
        Rest(3000);
        Step(30);
        Assert.False(_a.Content!.IsActive);
        Rest(0);
        Step(30);
        Assert.True(_a.IsVisible);
        Rest(3000);
        Step(30);
        Assert.False(_a.Content.IsActive);

        // After a press, the tooltip doesn't open.
        Rest(0);
        Step(5);
        InputDevices.Press(Key.MouseLeft);
        Step(1);
        InputDevices.Release(Key.MouseLeft);
        Step(30);
        Assert.False(_a.Content.IsActive);

        // Takes the distance in world units to the right of the owner and converts the point to
        // the screen, because the mouse is moved in screen coordinates.
        void Rest(float beside) => InputDevices.MoveMouse(camera.WorldToScreen(new Vector2(owner.X + beside, owner.Y)));
    }

    public void Dispose() => _host.Dispose();

    private void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
            _host.Step(0.02f);
    }
}
