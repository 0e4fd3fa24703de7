/*
 * Pictures the arsenal, the details of one character and the windows opened from them.
 * CreateProfile gives the player the characters before Open runs, and Open then looks the wanted
 * one up in the room's arsenal context with Find and hands it to the model. The scenes for a
 * single character inherit the parsing of the detail, and the popup scenes also share one Open
 * that leaves the choice of the list to Fill.
 */
using Game.Common.Definitions;
using Game.Common.Entities.Profile;
using Lobby.Arsenal;

namespace Visual.Lobby;

/// <summary>The arsenal of a player with 7 of the 15 characters.</summary>
public class ArsenalScene : LobbyScene
{
    public override float PictureTime => 1.2f;

    /// <summary>
    /// Reads the reactive characters of the running room, not the profile entries, so it can be
    /// called once the room exists. An unknown name makes First throw.
    /// </summary>
    protected IRxArsenalCharacter Find(string name) =>
        Room!.RequestContext<IArsenalContext>()!.Characters.Values.First(character => character.CharacterDef.Name == name);

    public override void Open(VisualStage stage) => stage.Manager.ShowView<ArsenalViewModel>();

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        (string Name, byte Level, byte Rank, int Cards)[] friends =
            [("nappo", 3, 3, 16), ("dotsy", 2, 2, 9), ("flurry", 1, 1, 5), ("blotta", 1, 1, 1), ("grabbo", 0, 0, 0), ("pillo", 0, 0, 2), ("honka", 0, 1, 1)];
        // The rows cover different states, from a character with rank and level 0 without cards to
        // one with level and rank 3 and 16 cards.
        foreach (var (name, level, rank, cards) in friends)
        {
            var character = CreateCharacter(FindCharacter(name), level);
            character.Rank = rank;
            character.Cards = cards;
            // Stays 4 points below the reputation defined for the character's rank, so the
            // progress looks nearly complete.
            character.Reputation = BaseDataFacade.Instance.CharacterRankDefs[rank].Reputation - 4;
            // Assigning by id replaces an entry that the base profile may already have for the
            // character instead of failing on a duplicate.
            profile.Characters[FindCharacter(name).Id] = character;
        }
        return profile;
    }
}

/// <summary>The details of a character. The detail is its name, optionally with a level: "nappo 3".</summary>
public class ArsenalCharacterInfoScene : ArsenalScene
{
    /// <summary>
    /// Takes the first word, so "nappo 3" and "nappo" both give "nappo", as does a missing detail.
    /// </summary>
    protected string Animal => Detail?.Split(' ')[0] ?? "nappo";

    public override void Open(VisualStage stage) =>
        stage.Manager.ShowView<ArsenalCharacterInfoViewModel, ArsenalCharacterInfoModel>()!.InitializeFromArsenalCharacterModel(Find(Animal));

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        profile.CustomizationItems[BaseDataFacade.Instance.WeaponDefs.Values.First(static weapon => weapon.Name == "bubble_blower").Id] = new() { Level = 1 };
        // The pattern matches exactly two words. The stored level counts from zero, so "nappo 3"
        // becomes Level 2. A character that the profile lacks is skipped, while a second word that
        // is no byte throws.
        if (Detail?.Split(' ') is [_, var level] && profile.Characters.TryGetValue(FindCharacter(Animal).Id, out var character))
            character.Level = (byte)(byte.Parse(level, System.Globalization.CultureInfo.InvariantCulture) - 1);
        return profile;
    }
}

/// <summary>The weapons of the character.</summary>
public class ArsenalPerkInfoPopupScene : ArsenalCharacterInfoScene
{
    /// <summary>
    /// Shows the popup once for the derived scenes, which replace Fill to list something other than
    /// the weapons.
    /// </summary>
    public override void Open(VisualStage stage) =>
        Fill(stage.Manager.ShowView<ArsenalPerkInfoPopupViewModel, ArsenalEquipmentInfoPopupModel>()!, Find(Animal));

    protected virtual void Fill(ArsenalEquipmentInfoPopupModel popup, IRxArsenalCharacter character) =>
        popup.InitializeWeaponsFromRxArsenalCharacter(character);
}

public sealed class ArsenalRageWeaponsScene : ArsenalPerkInfoPopupScene
{
    protected override void Fill(ArsenalEquipmentInfoPopupModel popup, IRxArsenalCharacter character) =>
        popup.InitializeRageWeaponsFromRxArsenalCharacter(character);
}

public sealed class ArsenalPerksScene : ArsenalPerkInfoPopupScene
{
    protected override void Fill(ArsenalEquipmentInfoPopupModel popup, IRxArsenalCharacter character) => popup.InitializePerksFromRxArsenalCharacter(character);
}

/// <summary>The window for a new level of the character.</summary>
public sealed class ArsenalUpgradeRewardScene : ArsenalCharacterInfoScene
{
    public override void Open(VisualStage stage) =>
        stage.Manager.ShowView<ArsenalUpgradeRewardViewModel, ArsenalUpgradeRewardModel>()!.InitializeFromRxArsenalCharacter(Find(Animal));
}

public sealed class ArsenalUpgradeCharacterScene : ArsenalCharacterInfoScene
{
    public override void Open(VisualStage stage) =>
        stage.Manager.ShowView<ArsenalUpgradeCharacterViewModel, ArsenalUpgradeCharacterModel>()!.InitializeFromRxArsenalCharacter(Find(Animal));
}

public sealed class ArsenalRoadOfUpgradeScene : ArsenalCharacterInfoScene
{
    public override void Open(VisualStage stage) =>
        stage.Manager.ShowView<ArsenalRoadOfUpgradeViewModel, ArsenalRoadOfUpgradeModel>()!.InitializeFromArsenalCharacterModel(Find(Animal));
}
