using ContentBuilder.Assets;

namespace ContentBuilder.Figures;

/// <summary>
/// The files of one figure: "enemies/fat_body.svg", or "characters/pocko_default" with ".front.svg" and ".back.svg". It may have clips of its own in
/// "enemies/fat_body.clips", and others that all figures of its folder share in "enemies/enemies.clips".
/// </summary>
/// <param name="Name">The name with its folder, in lower case: "enemies/fat_body".</param>
/// <param name="Front">The front, or the only side.</param>
/// <param name="Back">The back, or null if there is none.</param>
/// <param name="Clips">The clip files, those of the figure itself first.</param>
internal sealed record FigureFiles(string Name, string Front, string? Back, string[] Clips)
{
    public const string Folder = "figures";

    /// <summary>The placeholder for missing figures.</summary>
    private const string StandIn = "missing";

    private const string FrontEnding = ".front.svg";
    private const string BackEnding = ".back.svg";

    /// <summary>The id by which the game requests the figure.</summary>
    public string ResourceId => Name == StandIn ? $"{AssetCompiler.StandInPrefix}skeltas" : $"skeltas_{Name.Replace('/', '_')}";

    /// <summary>Whether the first clip file belongs to this figure alone.</summary>
    public bool HasOwnClips => Clips.Length > 0 && Path.GetFileNameWithoutExtension(Clips[0]) == Path.GetFileName(Name);

    public IEnumerable<string> Sides => Back is null ? [Front] : [Front, Back];

    /// <summary>The drawings of its folder, which share their clips.</summary>
    public IEnumerable<string> Neighbours => SourceFiles.Enumerate(Path.GetDirectoryName(Front)!, "*.svg", SearchOption.TopDirectoryOnly);

    public IEnumerable<string> All => Drawing.FindFiles(Sides).Concat(Clips);

    /// <summary>Finds all figures in the folder "figures". Drawings in "parts" are only used by others.</summary>
    public static IEnumerable<FigureFiles> Find(string contentFolder)
    {
        var root = Path.Combine(contentFolder, Folder);
        if (!Directory.Exists(root))
            yield break;
        foreach (var path in SourceFiles.Enumerate(root, "*.svg"))
        {
            var name = Path.GetRelativePath(root, path).Replace('\\', '/');
            if (name.StartsWith("parts/", StringComparison.Ordinal) || name.EndsWith(BackEnding, StringComparison.Ordinal))
                continue;
            var isSided = name.EndsWith(FrontEnding, StringComparison.Ordinal);
            var stem = path[..^(isSided ? FrontEnding.Length : ".svg".Length)];
            var folder = Path.GetDirectoryName(path)!;
            string[] clips = [$"{stem}.clips", Path.Combine(folder, $"{Path.GetFileName(folder)}.clips")];
            yield return new FigureFiles(
                Path.GetRelativePath(root, stem).Replace('\\', '/').ToLowerInvariant(),
                path,
                isSided && File.Exists(stem + BackEnding) ? stem + BackEnding : null,
                [.. clips.Where(File.Exists)]);
        }
    }
}
