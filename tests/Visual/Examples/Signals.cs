/*
 * Opens one view with a model and eight tiles, and shows how its widgets react when the model's
 * step changes. SignalsModel holds the state, and SignalsViewModel derives what the view displays
 * from it or passes values such as Page through in both directions. Next raises the step, from
 * which IsOdd, IsLate, Amount, Length and the page all follow. Press, Tap and End only count
 * events, and the counts appear in texts.
 */
using System.Globalization;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Microsoft.Extensions.Logging;
using Screens.Widgets.Highlights;
using Screens.Widgets.MaterialEffects;

namespace Visual.Examples;

/// <summary>Widgets that scroll lists, report events, and start or stop something. "Next" takes all of them to their next step.</summary>
public sealed class SignalsScene : VisualScene
{
    /// <summary>
    /// The detail is a number with a point as decimal separator in any culture, such as "0.5". Text
    /// that isn't a number throws here.
    /// </summary>
    public override float PictureTime => Detail is null ? 1f : float.Parse(Detail, CultureInfo.InvariantCulture);

    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<SignalsViewModel, SignalsModel>()!;
        // The tiles are named "1" to "8". Their count matches the remainder in
        // SignalsViewModel.Next, so a page index always has a tile.
        for (var i = 0; i < 8; i++)
            model.Tiles.AddNew(i, static (number, tile) => tile.Name = $"{number + 1}").Initialize();
        // In the game, view-models create these objects.
        foreach (var effect in stage.Canvas.SceneObject.GetComponentsInChildren<AttachRewardEffect>())
            effect.SetTarget = effect.Transform.Parent!.Find("Given")!.SceneObject;
        foreach (var highlight in stage.Canvas.SceneObject.GetComponentsInChildren<AttachHighlightWidget>())
            highlight.SetTarget = highlight.Transform.Parent!.Find("Given")!.SceneObject;
        // This comes last, so the tiles and the targets of the effects are already there when the
        // step changes.
        LooksScene.PressNext(stage.Canvas);
    }
}

public sealed partial class SignalsModel(ModelCollection<ListsRowModel> tiles, ILogger log) : ModelBase<SignalsModel>(log)
{
    public ModelCollection<ListsRowModel> Tiles { get; } = tiles;

    [Observable] public partial int Step { get; set; } = 1;

    [Observable] public partial int Page { get; set; }

    [Observable] public partial bool IsLastSeen { get; set; }

    [Observable] public partial bool IsWriting { get; set; }

    [Observable] public partial int Presses { get; set; }

    [Observable] public partial int Taps { get; set; }

    [Observable] public partial int Ends { get; set; }

    protected override void OnDispose() => Tiles.Clear();
}

public sealed partial class SignalsViewModel(SignalsModel model, ViewModelCollection<ListsRowViewModel, ListsRowModel> tiles, ILogger log)
    : ViewModelBase<SignalsModel, SignalsViewModel>(model, log)
{
    public ViewModelCollection<ListsRowViewModel, ListsRowModel> Tiles => tiles;

    public int Step => Model.Step;

    public bool IsOdd => Model.Step % 2 == 1;

    public bool IsLate => Model.Step > 2;

    /// <summary>
    /// The remainder is taken first, so the steps 1, 2 and 3 give 0.5, 1 and 0.
    /// </summary>
    public float Amount => Model.Step % 3 / 2f;

    /// <summary>
    /// Cycles through four lengths: step 1 gives 60, step 2 gives 90, step 3 gives 120 and step 4
    /// gives 30.
    /// </summary>
    public float Length => 30f * (Model.Step % 4 + 1);

    public int Page
    {
        get => Model.Page;
        set => Model.Page = value;
    }

    public bool IsLastSeen
    {
        get => Model.IsLastSeen;
        set => Model.IsLastSeen = value;
    }

    public bool IsWriting
    {
        get => Model.IsWriting;
        set => Model.IsWriting = value;
    }

    public string PageText => $"Page {Model.Page + 1}";

    public string SeenText => Model.IsLastSeen ? "The last is seen" : "InViewportDetector";

    public string PressText => $"Long presses: {Model.Presses}";

    public string TapText => $"Taps: {Model.Taps}";

    public string EndText => $"Ends of a clip: {Model.Ends}";

    public void Press() => Model.Presses++;

    public void Tap() => Model.Taps++;

    public void End() => Model.Ends++;

    public void Next()
    {
        Model.Step++;
        // Uses the raised step. From step 7 it goes to step 8 and thus back to page 0, which
        // PageText shows as "Page 1".
        Model.Page = Model.Step % 8;
    }

    protected override void OnInitialize() => tiles.Bind(Model.Tiles);
}
