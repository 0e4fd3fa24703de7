namespace Core.Client.Vellum;

/// <summary>The name and content of a file.</summary>
public sealed record TextAsset(string Name, byte[] Bytes);

/// <summary>A group of files that are loaded together.</summary>
public sealed class TextGroupAsset(string name, IReadOnlyList<TextAsset?> textAssets)
{
    public string Name => name;

    /// <summary>The files; a missing one is null.</summary>
    public IReadOnlyList<TextAsset?> TextAssets => textAssets;

    public static TextGroupAsset Read(string name, byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        var files = new TextAsset[reader.ReadInt32()];
        for (var i = 0; i < files.Length; i++)
            files[i] = new TextAsset(reader.ReadString(), reader.ReadBytes(reader.ReadInt32()));
        return new TextGroupAsset(name, files);
    }

    /// <summary>Serializes the files for <see cref="Read"/>.</summary>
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
