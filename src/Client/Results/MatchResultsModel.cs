using Client.App;
using Client.Battle;
using Core.Client.UI;
using Core.Rx;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;

namespace Client.Results;

/// <summary>The winner of a match and the players who came next.</summary>
public sealed partial class MatchResultsModel(
    ModelCollection<MatchResultsPlayerModel> playerResultsWinner,
    ModelCollection<MatchResultsPlayerModel> playerResultsOthers,
    IRoomController roomController,
    IRoomIdentity roomIdentity,
    ILogger log) : ModelBase<MatchResultsModel>(log)
{
    private const int MaxOthers = 3;

    private IMatchContext? _matchContext;

    public int LocationId { get; private set; }

    [Observable] public partial GameModeCode GameMode { get; private set; }

    [Observable] public partial RoomTypeCode RoomType { get; private set; }

    /// <summary>Set even if the player isn't among those that are shown.</summary>
    [Observable] public partial int CurrentPlayerPlace { get; private set; }

    [Observable] public partial string WinnerName { get; private set; } = "";

    [Observable] public partial int WinnerReputation { get; private set; }

    [Observable] public partial bool IsShareAvailable { get; private set; }

    /// <summary>Contains only the winner.</summary>
    public ModelCollection<MatchResultsPlayerModel> PlayerResultsWinner => playerResultsWinner;

    /// <summary>Contains up to three more players.</summary>
    public ModelCollection<MatchResultsPlayerModel> PlayerResultsOthers => playerResultsOthers;

    protected override void OnInitialize()
    {
        (GameMode, RoomType) = (roomIdentity.GameMode, roomIdentity.RoomType);
        _matchContext = roomController.Room?.RequestContext<IMatchContext>();
        if (_matchContext is not { } context)
            return;
        LocationId = context.LocationId;
        var results = context.Results ?? [];
        WinnerName = results.FirstOrDefault(static result => result.Place == 1)?.Name ?? "";
        WinnerReputation = results.FirstOrDefault()?.ReputationDiff ?? 0;
        CurrentPlayerPlace = results.FirstOrDefault(static result => result.IsCurrent)?.Place ?? 0;
        playerResultsWinner.Clear();
        playerResultsOthers.Clear();
        playerResultsWinner.AddRange(results.Take(1), InitPlayerResultModel);
        playerResultsOthers.AddRange(results.Skip(1).Take(MaxOthers), InitPlayerResultModel);
        CompositeDisposable.Follow(context, context => context.GameModeIdent, mode => IsShareAvailable = !mode.IsTutorialOrOnboardMode());
    }

    protected override void OnDispose()
    {
        playerResultsWinner.Clear();
        playerResultsOthers.Clear();
    }

    private void InitPlayerResultModel(PlayerMatchResult result, MatchResultsPlayerModel player)
    {
        player.Initialize();
        player.InitMatchResult(result);
        if (result.IsCurrent)
            player.InitMatchReward(_matchContext?.MatchReward);
    }
}

/// <summary>The result of a match for new players, which ends with just a short message.</summary>
public sealed class QuickMatchResultModel(IRoomController roomController, ILogger log) : ModelBase<QuickMatchResultModel>(log)
{
    public RoomTypeCode RoomType => roomController.Room?.Type ?? RoomTypeCode.Null;

    /// <summary>The number of toys that a team has to kill, or of krobles that it has to bring home. 0 in other modes.</summary>
    public int Goal => (roomController.Room?.BaseDescriptor as RoomExtendDescriptor.PVP)?.Config switch
    {
        NewbieKillZombiesConfig config => config.ZombiesToKill,
        NewbiePickupKroblesConfig config => config.KroblesToPickup,
        _ => 0,
    };

    public IMatchContext? RequestMatchContext() => roomController.Room?.RequestContext<IMatchContext>();
}
