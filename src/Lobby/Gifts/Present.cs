using System.ComponentModel;
using Client.Platform;
using Client.Rewards;
using Game.Common.Definitions.Models.Stuff;

namespace Lobby.Gifts;

/// <summary>Something that waited for the player.</summary>
/// <typeparam name="TSelf">The class itself.</typeparam>
public abstract class PresentModel<TSelf>(IStuffExtractorService stuffs, ModelCollection<SmallRewardModel> rewards, ILogger log) : ModelBase<TSelf>(log)
    where TSelf : PresentModel<TSelf>
{
    /// <summary>What it is made of.</summary>
    public ModelCollection<SmallRewardModel> Rewards => rewards;

    public void SetRewards(IReadOnlyList<StuffRewardDescription?> given) =>
        rewards.AddRange(given.SelectMany(stuffs.GetParts), static (reward, model) => model.InitializeFromData(reward));

    protected override void OnDispose() => rewards.Clear();
}

/// <summary>What the template of all presents shows.</summary>
public interface IPresent : INotifyPropertyChanged
{
    ViewModelCollection<SmallRewardViewModel, SmallRewardModel> Rewards { get; }

    void CloseHandler();
}

/// <typeparam name="TModel">Knows what was given.</typeparam>
/// <typeparam name="TSelf">The class itself.</typeparam>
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
        // It is his already: who wants to play at once may.
        nativeButtons.OnNativeButtonClicked.Where(_ => IsFocused).Subscribe(_ => CloseScreen()).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    protected override void OnDispose() => rewards.Unbind();
}
