/*
 * Collects hardware facts once, when the class is first used, and keeps them in static properties.
 * Each property reads a Linux system file and a Windows registry value, and Find takes the first
 * that has text. Readers yield null or blank text for a missing source, so the same expressions
 * work on both systems.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Microsoft.Win32;

namespace Client.Platform;

/// <summary>The hardware, as the operating system reports it. Missing names are replaced by those of the system, missing numbers by 0.</summary>
internal static class MachineDescription
{
    private const string Hardware = @"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System";
    private const string WindowsProcessor = Hardware + @"\CentralProcessor\0";
    private const string WindowsDisplay =
        @"HKEY_LOCAL_MACHINE\SYSTEM\CurrentControlSet\Control\Class\{4d36e968-e325-11ce-bfc1-08002be10318}\0000";

    public static string Model { get; } =
        Find(ReadFile("/sys/devices/virtual/dmi/id/product_name"), ReadRegistry(Hardware + @"\BIOS", "SystemProductName")) ?? RuntimeInformation.OSDescription;

    public static string ProcessorType { get; } =
        Find(ReadProcessor("model name"), ReadRegistry(WindowsProcessor, "ProcessorNameString")) ?? RuntimeInformation.ProcessArchitecture.ToString();

    /// <summary>In megahertz.</summary>
    public static int ProcessorFrequency { get; } = (int)ToNumber(Find(ReadProcessor("cpu MHz"), ReadRegistry(WindowsProcessor, "~MHz")));

    /// <summary>In megabytes.</summary>
    public static int GraphicsMemorySize { get; } = (int)(ToNumber(
        Find(ReadFile("/sys/class/drm/card0/device/mem_info_vram_total"), ReadRegistry(WindowsDisplay, "HardwareInformation.qwMemorySize"))) / (1 << 20));

    /// <summary>
    /// Skips blank values as well as null, and trims the result, which removes line ends from files
    /// and the space after the colon in processor entries.
    /// </summary>
    private static string? Find(params ReadOnlySpan<string?> values)
    {
        foreach (var value in values)
        {
            if (!string.IsNullOrWhiteSpace(value))
                return value.Trim();
        }
        return null;
    }

    /// <summary>
    /// Parses with a decimal point whatever the user's culture: "2400.75" becomes 2400.75, which
    /// the cast for the frequency cuts to 2400. Null or unreadable text gives 0.
    /// </summary>
    private static double ToNumber(string? text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>
    /// Takes what follows the colon in the first matching line, so with several cores the first one
    /// listed counts.
    /// </summary>
    private static string? ReadProcessor(string name) => ReadFile("/proc/cpuinfo")?.Split('\n')
        .Where(line => line.StartsWith(name, StringComparison.Ordinal))
        .Select(static line => line[(line.IndexOf(':', StringComparison.Ordinal) + 1)..])
        .FirstOrDefault();

    private static string? ReadFile(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllText(path) : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Some systems deny access to these files.
            return null;
        }
    }

    /// <summary>
    /// The check comes first because the registry exists only on Windows. Numeric values become
    /// invariant text, which ToNumber can read back.
    /// </summary>
    private static string? ReadRegistry(string key, string name) =>
        OperatingSystem.IsWindows() ? Convert.ToString(Registry.GetValue(key, name, null), CultureInfo.InvariantCulture) : null;
}
