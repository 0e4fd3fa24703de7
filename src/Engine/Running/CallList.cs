namespace Engine.Running;

/// <summary>The components that override one of the hooks called in every frame, in the order in which they were enabled.</summary>
internal sealed class CallList(FramePhase phase)
{
    // Removed components leave a gap, so that indexes stay valid during the loop.
    private readonly List<Component?> _components = [];
    private int _holes;

    public void Add(Component component)
    {
        _components.Add(component);
        component.CallListPositions[(int)phase] = _components.Count;
    }

    public void Remove(Component component)
    {
        ref var position = ref component.CallListPositions[(int)phase];
        if (position == 0)
            return;
        _components[position - 1] = null;
        position = 0;
        _holes++;
    }

    public void Run()
    {
        CloseHoles();
        // Components that are enabled during the loop are appended, and called from the next frame on.
        var (next, end) = (0, _components.Count);
        while (next < end)
        {
            Component? component = null;
            try
            {
                while (next < end)
                {
                    component = _components[next++];
                    if (component is not null)
                        Call(component);
                }
            }
            catch (Exception error)
            {
                // An exception in one component must not stop the others.
                component!.Report(error, phase.ToString(), isRepeated: true);
            }
        }
    }

    private void Call(Component component)
    {
        var meter = FrameMeter.Current;
        var mark = meter?.Begin() ?? default;
        switch (phase)
        {
            case FramePhase.Update:
                component.Update();
                break;
            case FramePhase.Animate:
                component.Animate();
                break;
            default:
                component.LateUpdate();
                break;
        }
        meter?.End(component, phase, mark);
    }

    private void CloseHoles()
    {
        if (_holes == 0)
            return;
        _holes = 0;
        var end = 0;
        for (var i = 0; i < _components.Count; i++)
        {
            if (_components[i] is not { } component)
                continue;
            _components[end++] = component;
            component.CallListPositions[(int)phase] = end;
        }
        _components.RemoveRange(end, _components.Count - end);
    }
}
