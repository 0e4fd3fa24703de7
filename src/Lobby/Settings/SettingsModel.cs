/*
 * Gathers what the settings screen shows and carries out its actions: linking accounts, changing
 * the stick mode, giving feedback and deleting the account. OnInitialize copies the profile data
 * and follows the linked accounts, so the flags change when the account data does, not when a link
 * is requested. Link requests go to the account link provider, whose Pending value is mirrored
 * too. Deleting the account either moves the game to a disconnect state or reports through
 * DeleteAccountFailure.
 */
using System.Globalization;
using Client.Platform;
using Core.Rx.IoC;
using Game.Common.Entities.Account;
using Lobby.DevTools;
using Screens.Storage;

namespace Lobby.Settings;

/// <summary>The player's settings and linked accounts, and the data that a support request needs.</summary>
public sealed partial class SettingsModel(
    IShareFeedbackManager feedback,
    IUserAccountContext accounts,
    IAccountLinkProvider accountLinks,
    ISocialProviderManager signIns,
    IClientIdentity identity,
    IUserProfileController profile,
    IPrivateUserProfileData user,
    IDebugToolsManager debugTools,
    ILocalPlayerPrefs preferences,
    IGameStateMachine stateMachine,
    ILogger log) : ModelBase<SettingsModel>(log)
{
    // The movement stick reads this key in matches.
    private const string MoveJoyFollowToFinger = "MoveJoyFollowToFinger";

    /// <summary>
    /// Created in OnInitialize, so DeleteAccountFailure can be subscribed to only after that.
    /// </summary>
    private ISubject<bool>? _deleteAccountFailure;

    [Observable] public partial string UserName { get; private set; } = "";

    [Observable] public partial long ProfileId { get; private set; }

    [Observable] public partial string BuildVersion { get; private set; } = "";

    [Observable] public partial bool IsPlatformAccountLinked { get; private set; }

    [Observable] public partial bool IsFacebookConnected { get; private set; }

    [Observable] public partial bool IsPlatformAccountLinkPending { get; private set; }

    [Observable] public partial bool IsMoveJoyFollowToFinger { get; private set; }

    /// <summary>
    /// True for each role that ranks above an ordinary user.
    /// </summary>
    public bool IsDebugAllowed => user.UserRole > UserRoleCode.User;

    public IObservable<bool> DeleteAccountFailure => _deleteAccountFailure!;

    /// <summary>
    /// Depends on whether a Facebook sign-in context exists, not on whether the account is linked.
    /// </summary>
    public bool HasFacebook => signIns.GetContext(SocialProviderType.Facebook) is not null;

    public PlayerMessage.PlatformCode Platform => identity.Platform;

    public void LinkAccount(FnChangeUser changeUser)
    {
        // The guarded cases must stay above the plain ones for the same platforms, or they would
        // never be reached. A linked Apple account ignores the call. On Android and Unknown, a
        // linked account only has its flag cleared here, so the next call requests a link.
        switch (identity.Platform)
        {
            case PlayerMessage.PlatformCode.MobileApple when IsPlatformAccountLinked:
                break;
            // The guard applies to both platforms of the pattern, not just to the second.
            case PlayerMessage.PlatformCode.MobileAndroid or PlayerMessage.PlatformCode.Unknown when IsPlatformAccountLinked:
                IsPlatformAccountLinked = false;
                break;
            case PlayerMessage.PlatformCode.MobileAndroid:
                accountLinks.Link(SocialProviderType.GameServices, changeUser);
                break;
            case PlayerMessage.PlatformCode.MobileApple:
                accountLinks.Link(SocialProviderType.GameCenter, changeUser);
                break;
            case PlayerMessage.PlatformCode.Unknown:
                accountLinks.Link(SocialProviderType.Unknown, changeUser);
                break;
            default:
                Log.Error($"Error connect. Platform {identity.Platform} not supported.");
                break;
        }
    }

    public void FacebookConnected(FnChangeUser changeUser)
    {
        // Works as a switch: a set flag is cleared locally without a request, and a cleared one
        // leads to a link request.
        if (IsFacebookConnected)
            IsFacebookConnected = false;
        else
            accountLinks.Link(SocialProviderType.Facebook, changeUser);
    }

    public void ChangeFollowToFingerMode()
    {
        // Flipped first, so that the new value is the one stored.
        IsMoveJoyFollowToFinger = !IsMoveJoyFollowToFinger;
        preferences.SetBool(MoveJoyFollowToFinger, IsMoveJoyFollowToFinger);
    }

    public bool HasFeedback(FeedbackLincCode code) => feedback.HasLink(code);

    public void ShareFeedback(FeedbackLincCode code) => feedback.ShareFeedback(code);

    public void OpenDebug() => debugTools.RequestDebugToggle();

    /// <summary>
    /// A reply of false and an error both end in OnDeleteAccountFailed, and only true leads to the
    /// disconnect. The subscription belongs to the model, so a reply that comes after its disposal
    /// is no longer handled.
    /// </summary>
    public void DeleteAccount() => accounts.DeleteAccount().Subscribe(
        isDeleted =>
        {
            if (!isDeleted)
            {
                // There is no exception here, since the request itself succeeded and only its
                // answer was negative.
                OnDeleteAccountFailed(null);
                return;
            }
            Log.Info("Restart after account deletion");
            stateMachine.SetDisconnectState(DisconnectCodes.AUTH_DELETE_ACCOUNT);
        },
        OnDeleteAccountFailed).AddTo(CompositeDisposable);

    protected override void OnInitialize()
    {
        (UserName, ProfileId) = (profile.Name ?? "", profile.ProfileId);
        // The invariant culture keeps the version text the same whatever the language of the
        // device.
        BuildVersion = identity.GameVersion.Version.ToString(CultureInfo.InvariantCulture);
        // Null marks a platform without an account type of its own. Its link flag is then not
        // followed and stays false, and a warning is logged.
        AccountTypeCode? platformAccount = identity.Platform switch
        {
            PlayerMessage.PlatformCode.MobileAndroid => AccountTypeCode.SocialGoogle,
            PlayerMessage.PlatformCode.MobileApple => AccountTypeCode.SocialApple,
            PlayerMessage.PlatformCode.Unknown => AccountTypeCode.Unknown,
            _ => null,
        };
        if (platformAccount is { } type)
            Follow(accounts.GetUserAccountInfo(type), isConnected => IsPlatformAccountLinked = isConnected);
        else
            Log.Warn($"Platform: {identity.Platform}");
        // Followed on every platform, unlike the platform account above.
        Follow(accounts.GetUserAccountInfo(AccountTypeCode.Facebook), isConnected => IsFacebookConnected = isConnected);
        CompositeDisposable.Follow(accountLinks, links => links.Pending, isPending => IsPlatformAccountLinkPending = isPending);
        _deleteAccountFailure = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        // Defaults to true for players who have never changed the setting.
        IsMoveJoyFollowToFinger = preferences.GetBool(MoveJoyFollowToFinger, true);

        void Follow(IUserAccountInfo account, Action<bool> show) =>
            CompositeDisposable.Follow(account, account => account.IsConnected, show);
    }

    private void OnDeleteAccountFailed(Exception? error)
    {
        Log.Error("Error occurred during account deletion", error);
        // Subscribers only ever get true, as a signal that the deletion failed. A success sends
        // nothing here.
        _deleteAccountFailure!.OnNext(true);
    }
}
