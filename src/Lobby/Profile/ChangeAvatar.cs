/*
 * Builds the screen for picking an avatar as two parallel trees. ChangeAvatarModel creates one
 * group model per group definition, and each group model creates one avatar model per id. The view
 * models bind to these collections when they initialize and unbind on disposal. A click goes from
 * AvatarViewModel to AvatarModel and on to the room's IEditProfileContext. The reply only decides
 * whether the view closes, while the selected avatar itself follows the profile.
 */
using Client.App.Notices;
using Client.Events.Analytics;
using Client.Skeletons;
using Core.Client.Vellum.UI.Extensions;
using Game.Client.DevTools;
using Game.Common.Definitions.Models.Profile;
using Screens.Formatting;

namespace Lobby.Profile;

/// <summary>The avatars that players can choose from.</summary>
public sealed class ChangeAvatarModel(
    IUserProfileController profile, IRoomController roomController, ModelCollection<AvatarsGroupModel> groups, ILogger log)
    : ModelBase<ChangeAvatarModel>(log)
{
    public ModelCollection<AvatarsGroupModel> Groups => groups;

    protected override void OnInitialize()
    {
        // Needs a room that offers IEditProfileContext, as neither result is checked for null
        // here.
        foreach (var group in roomController.Room!.RequestContext<IEditProfileContext>()!.AvatarsDef.AvatarsGroupDefs)
        {
            // One bought season, whichever it is, opens the battle pass groups: with no ids in the
            // list they are locked, with one they are open. The result is passed down as a plain
            // value, so a purchase made later doesn't unlock models that already exist. A new
            // unlock type needs its own case here, or building the list throws.
            var isAvailable = group.UnlockType switch
            {
                AvatarsGroupUnlockType.Free => true,
                AvatarsGroupUnlockType.BattlePass => profile.BattlePassBoughtSeasonsIds.Count > 0,
                _ => throw new InvalidOperationException($"Unknown unlock type of avatars: {group.UnlockType}"),
            };
            // The tuple carries the values into the static lambda, which can't capture the loop's
            // variables.
            groups.AddNew((group, isAvailable), static (data, model) => model.InitializeFromData(data.group, data.isAvailable));
        }
    }

    protected override void OnDispose() => groups.Clear();
}

public sealed partial class AvatarsGroupModel(ModelCollection<AvatarModel> avatars, ILogger log) : ModelBase<AvatarsGroupModel>(log)
{
    [Observable] public partial AvatarsGroupUnlockType UnlockType { get; private set; }

    [Observable] public partial bool IsAvailable { get; private set; }

    public ModelCollection<AvatarModel> Avatars => avatars;

    public void InitializeFromData(AvatarsGroupDef group, bool isAvailable)
    {
        ArgumentNullException.ThrowIfNull(group);
        Initialize();
        (UnlockType, IsAvailable) = (group.UnlockType, isAvailable);
        // Availability is decided per group, so its avatars are either all open or all locked.
        foreach (var id in group.AvatarId)
            avatars.AddNew((id, isAvailable), static (data, model) => model.InitializeFromData(data.id, data.isAvailable));
    }

    protected override void OnDispose() => avatars.Clear();
}

public sealed partial class AvatarModel(IUserProfileController profile, IRoomController roomController, ILogger log) : ModelBase<AvatarModel>(log)
{
    /// <summary>
    /// Stays null if there was no room during initialization. ChangeAvatar relies on it being set.
    /// </summary>
    private IEditProfileContext? _context;

    [Observable] public partial int Id { get; private set; }

    [Observable] public partial bool IsAvailable { get; private set; }

    /// <summary>The player's current avatar.</summary>
    [Observable] public partial int UserAvatarId { get; private set; }

    public void InitializeFromData(int id, bool isAvailable)
    {
        Initialize();
        (Id, IsAvailable) = (id, isAvailable);
    }

    /// <summary>
    /// Yields true only if the server accepted the avatar. UserAvatarId isn't touched here, because
    /// it changes when the profile does.
    /// </summary>
    public IObservable<bool> ChangeAvatar() => _context!.SetAvatar(Id);

    protected override void OnInitialize()
    {
        _context = roomController.Room?.RequestContext<IEditProfileContext>();
        // Every avatar model keeps its own copy of the current id, so that its view model can
        // compare the two without knowing its siblings.
        CompositeDisposable.Follow(profile, profile => profile.AvatarId, id => UserAvatarId = id);
    }
}

public sealed partial class ChangeAvatarViewModel(
    ViewModelCollection<AvatarsGroupViewModel, AvatarsGroupModel> groups, ChangeAvatarModel model, ILogger log)
    : ViewModelBase<ChangeAvatarModel, ChangeAvatarViewModel>(model, log)
{
    public ViewModelCollection<AvatarsGroupViewModel, AvatarsGroupModel> Groups => groups;

    public void CloseClickHandler() => CloseScreen();

    protected override void OnInitialize() => groups.Bind(Model.Groups);

    protected override void OnDispose() => groups.Unbind();
}

public sealed partial class AvatarsGroupViewModel(ViewModelCollection<AvatarViewModel, AvatarModel> avatars, AvatarsGroupModel model, ILogger log)
    : ViewModelBase<AvatarsGroupModel, AvatarsGroupViewModel>(model, log)
{
    /// <summary>
    /// Types other than BattlePass get the free header.
    /// </summary>
    public string AvatarHeaderStates => Model.UnlockType == AvatarsGroupUnlockType.BattlePass ? "KroblePass-State" : "Free-State";

    public bool IsAvatarsAvailable => Model.IsAvailable;

    public ViewModelCollection<AvatarViewModel, AvatarModel> Avatars => avatars;

    protected override void OnInitialize() => avatars.Bind(Model.Avatars);

    protected override void OnDispose() => avatars.Unbind();
}

public sealed partial class AvatarViewModel(
    IUIManager uiManager, ILocalizer localizer, IDevToolSettings devToolSettings, AvatarModel model, ILogger log)
    : ViewModelBase<AvatarModel, AvatarViewModel>(model, log)
{
    public string? PlayerAvatarSprite => PlayerPictures.GetAvatar(Model.Id);

    public string AvatarIdLabel => Model.Id.ToStringInvariant();

    public bool ShowAvatarId { get; } = devToolSettings.MetaSettings.ShowDebugInfo;

    public bool IsLocked => !Model.IsAvailable;

    public bool IsSelected => Model.Id == Model.UserAvatarId;

    /// <summary>
    /// The order of the checks matters: a locked avatar shows the message even if it is the current
    /// one, and choosing the current one again closes the view without a request.
    /// </summary>
    public void ClickHandler()
    {
        if (IsLocked)
        {
            uiManager.ShowInfoMessage(localizer.Localize("MESSAGE_AVATARS_LOCKED"));
            return;
        }
        if (IsSelected)
        {
            uiManager.CloseLastView();
            return;
        }
        // The view closes only after the server's consent. A refusal and a failed request both
        // show the error and leave the view open for another try. The subscription belongs to the
        // model, so once that is disposed, a late reply no longer closes whichever view is then
        // the last.
        Model.ChangeAvatar().Subscribe(
            isChanged =>
            {
                if (!isChanged)
                {
                    uiManager.NonCriticalErrorNotification();
                    return;
                }
                new GameViewEventProfileAvatarSelect(Model.Id).Publish();
                uiManager.CloseLastView();
            },
            error =>
            {
                Log.Error("Error while changing avatar", error);
                uiManager.NonCriticalErrorNotification();
            }).AddTo(Model.CompositeDisposable);
    }
}
