/*
 * Checks how Opponents.Create picks a bot for the members that a match already has: its strength,
 * level, character and name. Most tests create a new player, describe it as a battle member and
 * look at the bots made for it, often many times because the choice is random. The last test goes
 * through MatchFactory instead, which fills a whole simulated match. xUnit makes a new instance of
 * the class for each test, so each has its own folder, store and world.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Helpers;
using Game.Server.Definitions;
using Game.Server.Fight.Bot;
using GameServer.Matches;
using GameServer.Players;
using GameServer.Rooms;
using GameServer.Serving;

namespace GameServer.Tests;

/// <summary>Tests the bots that the server adds to matches.</summary>
public sealed class OpponentsTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("kroble-opponents").FullName;
    private readonly ServerThread _thread = new();
    private readonly PlayerStore _store;
    private readonly GameWorld _world;

    public OpponentsTests()
    {
        // The content is loaded first, because the world is built from its files and rules.
        TestContent.Load();
        _store = PlayerStore.Open(_folder);
        _world = new GameWorld(_store, TestContent.Files, TestContent.Rules, _thread, ServeOptions.Parse([]));
    }

    public void Dispose()
    {
        // The store is closed before its folder is deleted, because Windows refuses to delete open
        // files.
        _store.Dispose();
        _thread.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void BotsMatchThePlayerWithTheFewestWins()
    {
        // The list is indexed by the lowest number of wins among the players. With 50 and 2 wins,
        // the lowest is 2, so the bot is first[2]. A count equal to the length of the list is past
        // its end, and the bot comes from the general list.
        var first = TestContent.Rules.FirstBots;
        Assert.Same(first[0], Create(0));
        Assert.Same(first[2], Create(50, 2));
        Assert.Contains(Create(first.Count), TestContent.Rules.Bots);
    }

    /// <summary>Some bots are one level lower.</summary>
    [Fact]
    public void CharactersOfBotsHaveTheLevelOfOthers()
    {
        var player = new Player(NewPlayers.Create(_world.Now, _world.Random));
        player.Profile.Characters.Values.Single().Level = 4;
        var levels = Enumerable.Range(0, 50).Select(_ =>
            Opponents.Create(_world, Mode, [new(Opponents.Describe(player, Mode.Mode), player, null)]).Entry.Character!.Level);
        // The player has level 4, so bots may have 4 or 3. Both must turn up among the 50 bots,
        // and no other level may.
        Assert.Equal([3, 4], levels.Distinct().Select(static level => (int)level).Order());
    }

    [Fact]
    public void BotsPlayOtherCharactersThanAPlayerWithABoughtSkin()
    {
        var player = new Player(NewPlayers.Create(_world.Now, _world.Random));
        var (id, character) = player.Profile.Characters.Single();
        // Any skin of the same character will do, as long as it differs from the one that the new
        // player wears.
        character.Skin = BaseDataFacade.Instance.InventoryModel.CharacterSkinDefs.Values
            .First(skin => skin.CharacterId == id && skin.Id != character.Skin).Id;
        BattleMember[] members = [new(Opponents.Describe(player, Mode.Mode), player, null)];
        // A single bot could avoid the character by chance, so 200 are created for the same
        // members.
        Assert.DoesNotContain(id, Enumerable.Range(0, 200).Select(_ => Opponents.Create(_world, Mode, members).Entry.InventorySlot!.Character));
    }

    /// <summary>Players should know the first character of the trophy road from earlier matches.</summary>
    [Theory]
    [InlineData(GameModeCode.BattleNewbieLocation1)]
    [InlineData(GameModeCode.BattleNewbieLocation2)]
    public void TheFirstCharacterOfTheTrophyRoadPlaysInOnboardingMatches(GameModeCode code)
    {
        var mode = TestContent.Rules.FindMode(GameModeIdent.DefaultFor(code))!;
        var player = new Player(NewPlayers.Create(_world.Now, _world.Random));
        var members = new List<BattleMember> { new(Opponents.Describe(player, code), player, null) };
        // Each bot is created with the members so far, including earlier bots, so that the choice
        // can depend on who already plays.
        while (members.Count < mode.PlayerCount)
            members.Add(Opponents.Create(_world, mode, members));
        // The first goal's reward leads to an item definition, whose EntityId is the character.
        // Exactly one member may play it, so a second bot with it fails the test as well.
        var friend = BaseDataFacade.Instance.StuffDefs[BaseDataFacade.Instance.TrophyRoadDef.Goals[0].Reward.StuffId].EntityId;
        Assert.Single(members, member => member.Entry.InventorySlot!.Character == friend);
    }

    /// <summary>The server must not search for a free name forever.</summary>
    [Fact]
    public void BotsGetANameEvenIfAllAreTaken()
    {
        var player = new Player(NewPlayers.Create(_world.Now, _world.Random));
        var entry = Opponents.Describe(player, Mode.Mode);
        // One bot for each name that the name parts can form, so that no free name is left. They
        // borrow the player's character, as only their names matter here.
        var bots = BaseDataFacade.Instance.UserNameParts.GetNames()
            .Select(name => new BattleMember(new() { Name = name, Character = entry.Character }, null, TestContent.Rules.Bots[0]));
        Assert.NotNull(Opponents.Create(_world, Mode, [new(entry, player, null), .. bots]).Entry.Name);
    }

    /// <summary>Simulations choose the characters of bots with other code than matches of players.</summary>
    [Fact]
    public void EachKindOfBotPlaysItsOwnCharacters()
    {
        // The first kind of bot gets the first character and the second kind gets the other two.
        // The expected pairs follow from the index: 0 gives bot 1, while 1 and 2 give bot 2,
        // because Math.Min caps index + 1 at 2. Participants are recognised by the default skin of
        // their character, and all three pairs must occur in the match.
        var ids = BaseDataFacade.Instance.CharacterDefs.Keys.Take(3).ToArray();
        var rules = new HostTable
        {
            EnemyTags = TestContent.Rules.EnemyTags,
            Bots = [new() { Id = 1, Characters = ids[..1] }, new() { Id = 2, Characters = ids[1..] }],
        };
        using var host = new MatchFactory(rules).Create(Mode, MatchFactory.MaxPlayers, 1);
        var played = host.Participants.Select(static bot => (bot.Bot!.Id, bot.SkinId)).Distinct().Order();
        Assert.Equal(ids.Select((id, index) => (Math.Min(index + 1, 2), BaseDataFacade.Instance.CharacterDefs[id].DefaultItems.Skin)).Order(), played);
    }

    private static HostMode Mode => TestContent.Rules.Modes.First(static mode => mode.Mode == GameModeCode.BattleForKrobles);

    /// <summary>
    /// Creates one player for each number of wins and returns the parameters of the bot that would
    /// join them. Callers compare these by reference with the entries of the rules.
    /// </summary>
    private BotParameters? Create(params int[] wins)
    {
        var members = wins.Select(count =>
        {
            var player = new Player(NewPlayers.Create(_world.Now, _world.Random));
            player.Profile.Resources[ResourceType.BattleFirstPlaceCount] = count;
            return new BattleMember(Opponents.Describe(player, Mode.Mode), player, null);
        });
        return Opponents.Create(_world, Mode, [.. members]).Bot;
    }
}
