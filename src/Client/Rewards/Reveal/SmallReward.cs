/*
 * Shows a single reward by keeping a scene object in step with the model's current reward.
 * InitializeFromData sets the reward, the view model follows that property, and Show hands the
 * previous instance and the new reward to the template processor, whose result becomes the
 * instance on display. Disposal goes the same way with null as the reward.
 */
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Engine;
using Microsoft.Extensions.Logging;

namespace Client.Rewards;

/// <summary>One of several rewards.</summary>
public sealed partial class SmallRewardModel(ILogger log) : ModelBase<SmallRewardModel>(log)
{
    [Observable] public partial StuffData? CurrentReward { get; private set; }

    public void InitializeFromData(StuffData rewardData)
    {
        Initialize();
        CurrentReward = rewardData;
    }
}

/// <summary>A tile that shows a reward: "row Rewards item=RewardTile Items &lt;- Rewards".</summary>
public sealed partial class SmallRewardViewModel(IStuffTemplateProcessor templates, SmallRewardModel model, ILogger log)
    : ViewModelBase<SmallRewardModel, SmallRewardViewModel>(model, log)
{
    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    protected override void OnInitialize() =>
        Model.CompositeDisposable.Follow(Model, model => model.CurrentReward, Show);

    protected override void OnDispose() => Show(null);

    private void Show(StuffData? reward) =>
        StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.SmallReward, reward);
}
