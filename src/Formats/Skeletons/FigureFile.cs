namespace Formats.Skeletons;

/// <summary>A figure as it lies in a bundle.</summary>
/// <param name="Page">The name of the picture that its pieces lie on.</param>
/// <param name="Atlas">Where they lie: see <see cref="SkeletonFile.ReadAtlas"/>.</param>
/// <param name="Front">Or its only side: see <see cref="SkeletonFile.ReadSkeleton"/>.</param>
/// <param name="Back">Its other side, if it has one.</param>
/// <param name="Large">The name of the same figure with finer pictures, if there is one.</param>
public sealed record FigureFile(string Page, byte[] Atlas, byte[] Front, byte[]? Back, string? Large)
{
    public byte[] Write()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Page);
        writer.Write(Large ?? "");
        foreach (var part in (byte[]?[])[Atlas, Front, Back])
        {
            writer.Write(part?.Length ?? 0);
            writer.Write(part ?? []);
        }
        writer.Flush();
        return stream.ToArray();
    }

    public static FigureFile Read(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes, writable: false));
        try
        {
            var (page, large) = (reader.ReadString(), reader.ReadString());
            var (atlas, front, back) = (ReadPart(), ReadPart(), ReadPart());
            return new FigureFile(page, atlas, front, back.Length > 0 ? back : null, large.Length > 0 ? large : null);
        }
        catch (EndOfStreamException exception)
        {
            throw new InvalidDataException("The figure is cut short.", exception);
        }

        byte[] ReadPart()
        {
            var size = reader.ReadInt32();
            var part = reader.ReadBytes(Math.Max(size, 0));
            return part.Length == size ? part : throw new EndOfStreamException();
        }
    }
}
