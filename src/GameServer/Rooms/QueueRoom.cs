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
/// The players of a coming match. Whoever chooses the same mode meanwhile joins them; bots drop in one by one until nobody is
/// missing, so that nobody waits long or alone.
/// </summary>
internal sealed class QueueRoom(GameWorld world, HostMode mode) : Room
{
    // Players look at each other's levels meanwhile, and at what awaits them. Newcomers don't see the queue.
    private const int SecondsToStart = 5;
    private const double StickerChance = 0.4;

    // Longer where something can be taken along: it has to be read and bought meanwhile.
    private const double SecondsToChoose = 4;

    private static readonly MatchmakingStickerCode[] Stickers = Enum.GetValues<MatchmakingStickerCode>();

    // Everybody keeps his place: clients don't look again at those whom they know.
    private readonly BattleMember?[] _members = new BattleMember?[mode.PlayerCount];
    private bool _hasStarted;
    private bool _isFilling;

    public HostMode Mode { get; } = mode;

    /// <summary>Somebody can still join.</summary>
    public bool IsOpen => !_hasStarted && Array.Exists(_members, static member => member is null);

    private IEnumerable<BattleMember> Members => _members.OfType<BattleMember>();

    public override RoomExtendDescriptor Describe(Player player) => new RoomExtendDescriptor.MatchMaking
    {
        Descriptor = new RoomDescriptor(Guid.NewGuid(), RoomTypeCode.MatchMaking, Mode.Ident, Mode.LocationId),
        MatchmakingDelay = world.Speed == 1 && !Mode.Mode.IsTutorialOrNewbieMode() ? SecondsToStart : 0,
    };

    public override void OnJoined(Player player)
    {
        // Whoever plays on hasn't been in the lobby: it may have become midnight, or Monday.
        world.Refresh(player);
        var quests = player.Save.Quests;
        QuestRequests.Renew(player, world);
        QuestRequests.Tell(player, quests);
        ChampionshipRequests.Update(player, world);
        KeepBoosters(player);
        Add(player, Opponents.Describe(player, Mode.Mode), null);
    }

    public override void OnEntered(Player player)
    {
        TellMembers(player);
        if (_hasStarted)
            player.SendInRoom(new PlayerMessage.StartMatchS2C());
        else if (!_isFilling)
            FillLater();
    }

    public override void OnLeft(Player player)
    {
        for (var i = 0; i < _members.Length; i++)
        {
            if (_members[i]?.Player == player)
                _members[i] = null;
        }
        // Once it has started, those who go are on their way to the battle.
        if (_hasStarted)
            return;
        // Bots are as strong as those whom they have come for.
        if (!Members.Any(static member => member.Player is not null))
            Array.Clear(_members);
        TellAllMembers();
    }

    public override UserProfileBattleEntry? FindBot(long id) =>
        Members.FirstOrDefault(member => member.Bot is not null && member.Entry.Id == id)?.Entry;

    public void ShowSticker(long playerId, MatchmakingStickerCode sticker)
    {
        SendAll(() => new PlayerMessage.ShowStickerS2C { UserId = playerId, StickerId = sticker });
        ShowStickerOfBot();
    }

    /// <summary>The player has changed what the others see of him.</summary>
    public void Refresh(Player player)
    {
        foreach (var member in Members.Where(member => member.Player == player))
            member.Entry.Boosters = [.. player.Profile.GetBoosters(Mode.Mode)];
        TellAllMembers();
    }

    private void Add(Player? player, UserProfileBattleEntry entry, BotParameters? bot)
    {
        var place = Array.IndexOf(_members, null);
        entry.NetPlayerId = (byte)(place + 1);
        entry.TeamId = Mode.GetTeamId(place);
        _members[place] = new BattleMember(entry, player, bot);
        TellAllMembers();
    }

    /// <summary>What was bought in a queue that the player has left is in his stock from now on: his client knows no others.</summary>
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
        // Nobody comes with the regularity of a clock.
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

    private void TellAllMembers()
    {
        foreach (var member in Members)
        {
            if (member.Player is { } player)
                TellMembers(player);
        }
    }

    private void TellMembers(Player player) => player.SendInRoom(new PlayerMessage.MatchMakingQueueChangedS2C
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
