using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;

namespace Game.Common.Entities.Profile;

/// <summary>A change of one of the player's resources.</summary>
public readonly record struct ResourceChangeData(UserProfileChangeType ChangeType, ResourceType ResourceType, int OldValue, int NewValue);

/// <summary>
/// The amounts of the player's resources. The receiver tracks them apart from the profile, because changes contain differences; only the
/// initial profile sets the amounts.
/// </summary>
public sealed class ProfileResources
{
    private readonly Dictionary<ResourceType, int> _totals = [];

    public IReadOnlyDictionary<ResourceType, int> Totals => _totals;

    public int this[ResourceType resource] => _totals.GetValueOrDefault(resource);

    /// <summary>Sets an amount that the receiver has computed itself.</summary>
    public void Set(ResourceType resource, int total) => _totals[resource] = total;

    /// <summary>Takes over the amounts of a profile, and returns the resources that have changed. Those that it doesn't list stay.</summary>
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

    /// <summary>Applies the differences of a message and returns the changed amounts; none for an initial profile, which sets the amounts.</summary>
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
