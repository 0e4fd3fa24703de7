/*
 * Holds a name in FormModel and computes the hint and CanSave from it on each read, so both follow
 * the input. Save and Cancel both end by disposing the model.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Microsoft.Extensions.Logging;

namespace Visual.Examples;

/// <summary>An example of a form that validates the input while the player is typing. Copy it for other forms.</summary>
public sealed class FormScene : VisualScene
{
    /// <summary>
    /// Two letters are one short of ShortestName, so the form opens in its invalid state.
    /// </summary>
    public override void Open(VisualStage stage) => stage.Manager.ShowView<FormViewModel, FormModel>()!.Name = "Zo";
}

public sealed partial class FormModel(ILogger log) : ModelBase<FormModel>(log)
{
    public const int ShortestName = 3;

    [Observable] public partial string Name { get; set; } = "";

    /// <summary>
    /// Outer spaces don't count: " Zo " has four characters but only two after Trim. Name itself
    /// keeps the spaces.
    /// </summary>
    public bool IsNameValid => Name.Trim().Length >= ShortestName;

    public void Save() => Dispose();
}

public sealed partial class FormViewModel(FormModel model, ILogger log) : ViewModelBase<FormModel, FormViewModel>(model, log)
{
    public string Name
    {
        get => Model.Name;
        set => Model.Name = value;
    }

    public string Hint => Model.IsNameValid ? "Others will see this name." : $"At least {FormModel.ShortestName} letters are needed.";

    public bool CanSave => Model.IsNameValid;

    public void Save() => Model.Save();

    public void Cancel() => Model.Dispose();
}
