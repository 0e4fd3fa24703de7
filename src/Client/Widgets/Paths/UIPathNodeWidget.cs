using Client.Features;
using Core.Client.Vellum;
using Engine;

namespace Client.Widgets.Paths;

/// <summary>Marks a control that lessons of the lobby point at: "+ UIPathNodeWidget UIPathNodeId=TitleScreen_BattleButton".</summary>
public abstract class UIPathNodeWidgetBase : UITankoBaseWithInject
{
    private IUIPathNodeSystem? _uiPathNodeSystem;
    private IMetaTutorialStateModel? _metaTutorialStateModel;
    private bool _wasAdded;

    public UIPathNodeId UIPathNodeId { get; set; }

    [TankoInject]
    public void Constructor(IUIPathNodeSystem uiPathNodeSystem, IMetaTutorialStateModel metaTutorialStateModel) =>
        (_uiPathNodeSystem, _metaTutorialStateModel) = (uiPathNodeSystem, metaTutorialStateModel);

    /// <summary>Returns the path to this object, without the topmost object.</summary>
    public string EvaluatePath() => EvaluatePath(null, 0);

    protected string EvaluatePath(Transform? counted, int index)
    {
        var names = new Stack<string>();
        for (var current = Transform; current.Parent is not null; current = current.Parent)
            names.Push(current == counted ? $"{current.SceneObject.Name}[{index}]" : current.SceneObject.Name);
        return string.Join('/', names);
    }

    protected abstract void AddTo(IUIPathNodeSystem system);

    protected abstract void RemoveFrom(IUIPathNodeSystem system);

    protected override void VellumAwake()
    {
        if (_uiPathNodeSystem is null || _metaTutorialStateModel?.IsTutorialFinished != false)
            return;
        AddTo(_uiPathNodeSystem);
        _wasAdded = true;
    }

    protected override void VellumDestroy()
    {
        if (_wasAdded)
            RemoveFrom(_uiPathNodeSystem!);
        _wasAdded = false;
        _uiPathNodeSystem = null;
        _metaTutorialStateModel = null;
    }
}

/// <inheritdoc/>
public sealed class UIPathNodeWidget : UIPathNodeWidgetBase
{
    protected override void AddTo(IUIPathNodeSystem system) => system.Add(this);

    protected override void RemoveFrom(IUIPathNodeSystem system) => system.Remove(this);
}

/// <summary>Marks a control in every element of a list, so that lessons can point at one of them.</summary>
public sealed class UIPathNodeIndexedWidget : UIPathNodeWidgetBase
{
    /// <summary>The element of the list, whose name in the path is followed by its index.</summary>
    public Transform? WidgetRoot { get; set; }

    public string EvaluatePath(int index) => EvaluatePath(WidgetRoot, index);

    protected override void AddTo(IUIPathNodeSystem system) => system.Add(this);

    protected override void RemoveFrom(IUIPathNodeSystem system) => system.Remove(this);
}
