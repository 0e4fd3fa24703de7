/*
 * Looks up sprites of an atlas by name, with three ways to treat a missing one: GetSprite throws,
 * IsSpriteExist returns false silently, and GetSpriteSafe wraps GetSprite and turns its exception
 * into a log entry and false.
 */
using System.Diagnostics.CodeAnalysis;
using Core.Logging;
using Engine.Graphics;

namespace Core.Client.Vellum;

public static class SpriteAtlasExtensions
{
    /// <summary>Returns a sprite, or throws an exception with the names of all available ones.</summary>
    public static Sprite GetSprite(this SpriteAtlasAsset atlas, string? spriteName)
    {
        if (string.IsNullOrEmpty(spriteName))
            throw new InvalidOperationException("Sprite name is not defined!");
        if (atlas.TryGet(spriteName, out var sprite))
            return sprite;
        // Only the message uses lower case, not the lookup: a request for "PlayIcon" is reported
        // as "playicon".
        throw new KeyNotFoundException(
            $"Sprite was not found: {spriteName.ToLowerInvariant()}. List of available sprites is below:\n"
            + string.Join('\n', atlas.Sprites.Select(static sprite => sprite.Name)));
    }

    public static bool IsSpriteExist(this SpriteAtlasAsset atlas, string? spriteName) =>
        !string.IsNullOrEmpty(spriteName) && atlas.TryGet(spriteName, out _);

    /// <summary>Finds a sprite, and logs an error if it is missing.</summary>
    public static bool GetSpriteSafe(this SpriteAtlasAsset atlas, string? spriteName, [NotNullWhen(true)] out Sprite? sprite)
    {
        sprite = null;
        try
        {
            // A null or empty name also ends in the catch block, as GetSprite throws for it, so
            // callers need no check of their own.
            sprite = atlas.GetSprite(spriteName);
        }
        catch (Exception error)
        {
            LogManager.GetLogger<SpriteAtlasAsset>().Error($"{atlas.Name} has no such sprite", error);
        }
        return sprite is not null;
    }
}
