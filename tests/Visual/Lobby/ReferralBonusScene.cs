/*
 * Shows the referral window with two activations of the player's code. Register adds the referral
 * state and the services for sharing to those of the lobby, CreateProfile adds the activations,
 * and Open chooses between the rewards, the explanation and the card.
 */
using Autofac;
using Client.Features;
using Client.Platform;
using Client.Sharing;
using Game.Common.Entities.Profile;
using Lobby.Referral;

namespace Visual.Lobby;

/// <summary>
/// The rewards for inviting friends: one that can be taken, and one that was taken. The detail "rules" shows the explanation, "card" the card for
/// invitations.
/// </summary>
public sealed class ReferralBonusScene : LobbyScene
{
    public override void Register(ContainerBuilder builder)
    {
        base.Register(builder);
        var referral = new ReferralBonusStateModel();
        referral.Initialize("PLAYWME", 5);
        builder.RegisterInstance<IReferralBonusStateModel>(referral);
        builder.RegisterInstance(new StoreConfig());
        builder.RegisterType<PhotoBoxController>().As<IPhotoBoxController>().SingleInstance();
        builder.RegisterInstance<IShareSender>(new KeptShares(null));
    }

    public override void Open(VisualStage stage)
    {
        // Must be set before the view is shown. With "rules" it is false, as if the player had not
        // seen the explanation yet.
        Preferences.SetBool("ReferralInfoShown", Detail != "rules");
        stage.Manager.ShowView<ReferralBonusViewModel>();
        if (Detail == "card")
            stage.Manager.ShowView<ShareViewModel, ShareModel>()!.SetShareDataModel<ReferralBonusShareSubModel>();
    }

    protected override UserProfileEntry CreateProfile()
    {
        var profile = base.CreateProfile();
        // Entry 9 leaves IsReceived at false, so its reward can still be taken.
        profile.ReferralBonus.OwnCodeActivations = new()
        {
            [7] = new() { CreatedAt = DateTime.UtcNow, IsReceived = true },
            [9] = new() { CreatedAt = DateTime.UtcNow },
        };
        return profile;
    }
}
