using System.Numerics;
using Engine;
using Engine.Ui;

namespace Game.Client.Vellum.UI.ViewModels.Tutorial;

/// <summary>Moves a picture from one point to another repeatedly, to show where to drag.</summary>
public sealed class TutorialFingerMovementController : Component
{
    private readonly List<Vector2> _path = new(3);
    private float _speed;
    private int _pathIndex;
    private bool _isAnimationApplied;

    public RectTransform? FingerImage { get; set; }

    public Animator? Animator { get; set; }

    public Vector2 StartPos
    {
        get;
        set => Set(ref field, value);
    }

    public Vector2 EndPos
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The duration of the movement from one point to the other, in seconds.</summary>
    public float Period
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether the picture moves back; it jumps to the start if not.</summary>
    public bool IsReversible
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The trigger of the animator, which is set once.</summary>
    public string AnimationName
    {
        get;
        set => (field, _isAnimationApplied) = (value, false);
    } = "";

    protected override void OnEnable()
    {
        RecalculateData();
        Restart();
    }

    protected override void LateUpdate()
    {
        if (FingerImage is { } finger && _path.Count > 1)
            Move(finger);
        if (_isAnimationApplied || Animator is not { Enabled: true } || AnimationName.Length == 0)
            return;
        _isAnimationApplied = true;
        Animator.SetTrigger(AnimationName);
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        RecalculateData();
    }

    private void RecalculateData()
    {
        _speed = Period > 0f ? Vector2.Distance(StartPos, EndPos) / Period : 0f;
        _path.Clear();
        _path.AddRange([StartPos, EndPos]);
        if (IsReversible)
            _path.Add(StartPos);
        _pathIndex = 0;
    }

    private void Restart()
    {
        _pathIndex = 0;
        FingerImage?.AnchoredPosition = StartPos;
    }

    private void Move(RectTransform finger)
    {
        var target = _path[_pathIndex + 1];
        var offset = target - finger.AnchoredPosition;
        var step = Time.DeltaTime * _speed;
        finger.AnchoredPosition = offset.Length() <= step ? target : finger.AnchoredPosition + (Vector2.Normalize(offset) * step);
        // Go on one frame after the target was reached, so that the picture is visible there.
        if (offset.LengthSquared() >= 1f)
            return;
        if (_pathIndex < _path.Count - 2)
            _pathIndex++;
        else
            Restart();
    }
}
