/*
 * Displays an item by copying the template registered for its kind and place and filling the copy
 * with the item's values. The constructor indexes the config's templates by StuffTemplateId.
 * Process looks one up, instantiates it, lets Initialize build its frame and picture, and sets
 * each property from the item's amount or Data, through a converter if one is named. Replace wraps
 * Process for callers that keep one current object. A missing template gives null, while a value
 * that is missing or can't be converted only leaves its own property unset.
 */
using Core.Logging;
using Engine;
using Microsoft.Extensions.Logging;

namespace Client.Rewards;

/// <summary>The places where items are displayed.</summary>
public enum StuffContextType
{
    /// <summary>
    /// The default value, so a StuffPicture that sets no Context counts as a general one. Frames
    /// name these members as text for Enum.Parse, so renaming one breaks the views that use it.
    /// </summary>
    None = 0,
    SmallReward = 1,
    BigReward = 2,
    ShopMedium = 3,
    ShopSmall = 4,
    ShopLarge = 5,
    PurchaseBigWindow = 11,
    OwningSmall = 21,
    OwningFull = 22,
    Currency = 23,
    OfferMedium = 103,
    OfferSmall = 104,
    OfferLarge = 105,
    Common = 106,
    QuestIcon = 107,
    QuestReward = 108,
}

public readonly record struct StuffTemplateId(ClientStuffType Type, StuffContextType Context)
{
    public override string ToString() => $"Type: {Type}, Context: {Context}";
}

/// <summary>All templates. If there are two for the same kind and place, the first one is used.</summary>
public sealed record StuffTemplateProcessorConfig(IReadOnlyList<StuffTemplate?> Templates);

/// <summary>Creates the objects that display items. The caller adds them to its screen, and destroys them.</summary>
/// <example><code>
/// StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.SmallReward, reward);
///
/// // in the view
/// node Tile size=200,276px
///   + ParentingController SetObjectForParenting &lt;- StuffTemplateInstance
/// </code></example>
public interface IStuffTemplateProcessor
{
    bool IsTemplateExists(StuffContextType context, ClientStuffType type);

    /// <summary>
    /// Returns a new copy on each call, or logs an error and returns null without a template.
    /// IsTemplateExists answers the same question without logging.
    /// </summary>
    StuffTemplate? Process(StuffContextType context, StuffData stuffData);
}

public static class StuffTemplateProcessorExtensions
{
    /// <summary>Creates the object that displays an item, or returns null without an item or template, and destroys the previous object.</summary>
    public static SceneObject? Replace(this IStuffTemplateProcessor templates, SceneObject? before, StuffContextType context, StuffData? stuffData)
    {
        ArgumentNullException.ThrowIfNull(templates);
        var template = stuffData is null ? null : templates.Process(context, stuffData)?.SceneObject;
        // The new object already exists here, so if Process throws, the previous one stays. It is
        // also destroyed when the result is null.
        if (before.IsAlive())
            before.Destroy();
        return template;
    }
}

/// <inheritdoc cref="IStuffTemplateProcessor"/>
public sealed class StuffTemplateProcessor : IStuffTemplateProcessor
{
    private const string Amount = "Amount";

    private readonly IStuffPropertyConverterFactory _converters;
    private readonly ILogger _log;
    private readonly Dictionary<StuffTemplateId, StuffTemplate> _templates = [];

    public StuffTemplateProcessor(StuffTemplateProcessorConfig config, IStuffPropertyConverterFactory converters, ILogger log)
    {
        ArgumentNullException.ThrowIfNull(config);
        (_converters, _log) = (converters, log);
        foreach (var template in config.Templates)
        {
            if (template is null)
            {
                log.Error("Template processor config contains missing templates!");
                continue;
            }
            var id = new StuffTemplateId(template.StuffType, template.ContextType);
            if (!_templates.TryAdd(id, template))
                log.Error($"Template with key \"{id}\" already exists. {template.SceneObject.Name}");
        }
    }

    public bool IsTemplateExists(StuffContextType context, ClientStuffType type) => _templates.ContainsKey(new(type, context));

    public StuffTemplate? Process(StuffContextType context, StuffData stuffData)
    {
        ArgumentNullException.ThrowIfNull(stuffData);
        var id = new StuffTemplateId(stuffData.Type, context);
        if (!_templates.TryGetValue(id, out var template))
        {
            _log.Error($"Unable to find template for: {id}");
            return null;
        }
        // Initialize must run on the copy, not on the stored template: it creates the frame and
        // picture there and collects the Properties that the loop below fills.
        var copy = template.Instantiate().Initialize();
        foreach (var property in copy.Properties)
        {
            object? value = stuffData.Amount;
            // The name is checked first, so a property called Amount shows stuffData.Amount even
            // if Data has an entry with that key.
            if (property.PropertyName != Amount && !stuffData.Data.TryGetValue(property.PropertyName, out value))
            {
                if (!property.IsOptional)
                    _log.Error($"StuffData doesn't contain requested PropeprtyName {property.PropertyName}");
                continue;
            }
            try
            {
                property.SetValue(Convert(property.Converter, value, context));
            }
            catch (Exception error)
            {
                // A value that can't be shown must not hide the others.
                _log.Error("Unable to set property value!", error);
            }
        }
        return copy;
    }

    /// <summary>
    /// Process calls this inside its try block, so an exception from here costs only one property.
    /// For an amount of 5, None passes on the number 5, and AmountToStringWithPlus gives the text
    /// "+5".
    /// </summary>
    private object? Convert(StuffPropertyConverterType type, object? value, StuffContextType context)
    {
        if (type == StuffPropertyConverterType.None)
            return value;
        var converter = _converters.GetConverter(type)
            ?? throw new InvalidOperationException($"Unable to get property converter with type: {type}");
        return converter.Convert(value, context);
    }
}
