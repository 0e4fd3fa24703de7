namespace Core.Client.Vellum;

/// <summary>A file with its name.</summary>
public sealed record TextAsset(string Name, byte[] Bytes);

/// <summary>Files that are loaded together.</summary>
public sealed class TextGroupAsset(string name, IReadOnlyList<TextAsset?> textAssets)
{
    public string Name => name;

    /// <summary>One may be missing.</summary>
    public IReadOnlyList<TextAsset?> TextAssets => textAssets;

    public static TextGroupAsset Read(string name, byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        var files = new TextAsset[reader.ReadInt32()];
        for (var i = 0; i < files.Length; i++)
            files[i] = new TextAsset(reader.ReadString(), reader.ReadBytes(reader.ReadInt32()));
        return new TextGroupAsset(name, files);
    }

    /// <summary>What <see cref="Read"/> reads.</summary>
    public byte[] Write()
    {
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(textAssets.Count);
        foreach (var file in textAssets)
        {
            writer.Write(file!.Name);
            writer.Write(file.Bytes.Length);
            writer.Write(file.Bytes);
        }
        return bytes.ToArray();
    }
}
