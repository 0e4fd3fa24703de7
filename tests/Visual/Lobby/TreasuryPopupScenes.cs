/*
 * Stages the treasury, its reward for watching an ad, and the progress bars after a match. The
 * first two show existing views. The bars get a small model and view model of their own here: the
 * scene adds bars to the model's collection, and the view model binds its own collection to that
 * one for the view to show.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Lobby.Treasury;
using Microsoft.Extensions.Logging;

namespace Visual.Lobby;

/// <summary>The treasury. The detail "full" shows it without anything left to refill.</summary>
public sealed class TreasuryScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<TreasuryViewModel>();

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        // Only this exact word replaces the treasury; otherwise the one from the base profile
        // stays.
        if (Detail == "full")
            profile.Treasury = new() { Krobles = 1200, Bp = 200 };
        return profile;
    }
}

public sealed class TreasuryAdRewardScene : LobbyScene
{
    public override float PictureTime => 5f;

    public override void Open(VisualStage stage) => stage.Manager.ShowView<TreasuryAdRewardViewModel>();
}

/// <summary>The progress bars for the resources from a match.</summary>
public sealed class TreasuryProgressBarsScene : LobbyScene
{
    public override void Open(VisualStage stage)
    {
        var bars = stage.Manager.ShowView<TreasuryProgressBarsViewModel, TreasuryProgressBarsModel>()!.Bars;
        // The values go in as a tuple, so the static function needs nothing from outside to set up
        // the new bar. The second bar has two equal numbers, the first does not.
        bars.AddNew((120, 160, ResourceType.Krobles), static (match, bar) => bar.InitializeFromData(match));
        bars.AddNew((25, 25, ResourceType.BattlePoints), static (match, bar) => bar.InitializeFromData(match));
    }
}

public sealed class TreasuryProgressBarsModel(ModelCollection<TreasuryProgressBarModel> bars, ILogger log) : ModelBase<TreasuryProgressBarsModel>(log)
{
    public ModelCollection<TreasuryProgressBarModel> Bars => bars;

    /// <summary>
    /// The model empties the collection that it was given, so no bars outlive it.
    /// </summary>
    protected override void OnDispose() => bars.Clear();
}

public sealed class TreasuryProgressBarsViewModel(
    TreasuryProgressBarsModel model, ViewModelCollection<TreasuryProgressBarViewModel, TreasuryProgressBarModel> bars, ILogger log)
    : ViewModelBase<TreasuryProgressBarsModel, TreasuryProgressBarsViewModel>(model, log)
{
    public ViewModelCollection<TreasuryProgressBarViewModel, TreasuryProgressBarModel> Bars => bars;

    protected override void OnInitialize() => bars.Bind(Model.Bars);

    /// <summary>
    /// Undoes the binding from OnInitialize, so that this collection no longer follows the model's.
    /// </summary>
    protected override void OnDispose() => bars.Unbind();
}
