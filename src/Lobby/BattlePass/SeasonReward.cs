using Client.Rewards;
using Engine;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Screens.Formatting;

namespace Lobby.BattlePass;

/// <summary>A reward in the summary of a season.</summary>
public sealed partial class SeasonRewardModel(ILogger log) : ModelBase<SeasonRewardModel>(log)
{
    private Action? _onSeen;

    [Observable] public partial StuffData? Reward { get; private set; }

    /// <param name="reward">The reward with its amount.</param>
    /// <param name="onSeen">Called when the reward becomes visible for the first time.</param>
    public void InitializeFromData(StuffData reward, Action onSeen)
    {
        Initialize();
        (Reward, _onSeen) = (reward, onSeen);
    }

    public void See()
    {
        _onSeen?.Invoke();
        _onSeen = null;
    }
}

/// <summary>A small picture with its amount. In views: <c>row Tiles item=SeasonReward Items &lt;- Rewards</c>.</summary>
public sealed partial class SeasonRewardViewModel(IStuffTemplateProcessor templates, SeasonRewardModel model, ILogger log)
    : ViewModelBase<SeasonRewardModel, SeasonRewardViewModel>(model, log)
{
    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    public string Background => Model.Reward.GetBackground();

    public string? AmountLabel => Model.Reward.GetAmountLabel();

    public void ComeIntoView() => Model.See();

    protected override void OnInitialize() => Model.When(model => model.Reward).StartWith(Model.Reward)
        .Subscribe(reward => StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, reward))
        .AddTo(Model.CompositeDisposable);

    protected override void OnDispose() => StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, null);
}

/// <summary>The look of season rewards on all screens.</summary>
internal static class SeasonRewardExtensions
{
    private const int MaxWithoutSkipping = 6;

    /// <summary>Reveals rewards one by one. If there are many, players can skip to the end, since a whole season may bring about 60.</summary>
    public static void RevealPresents(this IUIManager uiManager, IReadOnlyList<StuffRewardDescription> rewards, Action? whenOver = null) =>
        uiManager.RevealRewards(rewards, whenOver, canSkip: rewards.Count > MaxWithoutSkipping);

    public static string GetBackground(this StuffData? reward) => reward switch
    {
        { Type: ClientStuffType.Resources_Krobles } => "background_reward_lightblue",
        { Type: ClientStuffType.Resources_GoldKrobles } => "background_reward_purple",
        { Type: ClientStuffType.Chest } or { Rareness: RarenessCode.Uncommon } => "background_reward_green",
        { Rareness: RarenessCode.Legendary } => "background_reward_yellow",
        { Rareness: RarenessCode.VeryRare } => "background_reward_purple",
        _ => "background_reward_darkblue",
    };

    /// <summary>Returns null for a single item.</summary>
    public static string? GetAmountLabel(this StuffData? reward) => reward is { Amount: > 1 } ? reward.Amount.ToStringInvariant() : null;
}
