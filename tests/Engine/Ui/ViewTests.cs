/*
 * Checks the text format for views and the bindings that connect its parts to view-models. The
 * tests show a short view text on a canvas stage or add it to a ViewLibrary, then change the model
 * or the view and compare the other side. The nested models report changes through Model.Set,
 * which the bindings listen to, while Rows reports its own changes as an observable collection.
 * Types named in the texts must be registered first, which the static constructor does. Errors in
 * bindings go to the log, so some tests capture it.
 */
using System.Collections.ObjectModel;
using System.ComponentModel;
using System.Numerics;
using Engine.Graphics;
using Engine.Tests.Window;
using Engine.Ui;
using Engine.Views;

namespace Engine.Tests.Ui;

public class ViewTests
{
    private const string Card = """
        let dim=#808080
        style title FontSize=40 Color=$dim@0.5
        template Row for=RowModel
          text Name fill=0 Text <- Name
        view Card for=CardModel
          text Title style=title top=10 height=50 left=0 right=0 Text <- Title
          text Count Text <- Count
          node Locked active <- !IsOpen
          button Open Click -> Open Material=UI/ButtonFlare
          input Field Text <-> Comment
          node Sub context <- Sub
            text Name Text <- Name
          column Rows item=Row Items <- Rows
          use Row:Own context <- Sub
        """;

    /// <summary>
    /// Makes CardModel, RowModel and Recorder known by name. A static constructor runs before the
    /// first instance is created, so it's done before any test here reads a view.
    /// </summary>
    static ViewTests() => ViewTypes.Add(typeof(ViewTests).Assembly);

    /// <summary>
    /// Follows one view through its life: first values, single changes, list changes, input from
    /// the user, and finally disconnecting and connecting again. The steps build on each other, so
    /// the expected values depend on their order.
    /// </summary>
    [Fact]
    public void BindingsUpdateTheViewAndTheViewModel()
    {
        using var stage = new CanvasStage();
        var model = new CardModel { Title = "One", Rows = { new RowModel { Name = "a" }, new RowModel { Name = "b" } } };
        var view = stage.Show(Card, "Card", model);
        var rows = view.Transform.Find("Rows")!;
        // Count is a number and arrives as text. Locked is active because IsOpen is still false.
        Assert.Equal(("One", "3", true), (Text("Title"), Text("Count"), view.Transform.Find("Locked")!.SceneObject.IsActive));
        Assert.Equal(0.5f, view.Transform.Find("Title")!.SceneObject.GetComponent<Label>()!.Color.A);
        Assert.Equal("UI/ButtonFlare", view.Transform.Find("Open")!.SceneObject.GetComponent<Panel>()!.Material!.Shader.Name);
        // A context that is null hides its node.
        Assert.False(view.Transform.Find("Sub")!.SceneObject.IsActive);

        model.Set(nameof(model.IsOpen), () => model.IsOpen = true);
        model.Set(nameof(model.Sub), () => model.Sub = new RowModel { Name = "sub" });
        Assert.Equal((false, true, "sub"), (view.Transform.Find("Locked")!.SceneObject.IsActive, rows.SceneObject.IsActive, Text("Sub/Name")));

        // The rows go from a, b to a, new, b, then to new, b and finally to b, new. The view must
        // follow in place, without the whole list being assigned again.
        model.Rows.Insert(1, new RowModel { Name = "new" });
        model.Rows.RemoveAt(0);
        model.Rows.Move(0, 1);
        Assert.Equal("b new", string.Join(' ', rows.Children.Select(row => row.Find("Name")!.SceneObject.GetComponent<Label>()!.Text)));
        model.Rows.Clear();
        Assert.Empty(rows.Children);

        view.Transform.Find("Open")!.SceneObject.GetComponent<Button>()!.Click.Invoke();
        view.GetComponentInChildren<InputField>()!.Text = "hello";
        Assert.Equal((1, "hello"), (model.Opened, model.Comment));

        // A disconnected view ignores changes until it is connected again.
        Binder.Disconnect(view);
        model.Set(nameof(model.Title), () => model.Title = "Two");
        Assert.Equal("One", Text("Title"));
        Binder.Connect(view, model);
        // Connecting a second time must not add a second click handler, or the next click would
        // raise Opened from 1 to 3 instead of 2. Connecting also reads the title that was missed
        // in the meantime.
        Binder.Connect(view, model);
        view.Transform.Find("Open")!.SceneObject.GetComponent<Button>()!.Click.Invoke();
        Assert.Equal(("Two", 2), (Text("Title"), model.Opened));

        string Text(string path) => view.Transform.Find(path)!.SceneObject.GetComponent<Label>()!.Text;
    }

    /// <summary>
    /// Reading the name of the first row inserts another row in front of it, so the list changes in
    /// the middle of being shown. With isFilledBefore this happens while the view is created,
    /// otherwise while a row is added to a view that already exists.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ListsMayChangeWhileTheirItemsAreBeingShown(bool isFilledBefore)
    {
        using var stage = new CanvasStage();
        using var log = new CapturedLog();
        var model = new CardModel { Title = "end" };
        // Read clears itself before it runs, so the insertion happens once, however often the name
        // is read.
        var first = new RowModel { Name = "a", Read = () => model.Rows.Insert(0, new RowModel { Name = "new" }) };
        var last = new RowModel { Name = "b" };
        if (isFilledBefore)
            Fill();
        var rows = stage.Show("""
            template Row for=RowModel
              text Name Text <- Name
              node Hidden active=false
                text Name Text <- Name
            view A for=CardModel
              column Rows item=Row Items <- Rows
                node End
                  text Name Text <- Title
            """, "A", model).Transform.Find("Rows")!;
        if (!isFilledBefore)
            Fill();
        // End is a fixed child of the column. It has to stay behind the rows, even though they
        // were inserted later.
        Assert.Equal("new a b end", string.Join(' ', rows.Children.Select(row => row.Find("Name")!.SceneObject.GetComponent<Label>()!.Text)));

        // Parts that were never active don't react to removed items either.
        model.Rows.Remove(last);
        // The empty change below only raises the event. A binding that was still connected would
        // read the name and fail.
        last.Read = () => Assert.Fail("It is still shown.");
        last.Set(nameof(last.Name), () => { });
        // An exception in a binding is logged and not thrown to the caller, so the failed
        // assertion above would show up here.
        Assert.Empty(log.Lines);

        void Fill()
        {
            model.Rows.Add(first);
            model.Rows.Add(last);
        }
    }

    /// <summary>
    /// Showing Sub reads its name, and that sets Sub back to null before the outer change has been
    /// handled. The inner change has to win, so the node must end up inactive.
    /// </summary>
    [Fact]
    public void ContextsMayBeRemovedWhileTheyAreBeingShown()
    {
        using var stage = new CanvasStage();
        var model = new CardModel();
        var sub = new RowModel { Read = () => model.Set(nameof(model.Sub), () => model.Sub = null) };
        var subView = stage.Show("view A for=CardModel\n  node Sub context <- Sub\n    text Name Text <- Name", "A", model).Transform.Children[0];
        model.Set(nameof(model.Sub), () => model.Sub = sub);
        Assert.False(subView.SceneObject.IsActive);
        sub.Read = () => Assert.Fail("It is still shown.");
        sub.Set(nameof(sub.Name), () => { });
    }

    /// <summary>
    /// The recorder notes each assignment and each enabling in order. The first value must arrive
    /// before OnEnable, and both later changes must be applied, although the last one returns to
    /// the first value. The rebuild and the step afterwards must add nothing to the story.
    /// </summary>
    [Fact]
    public void BindingsApplyEveryChangeAndEnableComponentsOnce()
    {
        using var stage = new CanvasStage();
        var model = new CardModel { Title = "one" };
        var view = stage.Show("view A for=CardModel\n  column Parts\n    Recorder Part Value <- Title", "A", model);
        model.Set(nameof(model.Title), () => model.Title = "");
        model.Set(nameof(model.Title), () => model.Title = "one");
        LayoutGroup.Rebuild(view.Transform.Rect!);
        stage.Step();
        Assert.Equal(["one", "enabled", "", "one"], view.GetComponentInChildren<Recorder>()!.Story);
    }

    /// <summary>
    /// Title really becomes Two, but Fragile throws before it can return it, so the label keeps its
    /// last good text. Three failures must give one line in the log, not three.
    /// </summary>
    [Fact]
    public void FailingBindingsAreLoggedOnceAndKeepTheOldValue()
    {
        using var stage = new CanvasStage();
        using var log = new CapturedLog();
        var model = new CardModel { Title = "One" };
        var view = stage.Show("view Card for=CardModel\n  text Title Text <- Fragile", "Card", model);
        model.IsBroken = true;
        for (var i = 0; i < 3; i++)
            model.Set(nameof(model.Fragile), () => model.Title = "Two");
        Assert.Equal("One", view.GetComponentInChildren<Label>()!.Text);
        Assert.Single(log.Lines, line => line.Contains("Fragile"));
    }

    [Theory]
    [InlineData("view A\n  text Title Txt=1", "2: Txt is no property of Label")]
    [InlineData("view A\n  text Title\n    FontSize=big", "3: FontSize")]
    [InlineData("view A\n  text Title Color=$missing", "2: There is no constant missing")]
    [InlineData("view A\n  label Title", "2: There is no component label")]
    [InlineData("view A\n    text Title", "2: This line is indented too far")]
    [InlineData("view A\n  text Title Text <- Title", "2: A view with bindings needs a view-model")]
    [InlineData("view A for=Nobody", "1: There is no view-model Nobody")]
    [InlineData("view A for=CardModel\n  text Title Text <- Titel", "2: CardModel has no property Titel")]
    [InlineData("view A for=CardModel\n  text Title FontSize <- Title", "2: Title of CardModel is a String, which can't be converted to the Single FontSize")]
    [InlineData("view A for=CardModel\n  button Ok Click -> Shut", "2: CardModel has no method Shut")]
    [InlineData("view A for=CardModel\n  text Title Text <-> Title", "2: Text and Title can't be bound both ways")]
    [InlineData("view A for=CardModel\n  input Level Text <-> Level", "2: Text can't be converted to the Int32 Level of CardModel")]
    [InlineData("view A\n  button Ok Target=Nowhere", "2: This view has no part Nowhere")]
    [InlineData("view A\n  use A", "contains itself")]
    [InlineData("view A\n  text Title Text=\"open", "2: A quotation mark is missing")]
    [InlineData("view A for=CardModel\n  node Sub context <- Sub\n    text T Text <- Title", "3: RowModel has no property Title")]
    [InlineData("view A wide=3", "1: wide is unknown")]
    [InlineData("view A =3", "1: The value \"3\" has no key")]
    [InlineData("view A\n  text Title IsRunning=true", "2: IsRunning can't be set")]
    [InlineData("view A\n  text Title Font=Nothing", "2: Font: There is no font Nothing")]
    [InlineData("view A\n  image Icon Sprite=Coins", "2: Sprite: There is no picture Coins; there is Coin")]
    [InlineData("view A\n  text Title Material=Nothing", "2: Material: There is no shader Nothing")]
    [InlineData("style loop style=loop\nview A style=loop", "1: loop contains itself")]
    [InlineData("view A\n  column Parts item=A", "contains itself")]
    [InlineData("view A for=CardModel\n  column Rows Items <- Rows", "2: A list needs a template")]
    [InlineData("template Other for=CardModel\nview A for=CardModel\n  column Rows Items <- Rows item=Other", "3: Other is for CardModel, not for RowModel")]
    [InlineData("template Other for=RowModel\nview A for=CardModel\n  use Other", "3: Other is for RowModel, not for CardModel")]
    [InlineData("template Row for=RowModel\n  + Label Text <- Name\nview A for=CardModel\n  use Row context <- Sub", "4: Row has bindings of its own")]
    public void ErrorsInViewFilesNameTheirLine(string text, string expected)
    {
        // Gives the library a picture named Coin, so that the message about Coins can suggest it.
        using var pictures = new SpriteAtlasAsset("Test", [new Sprite("Coin", Texture2D.White, new Rect(0, 0, 1, 1), default)]);
        SpriteLibrary.Add(pictures);
        var library = new ViewLibrary();
        // Some errors are thrown as soon as the text is added, others are only found by Check.
        // Either way there must be an error, and Check must return exactly one.
        var error = Record.Exception(() => library.Add("bad.view", text)) ?? Assert.Single(library.Check());
        // The library is shared, so the picture is removed before the messages are compared. A
        // wrong message then doesn't leave it behind for other tests.
        SpriteLibrary.Remove(pictures);
        Assert.Contains("bad.view:", error.Message);
        Assert.Contains(expected, error.Message);
    }

    /// <summary>Designers check their views without the game, so its classes are unknown.</summary>
    [Theory]
    [InlineData("text Title style=titel", "There is no style titel.")]
    [InlineData("text Title Color=$missing", "There is no constant missing.")]
    [InlineData("UnknownList Rows item=Row", "There is no template Row.")]
    [InlineData("use Row:Own", "There is no template Row.")]
    public void UnknownNamesAreFoundWithoutTheGame(string line, string expected)
    {
        var library = new ViewLibrary();
        library.Add("good.view", "let dim=#808080\nstyle title Color=$dim\nview Good for=UnknownModel\n  text Title style=title Text <- Title");
        // The unknown model and its binding must not be reported, because only names from the view
        // files can be checked here.
        Assert.Empty(library.CheckNames());
        library.Add("bad.view", $"view Bad for=UnknownModel\n  {line}");
        Assert.Equal($"bad.view:2: {expected}", Assert.Single(library.CheckNames()).Message);
    }

    /// <summary>
    /// Distances are measured inwards from the named edge, and x and y move the node away from the
    /// centre. With size=20,10 x=5 y=-5 the centre is (55, 45), so the edges are 45, 40, 65 and 50.
    /// </summary>
    [Theory]
    // The attributes of a node, and its edges in a parent of 100 × 100 units.
    [InlineData("fill=0", "0,0,100,100")]
    [InlineData("fill=10,20", "10,20,90,80")]
    [InlineData("left=5 width=20 top=0 height=30", "5,70,25,100")]
    [InlineData("right=5 width=20 bottom=1 top=2", "75,1,95,98")]
    [InlineData("size=20,10 x=5 y=-5", "45,40,65,50")]
    [InlineData("anchors=0,0,0.5,1", "0,0,50,100")]
    [InlineData("top=10 size=40,20 x=3", "33,70,73,90")]
    [InlineData("left=0 top=0 size=10,20px", "0,61.9,19,100")]
    public void NodesArePlacedByTheirAttributes(string frame, string expected)
    {
        using var stage = new CanvasStage();
        var view = stage.Show($"view A\n  node Part {frame}", "A");
        var rect = view.Transform.Children[0].Rect!;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        // The canvas has its origin in the centre. Adding 50 moves it to the lower left corner,
        // where the expected edges are counted from. Corner 0 is the lower left one and corner 2
        // the upper right one.
        var (min, max) = (corners[0] + new Vector3(50), corners[2] + new Vector3(50));
        Assert.Equal(expected, $"{min.X:0.#},{min.Y:0.#},{max.X:0.#},{max.Y:0.#}");
    }

    /// <summary>
    /// The template is broken by an unknown property, a missing target or wrong indentation, or it
    /// doesn't exist at all. In each case the rest of the view must still be created.
    /// </summary>
    [Theory]
    [InlineData("template Part\n  text Title Txt=1")]
    [InlineData("template Part\n  button Press Target=Nobody")]
    [InlineData("template Part\n      text Title")]
    [InlineData("template Other")]
    public void BrokenTemplatesLeaveTheirPlaceEmpty(string template)
    {
        using var stage = new CanvasStage();
        var reported = new List<ViewException>();
        var library = new ViewLibrary { OnBroken = reported.Add };
        library.Add("whole.view", "view Whole\n  place Part\n  text Rest Text=here");
        try
        {
            library.Add("part.view", template);
        }
        catch (ViewException)
        {
            // Files that can't be read are left out as a whole.
        }
        // The second copy meets the same broken part again, but it must not be reported twice.
        for (var i = 0; i < 2; i++)
        {
            var view = library.Instantiate("Whole", stage.Canvas.Transform);
            Assert.Equal(["Rest"], view.Transform.Children.Select(static child => child.SceneObject.Name));
        }
        Assert.Single(reported);
    }

    /// <summary>
    /// Both tiles contain a part called Face, so Target has to be resolved within each copy. The at
    /// line changes one copy alone: Face is 100 - 10 - 40 = 50 units wide in One and stays 100 - 10
    /// - 10 = 80 in Two.
    /// </summary>
    [Fact]
    public void CopiesOfATemplateOnlyReferToTheirOwnParts()
    {
        using var stage = new CanvasStage();
        var view = stage.Show("""
            template Tile
              panel Face left=10 right=10 top=0 height=20
              button Press size=10 Target=Face
            view A
              use Tile:One fill=0
                at Face right=40
              use Tile:Two fill=0
            """, "A");
        foreach (var tile in view.Transform.Children)
            Assert.Equal(tile, tile.Find("Press")!.SceneObject.GetComponent<Button>()!.Target!.Transform.Parent);
        Assert.Equal((50f, 80f), (view.Transform.Find("One/Face")!.Rect!.Size.X, view.Transform.Find("Two/Face")!.Rect!.Size.X));
    }

    /// <summary>
    /// Keeps assignments and enabling in one list, so that a test can compare their order.
    /// </summary>
    public sealed class Recorder : UiComponent
    {
        public List<string> Story { get; } = [];

        [Authored(false)]
        public string Value
        {
            get => Story.LastOrDefault("");
            // Equal values are added too, which makes repeated assignments visible.
            set => Story.Add(value);
        }

        protected internal override void OnEnable() => Story.Add("enabled");
    }

    public class Model : INotifyPropertyChanged
    {
        public event PropertyChangedEventHandler? PropertyChanged;

        /// <summary>
        /// Changes first and reports afterwards, because bindings read the new value during the
        /// event. With an empty change it only raises the event. Handlers run before this returns
        /// and may call it again.
        /// </summary>
        public void Set(string name, Action change)
        {
            change();
            PropertyChanged?.Invoke(this, new PropertyChangedEventArgs(name));
        }
    }

    public sealed class RowModel : Model
    {
        /// <summary>Called once, when the name is read.</summary>
        public Action? Read { get; set; }

        public string Name
        {
            get
            {
                var read = Read;
                // Cleared before the call, since the action can cause this name to be read again
                // and would otherwise run repeatedly.
                Read = null;
                read?.Invoke();
                return field;
            }
            set;
        } = "";
    }

    /// <summary>
    /// Assigning a property directly reports nothing. A view learns of it through Set or when it's
    /// connected again, whereas changes to Rows are reported by the collection itself.
    /// </summary>
    public sealed class CardModel : Model
    {
        public string? Title { get; set; }

        public bool IsBroken { get; set; }

        /// <summary>
        /// Works like Title until IsBroken is set, so a binding can show a good value before it
        /// starts to fail.
        /// </summary>
        public string? Fragile => IsBroken ? throw new InvalidOperationException() : Title;

        public int Count => 3;

        public int Level { get; set; }

        public bool IsOpen { get; set; }

        public string Comment { get; set; } = "";

        public RowModel? Sub { get; set; }

        public ObservableCollection<RowModel> Rows { get; } = [];

        public int Opened { get; private set; }

        public void Open() => Opened++;
    }
}
