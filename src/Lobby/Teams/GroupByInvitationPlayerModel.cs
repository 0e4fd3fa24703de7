/*
 * Keeps the observable state of one team slot, which is either free or bound to a member.
 * PlaceholderState writes fixed values, while PlayerState subscribes to a member's data and lets
 * the properties change with it. Both start by clearing the subscriptions in _member, so the slot
 * never listens to two members. The right to remove a member isn't part of that data:
 * CalculateMenuAllowed has to be called again after either method.
 */
using Client.Widgets;
using Core.Rx.IoC;

namespace Lobby.Teams;

/// <summary>A slot in the team, with or without a member.</summary>
public sealed partial class GroupByInvitationPlayerModel(IRoomController roomController, ILogger log)
    : ModelBase<GroupByInvitationPlayerModel>(log), IStickerCard
{
    /// <summary>
    /// Holds the subscriptions to the current member. It is cleared at each change of state and
    /// disposed only with the model, so that it can be filled again.
    /// </summary>
    private readonly ICompositeDisposable _member = RxExtensions.CreateCompositeDisposable();
    /// <summary>
    /// Null before initialization, after disposal, or if there was no room at initialization.
    /// Kicking does nothing then.
    /// </summary>
    private IGroupByInvitationContext? _context;

    [Observable] public partial long Id { get; private set; }

    [Observable] public partial string Name { get; private set; } = "";

    [Observable] public partial int Level { get; private set; }

    [Observable] public partial bool IsPlaceholder { get; private set; }

    [Observable] public partial bool IsCurrent { get; private set; }

    [Observable] public partial bool IsLeader { get; private set; }

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    [Observable] public partial int PedestalId { get; private set; }

    [Observable] public partial string? PerkSlotIconName { get; private set; }

    [Observable] public partial TeamInviteMemberStatus MemberStatus { get; private set; }

    /// <summary>The position on the screen.</summary>
    [Observable] public partial int SortIndex { get; set; }

    /// <summary>Whether the player can remove this member from the team.</summary>
    [Observable] public partial bool IsMenuAllowed { get; private set; }

    [Observable] public partial bool StickerShown { get; set; }

    [Observable] public partial string StickerAnimationName { get; private set; } = "";

    [Observable] public partial string StickerSkinName { get; private set; } = "";

    /// <summary>
    /// The index is both the position and the number in the name: 3 gives "{{MATCHMAKING_PLAYER}}
    /// 3".
    /// </summary>
    public void PlaceholderState(int index)
    {
        // Comes first, since a member that is still followed could overwrite the values below.
        _member.Clear();
        IsPlaceholder = true;
        SortIndex = index;
        Id = 0;
        // The card localizes the key in braces.
        Name = $"{{{{MATCHMAKING_PLAYER}}}} {index}";
        Level = 0;
        PlayerDescriptor = null;
        PedestalId = 0;
        PerkSlotIconName = null;
        IsCurrent = false;
        IsLeader = false;
        IsMenuAllowed = false;
        StickerShown = false;
        MemberStatus = TeamInviteMemberStatus.Inactive;
    }

    /// <summary>Shows a member and follows its changes, until the slot is cleared or reassigned.</summary>
    public void PlayerState(GroupByInvitationPlayerData data)
    {
        ArgumentNullException.ThrowIfNull(data);
        // Runs after the null check, so a rejected call leaves the former member in place.
        // SortIndex isn't set here and keeps its value.
        _member.Clear();
        _member.Follow(data, data => data.Id, value => Id = value);
        _member.Follow(data, data => data.Name, value => Name = value);
        _member.Follow(data, data => data.Level, value => Level = value);
        _member.Follow(data, data => data.Descriptor, value => PlayerDescriptor = value);
        _member.Follow(data, data => data.IsCurrent, value => IsCurrent = value);
        _member.Follow(data, data => data.IsLeader, value => IsLeader = value);
        _member.Follow(data, data => data.PedestalId, value => PedestalId = value);
        _member.Follow(data, data => data.PerkSlotIconName, value => PerkSlotIconName = value);
        _member.Follow(data, data => data.MemberStatus, value => MemberStatus = value);
        IsPlaceholder = false;
        // Stays false until CalculateMenuAllowed runs, because the data doesn't tell whether the
        // current player leads the team.
        IsMenuAllowed = false;
        StickerShown = false;
    }

    /// <summary>
    /// Reads IsCurrent and IsPlaceholder as they are now, so call it after they are set. Leaders
    /// get false for their own card and for free slots.
    /// </summary>
    public void CalculateMenuAllowed(bool isCurrentPlayerLeader) => IsMenuAllowed = isCurrentPlayerLeader && !IsCurrent && !IsPlaceholder;

    public void KickPlayerFromGroup() => _context?.KickPlayerFromGroup(Id);

    public void ShowSticker(MatchmakingStickerData sticker)
    {
        // Reset first, so that the same sticker is animated again.
        StickerAnimationName = "";
        StickerAnimationName = sticker.Animation;
        StickerSkinName = sticker.Skin;
        // Set last, so that whoever reacts to it finds the animation and skin of this sticker.
        StickerShown = true;
    }

    protected override void OnInitialize() => _context = roomController.Room?.RequestContext<IGroupByInvitationContext>();

    protected override void OnDispose()
    {
        _context = null;
        _member.Dispose();
    }
}
