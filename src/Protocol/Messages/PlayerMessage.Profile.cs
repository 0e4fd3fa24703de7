/*
 * Carries the player's profile and the requests that change it: name, avatar, privacy policy,
 * tutorial, characters, inventory and cards. A request with an answer names the answer's type
 * through RpcRequestPlayerMessage. Most answers hold a status or no fields of their own; changed
 * profile data has its own message, ChangeProfileS2C, which derives straight from PlayerMessage
 * and isn't tied to a request. A client therefore can't take the new state of a character from
 * UpdateCharacterS2C, which has just a status.
 */
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Profile;

namespace Game.Common.Protocol;

// Messages for the player's profile, and for the changes that players make to it themselves.
public abstract partial class PlayerMessage
{
    /// <summary>
    /// Success is 0 here, while StatusCode uses 0 for Error, so the two can't be compared by
    /// number. A ChangeNameS2C whose status was never set reads as Success, so a failure must be
    /// set explicitly.
    /// </summary>
    public enum ChangeNameStatus
    {
        Success = 0,
        InvalidLength = 1,
        Duplicate = 2,
        ServerError = 3,
    }

    [ProtoSubtype(Type.GetProfileC2S)]
    public sealed partial class GetProfileC2S : RpcRequestPlayerMessage<GetProfileS2C>;

    [ProtoSubtype(Type.GetProfileS2C)]
    public sealed partial class GetProfileS2C : RpcPlayerMessage
    {
        public UserProfileEntry? Profile;
    }

    [ProtoSubtype(Type.ChangeProfileS2C)]
    public sealed partial class ChangeProfileS2C : PlayerMessage
    {
        /// <summary>The new profile, or null if only the runtime profile has changed.</summary>
        public UserProfileEntry? Profile;

        /// <summary>
        /// Arrives without a profile when nothing else has changed, so a receiver must check
        /// Profile for null before it replaces the one it holds, or it would lose its data.
        /// </summary>
        public RuntimeUserProfile? RuntimeProfile;
        /// <summary>
        /// Has to be checked before Diff is used: with InitProfile the amounts come from Profile,
        /// so Diff must not be applied on top of them.
        /// </summary>
        public UserProfileChangeType ChangeType;

        /// <summary>The resources gained and lost. Only with <c>InitProfile</c>, the amounts in the profile count instead.</summary>
        public UserProfileDiffDto? Diff;
    }

    [ProtoSubtype(Type.SetTutorialShownC2S)]
    public sealed partial class SetTutorialShownC2S : RpcRequestPlayerMessage<SetTutorialShownS2C>;

    [ProtoSubtype(Type.SetTutorialShownS2C)]
    public sealed partial class SetTutorialShownS2C : RpcPlayerMessage;

    [ProtoSubtype(Type.ChangeNameC2S)]
    public sealed partial class ChangeNameC2S : RpcRequestPlayerMessage<ChangeNameS2C>
    {
        public string? Name;
    }

    [ProtoSubtype(Type.ChangeNameS2C)]
    public sealed partial class ChangeNameS2C : RpcPlayerMessage
    {
        public ChangeNameStatus Status;
    }

    /// <summary>Reports a completed scenario of the meta tutorial.</summary>
    [ProtoSubtype(Type.SaveCompletedScenarioC2S)]
    public sealed partial class SaveCompletedScenarioC2S : PlayerMessage
    {
        /// <summary>
        /// The byte limits scenario ids to the range from 0 to 255.
        /// </summary>
        public byte ScenarioId;
    }

    [ProtoSubtype(Type.SkipMetaTutorialC2S)]
    public sealed partial class SkipMetaTutorialC2S : RpcRequestPlayerMessage<SkipMetaTutorialS2C>;

    [ProtoSubtype(Type.SkipMetaTutorialS2C)]
    public sealed partial class SkipMetaTutorialS2C : RpcPlayerMessage;

    [ProtoSubtype(Type.AcceptPrivacyPolicyC2S)]
    public sealed partial class AcceptPrivacyPolicyC2S : RpcRequestPlayerMessage<AcceptPrivacyPolicyS2C>
    {
        public int PolicyVersion;
    }

    [ProtoSubtype(Type.AcceptPrivacyPolicyS2C)]
    public sealed partial class AcceptPrivacyPolicyS2C : RpcPlayerMessage;

    [ProtoSubtype(Type.SetAvatarC2S)]
    public sealed partial class SetAvatarC2S : RpcRequestPlayerMessage<SetAvatarS2C>
    {
        public int AvatarId;
    }

    [ProtoSubtype(Type.SetAvatarS2C)]
    public sealed partial class SetAvatarS2C : RpcPlayerMessage
    {
        public StatusCode Status;
    }

    [ProtoSubtype(Type.GetAnotherUserProfileC2S)]
    public sealed partial class GetAnotherUserProfileC2S : RpcRequestPlayerMessage<GetAnotherUserProfileS2C>
    {
        public long UserId;
    }

    [ProtoSubtype(Type.GetAnotherUserProfileS2C)]
    public sealed partial class GetAnotherUserProfileS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        /// <summary>
        /// Has the type that UserInfoS2C and AccountLinkS2C also use to describe a player, whereas
        /// GetProfileS2C sends the player's own profile as a UserProfileEntry. It can be null, so a
        /// reader has to check it.
        /// </summary>
        public UserProfileStatsEntry? Profile;
    }

    /// <summary>Upgrades a character to its next level.</summary>
    [ProtoSubtype(Type.UpdateCharacterC2S)]
    public sealed partial class UpdateCharacterC2S : RpcRequestPlayerMessage<UpdateCharacterS2C>
    {
        /// <summary>
        /// No target level is sent: the next level follows from the one that the character has when
        /// the request is handled, so two requests in a row ask for two upgrades.
        /// </summary>
        public int CharacterId;
    }

    [ProtoSubtype(Type.UpdateCharacterS2C)]
    public sealed partial class UpdateCharacterS2C : RpcPlayerMessage
    {
        public UpdateInventoryStatus Status;
    }

    [ProtoSubtype(Type.TryCharacterC2S)]
    public sealed partial class TryCharacterC2S : RpcRequestPlayerMessage<TryCharacterS2C>
    {
        /// <summary>
        /// TryCharacterS2C has no field for a result, so the client learns from it just that the
        /// request was answered.
        /// </summary>
        public int CharacterId;
    }

    [ProtoSubtype(Type.TryCharacterS2C)]
    public sealed partial class TryCharacterS2C : RpcPlayerMessage;

    [ProtoSubtype(Type.SelectInventoryC2S)]
    public sealed partial class SelectInventoryC2S : RpcRequestPlayerMessage<SelectInventoryS2C>
    {
        /// <summary>The new item for each type that changes.</summary>
        public Dictionary<InventoryItemType, int>? SelectedItems = [];

        /// <summary>The character that gets the items; 0 to select the character itself.</summary>
        public int TargetCharacterId;
    }

    [ProtoSubtype(Type.SelectInventoryS2C)]
    public sealed partial class SelectInventoryS2C : RpcPlayerMessage
    {
        public StatusCode StatusCode;
    }

    [ProtoSubtype(Type.UpgradeInventoryItemC2S)]
    public sealed partial class UpgradeInventoryItemC2S : RpcRequestPlayerMessage<UpgradeInventoryItemS2C>
    {
        public int ItemId;
    }

    [ProtoSubtype(Type.UpgradeInventoryItemS2C)]
    public sealed partial class UpgradeInventoryItemS2C : RpcPlayerMessage
    {
        public StatusCode StatusCode;
    }

    /// <summary>Turns all universal cards into cards of one character.</summary>
    [ProtoSubtype(Type.ConvertUniversalCardsC2S)]
    public sealed partial class ConvertUniversalCardsC2S : RpcRequestPlayerMessage<ConvertUniversalCardsS2C>
    {
        /// <summary>
        /// No amount is sent, because the conversion takes all universal cards; a client can't ask
        /// to convert a part of them.
        /// </summary>
        public int CharacterId;
    }

    [ProtoSubtype(Type.ConvertUniversalCardsS2C)]
    public sealed partial class ConvertUniversalCardsS2C : RpcPlayerMessage
    {
        public StatusCode Status;
        public StuffRewardDescription?[]? Rewards;
    }
}
