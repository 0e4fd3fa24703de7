using Client.Rewards;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Lobby.TitleScreen;
using Screens.Storage;

namespace Lobby.TrophyRoad;

/// <summary>All goals of the trophy road, and the player's position.</summary>
public sealed partial class TrophyRoadModel(
    IRoomController roomController, IUserProfileController profile, ILocalPlayerPrefs preferences, ModelCollection<TrophyRoadRewardModel> rewards, ILogger log)
    : ModelBase<TrophyRoadModel>(log)
{
    // The preference key for the number of goals that the player had reached at the last visit.
    private const string PlacePreference = "TrophyRoadPlace";

    private ITrophyRoadContext? _road;
    private bool _isTaking;

    [Observable] public partial int Reputation { get; private set; }

    /// <summary>The number of goals that the player has reached.</summary>
    [Observable] public partial int Place { get; private set; }

    /// <summary>The most valuable reward that can be taken.</summary>
    [Observable] public partial TrophyRoadRewardModel? Greatest { get; private set; }

    [Observable] public partial PlayerDescriptor? Player { get; private set; }

    /// <summary>The number of goals that the player had reached at the last visit.</summary>
    public int LastPlace { get; private set; }

    public ModelCollection<TrophyRoadRewardModel> Rewards => rewards;

    /// <summary>Takes a reward. Returns null if it can't be taken or another request is pending, since a double click means one reward.</summary>
    internal IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)>? Take(TrophyRoadRewardModel reward)
    {
        if (_isTaking || !reward.CanTake)
            return null;
        _isTaking = true;
        var answer = _road!.GetReward(reward.Data!.Id);
        answer.Subscribe(_ => _isTaking = false, _ => _isTaking = false).AddTo(CompositeDisposable);
        return answer;
    }

    protected override void OnInitialize()
    {
        if (roomController.Room?.RequestContext<ITrophyRoadContext>() is not { } road)
            return;
        _road = road;
        rewards.AddRange(road.OrderedRewards, (reward, model) => model.InitializeFromData(reward, this));
        road.WhenAny(road => road.OrderedRewards, road => road.TrophyRoadOrderedReachedGoals)
            .StartWith((road.OrderedRewards, road.TrophyRoadOrderedReachedGoals))
            .Subscribe(goals => Update(goals.Item1, goals.Item2)).AddTo(CompositeDisposable);
        profile.GetResourceValueStream(ResourceType.TotalReputation).Subscribe(value => Reputation = value).AddTo(CompositeDisposable);
        if (roomController.Room.RequestContext<ITitleScreenContext>() is { } title)
            CompositeDisposable.Follow(title, title => title.PlayerDescriptor, player => Player = player);
        LastPlace = Math.Min(preferences.GetInt(PlacePreference), Place);
        preferences.SetInt(PlacePreference, Place);
    }

    protected override void OnDispose() => rewards.Clear();

    private void Update(IReadOnlyList<TrophyRoadRewardData> goals, IReadOnlyDictionary<int, bool> reached)
    {
        for (var i = 0; i < goals.Count; i++)
            rewards[i].Update(goals[i], reached.ContainsKey(goals[i].Id));
        Place = rewards.Count(static reward => reward.IsReached);
        Greatest = rewards.Where(static reward => reward.CanTake)
            .OrderByDescending(static reward => reward.Reward?.Type == ClientStuffType.Character).ThenByDescending(static reward => reward.Reward?.Rareness)
            .ThenByDescending(static reward => reward.Data!.Reputation)
            .FirstOrDefault();
    }
}

/// <summary>A goal of the trophy road.</summary>
public sealed partial class TrophyRoadRewardModel(IStuffExtractorService stuffs, ILogger log) : ModelBase<TrophyRoadRewardModel>(log)
{
    private TrophyRoadModel? _owner;

    [Observable] public partial TrophyRoadRewardData? Data { get; private set; }

    [Observable] public partial bool IsReached { get; private set; }

    /// <summary>Whether the server's reply is pending.</summary>
    [Observable] public partial bool IsTaking { get; private set; }

    /// <summary>Null if the reward can't be shown.</summary>
    public StuffData? Reward { get; private set; }

    /// <summary>Null if there is no bonus reward, or if it can't be shown.</summary>
    public StuffData? BonusReward { get; private set; }

    public bool CanTake => IsReached && Data is { IsReceived: false };

    public void InitializeFromData(TrophyRoadRewardData data, TrophyRoadModel owner)
    {
        ArgumentNullException.ThrowIfNull(data);
        _owner = owner;
        Reward = stuffs.GetData(data.Reward);
        BonusReward = stuffs.GetData(data.BonusReward);
        Initialize();
    }

    public void Update(TrophyRoadRewardData data, bool isReached) => (Data, IsReached) = (data, isReached);

    /// <inheritdoc cref="TrophyRoadModel.Take"/>
    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)>? Take()
    {
        if (_owner?.Take(this) is not { } answer)
            return null;
        IsTaking = true;
        answer.Subscribe(_ => IsTaking = false, _ => IsTaking = false).AddTo(CompositeDisposable);
        return answer;
    }
}
