using Core.Logging;
using Engine.Graphics;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Client.Rewards;

/// <summary>The conversions that are applied to a value before a template shows it.</summary>
public enum StuffPropertyConverterType
{
    None = 0,
    LocalizedText = 1,
    KroblesAmountToSprite = 2,
    AmountToString = 3,
    CharacterIdToCharacterSpriteCharactersAtlas = 4,
    RarenessToSprite = 5,
    GoldKroblesAmountToSprite = 6,
    InventoryGraveIdToSprite = 7,
    InventoryPedestalIdToSprite = 8,
    InventoryItemIdToName = 9,
    GameModeIdToSprite = 10,
    GameModeIdToName = 11,
    CharacterIdToCharacterName = 12,
    CharacterIdToCharacterSkeltaDescriptor = 13,
    TextToPerkIcon = 14,
    RarenessToRewardBoardNameColor = 15,
    AmountToStringWithPlus = 16,
    ChestTypeToSprite = 17,
    ChestTypeToName = 18,
    RarenessToRewardBoardColor = 19,
    RarenessToShopPopupHeaderTextColor = 20,
    RarenessToString = 21,
    ChestTypeToDescription = 22,
    SkinIdToSkinSpriteCharactersAtlas = 23,
    TagToQuestIconSprite = 24,
    SkinIdToSkinSkeltaDescriptor = 25,
    ChestTypeToInfo = 26,
    InventoryItemIdToDescription = 27,
    SkinIdToSkinSpriteSkinsAtlas = 28,
    InventoryPerkIdToSprite = 29,
    AmountToIsAmountPositive = 30,
    CharacterIdToSkinSpriteSkinsAtlas = 31,
    AmountToStringWithX = 32,
    CharacterIdToCharacterDescription = 33,
    FeatureIdToSprite = 34,
    AmountToIsAmountInfoActive = 35,
    InventoryWeaponIdToSprite = 36,
    InventoryRageWeaponIdToSprite = 37,
    CharacterIdToSpriteMinimapsAtlas = 38,
    CharacterOwnerIdToSpriteMinimapsAtlas = 39,
    ChestTypeToCardBackSprite = 40,
    StaticIdToOwningLabelBackground = 41,
    StaticIdToOwningAvatarBackground = 42,
    StaticIdToOwningAvatarFrame = 43,
}

/// <summary>Converts a value of an item to what is displayed.</summary>
public interface IStuffPropertyConverter
{
    /// <param name="value">The value from <see cref="StuffData.Data"/>, or the amount of the item.</param>
    /// <param name="context">The place where the item is displayed.</param>
    object? Convert(object? value, StuffContextType context);
}

public interface IStuffPropertyConverterFactory
{
    IStuffPropertyConverter? GetConverter(StuffPropertyConverterType type);
}

/// <summary>Tells which conversion a class implements.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StuffPropertyConverterAttribute(StuffPropertyConverterType type) : Attribute
{
    public StuffPropertyConverterType Type => type;
}

/// <summary>Converts values of one type, and throws for all others.</summary>
public abstract class StuffPropertyConverterBase<T> : IStuffPropertyConverter
{
    public virtual object? Convert(object? value, StuffContextType context) => value is T typedValue
        ? Convert(typedValue, context)
        : throw new InvalidCastException($"{GetType().Name} expects {typeof(T).Name}, not {value?.GetType().Name ?? "null"}");

    protected abstract object? Convert(T value, StuffContextType context);
}

/// <summary>The base class for sprites, colours and skeletons. Errors are only logged, because items can be displayed without them.</summary>
public abstract class StuffVisualConverterBase<T>(ILogger log) : StuffPropertyConverterBase<T>
{
    protected virtual string ConversionDescription => "string {0} to sprite";

    public sealed override object? Convert(object? value, StuffContextType context)
    {
        try
        {
            return value is null ? ConvertNull() : base.Convert(value, context);
        }
        catch (Exception error)
        {
            // A missing picture must not hide the rest of the item.
            log.Error($"Unable to convert {ConversionDescription.Replace("{0}", $"{value}", StringComparison.Ordinal)}!", error);
            return null;
        }
    }

    protected virtual object? ConvertNull() => throw new InvalidCastException($"{GetType().Name} expects {typeof(T).Name}, not null");
}

/// <summary>Converts a value to a sprite of one atlas.</summary>
public abstract class StuffSpriteConverterBase<T>(IResourcesLocator resources, ILogger log) : StuffVisualConverterBase<T>(log)
{
    protected IResourcesLocator Resources => resources;

    protected abstract string Atlas { get; }

    /// <summary>Returns the name of the sprite, or null if there is none for the value.</summary>
    protected abstract string? GetName(T value);

    protected sealed override object? Convert(T value, StuffContextType context) =>
        GetName(value) is { } name ? GetSprite(name, context) : null;

    protected virtual Sprite GetSprite(string name, StuffContextType context) => resources.GetSprite(Atlas, name);
}

/// <summary>Always returns the same sprite.</summary>
public abstract class BaseStuffConverterStatic(IResourcesLocator resources, ILogger log) : IStuffPropertyConverter
{
    protected abstract string AtlasName { get; }

    protected abstract string SpriteName { get; }

    public object? Convert(object? value, StuffContextType context)
    {
        try
        {
            return resources.GetSprite(AtlasName, SpriteName);
        }
        catch (Exception error)
        {
            // A missing picture must not hide the rest of the item.
            log.Error($"Unable to convert string {value} to sprite!", error);
            return null;
        }
    }
}
