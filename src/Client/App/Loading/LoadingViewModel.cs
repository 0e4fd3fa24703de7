using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Reactive;
using Microsoft.Extensions.Logging;

namespace Client.App;

public sealed partial class LoadingModel(ILogger log) : ModelBase<LoadingModel>(log)
{
    [Observable] public partial bool IsProgressShown { get; set; }

    /// <summary>The key of a text.</summary>
    [Observable] public partial string Text { get; set; } = "";

    [Observable] public partial float Progress { get; set; }
}

public sealed partial class LoadingViewModel(LoadingModel model, ILocalizer localizer, ILogger log) : ViewModelBase<LoadingModel, LoadingViewModel>(model, log)
{
    public bool IsProgressShown => Model.IsProgressShown;

    public string Text => localizer.Localize(Model.Text);

    public float Progress => Model.Progress;
}
