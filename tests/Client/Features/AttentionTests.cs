/*
 * Follows the markers for new and upgradable things from a profile message to the calculator that
 * answers for a character or category. The fake server delivers profiles and the fake preferences
 * keep what was seen, so calling Initialize again on the same controller acts as a restart. What
 * counts as new depends on the profile that came before and on the stored entries, which makes the
 * order of Initialize and Push matter in these tests.
 */
using Client.Features;
using Client.Profile;
using Client.Tests.Profile;
using Core.Rx;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Storage;

namespace Client.Tests.Features;

/// <summary>Tests which characters and items are marked as new or upgradable, with the game's real content.</summary>
public sealed class AttentionTests
{
    /// <summary>
    /// Shared by the controller and by the managers that tests create themselves, so that one sees
    /// what the other has stored.
    /// </summary>
    private readonly FakePreferences _preferences = new();
    private readonly FakeServer _server = new();
    private readonly UserProfileController _profile;
    private readonly CharacterDef _first;
    private readonly CharacterDef _second;

    public AttentionTests()
    {
        // The content has to be loaded before the characters are read from BaseDataFacade below.
        GameData.Load();
        _profile = TestProfile.Create(_server, _preferences);
        // Two visible characters are taken from the content instead of fixed ids, so the tests
        // survive changes to the list as long as two remain.
        CharacterDef[] characters = [.. BaseDataFacade.Instance.CharacterDefs.Values.Where(static character => !character.IsHiddenInArsenal)];
        (_first, _second) = (characters[0], characters[1]);
    }

    /// <summary>
    /// Asks the controller on each use, so a test doesn't hold on to a calculator from before an
    /// Initialize.
    /// </summary>
    private AttentionMarkerTypeCalculator Markers => _profile.AttentionMarkersCalculator;

    [Fact]
    public void OnlyCharactersReceivedAfterTheFirstStartAreMarkedAsNew()
    {
        // Nothing is stored yet, so what the player owns at this first start counts as known.
        _profile.Initialize(CreateProfile(1, _first));
        Assert.Equal(AttentionMarkerType.None, Markers.GetMarkerForAllCharacters());

        // The second character arrives while the game is running and is missing from the earlier
        // profile, which makes it new.
        Push(CreateProfile(1, _first, _second));
        Assert.Equal(AttentionMarkerType.NewCharacter, Markers.GetMarkerForCharacter(_second.Id));
        Assert.Equal(AttentionMarkerType.None, Markers.GetMarkerForCharacter(_first.Id));

        // After a restart the character is still marked, until the player has looked at it.
        _profile.Initialize(CreateProfile(1, _first, _second));
        Assert.Equal(AttentionMarkerType.NewCharacter, Markers.GetMarkerForAllCharacters());
        // This separate manager writes to the same preferences. The controller is initialized
        // again afterwards so that it reads the change.
        var seen = new SeenEntitiesManager(new SeenEntitiesPrefsIO(_preferences, new JsonAdapter(), NullLogger.Instance));
        seen.Initialize();
        seen.MarkAsSeen(Category.Character, _second.Id);
        _profile.Initialize(CreateProfile(1, _first, _second));
        Assert.Equal(AttentionMarkerType.None, Markers.GetMarkerForAllCharacters());

        // Another player on the same machine already has this character.
        _profile.Initialize(CreateProfile(2, _first, _second));
        // The stored entries belong to player 1. For id 2 this is a first start again, so both
        // characters count as known.
        Assert.Equal(AttentionMarkerType.None, Markers.GetMarkerForAllCharacters());
    }

    /// <summary>The stored format must not change, because later versions have to read it.</summary>
    [Fact]
    public void SeenItemsAreStoredByCategory()
    {
        var storage = new SeenEntitiesPrefsIO(_preferences, new JsonAdapter(), TestLog.Shared);
        var seen = new SeenEntitiesManager(storage);
        seen.MarkAsSeen(Category.DailyQuest, 12);
        seen.MarkAsSeen(Category.CustomizationItem, 301);
        // Merely asking about an entity must not add its category to the stored text.
        seen.GetSeenEntityInfo(Category.GameMode, 20);
        Assert.Equal("""{"DailyQuest":[12],"CustomizationItem":[301]}""", _preferences.GetString("NewEntitiesInfo"));
        // Loads the entries back from the text, so the next check covers reading as well as
        // writing.
        seen.Initialize();
        Assert.True(seen.WasSeen(Category.CustomizationItem, 301));
        // Resetting removes the category itself and doesn't leave an empty list behind.
        seen.Reset(Category.DailyQuest);
        Assert.Equal("""{"CustomizationItem":[301]}""", _preferences.GetString("NewEntitiesInfo"));

        // Removes the messages of earlier tests, for example about missing pictures.
        TestLog.Shared.Take();
        // An unfinished array can't be parsed. Loading must then report one error and go on with
        // no entries, dropping those held in memory.
        _preferences.SetString("NewEntitiesInfo", "[");
        seen.Initialize();
        Assert.False(seen.WasSeen(Category.CustomizationItem, 301));
        Assert.StartsWith("New entities info deserialization error: ", Assert.Single(TestLog.Shared.Take()));
    }

    [Theory]
    [InlineData(-1, AttentionMarkerType.None)]
    [InlineData(0, AttentionMarkerType.UpdateAvailable)]
    public void ACharacterIsMarkedIfItCanBeUpgraded(int difference, AttentionMarkerType marker)
    {
        var profile = CreateProfile(1, _first);
        // The profile sets no level, so the requirement at index 1 is the next one. One card too
        // few gives no marker, and exactly the required amount is enough.
        profile.Characters[_first.Id].Cards = _first.UpgradeRequirementsDefs[1].CardsAmount + difference;
        _profile.Initialize(profile);
        Assert.Equal(marker, Markers.GetMarkerForCharacter(_first.Id));

        // The last index is the highest level. The cards are still there, but no requirement
        // follows, so the marker has to go.
        profile.Characters[_first.Id].Level = (byte)(_first.UpgradeRequirementsDefs.Count - 1);
        _profile.Initialize(profile);
        Assert.Equal(AttentionMarkerType.None, Markers.GetMarkerForCharacter(_first.Id));
    }

    [Fact]
    public void ANewItemMarksOnlyTheCharactersThatCanUseIt()
    {
        var inventory = BaseDataFacade.Instance.InventoryModel;
        // The default skin is left out, because the character already wears it and it wouldn't
        // count as new.
        var skin = inventory.CharacterSkinDefs.Values.First(skin => skin.CharacterId == _first.Id && skin.Id != _first.DefaultItems.Skin);
        _profile.Initialize(CreateProfile(1, _first, _second));
        var profile = CreateProfile(1, _first, _second);
        profile.CustomizationItems[skin.Id] = new CustomizationItemEntry { Level = 1 };
        // The default weapon also arrives as a new entry, but it must not mark its category.
        profile.CustomizationItems[_first.DefaultItems.MainWeapon] = new CustomizationItemEntry { Level = 1 };
        Push(profile);
        Assert.Equal(AttentionMarkerType.NewCustomization, Markers.GetMarkerForCharacterCustomizeOnly(_first.Id));
        Assert.Equal(AttentionMarkerType.NewCustomization, Markers.GetMarkerForCategory(InventoryItemType.Skin, _first.Id));
        Assert.Equal(AttentionMarkerType.None, Markers.GetMarkerForCategory(InventoryItemType.MainWeapon, _first.Id));
        Assert.Equal(AttentionMarkerType.None, Markers.GetMarkerForCharacter(_second.Id));
    }

    /// <summary>
    /// Needs at least one character, as the first one goes into the inventory slot. The characters
    /// wear their default items.
    /// </summary>
    private static UserProfileEntry CreateProfile(long id, params CharacterDef[] characters) => new()
    {
        Id = id,
        InventorySlot = new InventorySlotEntry { Character = characters[0].Id },
        Characters = new(characters.ToDictionary(static character => character.Id, static character => new UserCharacterDto
        {
            Skin = character.DefaultItems.Skin,
            Grave = character.DefaultItems.Grave,
            Pedestal = character.DefaultItems.Pedestal,
        })),
    };

    /// <summary>
    /// Sends the complete profile with an empty diff, so the client has to find what is new by
    /// comparing profiles.
    /// </summary>
    private void Push(UserProfileEntry profile) =>
        _server.Push(new PlayerMessage.ChangeProfileS2C { ChangeType = UserProfileChangeType.Battle, Profile = profile, Diff = new() });
}
