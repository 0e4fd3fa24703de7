using Engine.Graphics;

namespace Screens.Resources;

/// <summary>The atlas and the name of a sprite.</summary>
public class SpriteInfo(string atlas, string sprite)
{
    public string Atlas { get; } = atlas;

    public string Sprite { get; } = sprite;

    public override string ToString() => $"Atlas: {Atlas}, Sprite: {Sprite}";
}

/// <summary>A sprite beside a text, such as the icon of a message.</summary>
/// <param name="xOffset">In canvas units.</param>
/// <param name="yOffset">In canvas units.</param>
/// <param name="rotation">In degrees.</param>
public sealed class SpriteInfoWithOffset(string atlas, string sprite, float xOffset, float yOffset, float rotation) : SpriteInfo(atlas, sprite)
{
    public float XOffset { get; } = xOffset;

    public float YOffset { get; } = yOffset;

    public float Rotation { get; } = rotation;
}

public static class AtlasProviderExtensions
{
    public static Sprite GetLeaguePowerSprite(this IAtlasProvider atlasProvider, IResourcesLocator resources, int leagueNumber) =>
        resources.GetSprite(atlasProvider.NewCommonAtlas, GetLeaguePowerSpriteName(leagueNumber));

    public static string GetLeaguePowerSpriteName(int leagueNumber) => "Icons-icon_power_" + ColorOf(leagueNumber);

    public static Sprite GetLeaguePowerBackSprite(this IAtlasProvider atlasProvider, IResourcesLocator resources, int leagueNumber) =>
        resources.GetSprite(atlasProvider.NewCommonAtlas, "Matches-board_power_" + ColorOf(leagueNumber));

    private static string ColorOf(int leagueNumber) => leagueNumber switch
    {
        0 => "green",
        1 => "yellow",
        _ => "red",
    };
}
