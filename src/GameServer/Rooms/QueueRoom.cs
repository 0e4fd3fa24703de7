using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Game.Server.Definitions;
using Game.Server.Fight.Bot;
using GameServer.Players;
using GameServer.Requests;

namespace GameServer.Rooms;

/// <summary>
/// The queue for a match. Players who choose the same mode join it, and bots fill the remaining places one by one, so that nobody waits long.
/// </summary>
internal sealed class QueueRoom(GameWorld world, HostMode mode) : Room
{
    // The time between a full queue and the match, in which players look at the others' levels and at the mode, and can still choose boosters. New
    // players don't see the queue, so they don't wait.
    private const int SecondsToStart = 4;
    private const double StickerChance = 0.4;

    // Additional time until the queue is full in modes with boosters, so that players can read about them and buy some.
    private const double SecondsToChoose = 2;

    private static readonly MatchmakingStickerCode[] Stickers = Enum.GetValues<MatchmakingStickerCode>();

    // Members never change their index, because clients don't update players whom they already know.
    private readonly BattleMember?[] _members = new BattleMember?[mode.PlayerCount];
    private bool _hasStarted;
    private bool _isFilling;

    public HostMode Mode { get; } = mode;

    /// <summary>Whether players can still join.</summary>
    public bool IsOpen => !_hasStarted && Array.Exists(_members, static member => member is null);

    private IEnumerable<BattleMember> Members => _members.OfType<BattleMember>();

    public override RoomExtendDescriptor Describe(Player player) => new RoomExtendDescriptor.MatchMaking
    {
        Descriptor = new RoomDescriptor(Guid.NewGuid(), RoomTypeCode.MatchMaking, Mode.Ident, Mode.LocationId),
        MatchmakingDelay = world.Speed == 1 && !Mode.Mode.IsTutorialOrNewbieMode() ? SecondsToStart : 0,
    };

    public override void OnJoined(Player player)
    {
        // The player may come from another match, and a new day or week may have started since they were in the lobby.
        world.Refresh(player);
        var quests = player.Save.Quests;
        QuestRequests.Renew(player, world);
        QuestRequests.SendUpdates(player, quests);
        ChampionshipRequests.Update(player, world);
        KeepBoosters(player);
        Add(player, Opponents.Describe(player, Mode.Mode), null);
    }

    public override void OnEntered(Player player)
    {
        SendMembers(player);
        if (_hasStarted)
            player.SendInRoom(new PlayerMessage.StartMatchS2C());
        else if (!_isFilling)
            FillLater();
    }

    public override void OnLeft(Player player)
    {
        for (var i = 0; i < _members.Length; i++)
        {
            // After the start, players leave the queue to join the match. Those who are still waiting continue to see them.
            if (_members[i] is { } member && member.Player == player)
                _members[i] = _hasStarted ? member with { Player = null } : null;
        }
        if (_hasStarted)
            return;
        // Without players, the bots leave, too, because their levels are like those of the players who have left.
        if (!Members.Any(static member => member.Player is not null))
            Array.Clear(_members);
        SendMembersToAll();
    }

    public override UserProfileBattleEntry? FindBot(long id) =>
        Members.FirstOrDefault(member => member.Bot is not null && member.Entry.Id == id)?.Entry;

    public void ShowSticker(long playerId, MatchmakingStickerCode sticker)
    {
        SendAll(() => new PlayerMessage.ShowStickerS2C { UserId = playerId, StickerId = sticker });
        ShowStickerOfBot();
    }

    /// <summary>Updates the boosters that the others see next to a player.</summary>
    public void Refresh(Player player)
    {
        foreach (var member in Members.Where(member => member.Player == player))
            member.Entry.Boosters = [.. player.Profile.GetBoosters(Mode.Mode)];
        SendMembersToAll();
    }

    private void Add(Player? player, UserProfileBattleEntry entry, BotParameters? bot)
    {
        var freeIndex = Array.IndexOf(_members, null);
        entry.NetPlayerId = (byte)(freeIndex + 1);
        entry.TeamId = Mode.GetTeamId(freeIndex);
        _members[freeIndex] = new BattleMember(entry, player, bot);
        SendMembersToAll();
    }

    /// <summary>Moves boosters that were bought in an earlier queue into stock, which is where the client expects them.</summary>
    private void KeepBoosters(Player player)
    {
        if (player.Save.BoughtBoosters.Count == 0)
            return;
        var change = new ProfileChange(player);
        foreach (var booster in change.Save.BoughtBoosters)
            change.Add(booster.ConvertToResourceType(), 1);
        change.Save.BoughtBoosters.Clear();
        world.Apply(change);
    }

    private void FillLater()
    {
        _isFilling = true;
        // Random times look like real players.
        var pause = 0.4 + 0.6 * world.Random.NextDouble();
        if (BaseDataFacade.Instance.BattleBoosterModel.GetValidBoostersForGameMode(Mode.Mode).Any())
            pause += SecondsToChoose / Math.Max(1, Mode.PlayerCount - 1);
        world.PostLater(TimeSpan.FromSeconds(pause), Fill);
    }

    private void Fill()
    {
        _isFilling = false;
        if (_hasStarted || !Members.Any(static member => member.Player is not null))
            return;
        if (Array.Exists(_members, static member => member is null))
        {
            var bot = Opponents.Create(world, Mode, [.. Members]);
            Add(null, bot.Entry, bot.Bot);
            if (world.Random.NextDouble() < StickerChance)
                ShowStickerOfBot();
        }
        if (Array.Exists(_members, static member => member is null))
            FillLater();
        else
            Start();
    }

    private void Start()
    {
        _hasStarted = true;
        world.StartBattle(Mode, [.. Members]);
        SendAll(static () => new PlayerMessage.StartMatchS2C());
    }

    private void ShowStickerOfBot() => world.PostLater(TimeSpan.FromSeconds(0.5 + world.Random.NextDouble()), () =>
    {
        var bots = Members.Where(static member => member.Bot is not null).ToArray();
        if (bots.Length > 0 && world.Random.NextDouble() < 0.5)
        {
            var (id, sticker) = (world.Random.GetItems(bots, 1)[0].Entry.Id, world.Random.GetItems(Stickers, 1)[0]);
            SendAll(() => new PlayerMessage.ShowStickerS2C { UserId = id, StickerId = sticker });
        }
    });

    private void SendMembersToAll()
    {
        foreach (var member in Members)
        {
            if (member.Player is { } player)
                SendMembers(player);
        }
    }

    private void SendMembers(Player player) => player.SendInRoom(new PlayerMessage.MatchMakingQueueChangedS2C
    {
        Players = [.. Members.Select(static member => member.Entry)],
        League = player.League,
    });

    private void SendAll(Func<PlayerMessage> createMessage)
    {
        foreach (var member in Members)
        {
            member.Player?.SendInRoom(createMessage());
        }
    }
}
