using System.Globalization;
using System.Reflection;
using Core.Client.UI;
using Engine.Hosting;
using Game.Common.Definitions.Models;
using Game.Common.Protocol;
using Screens.Storage;

namespace Client.Platform;

/// <summary>Describes the client to the server: its user, device, platform and version.</summary>
public interface IClientIdentity
{
    /// <summary>A random id for this user on this machine.</summary>
    string UniqueId { get; }

    /// <summary>The id for the attribution service, or null if that is turned off.</summary>
    string? AttributionId { get; set; }

    PlayerMessage.PlatformCode Platform { get; }

    /// <summary>The value of the user's <see cref="SystemLanguage"/>.</summary>
    int Language { get; }

    int Version { get; }

    /// <summary>The offset from UTC in whole hours, without daylight saving time.</summary>
    int Timezone { get; }

    /// <summary>The hash of the match protocol. Client and server need the same one.</summary>
    string BattleProtocol { get; }

    GameVersion GameVersion { get; }

    DeviceInfo DeviceInfo { get; }
}

public sealed class ClientIdentity : IClientIdentity
{
    private const string UniqueIdKey = "DeviceUniqueId";

    public ClientIdentity(ILocalPlayerPrefs preferences)
    {
        ArgumentNullException.ThrowIfNull(preferences);
        // A random id protects the player's privacy better than one derived from the hardware.
        UniqueId = preferences.GetString(UniqueIdKey) is { Length: > 0 } storedId
            ? storedId
            : preferences.GetOrAddString(UniqueIdKey, Guid.NewGuid().ToString("N"));
    }

    public string UniqueId { get; }

    public string? AttributionId { get; set; }

    /// <summary>Always unknown on desktops, because clients only report mobile platforms.</summary>
    public PlayerMessage.PlatformCode Platform => PlayerMessage.PlatformCode.Unknown;

    public int Language { get; } = (int)DeviceLanguage.Current;

    public int Version => GameVersion.Version;

    public int Timezone { get; } = TimeZoneInfo.Local.BaseUtcOffset.Hours;

    public string BattleProtocol => GameVersion.SerializerHash;

    public GameVersion GameVersion { get; } = ReadVersion();

    public DeviceInfo DeviceInfo { get; } = new()
    {
        DeviceModel = MachineDescription.Model,
        ProcessorType = MachineDescription.ProcessorType,
        ProcessorFrequency = MachineDescription.ProcessorFrequency,
        GraphicsMemorySize = MachineDescription.GraphicsMemorySize,
        SystemMemorySize = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20),
        ScreenWidth = GameWindow.Width,
        ScreenHeight = GameWindow.Height,
    };

    public override string ToString() => $"UniqueId: {UniqueId} P: {Platform}  GV: {GameVersion}";

    /// <summary>Reads the version that the build has written into the assembly.</summary>
    private static GameVersion ReadVersion()
    {
        var program = Assembly.GetEntryAssembly() ?? typeof(ClientIdentity).Assembly;
        var (version, hash) = (program.GetName().Version!, Game.Common.Fight.BattleProtocol.Hash);
        var revision = program.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion.Split('+') ?? [];
        return new GameVersion
        {
            // 1.2.3 becomes 10203.
            Version = (version.Major * 10000) + (version.Minor * 100) + version.Build,
            Build = version.Build.ToString(CultureInfo.InvariantCulture),
            GitHash = revision.Length > 1 ? revision[1] : "",
            Branch = "",
            SerializerHash = hash,
            BattleProtocolHash = hash,
        };
    }
}
