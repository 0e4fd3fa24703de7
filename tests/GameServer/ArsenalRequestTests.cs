/*
 * Checks upgrades of characters and the choice of weapons through requests to a running server.
 * SignInAsync writes a save with the wanted cards, krobles, level and weapon into a temporary
 * store, starts the server on it and signs in as that player. The tests then send requests and
 * compare the profile that the server returns, mostly as the tuple from Read. Levels are counted
 * from 0 in the profile, so level 3 is the fourth one.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Account;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Tests;

/// <summary>For a new player, the first upgrade costs 2 cards and 100 krobles.</summary>
public sealed class ArsenalRequestTests : IAsyncDisposable
{
    private readonly string _store = Directory.CreateTempSubdirectory("kroble-server").FullName;
    private readonly CharacterDef _character;
    /// <summary>
    /// Started by SignInAsync, because the store has to be filled before; it is null until then.
    /// </summary>
    private InnerServer? _server;

    public ArsenalRequestTests()
    {
        // The content is loaded first, because the next line looks up the character in it.
        TestContent.Load();
        _character = BaseDataFacade.Instance.CharacterDefs.Values.Single(static character => character.Name == "nappo");
    }

    [Theory]
    [InlineData(2, 100, 0, UpdateInventoryStatus.Success)]
    [InlineData(1, 100, 0, UpdateInventoryStatus.NoCard)]
    [InlineData(2, 99, 0, UpdateInventoryStatus.NoResource)]
    // There is no level above the eleventh.
    [InlineData(0, 100_000, 10, UpdateInventoryStatus.UnknownError)]
    public async Task UpgradesCostTheirPriceOrAreRejected(int cards, int krobles, int level, UpdateInventoryStatus expected)
    {
        // The last case has no cards either, but is answered with UnknownError instead of NoCard,
        // so the highest level is reported before the missing cards.
        using var client = await SignInAsync(cards, krobles, level);
        Assert.Equal(expected, await UpgradeAsync(client));
        // A rejected upgrade must not take anything, so cards, krobles and level are compared with
        // their old values.
        Assert.Equal(expected == UpdateInventoryStatus.Success ? (0, 0, 1) : (cards, krobles, level), Read(await GetProfileAsync(client)));
    }

    [Fact]
    public async Task TwoQuickClicksDontUpgradeTwiceWithoutEnoughCards()
    {
        using var client = await SignInAsync(cards: 3, krobles: 250, level: 0);
        // Sent without waiting for the reply, so that the second request follows at once. The
        // first leaves 3 - 2 = 1 card and 250 - 100 = 150 krobles, and the second fails for want
        // of a card.
        client.Send(new PlayerMessage.UpdateCharacterC2S { CharacterId = _character.Id, RequestId = 77 });
        Assert.Equal(UpdateInventoryStatus.NoCard, await UpgradeAsync(client));
        // The reply to the first request is picked by its RequestId, since both replies have the
        // same type.
        Assert.Equal(
            UpdateInventoryStatus.Success,
            (await client.ReceiveAsync<PlayerMessage.UpdateCharacterS2C>(static reply => reply.RequestId == 77)).Status);
        Assert.Equal((1, 150, 1), Read(await GetProfileAsync(client)));
    }

    [Fact]
    public async Task TheNewLevelIsSentBeforeTheReply()
    {
        using var client = await SignInAsync(cards: 2, krobles: 100, level: 0);
        client.Send(new PlayerMessage.UpdateCharacterC2S { CharacterId = _character.Id, RequestId = 77 });
        // The client reads the new level as soon as it has the reply.
        var first = await client.ReceiveAsync<PlayerMessage>(static message => message is PlayerMessage.ChangeProfileS2C or PlayerMessage.UpdateCharacterS2C);
        // Whichever of the two messages comes first is taken, so a reply that overtakes the
        // profile fails the type check.
        Assert.Equal(1, Assert.IsType<PlayerMessage.ChangeProfileS2C>(first).Profile!.Characters[_character.Id].Level);
    }

    /// <summary>The seventh level unlocks the choice of the rage weapon.</summary>
    [Fact]
    public async Task LevelsThatUnlockASlotAlsoGiveAnItemForIt()
    {
        // The name alone isn't enough, because several characters may have the same weapon.
        var storm = BaseDataFacade.Instance.WeaponDefs.Values.Single(weapon => weapon.Name == "bubble_storm" && weapon.CharacterId == _character.Id).Id;
        // Level 5 is the sixth level, so a single upgrade reaches the seventh. The save doesn't
        // contain the rage weapon, so it can only be selected later if the upgrade has given it.
        using var client = await SignInAsync(cards: 1000, krobles: 100_000, level: 5);
        Assert.Equal(StatusCode.Error, await SelectAsync(client, InventoryItemType.RageWeapon, storm));
        Assert.Equal(UpdateInventoryStatus.Success, await UpgradeAsync(client));
        Assert.Equal(StatusCode.Ok, await SelectAsync(client, InventoryItemType.RageWeapon, storm));
        var worn = (await GetProfileAsync(client)).Characters[_character.Id];
        Assert.Equal((_character.DefaultItems.MainWeapon, storm), (worn.MainWeapon, worn.RageWeapon));
        // The rage weapon doesn't fit into the slot of the main weapon.
        Assert.Equal(StatusCode.Error, await SelectAsync(client, InventoryItemType.MainWeapon, storm));
    }

    [Fact]
    public async Task UpgradesArePaidOnceOrNotAtAllWhenTheConnectionIsLost()
    {
        // The client is disposed right after sending, so the request may or may not have reached
        // the server.
        using (var client = await SignInAsync(cards: 5, krobles: 500, level: 0))
            client.Send(new PlayerMessage.UpdateCharacterC2S { CharacterId = _character.Id, RequestId = 77 });
        using var again = await TestClient.SignInAsync(_server!, "device");
        // Both outcomes are valid, but not a mixture, such as cards taken without the new level.
        Assert.Contains(Read(await GetProfileAsync(again)), new[] { (5, 500, 0), (3, 400, 1) });
    }

    [Theory]
    // The fourth level unlocks the slot.
    [InlineData("bubble_blower", 2, true, StatusCode.Error)]
    [InlineData("bubble_blower", 3, true, StatusCode.Ok)]
    [InlineData("bubble_blower", 3, false, StatusCode.Error)]
    [InlineData("water_pistol", 0, false, StatusCode.Ok)]
    [InlineData("ink_balloon", 3, true, StatusCode.Error)]
    public async Task WeaponsCanOnlyBeSelectedIfOwnedSuitableAndUnlocked(string name, int level, bool isOwned, StatusCode expected)
    {
        var weapon = BaseDataFacade.Instance.WeaponDefs.Values.First(weapon => weapon.Name == name).Id;
        // A weapon of 0 adds nothing to the save. The case of water_pistol shows that some weapons
        // can be selected without being added, and ink_balloon that owning a weapon isn't enough.
        using var client = await SignInAsync(0, 0, level, isOwned ? weapon : 0);
        Assert.Equal(expected, await SelectAsync(client, InventoryItemType.MainWeapon, weapon));
        var worn = (await GetProfileAsync(client)).Characters[_character.Id].MainWeapon;
        // After a refusal, the character must still wear its default weapon.
        Assert.Equal(expected == StatusCode.Ok ? weapon : _character.DefaultItems.MainWeapon, worn);
    }

    /// <summary>
    /// The server is stopped before the directory is deleted, because it works on the store in it.
    /// It is null if a test has failed before starting it.
    /// </summary>
    public async ValueTask DisposeAsync()
    {
        if (_server is not null)
            await _server.DisposeAsync();
        Directory.Delete(_store, recursive: true);
    }

    private static async Task<UserProfileEntry> GetProfileAsync(TestClient client) => (await client.RequestAsync(new PlayerMessage.GetProfileC2S())).Profile!;

    private async Task<UpdateInventoryStatus> UpgradeAsync(TestClient client) =>
        (await client.RequestAsync(new PlayerMessage.UpdateCharacterC2S { CharacterId = _character.Id })).Status;

    private async Task<StatusCode> SelectAsync(TestClient client, InventoryItemType slot, int item) =>
        (await client.RequestAsync(
            new PlayerMessage.SelectInventoryC2S { SelectedItems = new() { [slot] = item }, TargetCharacterId = _character.Id })).StatusCode;

    /// <summary>
    /// Krobles may be missing from the resources, which counts as 0.
    /// </summary>
    private (int Cards, int Krobles, int Level) Read(UserProfileEntry profile) =>
        (profile.Characters[_character.Id].Cards, profile.Resources.GetValueOrDefault(ResourceType.Krobles), profile.Characters[_character.Id].Level);

    /// <summary>Signs in a player whose character has these cards and this level.</summary>
    private async Task<TestClient> SignInAsync(int cards, int krobles, int level, int weapon = 0)
    {
        // The fixed seed and time make the new player the same in every run.
        var save = NewPlayers.Create(InnerServer.UsualTime, new Random(1));
        (save.Profile.Characters[_character.Id].Cards, save.Profile.Characters[_character.Id].Level) = (cards, (byte)level);
        save.Profile.Resources[ResourceType.Krobles] = krobles;
        if (weapon != 0)
            save.Profile.CustomizationItems[weapon] = new() { Level = 1 };
        // The store is closed at the end of this block, before the server opens it.
        using (var players = PlayerStore.Open(_store))
            players.Add(AccountTypeCode.Device, "device", save);
        _server = await InnerServer.StartAsync(_store);
        return await TestClient.SignInAsync(_server, "device");
    }
}
