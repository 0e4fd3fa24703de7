using System.Numerics;
using Core.Reflection;
using Engine;
using Game.Common.Fight.PvpCore;

namespace KrobleView;

/// <summary>Creates the scene objects of a match's views, grouped below folder objects for readability.</summary>
public sealed class ViewManager(ZariDoro core)
{
    private readonly Dictionary<string, Transform> _folders = [];

    public Transform GameRoot => GetFolder("GameRoot");

    public Transform GetFolder(string name)
    {
        if (!_folders.TryGetValue(name, out var folder))
            _folders.Add(name, folder = new SceneObject(name + ">").Transform);
        return folder;
    }

    /// <summary>Creates a view for the container, which activates it itself.</summary>
    public object CreateView(Type type)
    {
        var view = new SceneObject(type.TypeName());
        view.Transform.SetParent(GameRoot);
        return view.AddComponent(type);
    }

    /// <param name="position">The position relative to the parent, or in the arena if there is none.</param>
    /// <param name="parent">The transform to attach the view to.</param>
    /// <param name="initializer">Sets up the view before it starts.</param>
    public T CreateView<T>(Vector2 position, Transform? parent = null, Action<T>? initializer = null)
        where T : View
    {
        var name = typeof(T).TypeName();
        var viewObject = new SceneObject(name);
        viewObject.SetActive(false);
        viewObject.Transform.SetParent(parent ?? GetFolder(name), keepWorld: parent is null);
        var view = viewObject.AddComponent<T>();
        viewObject.Transform.LocalPosition = new Vector3(position, 0f);
        viewObject.SetActive(true);
        return Activate(view, initializer);
    }

    /// <summary>Creates a view that is injected into all views that start later.</summary>
    public T CreateSingleton<T>(Action<T>? initializer = null)
        where T : View
    {
        var view = Activate(new SceneObject(typeof(T).Name).AddComponent<T>(), initializer);
        core.Container.AddResolver(_ => view);
        return view;
    }

    private T Activate<T>(T view, Action<T>? initializer)
        where T : View => core.Container.Activate(view, initializer: initializer);
}
