/*
 * Checks that the arsenal agrees with the profile from the server and with the numbers of a
 * running match. The constructor loads the game data, initializes a profile that owns one
 * character, and then the context that depends on both. Tests of the context push a complete new
 * profile through the fake server and look at the characters or the state afterwards. Tests of
 * attributes ask ArsenalAttributeHelper directly and leave the profile alone.
 */
using System.Globalization;
using Client.Features;
using Client.Profile;
using Core.Rx;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Fight.PerkSystem;
using Game.Common.Protocol;
using Game.Server.Fight.Actors;
using GameServer.Matches;
using Lobby.Arsenal;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Storage;

namespace Lobby.Tests;

/// <summary>Tests the arsenal's context with the real characters.</summary>
public sealed class ArsenalContextTests : IDisposable
{
    private readonly FakeServer _server = new();
    private readonly SeenEntitiesManager _seen;
    private readonly UserProfileController _profile;
    private readonly ArsenalContext _context;
    private readonly CharacterDef[] _characters;
    private readonly MatchFactory _matches;

    public ArsenalContextTests()
    {
        // Loading comes first, because the definitions are read from BaseDataFacade.Instance a few
        // lines below.
        _matches = new MatchFactory(GameData.Load().Host);
        var preferences = new FakePreferences();
        _seen = new SeenEntitiesManager(new SeenEntitiesPrefsIO(preferences, new JsonAdapter(), NullLogger.Instance));
        _profile = new UserProfileController(_server, new AnalyticSystem(), _seen, preferences, NullLogger.Instance);
        _characters = [.. BaseDataFacade.Instance.CharacterDefs.Values];
        // The context is initialized after the profile, so it starts with the first character
        // owned and selected.
        _profile.Initialize(CreateProfile());
        _context = new ArsenalContext(_server, null!, _profile, _seen, NullLogger.Instance);
        _context.Initialize();
    }

    public void Dispose() => _context.Dispose();

    [Fact]
    public void AllCharactersFollowTheProfile()
    {
        Assert.Equal(BaseDataFacade.Instance.CharacterDefs.Keys, _context.Characters.Keys);
        var (first, second) = (_context.Characters[_characters[0].Id], _context.Characters[_characters[1].Id]);
        // A character is locked if the profile has no entry for it. CreateProfile adds one for the
        // first character, so the second is locked.
        Assert.Equal((false, true, true, false), (first.IsLocked, first.IsSelected, second.IsLocked, second.IsSelected));
        Assert.Equal(_characters[1].DefaultItems.Skin, second.PlayerDescriptor.SkinDef.Id);

        // Subscribers see the complete change.
        var changes = new List<(int, int)>();
        second.DataChanged.Subscribe(character => changes.Add((character.Level, character.PerkId)));
        var profile = CreateProfile();
        profile.Characters[_characters[1].Id] = new() { Level = 3, Perk = 7, Skin = 999_999 };
        profile.InventorySlot = new() { Character = _characters[1].Id };
        Push(profile);
        // Repeated notifications are allowed, but Single throws if another pair was seen, such as
        // (3, 0) with the new level and the old perk.
        Assert.Equal((3, 7), changes.Distinct().Single());
        Assert.Equal((false, true), (first.IsSelected, second.IsSelected));
        // An unknown skin is replaced by the character's default one.
        Assert.Equal(_characters[1].DefaultItems.Skin, second.PlayerDescriptor.SkinDef.Id);
    }

    [Theory]
    [InlineData(-1, 0, false, ArsenalState.None)]
    [InlineData(0, 0, false, ArsenalState.UpgradeCharacterAvailable)]
    [InlineData(0, 0, true, ArsenalState.NewCharacterAvailable)]
    // There is no level above the last one.
    [InlineData(999, 10, false, ArsenalState.None)]
    public void StateShowsNewOrUpgradableCharacters(int cards, byte level, bool hasNewOne, ArsenalState state)
    {
        var profile = CreateProfile();
        // The cards are counted from the requirement at index 1: -1 is one card short, and 0 is
        // just enough. At level 10 even 999 cards to spare change nothing.
        var character = profile.Characters[_characters[0].Id];
        (character.Level, character.Cards) = (level, _characters[0].UpgradeRequirementsDefs[1].CardsAmount + cards);
        // The profile from the constructor lacks this character, so he counts as new. That
        // outranks the upgrade, which is available in the same case.
        if (hasNewOne)
            profile.Characters[_characters[1].Id] = new() { Skin = _characters[1].DefaultItems.Skin };
        Push(profile);
        Assert.Equal(state, _context.State);
    }

    [Theory]
    [InlineData(StatusCode.Ok, UpdateInventoryStatus.Success)]
    [InlineData(StatusCode.Error, UpdateInventoryStatus.UnknownError)]
    public void RefusedSelectionsReportAnError(StatusCode answer, UpdateInventoryStatus expected)
    {
        _server.Answer = request => request is PlayerMessage.SelectInventoryC2S ? new PlayerMessage.SelectInventoryS2C { StatusCode = answer } : null;
        // This server gets a list for waiting requests. The test calls Reply after subscribing, so
        // the status can't be missed.
        var waiting = new FakeServer { Waiting = [], Answer = _server.Answer };
        using var context = new ArsenalContext(waiting, null!, _profile, _seen, NullLogger.Instance);
        context.Initialize();
        var statuses = new List<UpdateInventoryStatus>();
        context.SelectCharacter(5).Subscribe(statuses.Add);
        waiting.Reply();
        Assert.Equal([expected], statuses);
        // The request names the chosen character in both cases; a refusal changes the reported
        // status and not what was sent.
        Assert.Equal(5, waiting.Sent.OfType<PlayerMessage.SelectInventoryC2S>().Single().SelectedItems![InventoryItemType.Character]);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    [InlineData(10)]
    public void AttributesInTheArsenalMatchThoseInAMatch(int level)
    {
        // All characters with each of their weapons and perks.
        var definitions = BaseDataFacade.Instance;
        // The longest of the three lists decides how many users a character gets, and the shorter
        // ones start again from the front. With 2 main weapons, 3 rage weapons and 1 perk there
        // are 3 users, with main weapons 0, 1 and 0. Each item is used at least once, but not each
        // combination.
        var users = _characters.SelectMany(character =>
        {
            var model = definitions.CharacterModels[character.Id];
            var main = model.MainWeapons.Keys.ToArray();
            var rage = model.RageWeapons.Keys.ToArray();
            var perks = model.Perks.Keys.ToArray();
            return Enumerable.Range(0, new[] { main.Length, rage.Length, perks.Length }.Max()).Select(index =>
                MatchFactory.CreateParticipant(1, 1, character.Name, character) with
                {
                    Level = level,
                    MainWeaponDefId = main[index % main.Length],
                    RageWeaponDefId = rage[index % rage.Length],
                    PerkDefId = perks[index % perks.Length],
                });
        }).ToArray();
        // Assert.All has nothing to fail on if the list is empty, so the number of characters is
        // checked first.
        Assert.Equal(15, users.Select(static user => user.Name).Distinct().Count());
        Assert.All(users, user =>
        {
            using var host = _matches.Create(_matches.GetMode((long)GameModeCode.DevMode), 1, 1, [user]);
            host.Match.Connect(1);
            // The values are read after a few ticks, from a player in a running match and not from
            // his definitions.
            for (var tick = 0; tick < 3; tick++)
                host.Tick();
            var player = host.Match.Core.Domain.All<Player>().Single();
            var profile = player.Profile!;
            var perk = (BasePerk)player[0]!;
            var main = profile.RageModel!.MainWeapon!;
            var rage = profile.RageModel.RageWeapon!;
            // The casts cut off fractions, so 107.9 health in the arsenal has to be 107 in the
            // match. Speed is compared as it is.
            Assert.Equal((profile.MaxHeath, profile.MoveSpeed, profile.KrobleCapacity), (
                (int)Get(profile.CharacterDef, AttributeType.PlayerMaxHealth),
                Get(profile.CharacterDef, AttributeType.PlayerMovementSpeed),
                (int)Get(profile.CharacterDef, AttributeType.PlayerKrobleCapacity)));
            // The match counts durations and cooldowns in tenths of the arsenal's unit: 33 there
            // is 3.3 here. Distance and radius need no conversion.
            Assert.Equal((perk.Duration / 10f, perk.Cooldown / 10f, perk.Distance, perk.Radius), (
                ArsenalAttributeHelper.GetPerkDuration(perk.PerkDef, level),
                ArsenalAttributeHelper.GetPerkCooldown(perk.PerkDef, level),
                ArsenalAttributeHelper.GetPerkDistance(perk.PerkDef, level),
                ArsenalAttributeHelper.GetPerkRadius(perk.PerkDef, level)));
            foreach (var weapon in new[] { main, rage })
            {
                // Damage isn't multiplied by the burst: 20 with a burst of 3 is shown as 20 x 3,
                // not as 60.
                Assert.Equal(
                    weapon.BurstCount > 1 ? $"{weapon.Damage} <size=20>x</size> {weapon.BurstCount}" : $"{weapon.Damage}",
                    ArsenalAttributeHelper.GetWeaponDamage(weapon.WeaponDef, level));
                Assert.Equal(weapon.ShootDistance, ArsenalAttributeHelper.GetWeaponDistance(weapon.WeaponDef, level));
            }
            // The arsenal shows the time for the whole clip. With 3 cells and a delay of 15 for
            // each that is 3 * 15 * 0.1 = 4.5, written with a point in any culture.
            Assert.Equal(
                (main.ClipCells * main.ClipCellRecoverDelay * 0.1f).ToString(CultureInfo.InvariantCulture),
                ArsenalAttributeHelper.GetWeaponReloadRate(main.WeaponDef, level));
            Assert.Equal(rage.RageEnergyForActivation, ArsenalAttributeHelper.GetRageWeaponEnergyForActivation(rage.WeaponDef, level));
        });

        float Get(CharacterDef character, AttributeType type) => ArsenalAttributeHelper.CalculateAttributes(level, character, type).Value;
    }

    /// <summary>
    /// The gain is what the next level adds to the health at this one. At level 0 nappo has 100 and
    /// gains 10, which makes 110 at level 1. It is 0 if the next level adds no health, or if there
    /// is none, as at level 10.
    /// </summary>
    [Theory]
    [InlineData("nappo", 0, 100f, 10f)]
    [InlineData("nappo", 1, 110f, 0f)]
    [InlineData("nappo", 9, 130f, 0f)]
    [InlineData("nappo", 10, 130f, 0f)]
    [InlineData("oopsy", 6, 108f, 9f)]
    public void AttributesIncludeTheGainOfTheNextLevel(string name, int level, float health, float gain) =>
        Assert.Equal(
            (health, gain),
            ArsenalAttributeHelper.CalculateAttributes(level, _characters.First(character => character.Name == name), AttributeType.PlayerMaxHealth));

    /// <summary>
    /// Returns a new object for each call, so a test can change its copy without touching the
    /// profile that is already in use.
    /// </summary>
    private UserProfileEntry CreateProfile() => new()
    {
        Id = 1,
        InventorySlot = new() { Character = _characters[0].Id },
        Characters = new() { [_characters[0].Id] = new UserCharacterDto { Skin = _characters[0].DefaultItems.Skin } },
    };

    /// <summary>
    /// The difference stays empty, so the context has to take its state from the complete profile.
    /// </summary>
    private void Push(UserProfileEntry profile) =>
        _server.Push(new PlayerMessage.ChangeProfileS2C { ChangeType = UserProfileChangeType.Battle, Profile = profile, Diff = new() });
}
