using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;

namespace GameServer.Players;

/// <summary>
/// What a request or a match changes of a player, on a copy: it counts once it is stored, and a refusal leaves nothing behind.
/// </summary>
internal sealed class ProfileChange(Player player, UserProfileChangeType type = UserProfileChangeType.Undefined)
{
    // A stored profile never changes.
    private readonly IReadOnlyDictionary<ResourceType, int> _before = player.Profile.Resources;

    public Player Player { get; } = player;

    public PlayerSave Save { get; } = player.Save.Copy();

    public UserProfileEntry Profile => Save.Profile;

    public UserProfileChangeType Type { get; set; } = type;

    /// <summary>Without it the change is dropped.</summary>
    public bool IsAccepted { get; private set; }

    public int this[ResourceType resource] => Profile.Resources.GetValueOrDefault(resource);

    public void Accept() => IsAccepted = true;

    /// <summary>Totals end at zero and at the largest number.</summary>
    public void Add(ResourceType resource, long amount) =>
        Profile.Resources[resource] = (int)Math.Clamp(this[resource] + amount, 0, int.MaxValue);

    public bool TryPay(ResourceType resource, int price)
    {
        if (price < 0 || this[resource] < price)
            return false;
        Add(resource, -price);
        return true;
    }

    /// <summary>A match has begun with them. Those that were bought for it have never been in stock.</summary>
    public void UseUpBoosters(GameModeCode mode)
    {
        foreach (var used in Profile.GetBoosters(mode))
        {
            if (!Save.BoughtBoosters.Remove(used))
                TryPay(used.ConvertToResourceType(), 1);
            Profile.ActiveBattleBoosters.Remove(used);
        }
    }

    /// <summary>Clients add up what they are told, so that only what has changed is in it.</summary>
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
