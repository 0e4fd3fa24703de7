/*
 * Carries the identifiers of a build and prints them as JSON.
 */
namespace Game.Common.Definitions.Models;

/// <summary>The version of the running build.</summary>
public class GameVersion
{
    public int Version;
    public string Build;
    public string GitHash;
    public string SerializerHash;
    public string Branch;
    public string BattleProtocolHash;

    /// <summary>
    /// Version is quoted too, so it reads as a string, and null fields become empty strings.
    /// </summary>
    public override string ToString() =>
        $"{{\"Version\": \"{Version}\", \"Build\": \"{Build}\", \"Branch\": \"{Branch}\", \"GitHash\": \"{GitHash}\","
        + $" \"SerializerHash\": \"{SerializerHash}\", \"BattleProtocolHash\": \"{BattleProtocolHash}\"}}";
}
