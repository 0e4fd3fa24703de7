using Client.Profile;

namespace Client.App;

/// <summary>Gives the loading screen the look of the current season.</summary>
[InitStepOrder(2, typeof(InitStepGetUserProfile))]
public sealed class InitStepBattlePassPreloaderContent(IUserProfileController userProfile, IGamePreloader preloader) : InitStepBase
{
    protected override void OnStart() => preloader.PushPreloader(
        new PreloaderBattlePassController(userProfile.BattlePassCurrentSeasonId), () => Done(), updateViewOnError: true);
}
