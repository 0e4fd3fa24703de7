using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;

namespace Game.Common.Entities.Profile;

/// <summary>One total of the player has changed.</summary>
public readonly record struct ResourceChangeData(UserProfileChangeType ChangeType, ResourceType ResourceType, int OldValue, int NewValue);

/// <summary>
/// The player's totals as a receiver keeps them, apart from the profile: a change brings what was gained and lost, and only a
/// profile that is sent anew brings totals.
/// </summary>
public sealed class ProfileResources
{
    private readonly Dictionary<ResourceType, int> _totals = [];

    public IReadOnlyDictionary<ResourceType, int> Totals => _totals;

    public int this[ResourceType resource] => _totals.GetValueOrDefault(resource);

    /// <summary>For totals that the receiver computes himself.</summary>
    public void Set(ResourceType resource, int total) => _totals[resource] = total;

    /// <summary>Takes over the totals of a profile, and names those that are others now. Those it does not list stay.</summary>
    public IReadOnlyList<ResourceType> Replace(UserProfileEntry profile)
    {
        var changes = new List<ResourceType>();
        foreach (var (resource, total) in profile.Resources ?? [])
        {
            if (this[resource] != total)
                changes.Add(resource);
            _totals[resource] = total;
        }
        return changes;
    }

    /// <summary>Takes over what a message changes, and tells each total that gained or lost by it.</summary>
    public IReadOnlyList<ResourceChangeData> Apply(PlayerMessage.ChangeProfileS2C message)
    {
        var changes = new List<ResourceChangeData>();
        if (message.Profile is null)
            return changes;
        if (message.ChangeType == UserProfileChangeType.InitProfile)
        {
            Replace(message.Profile);
            return changes;
        }

        foreach (var (resource, gain) in message.Diff?.ResourcesDiff ?? [])
        {
            if (gain == 0)
                continue;
            var old = this[resource];
            _totals[resource] = old + gain;
            changes.Add(new ResourceChangeData(message.ChangeType, resource, old, old + gain));
        }
        return changes;
    }
}
