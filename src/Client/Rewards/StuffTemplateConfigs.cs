/*
 * Supplies the delays before and after a reward, by item type. RewardDelayConfig holds the
 * configured list and rejects duplicates when it is set. StuffTemplateConfigs indexes that list
 * once, at construction, and answers from the index. A type without an entry gets the default
 * constants, while a missing config makes both delays 0.
 */
using System.Text.Json;
using Client.Platform;

namespace Client.Rewards;

/// <summary>The delays between rewards that are shown one after another.</summary>
public interface IStuffTemplateConfigs
{
    /// <summary>Returns the time before the player can continue, in seconds.</summary>
    float GetRewardStartDelayForClientStuffType(ClientStuffType type);

    /// <summary>Returns the time between the player's click and the next reward, in seconds.</summary>
    float GetRewardEndDelayForClientStuffType(ClientStuffType type);
}

public interface IRewardDelayConfig : IBaseScriptableConfig
{
    IReadOnlyList<RewardDelays> RewardDelays { get; }
}

public sealed record RewardDelays(ClientStuffType ClientStuffType, float StartDelay, float EndDelay);

public sealed class RewardDelayConfig : BaseScriptableConfig, IRewardDelayConfig
{
    public const float StartDefaultDelay = 0.25f;
    public const float EndDefaultDelay = 0f;

    public IReadOnlyList<RewardDelays> RewardDelays
    {
        get;
        // Without a duplicate, FirstOrDefault gives null, the pattern fails and the list is kept.
        // A duplicate would otherwise surface later, as an ArgumentException from ToDictionary in
        // StuffTemplateConfigs.
        init => field = value.GroupBy(static delays => delays.ClientStuffType).FirstOrDefault(static same => same.Count() > 1) is { Key: var type }
            ? throw new JsonException($"there are two RewardDelays for {type}")
            : value;
    } = [];

    public override void Init()
    {
    }
}

/// <inheritdoc cref="IStuffTemplateConfigs"/>
public sealed class StuffTemplateConfigs(IRewardDelayConfig? config) : IStuffTemplateConfigs
{
    private readonly Dictionary<ClientStuffType, RewardDelays> _delays =
        config?.RewardDelays.ToDictionary(static delays => delays.ClientStuffType) ?? [];

    /// <summary>
    /// An entry with a StartDelay of 0 stays 0, since ?? replaces only null. The 0.25 applies when
    /// there is a config without an entry for the type.
    /// </summary>
    public float GetRewardStartDelayForClientStuffType(ClientStuffType type) =>
        _delays.GetValueOrDefault(type)?.StartDelay ?? (config is null ? 0f : RewardDelayConfig.StartDefaultDelay);

    public float GetRewardEndDelayForClientStuffType(ClientStuffType type) =>
        _delays.GetValueOrDefault(type)?.EndDelay ?? (config is null ? 0f : RewardDelayConfig.EndDefaultDelay);
}
