/*
 * Counts the completed quests and decides whether the quest button on the title screen is
 * highlighted. The sub-model goes through all quests again after each change of the quests, of
 * what the player has seen, or of the profile values that it watches. The view model turns the
 * results into the highlight, the number and its visibility.
 */
using Game.Common.Entities.Quest;
using Lobby.Quests;

namespace Lobby.TitleScreen;

/// <summary>The number of completed quests, and whether there are quests that the player hasn't seen.</summary>
public sealed partial class TitleScreenQuestsSubModel(
    IUserProfileController profile, IRoomController roomController, ISeenEntitiesManager seenEntities, ILogger log)
    : SubModelBase<TitleScreenQuestsSubModel>(log)
{
    private IQuestsContext _questsContext = null!;

    [Observable] public partial bool HasFinishedTasks { get; private set; }

    [Observable] public partial bool HasUnseenQuests { get; private set; }

    /// <summary>The number of quests with a reward to take.</summary>
    [Observable] public partial int DoneCount { get; private set; }

    protected override void OnInitialize()
    {
        // Has to be set before the first Update, which reads it. Without a room that offers
        // quests, initialization fails.
        _questsContext = roomController.Room?.RequestContext<IQuestsContext>() ?? throw new InvalidOperationException("Quests are not available in this room");
        _questsContext.OnQuestsUpdated.Subscribe(_ => Update()).AddTo(CompositeDisposable);
        seenEntities.OnSeenInfoChanged.Where(static category => category.IsQuest()).Subscribe(_ => Update()).AddTo(CompositeDisposable);
        // IsLocked takes the profile, so DoneCount may change with these values while the quests
        // stay the same.
        profile.WhenAny(profile => profile.Licences, profile => profile.BattlePassBoughtSeasonsIds, profile => profile.BattlePassCurrentSeasonId)
            .Subscribe(_ => Update()).AddTo(CompositeDisposable);
        Update();
    }

    private void Update()
    {
        HasFinishedTasks = _questsContext.Quests.Any(static quest =>
            quest is { Type: QuestType.Task, State: UserQuestState.Completed or UserQuestState.Finished });
        // The cast relies on QuestType and Category using the same numbers for the same kind.
        HasUnseenQuests = _questsContext.Quests.Any(quest => !seenEntities.WasSeen((Category)quest.Type, quest.Id));
        // With three completed quests, one of them locked, the result is 2.
        DoneCount = _questsContext.Quests.Count(quest => quest.State == UserQuestState.Completed && !quest.Info.IsLocked(profile));
    }
}

/// <summary>The button that opens the quests.</summary>
public sealed partial class TitleScreenQuestsSubViewModel(TitleScreenQuestsSubModel model, IUIManager uiManager, ILogger log)
    : SubViewModelBase<TitleScreenQuestsSubModel, TitleScreenQuestsSubViewModel>(model, log)
{
    public bool IsHighlighted => Model.HasFinishedTasks || Model.HasUnseenQuests;

    public bool IsAnyDone => Model.DoneCount > 0;

    public string DoneLabel => Model.DoneCount.ToString(System.Globalization.CultureInfo.InvariantCulture);

    public void QuestsClickHandler() => uiManager.ShowView<QuestsViewModel>();
}
