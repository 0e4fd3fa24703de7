using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Shows the named ones of a group of objects and hides the others.</summary>
public sealed class SceneObjectGroupActivationController : TankoBase
{
    private List<SceneObject> _groups = [];
    private Dictionary<string, SceneObject>? _groupsByName;
    private string[] _currentGroupIds = [];

    public IReadOnlyList<SceneObject> Groups
    {
        get => _groups;
        set
        {
            _groups = [.. value];
            _groupsByName = null;
            BuildMap();
        }
    }

    [Authored(false)]
    public string CurrentGroupId
    {
        get => _currentGroupIds is [var first, ..] ? first : "";
        set => CurrentGroupIds = [value];
    }

    [Authored(false)]
    public string[] CurrentGroupIds
    {
        get => _currentGroupIds;
        set
        {
            _currentGroupIds = value;
            Show();
        }
    }

    private void Show()
    {
        var groups = BuildMap();
        foreach (var group in _groups)
            group.SetActive(false);
        foreach (var id in _currentGroupIds ?? [])
        {
            if (id is null)
                throw new InvalidOperationException($"Activation controller has null as group! Object: {SceneObject.Name}");
            if (groups.TryGetValue(id, out var group))
                group.SetActive(true);
        }
    }

    private Dictionary<string, SceneObject> BuildMap()
    {
        if (_groupsByName is not null && _groupsByName.Count == _groups.Count)
            return _groupsByName;
        var groups = new Dictionary<string, SceneObject>();
        foreach (var group in _groups)
        {
            if (!group.IsAlive())
                throw new InvalidOperationException($"Invalid Game Object in list! {SceneObject.Name}");
            group.SetActive(false);
            if (!groups.TryAdd(group.Name, group))
                throw new InvalidOperationException($"Several Game Objects with the same name: {group.Name}");
        }
        return _groupsByName = groups;
    }
}
