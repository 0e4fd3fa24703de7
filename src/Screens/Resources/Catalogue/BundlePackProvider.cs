/*
 * Sorts bundle URLs into install packs with an ordered table of regular expressions. The table is
 * built once, in a static initializer, by a helper that turns a pack name and its patterns into
 * one entry per pattern. A lookup walks the entries from the top, returns the name beside the
 * first match, and falls back to a default pack if there is none. Scene bundles are the special
 * case: their pack name is a template that takes the scene's number from the URL.
 */
using System.Text.RegularExpressions;

namespace Screens.Resources;

/// <summary>Maps the URL of a bundle to the pack that it is installed with.</summary>
public interface IBundlePackProvider
{
    string GetPackName(string url);
}

/// <inheritdoc cref="IBundlePackProvider"/>
public sealed class BundlePackProvider : IBundlePackProvider
{
    private const string MainPack = "MainPack";
    /// <summary>
    /// Serves both as the name of the regex group that captures the number and, in braces, as the
    /// placeholder in the pack name. The two must stay the same, or the number is not filled in.
    /// </summary>
    private const string SubDirName = "SubDirName";

    // The first matching pattern wins.
    private static readonly (Regex Pattern, string Pack)[] Scheme =
    [
        .. Pack("VersionPack", "^version$", "^ios$", "^android$"),
        .. Pack("FirstLaunchPack", "^tutorials/.+$"),
        .. Pack("PreloaderPack", "^atlases/preloader/.+$", "^prefabs/preloader/.+$", "^textures/preloader/.+$"),
        .. Pack("Core", "^core/.+$", "^prefabs/screens/debugsettingsscreen$"),
        .. Pack(
            "Common",
            "^prefabs/screens/tooltip$",
            "^prefabs/screens/infomessagescreen",
            "^prefabs/screens/rateusscreen$",
            "^prefabs/screens/requesthandlerscreen$",
            "^prefabs/screens/sharescreen$",
            "^atlases/commonpvp(?:atlas)?$",
            "^atlases/treasurescreen(?:atlas)?$",
            "^atlases/krobleloader(?:atlas)?$",
            "^atlases/backgrounds(?:atlas)?$",
            "^atlases/masks(?:atlas)?$",
            "^atlases/specifics/chests(?:atlas)?$",
            "^atlases/specifics/skins(?:atlas)?$",
            "^atlases/specifics/quests(?:atlas)?$",
            "^atlases/specifics/pedestals(?:atlas)?$",
            "^atlases/commonmeta(?:atlas)?$",
            "^atlases/newcommon(?:atlas)?$",
            "^atlases/specifics/avatars(?:atlas)?$",
            "^atlases/matchesscreen",
            "^atlases/rateandsharescreen(?:atlas)?$",
            "^atlases/specifics/minimapavatars(?:atlas)?$",
            "^atlases/vippassscreen(?:atlas)?$",
            "^skeltas/characters/.+$",
            "^skeltas/ui/stickers$",
            "^skeltas/ui/getvip$",
            "^sounds/meta/matchmaking$",
            "^sounds/music/matchmaking$",
            "^sounds/stickers$",
            "^materials/.+$"),
        .. Pack(
            "BattleCommon",
            "^skeltas/(?:collectors|drops|effects|enemies|environment|graves|traps|activatables)/.+$",
            "^sounds/ui/matchresult$",
            "^sounds/music/matchresult$",
            "^sounds/matchresultplayerreaction$",
            "^sounds/match$",
            "^sounds/heroreaction$",
            "^sounds/ingameevent$",
            "^sounds/zombies/.+$",
            "^atlases/fx/fxcommonbattle$",
            "^fxs/prefabs/battle$",
            "^prefabs/informers/.+$",
            "^prefabs/scenes/common/.+$",
            "^prefabs/screens/startingmatchscreen$",
            "^prefabs/screens/matchresultsscreen$",
            "^prefabs/screens/coopmatchresultsscreen$",
            "^prefabs/screens/matchresultsplayerinfoscreenrevised$",
            "^prefabs/screens/mainhudmessagecontainer$",
            "^prefabs/screens/mainhudtosplit",
            "^prefabs/screens/mainhudflagcapture",
            "^prefabs/screens/mainhud$",
            "^prefabs/screens/mainhudvignette$",
            "^prefabs/screens/hatredscreen$",
            "^prefabs/screens/matchresultsplayerinfoscreen$",
            "^prefabs/screens/treasuryfirstemptyscreen$",
            "^prefabs/screens/treasuryemptyscreen$",
            "^prefabs/screens/matchresultslamascreen$",
            "^prefabs/screens/vippassofferbattlescreen$"),
        .. Pack(
            $"ScenePack_{{{SubDirName}}}",
            $"^atlases/scenes/(?<{SubDirName}>[0-9]+)/.+$",
            $"^sounds/music/scenes/(?<{SubDirName}>[0-9]+)+$",
            $"^textures/scenes/(?<{SubDirName}>[0-9]+)/.+$"),
    ];

    /// <summary>
    /// Matching is case-sensitive. "textures/scenes/12/sky" gives "ScenePack_12", "core/fonts"
    /// gives "Core", and "prefabs/screens/shop" or an empty URL matches nothing and gives
    /// "MainPack".
    /// </summary>
    public string GetPackName(string url)
    {
        foreach (var (pattern, pack) in Scheme)
        {
            var match = pattern.Match(url);
            // The replacement runs for every match but changes only names with the placeholder.
            // Other patterns lack the group, which yields an empty value instead of an exception,
            // so their names stay as they are.
            if (match.Success)
                return pack.Replace($"{{{SubDirName}}}", match.Groups[SubDirName].Value, StringComparison.Ordinal);
        }
        return MainPack;
    }

    /// <summary>
    /// Keeps the order of the arguments, which is therefore part of the precedence. The sequence is
    /// lazy, but the spread in the table reads it just once, so each regex is built a single time.
    /// A malformed pattern throws during static initialization, which makes the whole class
    /// unusable.
    /// </summary>
    private static IEnumerable<(Regex Pattern, string Pack)> Pack(string name, params string[] patterns) =>
        patterns.Select(pattern => (new Regex(pattern, RegexOptions.Multiline | RegexOptions.CultureInvariant), name));
}
