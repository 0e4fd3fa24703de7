using Client.Platform;
using Core.Coroutines;
using Engine;

namespace Lobby.Lessons;

/// <summary>The state of the control that a lesson points at.</summary>
public enum LessonTarget
{
    None = 0,
    Reachable = 1,

    /// <summary>Another screen covers the control.</summary>
    Covered = 2,
    Gone = 3,

    /// <summary>The control is visible, but doesn't accept clicks yet.</summary>
    Busy = 4,
}

/// <summary>
/// Makes sure that a lesson never locks the player out. Between two steps all input is disabled: it is enabled again if another screen needs an
/// answer, and the lesson is cancelled if the next step doesn't begin.
/// </summary>
public sealed class LessonWatchdog(
    ICoroutineManager coroutineManager,
    IMetaTutorialInputController input,
    IMetaTutorialUIElementProvider elements,
    INativeButtonsHandler nativeButtons,
    IGameServerApi server)
{
    private const float GiveUpTimeout = 3f;

    // The time until a popup gets input between two steps: long enough for the next step of the lesson to begin first.
    private const float PopupTimeout = 0.5f;

    private static readonly string[] Dialogs = ["Privacy", "StackDialogs"];
    private static readonly string[] Popups = ["StackPopups"];

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private bool _isBackButtonEnabled;

    public LessonTarget Target { get; set; }

    public void Start(Action giveUp)
    {
        Target = LessonTarget.None;
        coroutineManager.RunCoroutine(Watch(giveUp), _coroutineTag);
    }

    public void Stop()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        Target = LessonTarget.None;
        SetBackButtonEnabled(false);
    }

    private IEnumerator<YieldData> Watch(Action giveUp)
    {
        var since = Time.SinceStart;
        while (true)
        {
            yield return 0f;
            if (Target == LessonTarget.Covered || IsOpen(Dialogs))
            {
                ReleaseInput();
                since = Time.SinceStart;
            }
            else if (Target == LessonTarget.Reachable)
            {
                input.EnableInput();
                SetBackButtonEnabled(false);
                since = Time.SinceStart;
            }
            else if (Target == LessonTarget.Busy || server.IsWaitingForReply)
            {
                since = Time.SinceStart;
            }
            else if (IsOpen(Popups))
            {
                if (Time.SinceStart - since >= PopupTimeout)
                    ReleaseInput();
            }
            else if (Time.SinceStart - since >= GiveUpTimeout)
            {
                giveUp();
                yield break;
            }
        }
    }

    private void ReleaseInput()
    {
        input.EnableInput();
        SetBackButtonEnabled(true);
    }

    private void SetBackButtonEnabled(bool isEnabled)
    {
        if (_isBackButtonEnabled == isEnabled)
            return;
        _isBackButtonEnabled = isEnabled;
        if (isEnabled)
            nativeButtons.DequeueDisable();
        else
            nativeButtons.EnqueueDisable();
    }

    private bool IsOpen(string[] layers)
    {
        foreach (var layer in layers)
        {
            if (elements.GetUIElementTransform(layer) is not { } screens)
                continue;
            foreach (var screen in screens.Transform.Children)
            {
                if (screen.SceneObject.IsActive && screen.SceneObject.GetComponent<Engine.Ui.Afterimage>() is null)
                    return true;
            }
        }
        return false;
    }
}
