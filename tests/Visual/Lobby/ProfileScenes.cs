/*
 * Opens the windows about a player's identity, one in each scene. ProfileScene changes the profile
 * that Register loads, whereas OtherProfileScene hands its data straight to the model. The scenes
 * for the avatar and the registration show their views with the profile of the base class.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Profile;
using Lobby.Profile;

namespace Visual.Lobby;

/// <summary>The player's profile. The detail "new" shows that of a new player.</summary>
public sealed class ProfileScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<ProfileViewModel>();

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        // A new player is simply the profile of the base class, so this returns before the
        // achievements are added.
        if (Detail == "new")
            return profile;
        profile.AvatarId = 3;
        // Replaces the whole list, so the quests that the base profile offers are no longer
        // available.
        profile.AvailableFeatures = [FeatureCode.Champs];
        profile.Champ = new() { LeagueMax = 4 };
        profile.Badges =
            new() { Flags = UserBadgesFlags.Champion | UserBadgesFlags.TopLeague | UserBadgesFlags.VipPass, ChampionCount = 3, TopLeagueCount = 1 };
        (profile.Resources[ResourceType.BattleCount], profile.Resources[ResourceType.BattleFirstPlaceCount]) = (214, 68);
        // Only the maximum rises to 158. The current reputation stays at 58, as for a player who
        // once had more.
        profile.Resources[ResourceType.TotalReputationMax] = 158;
        return profile;
    }
}

public sealed class OtherProfileScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<OtherProfileViewModel, OtherProfileModel>()!.InitializeFromData(new()
    {
        Id = 100482,
        Name = "Tiny Teapot",
        AvatarId = 7,
        MaxChampLeague = 3,
        BattleCount = 214,
        BattleWinCount = 68,
        TotalReputationMax = 158,
        UnlockedCharacters = 7,
        Badges = new() { Flags = UserBadgesFlags.Champion | UserBadgesFlags.TopLeague, ChampionCount = 3, TopLeagueCount = 1 },
    });
}

public sealed class ChangeAvatarScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<ChangeAvatarViewModel>();
}

public sealed class RegistrationScene : LobbyScene
{
    public override void Open(VisualStage stage) => stage.Manager.ShowView<RegistrationViewModel>();
}
