/*
 * Pictures the wardrobe, with one free-form detail deciding what is open. CreateProfile gives the
 * player owned, worn and incomplete items, and Open then reads the detail as a tab, a character or
 * an item id, falling back to nappo and the Collection tab. Selecting an item clicks it in the
 * model, and Answer accepts the inventory request that may follow.
 */
using Client.Events.Analytics;
using Game.Common.Definitions;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.Customization;

namespace Visual.Lobby;

/// <summary>
/// The wardrobe of a player with a few items. The detail "Grave", "Pedestal" or "Skin" opens another tab, a number selects an item, and a name
/// another character.
/// </summary>
public sealed class CustomizeScene : LobbyScene
{
    private const int Cake = 4002;
    private const int Balloons = 5002;
    private const int Party = 6201;

    public override float PictureTime => 0.8f;

    public override void Open(VisualStage stage)
    {
        var model = stage.Manager.ShowView<CustomizeViewModel, CustomizeModel>()!;
        // TryParse also accepts numbers, so an item id like "4002" would pass as a section;
        // IsDefined rejects values without a named member.
        var isSection = Enum.TryParse<CustomizationSection>(Detail, out var section) && Enum.IsDefined(section);
        var character = BaseDataFacade.Instance.CharacterDefs.Values.FirstOrDefault(character => character.Name == Detail) ?? FindCharacter("nappo");
        model.InitWithData(character.Id, isSection ? section : CustomizationSection.Collection);
        // Needs the segments of the model, so it comes after InitWithData. An id that is not among
        // their items makes First throw.
        if (!isSection && int.TryParse(Detail, out var id))
            model.Segments.SelectMany(static segment => segment.Items).First(item => item.Id == id).OnClick();
    }

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        // Relies on the base profile's first character being nappo, the one shown by default.
        var nappo = profile.Characters.Values.First();
        (nappo.Grave, nappo.Skin) = (Balloons, Party);
        foreach (var id in new[] { 4001, 5001, 6101, Balloons, Party })
            profile.CustomizationItems[id] = new CustomizationItemEntry { Level = 1 };
        // This item has a card but no level set, unlike the owned ones above.
        profile.CustomizationItems[Cake] = new CustomizationItemEntry { Cards = 1 };
        return profile;
    }

    protected override RpcPlayerMessage? Answer(RpcPlayerMessage request) => request is PlayerMessage.SelectInventoryC2S
        ? new PlayerMessage.SelectInventoryS2C()
        : base.Answer(request);
}
