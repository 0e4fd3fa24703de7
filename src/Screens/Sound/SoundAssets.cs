using System.Text;
using Engine.Assets;

namespace Core.Client.Vellum.SoundSystem;

/// <summary>The asset types of the sound system.</summary>
public static class SoundAssets
{
    /// <summary>A <see cref="TextGroupAsset"/> of sound banks.</summary>
    public const string Bank = "soundbank";

    /// <summary>An <see cref="AURELSoundEventMapperConfig"/>.</summary>
    public const string Map = "soundmap";

    /// <summary>Registers the readers for these types. Must be called before the first bundle is read.</summary>
    public static void AddReaders()
    {
        AssetReaders.Add(Bank, static (_, name, bytes) => TextGroupAsset.Read(name, bytes));
        AssetReaders.Add(Map, static (_, name, bytes) => AURELSoundEventMapperConfig.Read(Encoding.UTF8.GetString(bytes), name));
    }
}
