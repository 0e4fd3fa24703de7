namespace Engine.Views;

/// <summary>Binds the children of its object to another view-model. The object is hidden while there is none.</summary>
public sealed class ViewContext : Component
{
    private object? _value;
    private bool _isShowing;

    [Authored(false)]
    public object? Value
    {
        get => _value;
        set
        {
            if (_value == value)
                return;
            _value = value;
            // If the value changes while another one is being shown, the loop in Show continues with the new one.
            if (!_isShowing)
                Show();
        }
    }

    private void Show()
    {
        _isShowing = true;
        try
        {
            object? shown;
            do
            {
                shown = _value;
                foreach (var child in Transform.Children)
                    Binder.Disconnect(child.SceneObject);
                if (shown is not null)
                    Binder.ConnectChildren(SceneObject, shown);
            }
            while (shown != _value);
        }
        finally
        {
            _isShowing = false;
        }
        SceneObject.SetActive(_value is not null);
    }
}
