using Engine.Running;
using Engine.Ui;

namespace Engine;

/// <summary>
/// A named object in a scene, with a transform and components. Its children are moved, deactivated and destroyed together with it.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> _components = [];
    private bool _isDying;

    /// <param name="name">The name, which needn't be unique.</param>
    /// <param name="scene">The scene to which the object is added as a root; by default the one that is being built, or else the active one.</param>
    public SceneObject(string name = "", Scene? scene = null)
    {
        Name = name;
        Transform = new Transform(this, scene ?? SceneManager.SceneForNewObjects);
        IsActive = Transform.RootScene.IsRunning;
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>The layer, from 0 to 31, by which cameras select what they draw.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    public Scene Scene => Transform.Root.RootScene;

    /// <summary>Whether this object is switched on, regardless of its parents.</summary>
    public bool IsActiveSelf { get; private set; } = true;

    /// <summary>Whether this object, all its parents and its scene are active. Its components only run while they are.</summary>
    public bool IsActive { get; private set; }

    public SceneList<Component> Components => new(_components);

    public void SetActive(bool isActive)
    {
        if (IsActiveSelf == isActive)
            return;
        IsActiveSelf = isActive;
        Transform.Rect?.OnActivityChanged();
        UpdateActivity();
    }

    public T AddComponent<T>()
        where T : Component => (T)AddComponent(typeof(T));

    /// <summary>Adds a component. On an active object, its first hooks are called immediately.</summary>
    public Component AddComponent(Type type)
    {
        var kind = ComponentType.Of(type);
        if (kind.NeedsRect && Transform.Rect is null)
            AddComponent(typeof(RectTransform));
        var component = AddInactive(kind);
        component.CallDueHooks();
        return component;
    }

    /// <summary>Returns the first component of a class or with an interface, or null.</summary>
    public T? GetComponent<T>()
        where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found)
                return found;
        }
        return null;
    }

    public T GetOrAddComponent<T>()
        where T : Component => GetComponent<T>() ?? AddComponent<T>();

    /// <summary>Returns the first component of a class or with an interface, of this object or those below it, or null.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !IsActive)
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        foreach (var child in Transform.Children)
        {
            if (child.SceneObject.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Returns all components of a class or with an interface, of this object and those below it, parents before their children.</summary>
    public List<T> GetComponentsInChildren<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return found;
    }

    /// <summary>Adds the components to a list. This doesn't allocate if the list is reused.</summary>
    public void GetComponentsInChildren<T>(List<T> found, bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !IsActive)
            return;
        foreach (var component in _components)
        {
            if (component is T match)
                found.Add(match);
        }
        foreach (var child in Transform.Children)
            child.SceneObject.GetComponentsInChildren(found, includeInactive);
    }

    /// <summary>Returns the nearest component of a class or with an interface, of this object or those above it, or null.</summary>
    public T? GetComponentInParent<T>()
        where T : class
    {
        for (var current = Transform; current is not null; current = current.Parent)
        {
            if (current.SceneObject.GetComponent<T>() is { } found)
                return found;
        }
        return null;
    }

    public override void DestroyNow()
    {
        if (_isDying || IsDestroyed)
            return;
        using (var components = ComponentBuffer.Below(this))
        {
            MarkDying();
            foreach (var component in components)
                component.TurnOff();
            foreach (var component in components)
                component.Finish();
        }
        FinishDestruction();
        Transform.Detach();
    }

    public override string ToString() => Transform.ToString();

    /// <summary>Adds a component without activating it.</summary>
    internal Component AddInactive(ComponentType type)
    {
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
        var component = type.Create();
        component.Attach(this);
        _components.Add(component);
        component.OnAttached();
        return component;
    }

    internal void Forget(Component component) => _components.Remove(component);

    /// <summary>Activates or deactivates this object and those below it, after a switch or a parent has changed.</summary>
    internal void UpdateActivity()
    {
        if (_isDying || !MarkActivity())
            return;
        using var components = ComponentBuffer.Below(this);
        foreach (var component in components)
            component.CallDueHooks();
    }

    internal void CollectComponents(List<Component> components)
    {
        components.AddRange(_components);
        foreach (var child in Transform.Children)
            child.SceneObject.CollectComponents(components);
    }

    /// <returns>Whether anything has changed.</returns>
    private bool MarkActivity()
    {
        var isActive = IsActiveSelf && (Transform.Parent?.SceneObject.IsActive ?? Transform.RootScene.IsRunning);
        if (isActive == IsActive)
            return false;
        IsActive = isActive;
        foreach (var child in Transform.Children)
            child.SceneObject.MarkActivity();
        return true;
    }

    private void MarkDying()
    {
        _isDying = true;
        IsActive = false;
        foreach (var child in Transform.Children)
            child.SceneObject.MarkDying();
    }

    /// <summary>Destroys everything that the last hooks have added, and marks the objects as destroyed.</summary>
    private void FinishDestruction()
    {
        for (var i = 0; i < _components.Count; i++)
        {
            _components[i].TurnOff();
            _components[i].Finish();
        }
        foreach (var child in Transform.Children)
            child.SceneObject.FinishDestruction();
        // Remaining references to the object must not give access to its components.
        _components.Clear();
        _isDying = true;
        IsActive = false;
        IsDestroyed = true;
    }
}
