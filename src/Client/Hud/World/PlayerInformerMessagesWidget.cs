using System.Numerics;
using Core.Client.Vellum;
using Core.Collections;
using Engine;
using Engine.Ui;

namespace Client.Hud.World;

public enum PlayerInformerMessageType
{
    None = 0,
    KillAssist = 1,
    AddedBattlePoints = 2,
    NoBullets = 3,
}

/// <summary>An icon that pops up over a player, rises, turns and fades.</summary>
public sealed class PlayerInformerMessagesView : UITankoBase, IDisposable
{
    private const float MinChange = 0.001f;

    private float _alpha;
    private float _beginRotation;
    private float _endRotation;

    public PlayerInformerMessageType Type { get; set; }

    public Image Icon { get; set; } = null!;

    /// <summary>The distance that the icon rises until it has faded.</summary>
    public float MaxVerticalOffset { get; set; } = 110f;

    /// <summary>The range of the random rotation in degrees, half of it to each side.</summary>
    public float MaxAngleRandomRange { get; set; } = 90f;

    /// <summary>The opacity, which falls from 1 to 0.</summary>
    [Authored(false)]
    public float Alpha
    {
        get => _alpha;
        set
        {
            if (Math.Abs(value - _alpha) <= MinChange)
                return;
            _alpha = Math.Clamp(value, 0f, 1f);
            ForceUpdate();
        }
    }

    public void Setup()
    {
        (_beginRotation, _endRotation) = (GetAngle(), GetAngle());
        SceneObject.SetActive(true);
        _alpha = 1f;
        ForceUpdate();
    }

    public void Dispose()
    {
        if (SceneObject.IsAlive())
            SceneObject.SetActive(false);
    }

    private float GetAngle() => (Random.Shared.NextSingle() - 0.5f) * MaxAngleRandomRange;

    private void ForceUpdate()
    {
        Icon.Color = Icon.Color.WithAlpha(_alpha);
        RectTransform.Displacement = new Vector2(0f, MaxVerticalOffset * (1f - _alpha));
        Transform.LocalAngle = float.Lerp(_endRotation, _beginRotation, _alpha);
    }
}

/// <summary>A pool with copies of one template.</summary>
public sealed class PlayerInformerMessageViewPool(Transform root, PlayerInformerMessagesView template)
    : SingleThreadObjectPool<PlayerInformerMessageViewPool, PlayerInformerMessagesView>(_ => template.Instantiate(root));

/// <summary>Shows messages over a player. Each starts to fade when the previous one has half faded.</summary>
public sealed class PlayerInformerMessagesWidget : UITankoBase
{
    private const float FadedAlpha = 0.001f;

    private readonly Dictionary<PlayerInformerMessageType, PlayerInformerMessageViewPool> _viewPools = [];
    private readonly List<PlayerInformerMessagesView> _visibleViews = [];

    /// <summary>The templates, one for each type.</summary>
    public List<PlayerInformerMessagesView> ViewTemplates { get; set; } = [];

    /// <summary>The duration of the fade of each message, in seconds.</summary>
    public float MessagesDuration { get; set; } = 0.5f;

    /// <summary>One more than the number of messages that fade at the same time.</summary>
    public int MessagesCount { get; set; } = 3;

    public void ShowMessage(PlayerInformerMessageType messageType)
    {
        var view = _viewPools[messageType].GetObject()!;
        view.Setup();
        _visibleViews.Add(view);
    }

    public void Clear()
    {
        foreach (var view in _visibleViews)
            _viewPools[view.Type].PutObject(view);
        _visibleViews.Clear();
    }

    protected override void Awake()
    {
        foreach (var template in ViewTemplates)
        {
            template.SceneObject.SetActive(false);
            _viewPools.Add(template.Type, new PlayerInformerMessageViewPool(Transform, template));
        }
    }

    protected override void Update()
    {
        for (var i = 0; i < Math.Min(MessagesCount, _visibleViews.Count); i++)
        {
            var view = _visibleViews[i];
            if (i > 0 && view.Alpha - _visibleViews[i - 1].Alpha < 1f / (MessagesCount - 1))
                return;
            view.Alpha -= Math.Min(Time.DeltaTime / MessagesDuration, view.Alpha);
            if (view.Alpha > FadedAlpha)
                continue;
            _visibleViews.RemoveAt(i);
            _viewPools[view.Type].PutObject(view);
        }
    }
}
