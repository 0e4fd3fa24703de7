/*
 * Adds a static FromDescription to PlayerSkeltaSkeletonDescriptor, with which PlayerFigure turns a
 * player into the descriptor that it hands to the skeleton manager.
 */
using Client.Profile;
using Engine;
using Screens.Skeletons;

namespace Client.Skeletons;

/// <summary>Creates descriptors for the figures of players.</summary>
public static class PlayerSkeletons
{
    extension(PlayerSkeltaSkeletonDescriptor)
    {
        // The player's excluded slots count only if isForUI is true, and null means none.
        public static PlayerSkeltaSkeletonDescriptor FromDescription(
            PlayerDescriptor descriptor, SkeltaSkeletonType skeletonType, bool isForUI) => new(
            Time.SinceStart,
            isForUI,
            skeletonType,
            descriptor.SkinDef.Name ?? "",
            descriptor.SkinDef.ResourceId ?? "",
            isForUI ? [.. descriptor.PlayerDef.ExcludedSkeltaSlotsForUi ?? []] : [],
            [],
            [],
            [],
            []);
    }
}
