using Engine.Running;
using Engine.Ui;

namespace Engine;

/// <summary>
/// A named thing in a scene: a place, and components that make it do something. Its children move, sleep and end with it.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> _components = [];
    private bool _isDying;

    /// <param name="name">Any; several may share one.</param>
    /// <param name="scene">The scene whose root it becomes: the active one when none is given.</param>
    public SceneObject(string name = "", Scene? scene = null)
    {
        Name = name;
        Transform = new Transform(this, scene ?? SceneManager.BirthScene);
        IsActive = Transform.RootScene.IsRunning;
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>Cameras choose by layers, from 0 to 31, what they show.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    public Scene Scene => Transform.Root.RootScene;

    /// <summary>Its own switch.</summary>
    public bool IsActiveSelf { get; private set; } = true;

    /// <summary>Switched on together with all that it is in. Only then do its components run.</summary>
    public bool IsActive { get; private set; }

    public SceneList<Component> Components => new(_components);

    public void SetActive(bool isActive)
    {
        if (IsActiveSelf == isActive)
            return;
        IsActiveSelf = isActive;
        Transform.Rect?.OnActivityChanged();
        SettleActivity();
    }

    public T AddComponent<T>()
        where T : Component => (T)AddComponent(typeof(T));

    /// <summary>On an active object it wakes before the call returns.</summary>
    public Component AddComponent(Type type)
    {
        var kind = ComponentType.Of(type);
        if (kind.NeedsRect && Transform.Rect is null)
            AddComponent(typeof(RectTransform));
        var component = AddSleeping(kind);
        component.Settle();
        return component;
    }

    /// <summary>The first one of a class or with an interface.</summary>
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

    /// <summary>The first one here or below.</summary>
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

    /// <summary>All here and below, parents before their children.</summary>
    public List<T> GetComponentsInChildren<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return found;
    }

    /// <summary>Adds them to a list, which costs nothing when it is used again.</summary>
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

    /// <summary>The nearest one, here or above.</summary>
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
        Bury();
        Transform.Detach();
    }

    public override string ToString() => Transform.ToString();

    /// <summary>Adds a component that doesn't wake yet.</summary>
    internal Component AddSleeping(ComponentType type)
    {
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
        var component = type.Create();
        component.Attach(this);
        _components.Add(component);
        component.OnAttached();
        return component;
    }

    internal void Forget(Component component) => _components.Remove(component);

    /// <summary>Brings it and all below in line with the switches, after one of them or a parent has changed.</summary>
    internal void SettleActivity()
    {
        if (_isDying || !MarkActivity())
            return;
        using var components = ComponentBuffer.Below(this);
        foreach (var component in components)
            component.Settle();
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

    /// <summary>The last hooks may have brought in something new, which ends as well.</summary>
    private void Bury()
    {
        for (var i = 0; i < _components.Count; i++)
        {
            _components[i].TurnOff();
            _components[i].Finish();
        }
        foreach (var child in Transform.Children)
            child.SceneObject.Bury();
        // Whoever still holds the object finds nothing in it.
        _components.Clear();
        (_isDying, IsActive, IsDestroyed) = (true, false, true);
    }
}
