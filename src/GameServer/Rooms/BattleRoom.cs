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
/// A match, which runs on threads of its own, and the players who are paid for it. Whoever loses the line keeps his seat; whoever
/// goes home gives it up. It stays their room after the end, as long as they look at the results.
/// </summary>
internal sealed class BattleRoom : Room
{
    private static readonly BotParameters Substitute = new();

    private readonly GameWorld _world;
    private readonly HostMode _mode;
    private readonly BattleMember[] _members;
    private readonly Dictionary<long, Player> _seats;
    private readonly HashSet<long> _away = [];
    private readonly HashSet<long> _seen = [];
    private List<Action>? _whenBuilt = [];
    private MatchHost? _host;
    private MatchRunner? _runner;

    public BattleRoom(GameWorld world, HostMode mode, BattleMember[] members, string? teamToken = null)
    {
        (_world, _mode, _members) = (world, mode, members);
        _seats = members.Select(static member => member.Player).OfType<Player>().ToDictionary(static player => player.Id);
        foreach (var player in _seats.Values)
        {
            // Whoever has several seats would be paid for each.
            player.Battle?.GiveUp(player);
            player.Battle = this;
        }
        // It takes long enough for others to notice.
        var (participants, location, seed) = (members.Select(Convert).ToArray(), ChooseLocation(), world.Random.NextInt64());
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
        _seen.Add(player.Id);
        // The results come once they are paid.
        session.Match = host.Join(player.Id, message =>
        {
            if (message is not PlayerMessage.MatchResultsS2C)
                session.Connection.Send(message);
        });
    }

    public override void OnLeft(Player player) => LeaveToBot(player);

    public override UserProfileBattleEntry? FindBot(long id) =>
        Array.Find(_members, member => member.Bot is not null && member.Entry.Id == id)?.Entry;

    /// <summary>The arena is not there from the first moment on.</summary>
    public void WhenBuilt(Action action)
    {
        if (_whenBuilt is { } waiting)
            waiting.Add(action);
        else
            action();
    }

    /// <summary>A bot plays until the player is back, also for who has never come: the others needn't wait for him.</summary>
    public void LeaveToBot(Player player)
    {
        if (!_away.Add(player.Id))
            return;
        var match = player.Session?.Match;
        if (player.Session is { } session)
            session.Match = null;
        WhenBuilt(() =>
        {
            if (_away.Contains(player.Id))
                _host?.Leave(match ?? _host.Join(player.Id, static _ => { }), Substitute);
        });
    }

    /// <summary>A bot plays on, and nobody is paid. What he has taken along is used up: otherwise it would cost something in good matches only.</summary>
    public void GiveUp(Player player)
    {
        LeaveToBot(player);
        _seats.Remove(player.Id);
        player.Battle = null;
        if (_seats.Count == 0)
            WhenBuilt(Close);
        if (!_seen.Contains(player.Id) || player.Profile.GetBoosters(_mode.Mode).Length == 0)
            return;
        var change = new ProfileChange(player);
        change.UseUpBoosters(_mode.Mode);
        _world.Apply(change);
    }

    /// <summary>The server ends.</summary>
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
            HasInsurance = entry.Boosters!.Contains(BattleBoosterType.KroblesInsurance),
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
        var waiting = _whenBuilt!;
        _whenBuilt = null;
        if (creation.IsFaulted)
        {
            Log.Error("A match could not be set up", creation.Exception);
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
                session.Match = null;
        }
        if (host?.Match.Results is not { } rows || !TryPay(rows, host.Users))
            SendHome();
        foreach (var player in _seats.Values.Where(static player => player.Session is null))
            _world.Forget(player);
    }

    /// <returns>False when what was won can't be stored, on a full disk for instance. Nobody has got anything then.</returns>
    private bool TryPay(IReadOnlyList<PlayerBattleRawStatsDto> rows, IReadOnlySet<long> users)
    {
        try
        {
            Pay(rows, users);
            return true;
        }
        catch (Exception exception)
        {
            Log.Error("A match could not be paid", exception);
            return false;
        }
    }

    /// <summary>Without results: nobody is to wait for them.</summary>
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
        // Whoever has never been ready has won nothing, although a bot has played for him.
        var payments = rows.Where(row => _seats.ContainsKey(row.ProfileId) && users.Contains(row.ProfileId))
            .Select(row => MatchPayment.Create(_seats[row.ProfileId], row, _mode.Mode, _world)).ToArray();
        // Together: two who have played the same match never disagree about it.
        _world.Apply([.. payments.Select(static payment => payment.Change)]);
        PlayerMatchResultDto[] lines = [.. rows.Select(row => Describe(row, Array.Find(payments, payment => payment.Row == row)))];
        foreach (var player in _seats.Values.Where(player => player.Room == this))
        {
            // Also to those who are still loading: nothing else will tell them any more.
            player.Send(new PlayerMessage.MatchResultsS2C
            {
                Results = ArrangeFor(player.Id, lines),
                Reward = Array.Find(payments, payment => payment.Change.Player == player)?.Reward ?? MatchHost.CreateEmptyReward(),
                UpdatedTreasury = player.Profile.Treasury,
                QuestRewards = [],
            });
        }
        foreach (var payment in payments)
            GiftRequests.CountInvited(payment.Change.Player, _world);
    }

    /// <summary>Whoever shares his place with others sees himself first: the first line is the winner's.</summary>
    internal static PlayerMatchResultDto[] ArrangeFor(long player, IEnumerable<PlayerMatchResultDto> lines) =>
        [.. lines.OrderBy(static line => line.Place).ThenByDescending(line => line.ProfileId == player)];

    private PlayerMatchResultDto Describe(PlayerBattleRawStatsDto row, MatchPayment? payment)
    {
        var member = Array.Find(_members, member => member.Entry.Id == row.ProfileId)!;
        // He may have been exchanged meanwhile.
        var character = payment?.Change.Profile.Characters.GetValueOrDefault(member.Entry.InventorySlot!.Character) ?? member.Entry.Character!;
        var line = MatchHost.Describe(row, isBot: member.Bot is not null);
        (line.Reputation, line.ReputationDiff, line.Rank) = (character.Reputation, payment?.ReputationGain ?? 0, character.Rank);
        (line.BattleCount, line.Badges) = (payment?.Change[ResourceType.BattleCount] ?? 0, member.Entry.Badges);
        return line;
    }
}
