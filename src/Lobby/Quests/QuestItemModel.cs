using Client.Platform;
using Client.Rewards;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Quest;
using Lobby.Arsenal;
using Lobby.GameModes;

namespace Lobby.Quests;

/// <summary>One quest, and the way to where it can be done.</summary>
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

    /// <summary>None for what nobody can show.</summary>
    public StuffData? Reward { get; private set; }

    [Observable] public partial int Counter { get; private set; }

    [Observable] public partial UserQuestState State { get; private set; }

    /// <summary>It belongs to a pass that the player hasn't.</summary>
    [Observable] public partial bool IsLocked { get; private set; }

    /// <summary>The server hasn't answered yet.</summary>
    [Observable] public partial bool IsTaking { get; private set; }

    /// <summary>The player hasn't looked at it yet, but at others beside it.</summary>
    [Observable] public partial bool IsNew { get; set; }

    public bool WasSeen => seenEntities.WasSeen((Category)Quest.Type, Quest.Id);

    public bool CanTake => State == UserQuestState.Completed && !IsLocked;

    public int? Character => Find(QuestRelation.Character);

    public GameModeCode? Mode => (GameModeCode?)Find(QuestRelation.GameMode);

    /// <summary>What it is about can be chosen at once.</summary>
    public bool CanPrepare => State == UserQuestState.Running && !IsLocked && Info.Type != QuestType.Task
        && (Character is not null || Mode is { } mode && gameModes.AvailableGameModes.Contains(mode));

    /// <summary>It asks for a look at a page outside.</summary>
    public bool CanVisit => State == UserQuestState.Running && !IsLocked && Info.SpecialType == SpecialQuestType.VideoChannelVisit
        && feedback.HasLink(FeedbackLincCode.Youtube);

    public void InitializeFromData(IQuestRx quest, IQuestsContext context)
    {
        ArgumentNullException.ThrowIfNull(quest);
        (Quest, _context) = (quest, context);
        Reward = stuffs.GetData(quest.Info.RewardStuffId, quest.Info.RewardStuffCount);
        Initialize();
    }

    /// <summary>None while it can't be taken.</summary>
    public IObservable<IReadOnlyList<StuffRewardDescription>>? Take()
    {
        if (!CanTake || IsTaking)
            return null;
        IsTaking = true;
        var answer = _context!.FinishQuest(Quest.Id);
        answer.Subscribe(_ => IsTaking = false, _ => IsTaking = false).AddTo(CompositeDisposable);
        return answer;
    }

    /// <summary>Chooses the animal and the mode that it is about.</summary>
    public void Prepare()
    {
        var room = roomController.Room;
        if (Character is { } character)
            room?.RequestContext<IArsenalContext>()?.SelectCharacter(character).Subscribe(static _ => { }, Report);
        if (Mode is not { } mode || !gameModes.AvailableGameModes.Contains(mode))
            return;
        room?.RequestContext<IZoviModeContext>()?.SelectGameMode(mode)
            .Subscribe(status => questManager.WasModeSmartSelected = status == StatusCode.Ok, Report);

        void Report(Exception error) => Log.Error("Unable to choose what a quest is about", error);
    }

    /// <summary>The server can't see it and is told.</summary>
    public void Visit()
    {
        _context!.TriggerSpecialQuest(Info.SpecialType);
        feedback.ShareFeedback(FeedbackLincCode.Youtube);
    }

    protected override void OnInitialize()
    {
        CompositeDisposable.Follow(Quest, quest => quest.Counter, counter => Counter = counter);
        CompositeDisposable.Follow(Quest, quest => quest.State, state => State = state);
        // A season may end while somebody looks.
        profile.WhenAny(profile => profile.Licences, profile => profile.BattlePassBoughtSeasonsIds, profile => profile.BattlePassCurrentSeasonId)
            .StartWith((profile.Licences, profile.BattlePassBoughtSeasonsIds, profile.BattlePassCurrentSeasonId))
            .Subscribe(_ => IsLocked = Info.IsLocked(profile)).AddTo(CompositeDisposable);
    }

    private int? Find(QuestRelation relation) => Info.Relations?.TryGetValue(relation, out var id) == true ? id : null;
}
