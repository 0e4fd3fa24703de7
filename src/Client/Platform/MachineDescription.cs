using System.Globalization;
using System.Runtime.InteropServices;
using Microsoft.Win32;

namespace Client.Platform;

/// <summary>What the system says about the machine. Where it says nothing, names are those of the system itself and numbers are 0.</summary>
internal static class MachineDescription
{
    private const string Hardware = @"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System";
    private const string WindowsProcessor = Hardware + @"\CentralProcessor\0";
    private const string WindowsDisplay =
        @"HKEY_LOCAL_MACHINE\SYSTEM\CurrentControlSet\Control\Class\{4d36e968-e325-11ce-bfc1-08002be10318}\0000";

    public static string Model { get; } =
        Find(ReadFile("/sys/devices/virtual/dmi/id/product_name"), Ask(Hardware + @"\BIOS", "SystemProductName")) ?? RuntimeInformation.OSDescription;

    public static string ProcessorType { get; } =
        Find(ReadProcessor("model name"), Ask(WindowsProcessor, "ProcessorNameString")) ?? RuntimeInformation.ProcessArchitecture.ToString();

    /// <summary>Megahertz.</summary>
    public static int ProcessorFrequency { get; } = (int)ToNumber(Find(ReadProcessor("cpu MHz"), Ask(WindowsProcessor, "~MHz")));

    /// <summary>Megabytes.</summary>
    public static int GraphicsMemorySize { get; } = (int)(ToNumber(
        Find(ReadFile("/sys/class/drm/card0/device/mem_info_vram_total"), Ask(WindowsDisplay, "HardwareInformation.qwMemorySize"))) / (1 << 20));

    private static string? Find(params ReadOnlySpan<string?> values)
    {
        foreach (var value in values)
        {
            if (!string.IsNullOrWhiteSpace(value))
                return value.Trim();
        }
        return null;
    }

    private static double ToNumber(string? text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;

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
            // Some systems keep it to themselves.
            return null;
        }
    }

    private static string? Ask(string key, string name) =>
        OperatingSystem.IsWindows() ? Convert.ToString(Registry.GetValue(key, name, null), CultureInfo.InvariantCulture) : null;
}
