/*
 * Blocks the user interface by deactivating the scene object of the event system, and remembers
 * that object to activate it again.
 */
using Engine;
using Engine.Ui;

namespace Lobby.Lessons;

/// <summary>Enables and disables all input of the user interface.</summary>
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
        // Keeps the known object when no event system is current, so that EnableInput can still
        // reach it.
        _vellumEventSystem = EventSystem.Current?.SceneObject ?? _vellumEventSystem;
        if (_vellumEventSystem.IsAlive())
            _vellumEventSystem.SetActive(false);
    }
}
