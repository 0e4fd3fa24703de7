using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;

namespace GameServer.Players;

/// <summary>
/// A change of a player by a request or a match. It is made on a copy, which is used once it is stored, so a rejected request has no effect.
/// </summary>
internal sealed class ProfileChange(Player player, UserProfileChangeType type = UserProfileChangeType.Undefined)
{
    // Not copied, because the resources of stored profiles are never modified.
    private readonly IReadOnlyDictionary<ResourceType, int> _before = player.Profile.Resources;

    public Player Player { get; } = player;

    public PlayerSave Save { get; } = player.Save.Copy();

    public UserProfileEntry Profile => Save.Profile;

    public UserProfileChangeType Type { get; set; } = type;

    /// <summary>Whether the change is stored. Otherwise it is discarded.</summary>
    public bool IsAccepted { get; private set; }

    public int this[ResourceType resource] => Profile.Resources.GetValueOrDefault(resource);

    public void Accept() => IsAccepted = true;

    /// <summary>Adds an amount, which may be negative. The total stays between 0 and the largest integer.</summary>
    public void Add(ResourceType resource, long amount) =>
        Profile.Resources[resource] = (int)Math.Clamp(this[resource] + amount, 0, int.MaxValue);

    public bool TryPay(ResourceType resource, int price)
    {
        if (price < 0 || this[resource] < price)
            return false;
        Add(resource, -price);
        return true;
    }

    /// <summary>Uses up the boosters of a match. Those that were bought for it are not in stock.</summary>
    public void UseUpBoosters(GameModeCode mode)
    {
        foreach (var used in Profile.GetBoosters(mode))
        {
            if (!Save.BoughtBoosters.Remove(used))
                TryPay(used.ConvertToResourceType(), 1);
            Profile.ActiveBattleBoosters.Remove(used);
        }
    }

    /// <summary>Returns the message to the client. It lists only resources that have changed, because clients add up the differences.</summary>
    public PlayerMessage.ChangeProfileS2C ToMessage() => new()
    {
        Profile = Profile,
        ChangeType = Type,
        Diff = new()
        {
            ResourcesDiff = Profile.Resources.Select(total => KeyValuePair.Create(total.Key, total.Value - _before.GetValueOrDefault(total.Key)))
                .Where(static gain => gain.Value != 0)
                .ToDictionary(),
        },
    };
}
