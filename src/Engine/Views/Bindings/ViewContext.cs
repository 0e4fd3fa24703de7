namespace Engine.Views;

/// <summary>What is in its object shows another view-model, and is hidden while there is none.</summary>
public sealed class ViewContext : Component
{
    private object? _value;

    [Authored(false)]
    public object? Value
    {
        get => _value;
        set
        {
            if (_value == value)
                return;
            foreach (var child in Transform.Children)
                Binder.Disconnect(child.SceneObject);
            _value = value;
            if (value is not null)
                Binder.ConnectChildren(SceneObject, value);
            SceneObject.SetActive(value is not null);
        }
    }
}
