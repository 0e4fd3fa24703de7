using Core.Logging;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Microsoft.Extensions.Logging;

namespace Client.Rewards;

/// <summary>Describes items that can be given away or sold, so that they can be displayed.</summary>
public interface IStuffExtractorService
{
    /// <returns>Null if the item can't be displayed, which is logged.</returns>
    StuffData? GetData(int stuffId, int amount);

    /// <inheritdoc cref="GetData(int, int)"/>
    StuffData? GetData(StuffRewardDescription? description);
}

/// <summary>Describes one kind of items.</summary>
public interface IStuffExtractor
{
    /// <param name="actualStuffType">The kind of the item for its display.</param>
    /// <param name="data">The values to display. The caller may add more.</param>
    /// <returns>Whether the definitions contain the item.</returns>
    bool TryExtract(StuffDef stuffDef, int amount, out ClientStuffType actualStuffType, out Dictionary<string, object?>? data);
}

public interface IStuffExtractorFactory
{
    IStuffExtractor? GetExtractor(StuffTypeCode stuffType);
}

/// <summary>Tells which kind of items a class describes.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StuffExtractorAttribute(StuffTypeCode type) : Attribute
{
    public StuffTypeCode Type => type;
}

/// <inheritdoc cref="IStuffExtractorService"/>
public sealed class StuffExtractorService(IStuffExtractorFactory factory, ILogger log) : IStuffExtractorService
{
    public StuffData? GetData(int stuffId, int amount)
    {
        if (!BaseDataFacade.Instance.StuffDefs.TryGetValue(stuffId, out var stuff))
        {
            log.Error($"Stuff with id \"{stuffId}\" was not found!");
            return null;
        }
        if (factory.GetExtractor(stuff.TypeId) is not { } extractor)
        {
            log.Error($"Extractor for stuff with id \"{stuffId}\" was not found!");
            return null;
        }
        if (!extractor.TryExtract(stuff, amount, out var type, out var data) || data is null)
        {
            log.Error($"Unable to extract data for stuff with id \"{stuffId}\"!");
            return null;
        }
        data.Add("StuffId", stuffId);
        return new StuffData(
            type,
            data.TryGetValue("Rareness", out var rareness) ? (RarenessCode)rareness! : RarenessCode.Regular,
            data.GetValueOrDefault("LabelLocalizationKey")?.ToString() ?? "",
            amount,
            data.AsReadOnly());
    }

    public StuffData? GetData(StuffRewardDescription? description) =>
        description is null ? null : GetData(description.StuffId, description.Amount);
}
