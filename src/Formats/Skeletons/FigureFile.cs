namespace Formats.Skeletons;

/// <summary>A figure as it is stored in a bundle.</summary>
/// <param name="Front">The front, or the only side.</param>
/// <param name="Back">The back, if there is one.</param>
/// <param name="Large">The asset name of the same figure with larger pictures, if there is one.</param>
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
            throw new InvalidDataException("The figure is truncated.", exception);
        }

        FigureSide ReadSide()
        {
            var page = reader.ReadString();
            return new FigureSide(page, ReadPart() ?? [], ReadPart(), ReadPart());
        }

        byte[]? ReadPart()
        {
            var size = reader.ReadInt32();
            // Checked before, since the reader would first allocate the whole size.
            return size < 0 || size > stream.Length - stream.Position ? throw new EndOfStreamException() : size > 0 ? reader.ReadBytes(size) : null;
        }
    }
}

/// <param name="Page">The asset name of the texture page with its pictures.</param>
/// <param name="Skeleton">The skeleton, see <see cref="SkeletonFile.ReadSkeleton"/>.</param>
/// <param name="Atlas">The positions of the pictures, see <see cref="SkeletonFile.ReadAtlas"/>. Null if the back uses the atlas of the front.</param>
/// <param name="Slots">Only for players: a JSON object with the names of all pictures that each bone can show.</param>
public sealed record FigureSide(string Page, byte[] Skeleton, byte[]? Atlas, byte[]? Slots = null);
