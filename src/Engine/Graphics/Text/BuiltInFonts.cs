using System.Reflection;

namespace Engine.Graphics;

/// <summary>
/// The weights of the typeface Inter, which a package carries as one resource: a length, a version, a count, for each file its
/// name, offset and length, then the files.
/// </summary>
internal static class BuiltInFonts
{
    private const string Package = "Avalonia.Fonts.Inter";
    private const string DefaultName = "Inter-Regular";

    private static readonly Dictionary<string, Font> Known = new(StringComparer.OrdinalIgnoreCase);

    public static Font Default { get; } = Read(DefaultName) ?? throw new InvalidDataException($"{Package} lacks {DefaultName}.");

    public static Font Find(string name)
    {
        lock (Known)
        {
            if (Known.TryGetValue(name, out var font))
                return font;
            if (Read(name) is not { } read)
            {
                GraphicsLog.ErrorOnce($"Font {name} wasn't found.");
                read = Default;
            }
            return Known[name] = read;
        }
    }

    private static Font? Read(string name)
    {
        if (name.Equals(DefaultName, StringComparison.OrdinalIgnoreCase) && Default is { } font)
            return font;
        var assembly = Assembly.LoadFrom(Path.Combine(AppContext.BaseDirectory, Package + ".dll"));
        using var stream = assembly.GetManifestResourceStream("!AvaloniaResources")!;
        using var reader = new BinaryReader(stream);
        var start = reader.ReadInt32() + sizeof(int);
        reader.ReadInt32();
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            var (path, offset, length) = (reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
            if (!Path.GetFileNameWithoutExtension(path).Equals(name, StringComparison.OrdinalIgnoreCase) || !path.EndsWith(".ttf"))
                continue;
            stream.Position = start + offset;
            return Font.Create(name, reader.ReadBytes(length));
        }
        return null;
    }
}
