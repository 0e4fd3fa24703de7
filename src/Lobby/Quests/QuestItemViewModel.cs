using Client.Events.Analytics;
using Client.Rewards;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Game.Client.DevTools;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Entities.Quest;
using Lobby.BattlePass;
using Lobby.Shop;
using Screens.Formatting;

namespace Lobby.Quests;

/// <summary>The card of a quest, with a picture of its subject, and with a tick once the reward has been taken.</summary>
public sealed partial class QuestItemViewModel(
    IUIManager uiManager,
    ILocalizer localizer,
    IStuffTemplateProcessor templates,
    IDevToolSettings devToolSettings,
    QuestItemModel model,
    ILogger log) : ViewModelBase<QuestItemModel, QuestItemViewModel>(model, log)
{
    public bool IsIdShown { get; } = devToolSettings.MetaSettings.ShowQuestsId;

    public string IdLabel => Model.Quest.Id.ToStringInvariant();

    public string Text => Model.Info.GetText(localizer);

    public string Backdrop => Model.Info.Type == QuestType.Task ? "backdrop_sky"
        : Model.Info.IsVip || Model.Info.IsPaid ? "backdrop_gold"
        : Model.Character is not null ? "backdrop_blue"
        : IsAboutToys ? "backdrop_pink"
        : "backdrop_green";

    /// <summary>The picture of the characters or toys that the quest is about, or null.</summary>
    public string? Portrait => Model.Character is { } character
        ? $"quest_character_{character.ToStringInvariant()}"
        : Model.Info.ClientIconId switch
        {
            QuestIcon.Play => "quest_play",
            QuestIcon.Zombie => "quest_toys",
            >= QuestIcon.Zombie_Common and <= QuestIcon.Zombie_Icecream and var icon => icon.GetSprite(),
            _ => null,
        };

    public bool HasPortrait => Portrait is not null;

    /// <summary>The picture of the quest's game mode, or null.</summary>
    public string? Art => Model.Mode?.ToArt();

    public bool HasArt => Art is not null;

    public string Icon => Action.GetSprite();

    public bool IsIconAlone => !HasPortrait && !HasArt;

    /// <summary>Whether an icon beside the character shows what to do with it.</summary>
    public bool HasSideIcon => Model.Character is not null && Action != QuestIcon.None;

    public string ProgressLabel => $"{Model.Counter.ToStringInvariant()}/{Model.Info.Amount.ToStringInvariant()}";

    public float Progress => (float)Model.Counter / Math.Max(1, Model.Info.Amount);

    public bool CanTake => Model.State == UserQuestState.Completed && !Model.IsLocked;

    public bool IsRunning => !CanTake && !IsTaken;

    /// <summary>Whether to show the progress. Locked quests don't, since players would expect a reward for it.</summary>
    public bool IsCounting => IsRunning && !Model.IsLocked;

    public bool IsTaken => Model.State == UserQuestState.Finished;

    public bool IsTaking => Model.IsTaking;

    public bool IsNew => Model.IsNew && !Model.IsLocked && Model.State == UserQuestState.Running;

    public bool IsLockedByVip => Model.IsLocked && Model.Info.IsVip;

    public bool IsLockedByPass => Model.IsLocked && !Model.Info.IsVip;

    public float Opacity => Model.IsLocked ? 0.5f : 1f;

    public bool CanPress => CanTake || Model.IsLocked || Model.CanVisit || Model.CanPrepare;

    /// <summary>The amount of the reward. Empty for a single item, such as a chest.</summary>
    public string RewardLabel => Model.Info.RewardStuffCount > 1 ? Model.Info.RewardStuffCount.ToStringInvariant() : "";

    public bool IsNotTaken => !IsTaken;

    [Observable] public partial SceneObject? RewardTemplate { get; private set; }

    private bool IsAboutToys => Model.Info.ClientIconId is QuestIcon.Zombie or (>= QuestIcon.Zombie_Common and <= QuestIcon.Zombie_Icecream);

    /// <summary>The icon of what the player has to do.</summary>
    private QuestIcon Action => Model.Info.ClientTextId switch
    {
        QuestDescription.Win_Kid or QuestDescription.First_Kid => QuestIcon.Win,
        QuestDescription.Kill_Zombie_Kid => QuestIcon.Zombie,
        QuestDescription.Collector_Kid => QuestIcon.Collector,
        QuestDescription.Upgrade_Character => QuestIcon.Upgrade,
        _ when Model.Character is not null => QuestIcon.None,
        _ => Model.Info.ClientIconId,
    };

    /// <summary>
    /// Takes the reward, opens the screen that unlocks the quest or the web page to visit, or selects the character and mode of the quest.
    /// </summary>
    public void ClickHandler()
    {
        if (IsLockedByVip)
            uiManager.ShowView<ShopViewModel, ShopModel>()?.SetCategory(ClientStoreGroupType.VipPass);
        else if (IsLockedByPass)
            uiManager.ShowView<BattlePassViewModel>();
        else if (Model.CanTake)
            Take();
        else if (Model.CanVisit)
            Model.Visit();
        else if (Model.CanPrepare)
            Prepare();
    }

    protected override void OnInitialize() => RewardTemplate = templates.Replace(RewardTemplate, StuffContextType.QuestReward, Model.Reward);

    protected override void OnDispose() => RewardTemplate = templates.Replace(RewardTemplate, StuffContextType.QuestReward, null);

    /// <summary>Takes the reward, and reveals it even if the player has left the screen before the reply.</summary>
    private void Take() => Model.Take()?.Subscribe(
        rewards =>
        {
            if (rewards.Count == 0)
                uiManager.NonCriticalErrorNotification();
            // The counters of currencies and points show these rewards.
            else if (!rewards.All(static reward => BaseDataFacade.Instance.StuffDefs[reward.StuffId].TypeId == StuffTypeCode.Resources))
                uiManager.RevealRewards(rewards);
        },
        error =>
        {
            Log.Error("Unable to take the reward of a quest", error);
            uiManager.NonCriticalErrorNotification();
        });

    private void Prepare()
    {
        new GameViewEventQuestSmartSelection(Model.Quest.Id, Progress).Publish();
        Model.Prepare();
        uiManager.CloseLastView();
    }
}
