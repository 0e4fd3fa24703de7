/*
 * Runs a match on the client from its first frame to its results. OnInitialize subscribes to the
 * result message and creates the ClientMatch, StartSession starts it and a coroutine that updates
 * it in each frame, and a result message is posted to the match's own loop, where EndMatch
 * converts it and hands it to the match context. StartSession therefore needs OnInitialize to have
 * run. OnDispose stops the coroutine before it disposes the match, and sets Match to null, which
 * the other methods take as the sign that there is no match.
 */
using Client.App;
using Client.Features;
using Client.Profile;
using Client.Server;
using Core.Coroutines;
using Core.Logging;
using Game.Client.Fight;
using Game.Common.Definitions;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Fight.PvpCore;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Battle;

/// <summary>Base class of rooms that run a match.</summary>
public abstract class BaseBattleRoom(
    RoomExtendDescriptor descriptor,
    IGameServerApi gameServerApi,
    IContextsManager contextsManager,
    IPrivateUserProfileData privateUserProfileData,
    ILogger log)
    : BaseRoom(descriptor, gameServerApi, contextsManager, log)
{
    /// <summary>The core of the match, or null while the room isn't initialized.</summary>
    public abstract ZariDoro? Core { get; }

    protected IPrivateUserProfileData PrivateUserProfileData { get; } = privateUserProfileData;

    /// <summary>Starts the match. Called when its view is ready.</summary>
    public abstract void StartSession();
}

/// <summary>The client side of a match on the server, or of its replay.</summary>
[Room(RoomTypeCode.Battle)]
public sealed class BattleRoom(
    RoomExtendDescriptor descriptor,
    IGameServerApi gameServerApi,
    IContextsManager contextsManager,
    ICoroutineManager coroutineManager,
    IPrivateUserProfileData privateUserProfileData,
    ILogger log,
    TimeProvider? clock = null)
    : BaseBattleRoom(descriptor, gameServerApi, contextsManager, privateUserProfileData, log)
{
    private static readonly HashSet<Type> SupportedContextsInternal =
        [typeof(MatchContext), typeof(MatchBonusGiftContext), typeof(QuestsContext), typeof(DecorationContext)];

    /// <summary>
    /// Read only through Now, so a clock that is passed in governs both the start and the updates
    /// of the match.
    /// </summary>
    private readonly TimeProvider _clock = clock ?? TimeProvider.System;
    /// <summary>
    /// Marks this room's loop, so that OnDispose can stop it without naming the coroutine itself.
    /// </summary>
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private IDisposable? _roomClosingDisposable;

    /// <summary>
    /// The cast throws for a descriptor of another kind, so such a room can't even be constructed.
    /// </summary>
    public RoomExtendDescriptor.PVP PvpDescriptor { get; } = (RoomExtendDescriptor.PVP)descriptor;

    /// <summary>
    /// Built on first use and then kept, so later changes to the descriptor's players don't show
    /// here. Entries of other types are dropped, but a missing player list throws.
    /// </summary>
    public IReadOnlyCollection<UserProfileBattleEntry> Players => field ??= [.. PvpDescriptor.Players!.OfType<UserProfileBattleEntry>()];

    /// <summary>The token of the team that started the match. Null or empty for other matches.</summary>
    public string? TeamToken => PvpDescriptor.TeamToken;

    public override IReadOnlySet<Type> SupportedContexts => SupportedContextsInternal;

    /// <summary>The match, or null while the room isn't initialized.</summary>
    public ClientMatch? Match { get; private set; }

    /// <summary>
    /// Follows Match, so it turns null again when the room is disposed.
    /// </summary>
    public override ZariDoro? Core => Match?.Core;

    public override void StartSession()
    {
        Match!.Start(Now());
        coroutineManager.RunCoroutine(Loop(), _coroutineTag);
    }

    protected override void OnInitialize()
    {
        _roomClosingDisposable = GameServerApi.Subscribe<PlayerMessage.MatchResultsS2C>(HandleMatchResult);
        // Single throws if the signed-in user is missing from the players or is there twice, and
        // then no match is created.
        var currentPlayer = Players.Single(player => player.Id == PrivateUserProfileData.UserId);
        var setup = new ClientMatchSetup
        {
            UserId = currentPlayer.Id,
            NetPlayerId = currentPlayer.NetPlayerId,
            LocationId = LocationId,
            Config = PvpDescriptor.Config,
            IsReplay = PvpDescriptor.IsReplay,
        };
        Match = new ClientMatch(setup, GameServerApi, coroutineManager);
        // OnDispose removes this same handler, and must do so while it still holds the match.
        Match.Session.OnStateApplied += RoomEnter;
    }

    protected override void OnDispose()
    {
        Log.Info("Pvp room dispose");
        // Comes first, so that the loop can't update a match that is already disposed.
        coroutineManager.KillCoroutines(_coroutineTag);
        if (Match is { } match)
        {
            match.Session.OnStateApplied -= RoomEnter;
            match.Dispose();
        }
        // From here on Core is null as well, so a result message that arrives before the
        // subscription is disposed below is dropped.
        Match = null;
        _roomClosingDisposable?.Dispose();
    }

    /// <summary>
    /// Milliseconds since 1970 in UTC. Start and Update must get their time from the same source,
    /// since they are given points in time and not durations.
    /// </summary>
    private long Now() => _clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// <summary>Checks in each frame whether a tick is due.</summary>
    private IEnumerator<YieldData> Loop()
    {
        while (true)
        {
            // Stands outside the try block because C# allows no yield return in a try block that
            // has a catch clause.
            yield return 0f;
            // Ends the loop once the room has let go of its match. The local copy keeps the check
            // and the update on the same object.
            if (Match is not { } match)
                yield break;
            try
            {
                match.Update(Now());
            }
            catch (Exception exception)
            {
                // An error costs only this frame's update: it is logged and the loop goes on with
                // the next frame.
                Log.Error("loop error", exception);
            }
        }
    }

    /// <summary>
    /// Posted instead of handled at once, so that EndMatch runs in the match's loop and not in the
    /// middle of the network callback. Without a match the message is ignored.
    /// </summary>
    private void HandleMatchResult(PlayerMessage.MatchResultsS2C message) => Core?.LoopProvider.Post(() => EndMatch(message));

    private void EndMatch(PlayerMessage.MatchResultsS2C message)
    {
        Match!.Session.StopProcessing();
        var results = new List<PlayerMatchResult>();
        foreach (var result in (message.Results ?? []).OfType<PlayerMatchResultDto>())
        {
            // Participants who are unknown, or whose character or skin is, are skipped, so that the player still gets the other results.
            if (Players.FirstOrDefault(player => player.Id == result.ProfileId) is { Character: { } character } player
                && BaseDataFacade.Instance.InventoryModel.CharacterSkinDefs.ContainsKey(character.Skin))
                results.Add(CreateResult(result, player));
            else
                Log.Warn("Skipped the match result of an unknown player, or one with an unknown skin");
        }
        // The context throws on a null reward, so empty objects stand in for a reward or treasury
        // that the server left out. The last argument marks a match with a team token as one by
        // invitation.
        RequestContext<IMatchContextInternal>()!.EndMatch(
            results, message.Reward ?? new(), message.UpdatedTreasury ?? new(), GameModeIdent, !string.IsNullOrEmpty(TeamToken));
    }

    /// <summary>
    /// Joins two sources: name, team and character come from the room's player entry, and the
    /// figures of the match from the server's result. The caller must have checked that the player
    /// has a character. Levels are stored from 0, so a stored 4 becomes 5 here.
    /// </summary>
    private PlayerMatchResult CreateResult(PlayerMatchResultDto result, UserProfileBattleEntry player) => new()
    {
        UserId = result.ProfileId,
        TeamId = player.TeamId,
        Name = player.Name,
        PlayerDescriptor = PlayerDescriptor.FromSkinId(player.Character!.Skin),
        PedestalId = player.Character.Pedestal,
        Level = player.Character.Level + 1,
        IsCurrent = result.ProfileId == PrivateUserProfileData.UserId,
        UserBadges = result.Badges,
        Place = result.Place,
        Score = result.Score,
        TransferredKrobles = result.TransferredKrobles,
        ZombiesKilled = result.ZombiesKilled,
        KillAssists = result.KillAssists,
        Rank = result.Rank,
        Reputation = result.Reputation,
        ReputationDiff = result.ReputationDiff,
        BattleCount = result.BattleCount,
    };
}
