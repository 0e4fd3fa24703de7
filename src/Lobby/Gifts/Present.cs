using System.ComponentModel;
using Client.Platform;
using Client.Rewards;
using Game.Common.Definitions.Models.Stuff;

namespace Lobby.Gifts;

/// <summary>A present that has been granted to the player.</summary>
/// <typeparam name="TSelf">The derived class.</typeparam>
public abstract class PresentModel<TSelf>(IStuffExtractorService stuffs, ModelCollection<SmallRewardModel> rewards, ILogger log) : ModelBase<TSelf>(log)
    where TSelf : PresentModel<TSelf>
{
    /// <summary>The parts of the present.</summary>
    public ModelCollection<SmallRewardModel> Rewards => rewards;

    public void SetRewards(IReadOnlyList<StuffRewardDescription?> receivedRewards) =>
        rewards.AddRange(receivedRewards.SelectMany(stuffs.GetParts), static (reward, model) => model.InitializeFromData(reward));

    protected override void OnDispose() => rewards.Clear();
}

/// <summary>The members that the template for all presents uses.</summary>
public interface IPresent : INotifyPropertyChanged
{
    ViewModelCollection<SmallRewardViewModel, SmallRewardModel> Rewards { get; }

    void CloseHandler();
}

/// <typeparam name="TModel">The model with the rewards.</typeparam>
/// <typeparam name="TSelf">The derived class.</typeparam>
public abstract class PresentViewModel<TModel, TSelf>(
    ITopControlsController topControls,
    INativeButtonsHandler nativeButtons,
    ViewModelCollection<SmallRewardViewModel, SmallRewardModel> rewards,
    TModel model,
    ILogger log) : ViewModelBase<TModel, TSelf>(model, log), IPresent
    where TModel : PresentModel<TModel>
    where TSelf : PresentViewModel<TModel, TSelf>
{
    public ViewModelCollection<SmallRewardViewModel, SmallRewardModel> Rewards => rewards;

    public virtual void CloseHandler() => CloseScreen();

    protected override void OnInitialize()
    {
        rewards.Bind(Model.Rewards);
        // The player already owns the present, so the back button may skip it.
        nativeButtons.OnNativeButtonClicked.Where(_ => IsFocused).Subscribe(_ => CloseScreen()).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    protected override void OnDispose() => rewards.Unbind();
}
