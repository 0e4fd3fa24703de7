using System.Globalization;
using System.Numerics;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Microsoft.Extensions.Logging;

namespace Client.App;

public sealed partial class LoadingModel(ILogger log) : ModelBase<LoadingModel>(log)
{
    [Observable] public partial PreloaderLook Look { get; set; } = new();

    [Observable] public partial PreloaderElementVisible ElementVisible { get; set; }

    [Observable] public partial bool IsProgressShown { get; set; }

    /// <summary>The localization key of the text.</summary>
    [Observable] public partial string Text { get; set; } = "";

    [Observable] public partial float Progress { get; set; }
}

public sealed partial class LoadingViewModel(LoadingModel model, ILocalizer localizer, ILogger log) : ViewModelBase<LoadingModel, LoadingViewModel>(model, log)
{
    public string Picture => Model.Look.Picture;

    /// <summary>Whether the trotting characters are shown. Only the default picture has room for them.</summary>
    public bool IsCastShown => Picture == PreloaderLook.UsualPicture;

    public string? Logo => Model.ElementVisible.HasFlag(PreloaderElementVisible.LogoGame) ? "logo" : null;

    public bool IsProgressShown => Model.IsProgressShown && Model.ElementVisible.HasFlag(PreloaderElementVisible.Progress);

    /// <summary>Whether to show that the game waits for the server before the progress bar appears. Hidden below message boxes.</summary>
    public bool IsWaiting => IsFocused && !Model.IsProgressShown && Model.ElementVisible.HasFlag(PreloaderElementVisible.Progress);

    public string Text => localizer.Localize(Model.Text);

    public float Progress => Model.Progress;

    /// <summary>The anchor of the bar's end.</summary>
    public Vector2 ProgressAnchor => new(Model.Progress, 0.5f);

    /// <summary>The sprite that runs at the end of the bar.</summary>
    public string Runner => "kroble";

    public string Percent => string.Create(CultureInfo.InvariantCulture, $"{Model.Progress * 100f:0} %");

    public bool IsHintShown => Model.Look.Hint.Length > 0;

    public string Hint => localizer.Localize(Model.Look.Hint);

    public string HintNumber => Model.Look.HintNumber;
}
