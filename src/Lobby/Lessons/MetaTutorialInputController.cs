using Engine;
using Engine.Ui;

namespace Lobby.Lessons;

/// <summary>Lets the player press anything, or nothing.</summary>
public interface IMetaTutorialInputController
{
    void EnableInput();

    void DisableInput();
}

public sealed class MetaTutorialInputController : IMetaTutorialInputController
{
    private SceneObject? _vellumEventSystem;

    public void EnableInput()
    {
        if (_vellumEventSystem.IsAlive())
            _vellumEventSystem.SetActive(true);
    }

    public void DisableInput()
    {
        _vellumEventSystem = EventSystem.Current?.SceneObject ?? _vellumEventSystem;
        if (_vellumEventSystem.IsAlive())
            _vellumEventSystem.SetActive(false);
    }
}
