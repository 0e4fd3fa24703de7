using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Engine.Graphics;

/// <summary>
/// The weights of the typeface Inter. A package contains them as one resource: a length, a version and a count, the name, offset and length of
/// each file, and then the files.
/// </summary>
internal static class BuiltInFonts
{
    private const string Package = "Avalonia.Fonts.Inter";
    private const string ResourceName = "!AvaloniaResources";
    private const string DefaultName = "Inter-Regular";

    private static readonly Dictionary<string, Font> Fonts = new(StringComparer.OrdinalIgnoreCase);

    public static Font Default { get; } = Read(DefaultName) ?? throw new InvalidDataException($"{Package} lacks {DefaultName}.");

    public static Font Find(string name)
    {
        lock (Fonts)
        {
            if (Fonts.TryGetValue(name, out var font))
                return font;
            if (Read(name) is not { } read)
            {
                GraphicsLog.ErrorOnce($"Font {name} wasn't found.");
                read = Default;
            }
            return Fonts[name] = read;
        }
    }

    private static Font? Read(string name)
    {
        if (name.Equals(DefaultName, StringComparison.OrdinalIgnoreCase) && Default is { } font)
            return font;
        using var stream = File.OpenRead(Path.Combine(AppContext.BaseDirectory, Package + ".dll"));
        using var reader = new BinaryReader(stream);
        stream.Position = FindResource(stream);
        var start = stream.Position + reader.ReadInt32() + sizeof(int);
        reader.ReadInt32();
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var path = reader.ReadString();
            var offset = reader.ReadInt32();
            var length = reader.ReadInt32();
            if (!Path.GetFileNameWithoutExtension(path).Equals(name, StringComparison.OrdinalIgnoreCase) || !path.EndsWith(".ttf"))
                continue;
            stream.Position = start + offset;
            return Font.Create(name, reader.ReadBytes(length));
        }
        return null;
    }

    /// <summary>
    /// Returns the position of the resource in the file. The file isn't loaded as an assembly, because code that examines all loaded assemblies
    /// would fail: the UI toolkit that this one references isn't there.
    /// </summary>
    private static long FindResource(Stream stream)
    {
        using var library = new PEReader(stream, PEStreamOptions.LeaveOpen);
        var metadata = library.GetMetadataReader();
        var resource = metadata.ManifestResources.Select(metadata.GetManifestResource).Single(found => metadata.GetString(found.Name) == ResourceName);
        var headers = library.PEHeaders;
        headers.TryGetDirectoryOffset(headers.CorHeader!.ResourcesDirectory, out var resources);
        // Each resource starts with its length.
        return resources + resource.Offset + sizeof(int);
    }
}
