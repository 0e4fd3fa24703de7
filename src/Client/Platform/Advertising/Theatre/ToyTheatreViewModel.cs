using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Microsoft.Extensions.Logging;
using Screens.Widgets.Tweens;

namespace Client.Platform;

public sealed partial class ToyTheatreModel(ITweenManager tweenManager, ILogger log) : ModelBase<ToyTheatreModel>(log)
{
    /// <summary>In seconds. Must match the length of the clip in the view file.</summary>
    public const float Duration = 5f;

    /// <summary>From 0 to 1.</summary>
    [Observable] public partial float Progress { get; private set; }

    /// <summary>Whether the player has watched the play to the end.</summary>
    public bool IsOver { get; private set; }

    protected override void OnInitialize()
    {
        (Progress, IsOver) = (0f, false);
        tweenManager.SpawnTween(Duration, progress => Progress = progress, null, null).AddTo(CompositeDisposable).Play(End);
    }

    private void End()
    {
        IsOver = true;
        Dispose();
    }
}

public sealed partial class ToyTheatreViewModel(ToyTheatreModel model, ILogger log) : ViewModelBase<ToyTheatreModel, ToyTheatreViewModel>(model, log)
{
    private static readonly string[] Toys = ["nappo", "flurry", "dotsy", "honka", "woola", "pocko", "tinka", "oopsy"];
    private static readonly string[] Prizes = ["kroble", "gold_kroble", "gift", "star"];

    private readonly string[] _cast = [.. Toys.OrderBy(static _ => Random.Shared.Next())];

    public string LeftPuppet => $"face_{_cast[0]}";

    public string RightPuppet => $"face_{_cast[1]}";

    public string Prize { get; } = Random.Shared.GetItems(Prizes, 1)[0];

    public float Progress => Model.Progress;

    /// <summary>Closes the screen early, without a reward.</summary>
    public void Close() => CloseScreen();
}
