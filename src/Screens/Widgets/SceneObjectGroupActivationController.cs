/*
 * Activates the objects of a group whose names are selected and deactivates the others. Setting
 * Groups validates the objects and hides them all, and setting the ids then shows the matches.
 * Groups therefore has to be set first: a new list stays hidden until the ids are set again.
 */
using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Shows one or more objects of a group by their names, and hides the others.</summary>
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
        // A null id ends up inside the array and throws there, whereas a null array counts as
        // empty and hides the whole group.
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
            // Objects that stay visible aren't hidden in between, which would restart everything in them.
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
            // Ids are matched by name, so with a duplicate one id would show two objects.
            if (!names.Add(group.Name))
                throw new InvalidOperationException($"Several Game Objects with the same name: {group.Name}");
            group.SetActive(false);
        }
    }
}
