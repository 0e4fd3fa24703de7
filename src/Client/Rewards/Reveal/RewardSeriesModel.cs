using Core.Client.UI;
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.UI.Models.Chests;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Microsoft.Extensions.Logging;

namespace Client.Rewards;

/// <summary>Shows rewards one after another, each chest before its contents, and finally a summary.</summary>
/// <example><code>
/// uiManager.ShowView&lt;RewardSeriesViewModel, RewardSeriesModel&gt;()?.SetRewards(bundle.Rewards, showCollectAllBtn: false, hideAllRewardsWindow: false);
/// </code></example>
public sealed partial class RewardSeriesModel(
    IStuffExtractorService stuffs,
    ModelCollection<SmallRewardModel> sumAllRewards,
    ISubModelFactory subModelFactory,
    IRewardsAnalyticHelper analytics,
    IRxFacade rxFacade,
    ILogger log) : ModelWithSubModelBase<RewardSeriesModel>(subModelFactory, log)
{
    private readonly List<StuffData[]> _lines = [];
    private StuffData[] _summedRewards = [];
    private ISubject<bool> _rewardChange = null!;
    private int _line;
    private int _index;
    private bool _hasSummary;

    public enum State
    {
        None = 0,
        ChestSkelta = 1,
        SingleReward = 2,
        ListOfRewards = 3,
    }

    [Observable] public partial State CurrentState { get; private set; }

    [Observable] public partial StuffData? CurrentReward { get; private set; }

    [Observable] public partial RarenessCode Rareness { get; private set; }

    /// <summary>The number of rewards that follow before the next chest.</summary>
    [Observable] public partial int RewardsLeft { get; private set; }

    [Observable] public partial int RewardsInCurrentLine { get; private set; }

    [Observable] public partial bool IsCollectAllAvailable { get; private set; }

    /// <summary>Whether nothing follows, not even the summary.</summary>
    [Observable] public partial bool IsLast { get; private set; }

    [Observable] public partial OpenChestModel? OpenChestSubModel { get; private set; }

    public ModelCollection<SmallRewardModel> SumAllRewards => sumAllRewards;

    private bool HasSummary => _hasSummary && _summedRewards.Length > 0;

    /// <summary>Emits false each time something new is shown, and true once at the end.</summary>
    public IObservable<bool> RewardChange => _rewardChange;

    /// <param name="rewards">The rewards as the server has sent them: the contents of a chest follow the chest.</param>
    /// <param name="showCollectAllBtn">Whether the player may skip to the end.</param>
    /// <param name="hideAllRewardsWindow">Whether to leave out the summary.</param>
    public void SetRewards(IEnumerable<StuffRewardDescription?> rewards, bool showCollectAllBtn, bool hideAllRewardsWindow)
    {
        StuffRewardDescription[] given = [.. rewards.OfType<StuffRewardDescription>()];
        // GetData logs rewards that can't be displayed. They are left out here.
        var described = given.Select(reward => (Description: reward, Data: stuffs.GetData(reward))).Where(static reward => reward.Data is not null)
            .Select(static reward => (reward.Description, Data: reward.Data!)).ToArray();
        analytics.ProcessRewards(described);
        IsCollectAllAvailable = showCollectAllBtn;
        _hasSummary = !hideAllRewardsWindow && given.Length > 1;
        _lines.Clear();
        _lines.AddRange(GetLines(described.Select(static reward => reward.Data)));
        _summedRewards =
        [
            .. described.GroupBy(static reward => reward.Description.StuffId)
                .Select(group => stuffs.GetData(group.Key, group.Sum(static reward => reward.Description.Amount)))
                .OfType<StuffData>().Where(static reward => !IsChest(reward)),
        ];
        (_line, _index) = (0, -1);
        NextReward();
    }

    public void NextReward()
    {
        if (_line >= _lines.Count)
        {
            End();
            return;
        }
        _index++;
        RewardsInCurrentLine = _lines[_line].Length;
        if (_index >= _lines[_line].Length)
        {
            if (_line + 1 >= _lines.Count)
            {
                ShowAllRewards();
                return;
            }
            (_line, _index) = (_line + 1, 0);
        }
        Show(_lines[_line][_index]);
    }

    /// <summary>Skips the remaining rewards, and shows the summary. Without a summary, the presentation ends.</summary>
    public void ShowAllRewards()
    {
        if (!HasSummary)
        {
            End();
            return;
        }
        _line = _lines.Count;
        IsCollectAllAvailable = false;
        Rareness = RarenessCode.Regular;
        sumAllRewards.Clear();
        sumAllRewards.AddRange(_summedRewards, static (reward, model) => model.InitializeFromData(reward));
        CurrentState = State.ListOfRewards;
        OpenChestSubModel?.CloseChest();
        _rewardChange.OnNext(false);
    }

    protected override void OnInitialize()
    {
        _rewardChange = rxFacade.CreateSubject<bool>().AddTo(CompositeDisposable);
        OpenChestSubModel = CreateSubModel<OpenChestModel>().AddTo(CompositeDisposable);
    }

    protected override void OnDispose()
    {
        sumAllRewards.Clear();
        _lines.Clear();
        _summedRewards = [];
    }

    private static bool IsChest(StuffData reward) => reward.Type is ClientStuffType.Chest or ClientStuffType.ChestCustomize;

    /// <summary>Divides the rewards into lines. Each chest starts a new one, and the best reward of a line comes last.</summary>
    private static IEnumerable<StuffData[]> GetLines(IEnumerable<StuffData> rewards)
    {
        var line = new List<StuffData>();
        foreach (var reward in rewards)
        {
            if (IsChest(reward) && line.Count > 0)
            {
                yield return Sort(line);
                line.Clear();
            }
            line.Add(reward);
        }
        if (line.Count > 0)
            yield return Sort(line);

        static StuffData[] Sort(List<StuffData> line) =>
        [
            .. line.OrderBy(static reward => reward.Type.GetClientStuffTypeWeight()).ThenBy(static reward => reward.Rareness)
                .ThenBy(static reward => reward.Amount),
        ];
    }

    private void Show(StuffData reward)
    {
        var (line, index) = (_line, _index);
        CurrentState = IsChest(reward) ? State.ChestSkelta : State.SingleReward;
        Rareness = reward.Rareness;
        RewardsLeft = _lines[line].Length - index - 1;
        IsLast = RewardsLeft == 0 && line == _lines.Count - 1 && !HasSummary;
        CurrentReward = reward;
        // If a chest couldn't be opened, the next reward is already shown by now.
        if (IsInitialized && (line, index) == (_line, _index))
            _rewardChange.OnNext(false);
    }

    private void End()
    {
        _rewardChange.OnNext(true);
        // A subscriber may already have closed the screen.
        if (IsInitialized)
            Dispose();
    }
}
