/*
 * Keeps the seen ids as JSON under one preference key, as a map from category to ids. Only seen
 * ids are written, so an id missing from the text counts as new after the next read.
 * SeenEntitiesManager reads in Initialize and writes its whole map after each change and on
 * Dispose.
 */
using System.Text.Json;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Features;

/// <summary>Stores the ids of everything that the player has seen.</summary>
public interface ISeenEntitiesIO
{
    OrderedDictionary<Category, OrderedDictionary<int, SeenEntityInfo>> ReadAllSeenInfo();

    void WriteAllSeenInfo(OrderedDictionary<Category, OrderedDictionary<int, SeenEntityInfo>> infos);
}

public sealed class SeenEntitiesPrefsIO(ILocalPlayerPrefs preferences, IJsonFacade json, ILogger log) : ISeenEntitiesIO
{
    private const string InfoKey = "NewEntitiesInfo";

    public OrderedDictionary<Category, OrderedDictionary<int, SeenEntityInfo>> ReadAllSeenInfo()
    {
        var infos = new OrderedDictionary<Category, OrderedDictionary<int, SeenEntityInfo>>();
        foreach (var (category, ids) in Read())
        {
            infos[category] = [];
            // A null id list gives an empty category, and a repeated id just replaces its entry.
            foreach (var id in ids ?? [])
                (infos[category][id] = new SeenEntityInfo(category, id)).Set(true);
        }
        return infos;
    }

    public void WriteAllSeenInfo(OrderedDictionary<Category, OrderedDictionary<int, SeenEntityInfo>> infos)
    {
        ArgumentNullException.ThrowIfNull(infos);
        // Disposing the manager before it has loaded anything passes an empty map, which must not
        // overwrite the stored ids.
        if (infos.Count == 0)
            return;
        // Categories without seen ids are dropped: DailyQuest with 3 seen and 4 new is stored as
        // [3], and an empty Task not at all.
        var seen = infos
            .Select(static entry => KeyValuePair.Create(
                entry.Key, entry.Value.Values.Where(static info => info.WasSeen).Select(static info => info.Id).ToArray()))
            .Where(static entry => entry.Value.Length > 0);
        preferences.SetString(InfoKey, json.SerializeObject(new OrderedDictionary<Category, int[]>(seen)));
    }

    private Dictionary<Category, List<int>?> Read()
    {
        if (preferences.GetString(InfoKey) is not { Length: > 0 } text)
            return [];
        try
        {
            return json.DeserializeObject<Dictionary<Category, List<int>?>>(text);
        }
        catch (JsonException exception)
        {
            log.Error($"New entities info deserialization error: {exception.Message}", exception);
            // Unreadable text counts as nothing seen, so start-up continues.
            return [];
        }
    }
}
