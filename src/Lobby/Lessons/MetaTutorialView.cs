using Engine;
using Engine.Ui;

namespace Lobby.Lessons;

/// <summary>Follows the control that a lesson points at, and checks whether it can be clicked.</summary>
public sealed class MetaTutorialView : ViewBase<MetaTutorialViewModel>
{
    // A control that is covered for a shorter time counts as free, since a screen that closes stays visible for a moment.
    private const float CoveredTime = 0.15f;

    private readonly List<Graphic> _hits = [];
    private float _freeTime;

    protected override void LateUpdate()
    {
        if (ViewModel is not { IsInitialized: true } viewModel)
            return;
        LayoutGroup.SettleAll();
        viewModel.Follow(Look(viewModel.TargetTransform));
    }

    private LessonTarget Look(RectTransform? target)
    {
        if (!target.IsAlive() || !target.SceneObject.IsActive)
            return LessonTarget.Gone;
        if (!IsCovered(target))
            _freeTime = Time.UnscaledNow;
        if (Time.UnscaledNow - _freeTime >= CoveredTime)
            return LessonTarget.Covered;
        return AcceptsClicks(target.Transform) ? LessonTarget.Reachable : LessonTarget.Busy;
    }

    private static bool AcceptsClicks(Transform control)
    {
        for (var ancestor = control; ancestor is not null; ancestor = ancestor.Parent)
        {
            if (ancestor.SceneObject.GetComponent<CanvasGroup>() is { Enabled: true, CatchesPointers: false })
                return false;
        }
        return true;
    }

    private bool IsCovered(RectTransform target)
    {
        if (SceneObject.GetComponentInParent<Canvas>()?.Camera is not { } camera)
            return false;
        _hits.Clear();
        EventSystem.Raycast(camera.WorldToScreen(target.WorldArea.Center), _hits);
        var lessons = Transform.Parent!.SiblingIndex;
        foreach (var hit in _hits)
        {
            var screen = GetScreen(hit.Transform);
            // Loading screens and dialogs are above the tutorial too, so only layers below it count.
            if (screen.Parent?.SiblingIndex < lessons)
                return screen != GetScreen(target.Transform);
        }
        return false;
    }

    /// <summary>Returns the screen to which a control belongs: a child of a layer.</summary>
    private static Transform GetScreen(Transform element)
    {
        while (element.Parent?.Parent?.Parent is not null)
            element = element.Parent;
        return element;
    }
}
