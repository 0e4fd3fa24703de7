/*
 * Maps control ids to scene paths, so that lessons can look up what to point at. Widgets add
 * themselves when they awake while the tutorial is unfinished, and remove themselves when
 * destroyed. Single controls have one path per id, while list elements are keyed by id and index.
 * Reference counts per id decide when paths are dropped: they stay until the last widget with that
 * id is gone.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Text;
using Microsoft.Extensions.Logging;

namespace Client.Widgets.Paths;

/// <summary>The controls that lessons of the lobby can point at.</summary>
public enum UIPathNodeId
{
    None = 0,
    BackButton = 1,
    TitleScreen_ChestsButton = 2,
    TitleScreen_ArsenalButton = 3,
    TitleScreen_BattleButton = 4,
    TitleScreen_BattlePassButton = 5,
    TitleScreen_TrophyRoadButton = 6,
    TrophyRoadScreen_RewardButton = 7,
    ArsenalScreen_CharacterButton = 8,
    ArsenalCharacterInfoScreen_UpgradeButton = 9,
    ArsenalCharacterInfoScreen_SelectButton = 10,
    ArsenalUpgradeCharacterScreen_UpgradeButton = 11,
    BattlePassScreen_TierFreeReward = 12,
    RewardsScreen_NextReward = 13,
    RewardsScreen_ListOfRewards = 14,
    ArsenalCharacterInfoScreen_CharacterSkelta = 15,
    TitleScreen_CharacterSkelta = 16,
    TitleScreen_ShopButton = 17,
    ShopScreen_FreeRewardButton = 18,
    ArsenalUpgradeCharacterScreen_AbilityButton = 19,
    ArsenalUpgradeCharacterScreen_SelectPerkButton = 20,
}

/// <summary>Knows the paths in the scene of the controls that lessons point at.</summary>
public interface IUIPathNodeSystem
{
    /// <summary>
    /// Returns false with a null path while no widget with this id is registered, so callers have
    /// to check the result before using the path.
    /// </summary>
    bool GetPath(UIPathNodeId id, [NotNullWhen(true)] out string? path);

    /// <summary>Returns the path of one of several similar controls, in the order in which they were added.</summary>
    bool GetPath(UIPathNodeId id, int index, [NotNullWhen(true)] out string? path);

    void Add(UIPathNodeWidget widget);

    void Remove(UIPathNodeWidget widget);

    void Add(UIPathNodeIndexedWidget widget);

    void Remove(UIPathNodeIndexedWidget widget);
}

public sealed class UIPathNodeSystem(ILogger log) : IUIPathNodeSystem
{
    private readonly Dictionary<UIPathNodeId, string> _uiPaths = [];
    private readonly RefCounter<UIPathNodeId> _singleRefs = new();
    /// <summary>
    /// The key holds the index, but the references are counted by id alone, because that count also
    /// supplies the next index.
    /// </summary>
    private readonly Dictionary<(UIPathNodeId Id, int Index), string> _uiPathsIndexed = [];
    private readonly RefCounter<UIPathNodeId> _indexedRefs = new();

    public bool GetPath(UIPathNodeId id, [NotNullWhen(true)] out string? path) => _uiPaths.TryGetValue(id, out path);

    public bool GetPath(UIPathNodeId id, int index, [NotNullWhen(true)] out string? path) => _uiPathsIndexed.TryGetValue((id, index), out path);

    public void Add(UIPathNodeWidget widget)
    {
        // The first path wins: a second widget with the same id leaves it unchanged and only
        // raises the count.
        _uiPaths.TryAdd(widget.UIPathNodeId, widget.EvaluatePath());
        _singleRefs.Increment(widget.UIPathNodeId);
    }

    public void Remove(UIPathNodeWidget widget)
    {
        // With two widgets of one id, the first removal lowers the count to 1 and keeps the path;
        // the second one drops it.
        if (_singleRefs.Decrement(widget.UIPathNodeId))
            _uiPaths.Remove(widget.UIPathNodeId);
    }

    public void Add(UIPathNodeIndexedWidget widget)
    {
        // The index is read before the count is raised, so the first element gets 0. Three
        // elements added in a row get 0, 1 and 2, which makes the order of the Add calls the order
        // of lookup.
        var index = _indexedRefs.Count(widget.UIPathNodeId);
        _uiPathsIndexed.TryAdd((widget.UIPathNodeId, index), widget.EvaluatePath(index));
        _indexedRefs.Increment(widget.UIPathNodeId);
    }

    public void Remove(UIPathNodeIndexedWidget widget)
    {
        if (!_indexedRefs.Decrement(widget.UIPathNodeId))
            return;
        // All of them are removed, or the next list of this kind would be looked for at the old paths.
        foreach (var key in _uiPathsIndexed.Keys.Where(key => key.Id == widget.UIPathNodeId).ToArray())
            _uiPathsIndexed.Remove(key);
    }

    /// <summary>Logs all paths and reference counts.</summary>
    public void Analyze()
    {
        var text = new StringBuilder().AppendLine("[Single nodes]:");
        foreach (var (id, path) in _uiPaths)
            text.AppendLine($"NodeId: {id}; Path: {path}");
        text.AppendLine("[Indexed nodes]:");
        foreach (var ((id, index), path) in _uiPathsIndexed)
            text.AppendLine($"NodeId: {id}; Index: {index}; Path: {path}");
        text.AppendLine("[Single references]:");
        foreach (var (id, count) in _singleRefs)
            text.AppendLine($"NodeId: {id}; RefCount: {count}");
        text.AppendLine("[Indexed references]:");
        foreach (var (id, count) in _indexedRefs)
            text.AppendLine($"NodeId: {id}; RefCount: {count}");
        // The report is passed as an argument and not as the template, so braces in object names
        // aren't parsed as placeholders.
        log.LogInformation("{Report}", text.ToString());
    }

    /// <summary>
    /// Counts references per key. A key without references has no entry, so stored counts are at
    /// least 1.
    /// </summary>
    private sealed class RefCounter<T> : IEnumerable<(T Key, int Count)>
        where T : notnull
    {
        private readonly Dictionary<T, int> _map = [];

        public int Count(T key) => _map.GetValueOrDefault(key);

        public int Increment(T key) => _map[key] = Count(key) + 1;

        /// <returns>Whether this was the last reference.</returns>
        public bool Decrement(T key)
        {
            // An unknown key isn't a last reference, so a surplus removal changes nothing for the
            // callers.
            if (!_map.TryGetValue(key, out var count))
                return false;
            // At a count of 1 the entry is removed, and Remove returns true because the key was
            // just found.
            if (count <= 1)
                return _map.Remove(key);
            _map[key] = count - 1;
            return false;
        }

        public IEnumerator<(T Key, int Count)> GetEnumerator() => _map.Select(static entry => (entry.Key, entry.Value)).GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
