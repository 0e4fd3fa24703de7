using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Shows the named ones of a group of objects and hides the others.</summary>
public sealed class SceneObjectGroupActivationController : TankoBase
{
    private SceneObject[] _groups = [];
    private string[] _currentGroupIds = [];

    public IReadOnlyList<SceneObject> Groups
    {
        get => _groups;
        set
        {
            _groups = [.. value];
            Prepare();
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
            _currentGroupIds = value ?? [];
            if (Array.IndexOf(_currentGroupIds, null) >= 0)
                throw new InvalidOperationException($"Activation controller has null as group! Object: {SceneObject.Name}");
            // What is seen already is left alone, or everything in it would begin anew.
            foreach (var group in _groups)
                group.SetActive(_currentGroupIds.Contains(group.Name));
        }
    }

    private void Prepare()
    {
        var names = new HashSet<string>();
        foreach (var group in _groups)
        {
            if (!group.IsAlive())
                throw new InvalidOperationException($"Invalid Game Object in list! {SceneObject.Name}");
            if (!names.Add(group.Name))
                throw new InvalidOperationException($"Several Game Objects with the same name: {group.Name}");
            group.SetActive(false);
        }
    }
}
