using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Client.Hud.World;

/// <summary>A progress bar, optionally with the name of a team.</summary>
public sealed class CollectorInformerProgressWidget : UITankoBase
{
    private const float MinChange = 0.001f;

    private float _fillAmount;

    public Panel Fill { get; set; } = null!;

    public Label? TeamName { get; set; }

    /// <summary>The progress, from 0 to 1.</summary>
    [Authored(false)]
    public float FillAmount
    {
        get => _fillAmount;
        set
        {
            if (Math.Abs(value - _fillAmount) <= MinChange)
                return;
            _fillAmount = Math.Clamp(value, 0f, 1f);
            ForceUpdate();
        }
    }

    [Authored(false)]
    public bool IsVisible
    {
        get => SceneObject.IsActiveSelf;
        set => SceneObject.SetActive(value);
    }

    public void Init(string teamName, Color color)
    {
        Fill.Color = color;
        SetName(teamName, color);
    }

    public void SetName(string teamName, Color? color = null)
    {
        if (TeamName is null)
            return;
        TeamName.SceneObject.SetActive(true);
        TeamName.Text = teamName;
        if (color is { } given)
            TeamName.Color = given;
    }

    public void ForceUpdate() => Fill.FillAmount = _fillAmount;

    protected override void OnEnable() => ForceUpdate();
}

/// <summary>Shows the remaining capacity of a collector.</summary>
public sealed class CollectorInformerWidget : UITankoBase
{
    // Collectors with less room aren't worth a long way any more, so their bars have another colour.
    private const float LowCapacityShare = 0.25f;

    public CollectorInformerProgressWidget ProgressWidget { get; set; } = null!;

    public Color Color { get; set; }

    public Color LittleRoomColor { get; set; }

    [Authored(false)]
    public float FillAmount
    {
        get => ProgressWidget.FillAmount;
        set
        {
            ProgressWidget.FillAmount = value;
            ProgressWidget.Fill.Color = value > LowCapacityShare ? Color : LittleRoomColor;
        }
    }
}

/// <summary>Shows the progress of both teams at a hot spot.</summary>
public sealed class HotSpotCollectorInformerWidget : UITankoBase
{
    public CollectorInformerProgressWidget MyTeamProgress { get; set; } = null!;

    public CollectorInformerProgressWidget EnemyTeamProgress { get; set; } = null!;

    public SceneObject MyTeamDoneSign { get; set; } = null!;

    public SceneObject EnemyTeamDoneSign { get; set; } = null!;

    public float BarHeight { get; set; } = 20f;

    /// <summary>The height of a full bar.</summary>
    public float DoneBarHeight { get; set; } = 26f;

    /// <param name="progress">The progress, from 0 to 1.</param>
    /// <param name="isMyTeam">Whether this is the progress of the current player's team.</param>
    public void SetProgress(float progress, bool isMyTeam)
    {
        var isDone = progress >= 1f;
        var (bar, sign) = isMyTeam ? (MyTeamProgress, MyTeamDoneSign) : (EnemyTeamProgress, EnemyTeamDoneSign);
        bar.FillAmount = progress;
        sign.SetActive(isDone);
        bar.RectTransform.SizeDelta = bar.RectTransform.SizeDelta with { Y = isDone ? DoneBarHeight : BarHeight };
    }
}

/// <summary>Shows the number of krobles in a grave or on the train.</summary>
public sealed class GraveInformerWidget : UITankoBase, IDisposable
{
    private int _currentKrobleCount;
    private ITween? _krobleTweenAnimation;

    public Label KrobleCountText { get; set; } = null!;

    public RectTransform KrobleIconRoot { get; set; } = null!;

    /// <summary>In seconds.</summary>
    public float BounceDuration { get; set; } = 1.5f;

    public float BounceScale { get; set; } = 1.5f;

    [Authored(false)]
    public int CurrentKrobleCount
    {
        get => _currentKrobleCount;
        set
        {
            _currentKrobleCount = value;
            UpdateText();
        }
    }

    public void Initialize(ITweenManager tweenManager) => _krobleTweenAnimation = tweenManager.BuildTweenChain()
        .Float(BounceScale, 1f, BounceDuration, scale => KrobleCountText.Transform.LocalScale = new Vector3(scale), Ease.EaseOutBounce)
        .Float(1f / BounceScale, 1f, BounceDuration, height => KrobleIconRoot.Transform.LocalScale = new Vector3(1f, height, 1f), Ease.EaseOutBounce)
        .Parallel();

    /// <summary>Updates the number with an animation, even if it is the same.</summary>
    public void UpdateText()
    {
        KrobleCountText.Text = _currentKrobleCount.ToStringInvariant();
        _krobleTweenAnimation?.Replay();
    }

    public void Dispose()
    {
        _krobleTweenAnimation?.Dispose();
        _krobleTweenAnimation = null;
    }

    protected override void OnDestroy() => Dispose();
}

/// <summary>Shows whether the llama runs fast, or stands still although players feed it, for example because both teams do.</summary>
public sealed class LamaInformerWidget : UITankoBase
{
    public SceneObject LamaGoIconRoot { get; set; } = null!;

    public SceneObject LamaStopIconRoot { get; set; } = null!;

    public void SwitchToNormal() => Show(isGoing: false, isStopped: false);

    public void SwitchToQuestion() => Show(isGoing: false, isStopped: true);

    public void SwitchToFast() => Show(isGoing: true, isStopped: false);

    private void Show(bool isGoing, bool isStopped)
    {
        LamaGoIconRoot.SetActive(isGoing);
        LamaStopIconRoot.SetActive(isStopped);
    }
}
