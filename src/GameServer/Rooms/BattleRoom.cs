using Core.Logging;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Helpers;
using Game.Common.Protocol;
using Game.Server.Definitions;
using Game.Server.Fight;
using Game.Server.Fight.Bot;
using GameServer.Matches;
using GameServer.Players;
using GameServer.Requests;
using Microsoft.Extensions.Logging;

namespace GameServer.Rooms;

/// <summary>
/// The room of a match, which runs on other threads, and the players who get its rewards. Players who lose the connection keep their place, those who
/// return to the lobby don't. After the end, players stay in the room while they look at the results.
/// </summary>
internal sealed class BattleRoom : Room
{
    private static readonly BotParameters Substitute = new();

    private readonly GameWorld _world;
    private readonly HostMode _mode;
    private readonly BattleMember[] _members;
    private readonly Dictionary<long, Player> _seats;
    private readonly HashSet<long> _away = [];
    private readonly HashSet<long> _joined = [];
    private List<Action>? _actionsWhenCreated = [];
    private MatchHost? _host;
    private MatchRunner? _runner;

    public BattleRoom(GameWorld world, HostMode mode, BattleMember[] members, string? teamToken = null)
    {
        _world = world;
        _mode = mode;
        _members = members;
        _seats = members.Select(static member => member.Player).OfType<Player>().ToDictionary(static player => player.Id);
        foreach (var player in _seats.Values)
        {
            // A player with several places would be rewarded for each.
            player.Battle?.GiveUp(player);
            player.Battle = this;
        }
        var participants = members.Select(Convert).ToArray();
        var location = ChooseLocation();
        var seed = world.Random.NextInt64();
        // The match is created on another thread, because that takes long enough to delay other players.
        Task.Run(() => world.Matches.CreateFor(participants, mode, location, seed)).ContinueWith(
            creation => world.Thread.Post(() => Begin(creation, teamToken)), TaskScheduler.Default);
    }

    private static ILogger Log => field ??= LogManager.GetLogger<BattleRoom>();

    public override RoomExtendDescriptor Describe(Player player) => _host!.Descriptor;

    public override void OnJoined(Player player)
    {
        if (_host is not { } host || player.Session is not { } session)
            return;
        _away.Remove(player.Id);
        _joined.Add(player.Id);
        // After a disconnect, the team counts the player as away and would start the next match without them.
        TeamRequests.LeaveTeamScreen(player);
        // The results are sent with the rewards, once these are stored.
        session.MatchConnection = host.Join(player.Id, message =>
        {
            if (message is not PlayerMessage.MatchResultsS2C)
                session.Connection.Send(message);
        });
        // The insurance is only set now, because players can buy it until they join.
        host.SetInsurance(player.Id, player.Profile.GetBoosters(_mode.Mode).Contains(BattleBoosterType.KroblesInsurance));
    }

    public override void OnLeft(Player player) => LeaveToBot(player);

    public override UserProfileBattleEntry? FindBot(long id) =>
        Array.Find(_members, member => member.Bot is not null && member.Entry.Id == id)?.Entry;

    /// <summary>Runs an action as soon as the match has been created, or its creation has failed.</summary>
    public void RunWhenCreated(Action action)
    {
        if (_actionsWhenCreated is { } waiting)
            waiting.Add(action);
        else
            action();
    }

    /// <summary>Lets a bot play until the player returns. Also used for players who never joined, so that the others don't wait for them.</summary>
    public void LeaveToBot(Player player)
    {
        if (!_away.Add(player.Id))
            return;
        var connection = player.Session?.MatchConnection;
        if (player.Session is { } session)
            session.MatchConnection = null;
        RunWhenCreated(() =>
        {
            if (_away.Contains(player.Id))
                _host?.Leave(connection ?? _host.Join(player.Id, static _ => { }), Substitute);
        });
    }

    /// <summary>
    /// Removes a player, who gets no reward. A bot continues, or the match is stopped if no other player has a place in it. If the player had
    /// joined, their boosters are used up, so that nobody saves them by leaving bad matches.
    /// </summary>
    public void GiveUp(Player player)
    {
        LeaveToBot(player);
        _seats.Remove(player.Id);
        player.Battle = null;
        if (_seats.Count == 0)
            RunWhenCreated(Close);
        if (!_joined.Contains(player.Id) || player.Profile.GetBoosters(_mode.Mode).Length == 0)
            return;
        var change = new ProfileChange(player);
        change.UseUpBoosters(_mode.Mode);
        _world.Apply(change);
    }

    /// <summary>Ends the match when the server shuts down.</summary>
    public void Stop() => _runner?.Dispose();

    private static MatchParticipant Convert(BattleMember member)
    {
        var (entry, character) = (member.Entry, member.Entry.Character!);
        return new()
        {
            PlayerId = entry.Id,
            TeamId = entry.TeamId,
            Name = entry.Name ?? "",
            SkinId = character.Skin,
            MainWeaponDefId = character.MainWeapon,
            RageWeaponDefId = character.RageWeapon,
            PerkDefId = character.Perk,
            Grave = character.Grave,
            Pedestal = character.Pedestal,
            Level = character.Level,
            IsDeveloper = member.Player?.Session?.IsDeveloper == true,
            Bot = member.Bot,
        };
    }

    private int ChooseLocation()
    {
        var arena = LocationIdHelper.DecodeLocationId(_mode.LocationId).StaticId;
        var wanted = _seats.Values.Select(static player => player.WantedLocation).FirstOrDefault(static index => index is >= 0 and < 100);
        return wanted is { } index && LocationIdHelper.EncodeLocationId(arena, index) is var id && BaseDataFacade.Instance.Location.LocationExists(id)
            ? id
            : _mode.FirstLocationId > 0 && _world.FindFirstBot(_seats.Values) is not null
                ? _mode.FirstLocationId
                : _mode.LocationId;
    }

    private void Begin(Task<MatchHost> creation, string? teamToken)
    {
        var waiting = _actionsWhenCreated!;
        _actionsWhenCreated = null;
        if (creation.IsFaulted)
        {
            Log.Error("Cannot create a match", creation.Exception);
            End(null);
        }
        else
        {
            _host = creation.Result;
            _host.Descriptor.TeamToken = teamToken;
            _host.Descriptor.Players = [.. _members.Select(static member => member.Entry)];
            _runner = new MatchRunner(_host, _world.Speed, host => _world.Thread.Post(() => End(host)));
        }
        waiting.ForEach(static action => action());
    }

    private void Close()
    {
        _world.EndBattle(this);
        _runner?.Dispose();
        (_runner, _host) = (null, null);
    }

    private void End(MatchHost? host)
    {
        Close();
        foreach (var player in _seats.Values)
        {
            player.Battle = null;
            if (player.Session is { } session)
                session.MatchConnection = null;
        }
        if (host?.Match.Results is not { } rows || !TryPay(rows, host.Users))
            SendHome();
        foreach (var player in _seats.Values.Where(static player => player.Session is null))
            _world.Forget(player);
    }

    /// <returns>False if the rewards can't be stored, for example on a full disk. Then nobody gets any.</returns>
    private bool TryPay(IReadOnlyList<PlayerBattleRawStatsDto> rows, IReadOnlySet<long> users)
    {
        try
        {
            Pay(rows, users);
            return true;
        }
        catch (Exception exception)
        {
            Log.Error("Cannot store the rewards of a match", exception);
            return false;
        }
    }

    /// <summary>Sends the players back to the lobby without results, so that they don't wait for them.</summary>
    private void SendHome()
    {
        Log.Error("A match has ended without results");
        foreach (var player in _seats.Values.Where(player => player.Room == this))
        {
            player.Send(new PlayerMessage.QuitRoomS2C { Reason = QuitRoomReason.PvPLogicError });
            player.Room = null;
            player.HasEntered = false;
        }
    }

    private void Pay(IReadOnlyList<PlayerBattleRawStatsDto> rows, IReadOnlySet<long> users)
    {
        // Players who were never ready get nothing, although a bot has played for them.
        var payments = rows.Where(row => _seats.ContainsKey(row.ProfileId) && users.Contains(row.ProfileId))
            .Select(row => MatchPayment.Create(_seats[row.ProfileId], row, _mode.Mode, _world)).ToArray();
        // Stored in one transaction, so that either all players get their rewards, or none.
        _world.Apply([.. payments.Select(static payment => payment.Change)]);
        PlayerMatchResultDto[] lines = [.. rows.Select(row => Describe(row, Array.Find(payments, payment => payment.Row == row)))];
        foreach (var player in _seats.Values.Where(player => player.Room == this))
        {
            // Also sent to players who are still loading the match, because nothing else tells them that it is over.
            player.Send(new PlayerMessage.MatchResultsS2C
            {
                Results = ArrangeFor(player.Id, lines),
                Reward = Array.Find(payments, payment => payment.Change.Player == player)?.Reward ?? MatchHost.CreateEmptyReward(),
                UpdatedTreasury = player.Profile.Treasury,
                QuestRewards = [],
            });
        }
        try
        {
            foreach (var payment in payments)
                GiftRequests.CountInvited(payment.Change.Player, _world);
        }
        catch (Exception exception)
        {
            // The rewards are stored already, so the players keep their results. The invitations count after their next match.
            Log.Error("Cannot count invited players", exception);
        }
    }

    /// <summary>
    /// Returns the results for one player, by place. With equal places, this player comes first, because clients show the first entry as the winner.
    /// </summary>
    internal static PlayerMatchResultDto[] ArrangeFor(long player, IEnumerable<PlayerMatchResultDto> lines) =>
        [.. lines.OrderBy(static line => line.Place).ThenByDescending(line => line.ProfileId == player)];

    private PlayerMatchResultDto Describe(PlayerBattleRawStatsDto row, MatchPayment? payment)
    {
        var member = Array.Find(_members, member => member.Entry.Id == row.ProfileId)!;
        // The character of the match, because the player may have selected another one since.
        var character = payment?.Change.Profile.Characters.GetValueOrDefault(member.Entry.InventorySlot!.Character) ?? member.Entry.Character!;
        var line = MatchHost.Describe(row, isBot: member.Bot is not null);
        line.Reputation = character.Reputation;
        line.ReputationDiff = payment?.ReputationGain ?? 0;
        line.Rank = character.Rank;
        line.BattleCount = payment?.Change[ResourceType.BattleCount] ?? 0;
        line.Badges = member.Entry.Badges;
        return line;
    }
}
