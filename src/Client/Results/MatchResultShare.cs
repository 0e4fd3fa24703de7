/*
 * Fills the share card from two sources when the model initializes. The player's entry in the
 * match results supplies place, name, level, rank, pedestal and figure, while country, avatar and
 * badges come from the current profile. The view model adds only the formatted level.
 */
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
        // The entry is found by the profile's id. A missing room, match context, result list or
        // entry all end in the same exception, so the card is never filled with partial match
        // data.
        var ownResult = roomController.Room?.RequestContext<IMatchContext>()?.Results?.FirstOrDefault(result => result.UserId == profile.ProfileId)
            ?? throw new InvalidOperationException("The player wasn't in this match");
        Place = ownResult.Place;
        ProfileId = ownResult.UserId;
        Name = ownResult.Name ?? "";
        Level = ownResult.Level;
        Rank = ownResult.Rank;
        PedestalId = ownResult.PedestalId;
        PlayerDescriptor = ownResult.PlayerDescriptor;
        PromoCode = ExtraData;
        CountryCode = profile.CountryCode ?? "";
        AvatarId = profile.AvatarId;
        UpdateUserBadgesInfo(profile.UserBadges);
    }
}

public sealed partial class MatchResultShareSubViewModel(MatchResultShareSubModel model, ISkeltaSkeletonManager skeletons, ILogger log)
    : ShareCardViewModel<MatchResultShareSubModel, MatchResultShareSubViewModel>(model, skeletons, log)
{
    public override string LevelLabel => Model.Level.ToStringInvariant("D");
}
