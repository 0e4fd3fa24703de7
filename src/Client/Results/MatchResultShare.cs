using Client.App;
using Client.Battle;
using Client.Features;
using Client.Profile;
using Client.Sharing;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Skeletons;

namespace Client.Results;

/// <summary>The card with which the player shares their result of the match.</summary>
public sealed partial class MatchResultShareSubModel(
    IUserProfileController profile, IReferralBonusStateModel referral, IRoomController roomController, ILogger log)
    : ShareCardModel<MatchResultShareSubModel>(referral, log)
{
    [Observable] public partial int Place { get; private set; }

    protected override void OnInitialize()
    {
        var ownResult = roomController.Room?.RequestContext<IMatchContext>()?.Results?.FirstOrDefault(result => result.UserId == profile.ProfileId)
            ?? throw new InvalidOperationException("The player wasn't in this match");
        (Place, ProfileId, Name, Level, Rank) = (ownResult.Place, ownResult.UserId, ownResult.Name ?? "", ownResult.Level, ownResult.Rank);
        (PedestalId, PlayerDescriptor) = (ownResult.PedestalId, ownResult.PlayerDescriptor);
        (PromoCode, CountryCode, AvatarId) = (ExtraData, profile.CountryCode ?? "", profile.AvatarId);
        UpdateUserBadgesInfo(profile.UserBadges);
    }
}

public sealed partial class MatchResultShareSubViewModel(MatchResultShareSubModel model, ISkeltaSkeletonManager skeletons, ILogger log)
    : ShareCardViewModel<MatchResultShareSubModel, MatchResultShareSubViewModel>(model, skeletons, log)
{
    public override string LevelLabel => Model.Level.ToStringInvariant("D");
}
