/*
 * Fills the shared card from the profile and, where the room offers it, from the title screen
 * context, before the view model formats the level for display.
 */
using Client.Sharing;
using Lobby.TitleScreen;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Referral;

/// <summary>The card to share, with the player's character as in the lobby and the referral code.</summary>
public sealed class ReferralBonusShareSubModel(
    IUserProfileController profile, IReferralBonusStateModel referral, IRoomController roomController, ILogger log)
    : ShareCardModel<ReferralBonusShareSubModel>(referral, log)
{
    protected override void OnInitialize()
    {
        ProfileId = profile.ProfileId;
        Name = profile.Name ?? "";
        CountryCode = profile.CountryCode ?? "";
        AvatarId = profile.AvatarId;
        PromoCode = ExtraData;
        // Pedestal, character, level and rank come only from this context. Without it they are
        // left as they were, and the rest of the card is still filled.
        if (roomController.Room?.RequestContext<ITitleScreenContext>() is { } title)
        {
            PedestalId = title.CurrentPedestalId;
            PlayerDescriptor = title.PlayerDescriptor;
            Level = title.PlayerLevel;
            Rank = title.PlayerRank;
        }
        UpdateUserBadgesInfo(profile.UserBadges);
    }
}

public sealed partial class ReferralBonusShareViewModel(ReferralBonusShareSubModel model, ISkeltaSkeletonManager skeletons, ILogger log)
    : ShareCardViewModel<ReferralBonusShareSubModel, ReferralBonusShareViewModel>(model, skeletons, log)
{
    /// <summary>
    /// Levels are counted from 0 in the model, so level 0 is shown as "1".
    /// </summary>
    public override string LevelLabel => (Model.Level + 1).ToStringInvariant();
}
