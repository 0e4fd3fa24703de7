using Client.Platform;
using Core.Coroutines;
using Engine;

namespace Lobby.Lessons;

/// <summary>What has become of the control that a lesson points at.</summary>
public enum LessonTarget
{
    None = 0,
    Reachable = 1,

    /// <summary>Another screen lies over it.</summary>
    Covered = 2,
    Gone = 3,

    /// <summary>It is there, and doesn't hear clicks yet.</summary>
    Busy = 4,
}

/// <summary>
/// Sees to it that nobody is locked in by a lesson. Nothing can be pressed between two steps: that ends when something else wants an answer,
/// and the lesson ends when nothing comes.
/// </summary>
public sealed class LessonWatch(
    ICoroutineManager coroutineManager,
    IMetaTutorialInputController input,
    IMetaTutorialUIElementProvider elements,
    INativeButtonsHandler nativeButtons,
    IGameServerApi server)
{
    private const float Patience = 3f;

    // The next step of the lesson has its chance first.
    private const float PatienceWithScreens = 0.5f;

    private static readonly string[] Dialogs = ["Privacy", "StackDialogs"];
    private static readonly string[] Screens = ["StackPopups"];

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private bool _isBackFree;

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
        SetBackFree(false);
    }

    private IEnumerator<YieldData> Watch(Action giveUp)
    {
        var since = Time.SinceStart;
        while (true)
        {
            yield return 0f;
            if (Target == LessonTarget.Covered || IsOpen(Dialogs))
            {
                LetGo();
                since = Time.SinceStart;
            }
            else if (Target == LessonTarget.Reachable)
            {
                input.EnableInput();
                SetBackFree(false);
                since = Time.SinceStart;
            }
            else if (Target == LessonTarget.Busy || server.IsWaitingForReply)
            {
                since = Time.SinceStart;
            }
            else if (IsOpen(Screens))
            {
                if (Time.SinceStart - since >= PatienceWithScreens)
                    LetGo();
            }
            else if (Time.SinceStart - since >= Patience)
            {
                giveUp();
                yield break;
            }
        }
    }

    private void LetGo()
    {
        input.EnableInput();
        SetBackFree(true);
    }

    private void SetBackFree(bool isFree)
    {
        if (_isBackFree == isFree)
            return;
        _isBackFree = isFree;
        if (isFree)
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
