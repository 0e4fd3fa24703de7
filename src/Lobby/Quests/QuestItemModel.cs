using Client.Platform;
using Client.Rewards;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Quest;
using Lobby.Arsenal;
using Lobby.GameModes;

namespace Lobby.Quests;

/// <summary>A quest, with shortcuts that help to do it.</summary>
public sealed partial class QuestItemModel(
    IRoomController roomController,
    IQuestManager questManager,
    IGameModeController gameModes,
    IUserProfileController profile,
    ISeenEntitiesManager seenEntities,
    IStuffExtractorService stuffs,
    IShareFeedbackManager feedback,
    ILogger log) : ModelBase<QuestItemModel>(log)
{
    private IQuestsContext? _context;

    public IQuestRx Quest { get; private set; } = null!;

    public QuestClientInfo Info => Quest.Info;

    /// <summary>Null if the reward can't be shown.</summary>
    public StuffData? Reward { get; private set; }

    [Observable] public partial int Counter { get; private set; }

    [Observable] public partial UserQuestState State { get; private set; }

    /// <summary>Whether the quest needs a pass that the player doesn't have.</summary>
    [Observable] public partial bool IsLocked { get; private set; }

    /// <summary>Whether the reward has been requested and the server's reply is pending.</summary>
    [Observable] public partial bool IsTaking { get; private set; }

    /// <summary>Whether the player has seen other quests of the list, but not this one.</summary>
    [Observable] public partial bool IsNew { get; set; }

    public bool WasSeen => seenEntities.WasSeen((Category)Quest.Type, Quest.Id);

    public bool CanTake => State == UserQuestState.Completed && !IsLocked;

    public int? Character => Find(QuestRelation.Character);

    public GameModeCode? Mode => (GameModeCode?)Find(QuestRelation.GameMode);

    /// <summary>Whether the character or mode of the quest can be selected now.</summary>
    public bool CanPrepare => State == UserQuestState.Running && !IsLocked && Info.Type != QuestType.Task
        && (Character is not null || Mode is { } mode && gameModes.AvailableGameModes.Contains(mode));

    /// <summary>Whether the player can do the quest now by visiting a web page.</summary>
    public bool CanVisit => State == UserQuestState.Running && !IsLocked && Info.SpecialType == SpecialQuestType.VideoChannelVisit
        && feedback.HasLink(FeedbackLincCode.Youtube);

    public void InitializeFromData(IQuestRx quest, IQuestsContext context)
    {
        ArgumentNullException.ThrowIfNull(quest);
        (Quest, _context) = (quest, context);
        Reward = stuffs.GetData(quest.Info.RewardStuffId, quest.Info.RewardStuffCount);
        Initialize();
    }

    /// <summary>Takes the reward. Returns null if it can't be taken.</summary>
    public IObservable<IReadOnlyList<StuffRewardDescription>>? Take()
    {
        if (!CanTake || IsTaking)
            return null;
        IsTaking = true;
        var answer = _context!.FinishQuest(Quest.Id);
        answer.Subscribe(_ => IsTaking = false, _ => IsTaking = false).AddTo(CompositeDisposable);
        return answer;
    }

    /// <summary>Selects the character and the mode of the quest.</summary>
    public void Prepare()
    {
        var room = roomController.Room;
        if (Character is { } character)
            room?.RequestContext<IArsenalContext>()?.SelectCharacter(character).Subscribe(static _ => { }, Report);
        if (Mode is not { } mode || !gameModes.AvailableGameModes.Contains(mode))
            return;
        room?.RequestContext<IZoviModeContext>()?.SelectGameMode(mode)
            .Subscribe(status => questManager.WasModeSmartSelected = status == StatusCode.Ok, Report);

        void Report(Exception error) => Log.Error("Unable to select the character or mode of a quest", error);
    }

    /// <summary>Opens the web page, and tells the server about it.</summary>
    public void Visit()
    {
        _context!.TriggerSpecialQuest(Info.SpecialType);
        feedback.ShareFeedback(FeedbackLincCode.Youtube);
    }

    protected override void OnInitialize()
    {
        CompositeDisposable.Follow(Quest, quest => quest.Counter, counter => Counter = counter);
        CompositeDisposable.Follow(Quest, quest => quest.State, state => State = state);
        // The season may end while the screen is open.
        profile.WhenAny(profile => profile.Licences, profile => profile.BattlePassBoughtSeasonsIds, profile => profile.BattlePassCurrentSeasonId)
            .StartWith((profile.Licences, profile.BattlePassBoughtSeasonsIds, profile.BattlePassCurrentSeasonId))
            .Subscribe(_ => IsLocked = Info.IsLocked(profile)).AddTo(CompositeDisposable);
    }

    private int? Find(QuestRelation relation) => Info.Relations?.TryGetValue(relation, out var id) == true ? id : null;
}
