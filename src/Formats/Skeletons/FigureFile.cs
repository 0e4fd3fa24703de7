namespace Formats.Skeletons;

/// <summary>A figure as it lies in a bundle.</summary>
/// <param name="Front">Or its only side.</param>
/// <param name="Back">Its other side, if it has one.</param>
/// <param name="Large">The name of the same figure with finer pictures, if there is one.</param>
public sealed record FigureFile(FigureSide Front, FigureSide? Back = null, string? Large = null)
{
    public byte[] Write()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Large ?? "");
        WriteSide(Front);
        if (Back is not null)
            WriteSide(Back);
        writer.Flush();
        return stream.ToArray();

        void WriteSide(FigureSide side)
        {
            writer.Write(side.Page);
            foreach (var part in (byte[]?[])[side.Skeleton, side.Atlas, side.Slots])
            {
                writer.Write(part?.Length ?? 0);
                writer.Write(part ?? []);
            }
        }
    }

    public static FigureFile Read(byte[] bytes)
    {
        using var stream = new MemoryStream(bytes, writable: false);
        using var reader = new BinaryReader(stream);
        try
        {
            var large = reader.ReadString();
            var front = ReadSide();
            var back = stream.Position < stream.Length ? ReadSide() : null;
            return new FigureFile(front, back, large.Length > 0 ? large : null);
        }
        catch (Exception exception) when (exception is IOException or FormatException)
        {
            throw new InvalidDataException("The figure is cut short.", exception);
        }

        FigureSide ReadSide()
        {
            var page = reader.ReadString();
            return new FigureSide(page, ReadPart() ?? [], ReadPart(), ReadPart());
        }

        byte[]? ReadPart()
        {
            var size = reader.ReadInt32();
            // The reader would make room for all of it first.
            return size < 0 || size > stream.Length - stream.Position ? throw new EndOfStreamException() : size > 0 ? reader.ReadBytes(size) : null;
        }
    }
}

/// <param name="Page">The name of the picture that its pieces lie on.</param>
/// <param name="Skeleton">See <see cref="SkeletonFile.ReadSkeleton"/>.</param>
/// <param name="Atlas">Where they lie there: see <see cref="SkeletonFile.ReadAtlas"/>. None when that of the front says it.</param>
/// <param name="Slots">For players: a JSON object of all bones that show something, each with the pictures that can be put there.</param>
public sealed record FigureSide(string Page, byte[] Skeleton, byte[]? Atlas, byte[]? Slots = null);
