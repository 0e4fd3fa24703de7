/*
 * Shows how many unfinished quests concern one entity, and opens the quests on a click if that is
 * allowed. InitFromData chooses the entity, and the submodel then recounts whenever the quests are
 * updated. The view model hides the badge while the count is zero or the quests feature is locked.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Quest;

namespace Lobby.Quests;

/// <summary>Counts the quests about a character, game mode or item.</summary>
public sealed partial class QuestCounterSubModel(IRoomController roomController, IUserProfileController profile, ILogger log)
    : SubModelBase<QuestCounterSubModel>(log)
{
    /// <summary>
    /// Null until OnInitialize has run, and afterwards if there is no room or quests context. The
    /// count is then 0.
    /// </summary>
    private IQuestsContext? _context;
    private (QuestRelation Type, int Id) _entity;

    /// <summary>The number of these quests whose rewards haven't been taken. Tasks don't count, since they have no time limit.</summary>
    [Observable] public partial int RelatedQuestsAmount { get; private set; }

    [Observable] public partial bool AreQuestsUnlocked { get; private set; }

    /// <summary>Whether a click opens the quests.</summary>
    [Observable] public partial bool IsTransitionEnabled { get; private set; }

    /// <summary>
    /// Can be called again to switch to another entity. Called before OnInitialize, it gives 0, and
    /// the real number only follows with the next quest update.
    /// </summary>
    public void InitFromData(QuestRelation relationType, int entityId, bool enableTransition)
    {
        (_entity, IsTransitionEnabled) = ((relationType, entityId), enableTransition);
        Count();
    }

    protected override void OnInitialize()
    {
        CompositeDisposable.Follow(profile, profile => profile.AvailableFeatures, features => AreQuestsUnlocked = features.Contains(FeatureCode.Quests));
        _context = roomController.Room?.RequestContext<IQuestsContext>();
        _context?.OnQuestsUpdated.Subscribe(_ => Count()).AddTo(CompositeDisposable);
    }

    /// <summary>
    /// A quest counts if its relation of the chosen type has the chosen id. For entity 12, a quest
    /// related to id 12 counts, but one with id 13, without that relation type or without any
    /// relations doesn't.
    /// </summary>
    private void Count() => RelatedQuestsAmount = _context?.Quests.Count(quest => quest.Type != QuestType.Task
        && quest.State != UserQuestState.Finished
        && quest.Info.Relations?.TryGetValue(_entity.Type, out var id) == true && id == _entity.Id) ?? 0;
}

/// <summary>The badge with the number of quests.</summary>
public sealed partial class QuestCounterSubViewModel(QuestCounterSubModel model, IUIManager uiManager, ILogger log)
    : SubViewModelBase<QuestCounterSubModel, QuestCounterSubViewModel>(model, log)
{
    public int RelatedQuestsAmount => Model.RelatedQuestsAmount;

    public bool HasQuests => Model.RelatedQuestsAmount > 0 && Model.AreQuestsUnlocked;

    public bool IsButtonEnabled => Model.IsTransitionEnabled;

    public void ClickHandler()
    {
        // Checked here too, so that a click does nothing even if the view hasn't disabled the
        // button.
        if (Model.IsTransitionEnabled)
            uiManager.ShowView<QuestsViewModel>();
    }
}
