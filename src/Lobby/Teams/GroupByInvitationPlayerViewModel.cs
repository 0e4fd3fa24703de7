/*
 * Turns the state of a team slot into a card with a figure, a name, a status text and a sticker.
 * OnInitialize subscribes to the model, and the Update methods write the card's own properties,
 * while the computed ones read the model directly. A new Id or a change of IsPlaceholder means
 * that the slot has another occupant, so everything opened for the former one is hidden. Removing
 * a member takes two steps: ActivateMenu opens a menu for a few seconds, and
 * MenuKickPlayerFromGroup asks for confirmation before the model is called.
 */
using System.Globalization;
using Client.App.Notices;
using Client.Platform;
using Client.Skeletons;
using Client.Widgets;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Extensions;
using Core.Coroutines;
using Screens.Skeletons;

namespace Lobby.Teams;

/// <summary>The card of a team member, or of a free slot.</summary>
public sealed partial class GroupByInvitationPlayerViewModel(
    ILocalizer localizer,
    ICoroutineManager coroutineManager,
    ISkeltaSkeletonManager skeletons,
    IUIManager uiManager,
    INativeButtonsHandler nativeButtons,
    GroupByInvitationPlayerModel model,
    ILogger log) : ViewModelBase<GroupByInvitationPlayerModel, GroupByInvitationPlayerViewModel>(model, log)
{
    private const float MenuSeconds = 5f;

    /// <summary>
    /// Its end is reported back through the model's StickerShown, see UpdateStickerShown.
    /// </summary>
    private readonly StickerBubble _sticker = new(skeletons, coroutineManager, log);
    /// <summary>
    /// Marks the delayed closing of the menu, so that it can be cancelled without touching other
    /// coroutines.
    /// </summary>
    private readonly ulong _menuTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Created in OnInitialize. UpdatePlayer relies on it being there.
    /// </summary>
    private PlayerFigure? _figure;
    /// <summary>
    /// The latest question about removing the member, kept so that it can be closed when the slot
    /// gets another occupant. Its button reads the model's Id when clicked, so a question left open
    /// would concern the new member.
    /// </summary>
    private MessageBoxModel? _dialogMessageBox;

    /// <summary>Raised when the player wants to invite somebody.</summary>
    public event Action? OnInvite;

    /// <summary>Raised when the player wants to select another character.</summary>
    public event Action? OnChange;

    [Observable] public partial string Name { get; private set; } = "";

    /// <summary>The visible part of the card: the member, or a free slot.</summary>
    [Observable] public partial string PlayerItemGroups { get; private set; } = "";

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? StickerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial bool StickerShown { get; private set; }

    [Observable] public partial string PlayerAnimationName { get; private set; } = "";

    [Observable] public partial string ReadyToBattleStateLabel { get; private set; } = "";

    /// <summary>Whether the menu is open in which the leader can remove the member.</summary>
    [Observable] public partial bool IsMenuActivated { get; private set; }

    [Observable] public partial string? PerkSlotIcon { get; private set; }

    public bool IsCurrent => Model.IsCurrent;

    public int SiblingIndex => Model.SortIndex;

    /// <summary>
    /// A PedestalId of 0, as in a free slot, means no picture.
    /// </summary>
    public string? PedestalImageTexture => Model.PedestalId == 0 ? null : PlayerPictures.GetPedestal(Model.PedestalId);

    public string StickerSkinName => Model.StickerSkinName;

    public string StickerAnimationName => Model.StickerAnimationName;

    public string LevelValue => Model.Level.ToString(CultureInfo.InvariantCulture);

    public bool ReadyToBattle => Model.MemberStatus == TeamInviteMemberStatus.OnTeamScreenReady;

    /// <summary>Whether the member isn't on the team's screen.</summary>
    public bool IsElsewhere => Model.MemberStatus is TeamInviteMemberStatus.Inactive or TeamInviteMemberStatus.OffTeamScreen;

    /// <summary>
    /// Free slots are faded too, because their status is Inactive.
    /// </summary>
    public float FigureOpacity => IsElsewhere ? 0.55f : 1f;

    public bool IsPlayerTeamLeader => Model.IsLeader;

    /// <summary>
    /// The player's own card has no tick, even when the player is ready.
    /// </summary>
    public bool IsTickShown => ReadyToBattle && !IsCurrent;

    public void InviteClickHandler() => OnInvite?.Invoke();

    public void ChangeClickHandler() => OnChange?.Invoke();

    public void ActivateMenu()
    {
        // False for players who don't lead the team, but also for the leader's own card and for
        // free slots. They all get the same message.
        if (!Model.IsMenuAllowed)
        {
            uiManager.ShowInfoMessage(localizer.Localize("TEAM_INVITE_NOT_LEADER_MESSAGE"));
            return;
        }
        IsMenuActivated = true;
        // Restarts the countdown. Without this, a menu activated again after 4 seconds would close
        // 1 second later.
        coroutineManager.KillCoroutines(_menuTag);
        coroutineManager.ExecuteWithDelay(() => IsMenuActivated = false, MenuSeconds, _menuTag);
    }

    /// <summary>
    /// Only the OK button has an effect on the team. Cancel is highlighted, and the other ways to
    /// close the box do nothing more.
    /// </summary>
    public void MenuKickPlayerFromGroup() => _dialogMessageBox = uiManager
        .SystemMessage("TEAM_INVITE_EXPEL_POPUP_HEADER", "TEAM_INVITE_EXPEL_POPUP_DESCRIPTION")
        .WithButton("CANCEL", null, isHighlighted: true)
        .WithCloseButton(static () => { })
        .WithNativeClose(nativeButtons, static () => { })
        .WithButton("BUTTON_OKAY_TEXT", Model.KickPlayerFromGroup, isHighlighted: false);

    protected override void OnInitialize()
    {
        // Must precede the subscription to PlayerDescriptor, whose handler uses the figure.
        _figure = new PlayerFigure(skeletons, Log, result => PlayerSkeltaSkeletonBuilderResult = result);
        _sticker.Load(Model.CompositeDisposable, result => StickerSkeltaSkeletonBuilderResult = result);
        // Drops a sticker that was set before this card existed, before the subscription below can
        // start it.
        Model.StickerShown = false;
        var owner = Model.CompositeDisposable;
        owner.Follow(Model, model => model.PlayerDescriptor, UpdatePlayer);
        owner.Follow(Model, model => model.Name, model => model.IsPlaceholder, UpdateName);
        owner.Follow(Model, model => model.StickerShown, UpdateStickerShown);
        // Keeps the icon until there is a new one.
        owner.Follow(Model, model => model.PerkSlotIconName, icon => PerkSlotIcon = string.IsNullOrEmpty(icon) ? PerkSlotIcon : icon);
        owner.Follow(Model, model => model.MemberStatus, UpdatePlayerStateLabel);
        // Covers a member replaced by another one, where IsPlaceholder stays false.
        Model.When(model => model.Id).Subscribe(_ => HideDialogMessages()).AddTo(owner);
        Model.When(model => model.IsPlaceholder).Subscribe(_ => HideDialogMessages()).AddTo(owner);
    }

    protected override void OnDispose()
    {
        (OnInvite, OnChange) = (null, null);
        // Comes before the sticker is disposed, because hiding still uses it.
        HideDialogMessages();
        // Clears the figure in the same way as a slot that loses its player.
        UpdatePlayer(null);
        StickerSkeltaSkeletonBuilderResult = null;
        _sticker.Dispose();
    }

    /// <summary>
    /// The name of a free slot contains a text key and is localized. A member's name is shown as it
    /// is, so it isn't taken for a key.
    /// </summary>
    private void UpdateName(string name, bool isPlaceholder) =>
        (PlayerItemGroups, Name) = isPlaceholder ? ("Loader", localizer.Localize(name)) : ("PlayerInfo", name);

    private void UpdatePlayer(PlayerDescriptor? player)
    {
        // Removes the former figure at once. The new one arrives through the callback given to
        // PlayerFigure in OnInitialize.
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure!.Show(player);
    }

    private void UpdateStickerShown(bool isShown)
    {
        StickerShown = isShown;
        // The callback resets the model rather than this card. The change comes back through the
        // subscription, so both flags agree.
        _sticker.SetShown(isShown, () => Model.StickerShown = false);
    }

    /// <summary>
    /// Inactive and OffTeamScreen share an animation and differ only in the text. A status added to
    /// the enum needs a case here, otherwise this throws.
    /// </summary>
    private void UpdatePlayerStateLabel(TeamInviteMemberStatus status)
    {
        var (key, animation) = status switch
        {
            TeamInviteMemberStatus.Inactive => ("TEAM_INVITE_NOT_ACTIVE_LABEL", "freezing_4"),
            TeamInviteMemberStatus.OffTeamScreen => ("TEAM_INVITE_NOT_HERE_LABEL", "freezing_4"),
            TeamInviteMemberStatus.OnTeamScreenNotReady => ("TEAM_INVITE_UNREADY_LABEL", "start_menu_idle_2"),
            TeamInviteMemberStatus.OnTeamScreenReady => ("TEAM_INVITE_READY_LABEL", "start_menu_idle_2"),
            _ => throw new ArgumentOutOfRangeException(nameof(status), status, "CurrentMemberStatus"),
        };
        (PlayerAnimationName, ReadyToBattleStateLabel) = (animation, localizer.Localize(key));
    }

    /// <summary>Hides the sticker, the menu and the dialog, which concern the previous member.</summary>
    private void HideDialogMessages()
    {
        // Hides it on the card only. The model resets its own StickerShown when it changes state.
        UpdateStickerShown(false);
        coroutineManager.KillCoroutines(_menuTag);
        IsMenuActivated = false;
        // The player may have closed the box already, so only one that is still initialized is
        // disposed.
        if (_dialogMessageBox is { IsInitialized: true } dialog)
            dialog.Dispose();
        _dialogMessageBox = null;
    }
}
