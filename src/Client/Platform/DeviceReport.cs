/*
 * Builds two plain texts from the client's identity, one about the machine and one about the
 * version, with invariant formatting so that reports from different systems can be compared.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Engine.Graphics;
using Engine.Hosting;

namespace Client.Platform;

/// <summary>Describes the device and the program's version for support and debugging.</summary>
public static class DeviceReport
{
    public static string DescribeDevice(this IClientIdentity identity)
    {
        ArgumentNullException.ThrowIfNull(identity);
        var (device, graphics) = (identity.DeviceInfo, GraphicsDevice.Describe());
        // The screen size is read from the window at the time of the call, whereas the one in
        // DeviceInfo dates from the creation of the identity and may be outdated after a resize.
        return string.Create(CultureInfo.InvariantCulture, $"""
            Device model: {device.DeviceModel}
            OS: {RuntimeInformation.OSDescription}
            Processor type: {device.ProcessorType}
            Processor frequency: {device.ProcessorFrequency}
            System memory size: {device.SystemMemorySize}
            Graphics device vendor: {graphics.Vendor}
            Graphics device name: {graphics.Name}
            Graphics device version: {graphics.Version}
            Graphics memory size: {device.GraphicsMemorySize}
            Screen size: {GameWindow.Width}x{GameWindow.Height}
            Device ID: {identity.UniqueId}
            """);
    }

    public static string DescribeVersion(this IClientIdentity identity)
    {
        ArgumentNullException.ThrowIfNull(identity);
        var version = identity.GameVersion;
        // Without a version, the labels remain and their values are empty, so the report can still
        // be written.
        return string.Create(CultureInfo.InvariantCulture, $"""
            Git hash: {version?.GitHash}
            Branch: {version?.Branch}
            Build: {version?.Build}
            Version: {version?.Version}
            SerializerHash: {version?.SerializerHash}
            """);
    }
}
