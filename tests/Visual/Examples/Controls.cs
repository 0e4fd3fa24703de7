/*
 * Backs the view with a click counter and a switch, both held by ControlsModel. Count raises the
 * number in the model, and the view model turns it into text, such as "3 clicks".
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Microsoft.Extensions.Logging;

namespace Visual.Examples;

/// <summary>All controls of the theme, for trying them out.</summary>
public sealed class ControlsScene : VisualScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<ControlsViewModel>();
}

public sealed partial class ControlsModel(ILogger log) : ModelBase<ControlsModel>(log)
{
    [Observable] public partial int Clicks { get; set; }

    [Observable] public partial bool IsOn { get; set; } = true;
}

public sealed partial class ControlsViewModel(ControlsModel model, ILogger log) : ViewModelBase<ControlsModel, ControlsViewModel>(model, log)
{
    public string Clicks => $"{Model.Clicks} clicks";

    public bool IsOn
    {
        get => Model.IsOn;
        // Writes straight to the model and keeps no copy, so the two can't disagree.
        set => Model.IsOn = value;
    }

    public void Count() => Model.Clicks++;
}
