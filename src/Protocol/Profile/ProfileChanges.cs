/*
 * Supplies the reasons for profile changes, the inventory update results, the resource differences
 * and the player's unstored state.
 */
using Core.Collections;
using Game.Common.Definitions.Enums;
using Game.Common.Protocol;

namespace Game.Common.Entities.Enums
{
    /// <summary>Why a profile changed.</summary>
    public enum UserProfileChangeType
    {
        Undefined = 0,
        Battle = 1,
        /// <summary>
        /// Makes ProfileResources.Apply set amounts from the profile and ignore the differences.
        /// </summary>
        InitProfile = 2,
        Quest = 3,
        AdPoint = 4,
        Champ = 5,
        GameModeSlot = 6,
    }

    public enum UpdateInventoryStatus
    {
        Success = 0,
        NoCard = 1,
        NoMaterial = 2,
        NoResource = 3,
        NoGoldKroble = 4,
        UnknownError = 100,
    }
}

namespace Game.Common.Entities.Profile
{
    /// <summary>The differences that a change has made.</summary>
    [ProtoRecord]
    public sealed partial class UserProfileDiffDto
    {
        /// <summary>
        /// Signed amounts to add, not totals: with 100 held, -30 leaves 70. Apply skips zeros.
        /// </summary>
        public Dictionary<ResourceType, int> ResourcesDiff = [];
    }

    /// <summary>The current state of the player that isn't stored.</summary>
    [ProtoRecord]
    public sealed partial class RuntimeUserProfile : IDeepCloneable<RuntimeUserProfile>
    {
        public SortedSet<int>? ActiveSubscriptionGoodIds;

        /// <summary>
        /// Returns a new object per call, with ActiveSubscriptionGoodIds null.
        /// </summary>
        public static RuntimeUserProfile Default() => new();
    }
}
