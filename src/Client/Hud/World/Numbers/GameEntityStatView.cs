/*
 * Animates one floating number and keeps finished ones for reuse. Activate places the view, resets
 * its clocks and enters the first stage. Update then fades it in and moves it up, stage by stage,
 * until none is left and the view goes back to its pool. The pool creates views from a template
 * and hands itself to each, because Update does nothing without a pool.
 */
using System.Numerics;
using Core.Client.Vellum;
using Core.Collections;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using Engine.Views;

namespace KrobleView.StatsTracker;

/// <summary>A number that rises beside an actor and disappears.</summary>
public sealed class GameEntityStatView : UITankoBase, IDisposable
{
    private static readonly Vector2 IdlePos = new(100f);

    private GameEntityStatViewPool? _pool;
    private float _totalTime;
    /// <summary>
    /// Restarts with each stage, while the total time runs on, so the fade-in can last longer than
    /// a stage.
    /// </summary>
    private float _currentStageTime;
    private float _currentAlpha;
    private Stage _currentStage;
    private int _currentStageIndex;

    /// <summary>A part of the animation: its duration in seconds, and the speed in units per second.</summary>
    public readonly record struct Stage(float Time, float Speed);

    public Label Text { get; set; } = null!;

    /// <summary>The offset from the actor's feet.</summary>
    public Vector2 Offset { get; set; } = new(0f, 2f);

    /// <summary>The maximum random offset to the right, so that simultaneous numbers can be told apart.</summary>
    public float RandomX { get; set; } = 0.5f;

    /// <summary>The duration of the fade-in, in seconds.</summary>
    public float AlphaTime { get; set; } = 0.2f;

    public float StartAlpha { get; set; }

    /// <summary>
    /// By default a number rises 0.2 units in 0.2 seconds, then 0.08 units in 0.4 seconds.
    /// </summary>
    [Authored(false)]
    public IReadOnlyList<Stage> Stages { get; set; } = [new(0.2f, 1f), new(0.4f, 0.2f)];

    public void SetPool(GameEntityStatViewPool pool) => _pool = pool;

    public void Activate(Vector2 worldPos, string text, Color color)
    {
        Transform.Position = new Vector3(worldPos + Offset + new Vector2(RandomX * Random.Shared.NextSingle(), 0f), 0f);
        // The newest number is on top.
        Transform.SiblingIndex = int.MaxValue;
        Text.Text = text;
        Text.Color = color;
        _currentStageTime = 0f;
        _totalTime = 0f;
        // NextStage increases the index before reading, so -1 leads to stage 0. Without any
        // stages, the view returns to the pool and is never shown.
        _currentStageIndex = -1;
        if (!NextStage())
        {
            _pool?.PutObject(this);
            return;
        }
        // Set before the object becomes active, so that a reused view doesn't appear with the
        // alpha of its last use.
        UpdateAlpha(StartAlpha);
        SceneObject.SetActive(true);
    }

    /// <summary>Hides the view until it is reused.</summary>
    public void Dispose()
    {
        // The scene object may already have been destroyed, for example together with its holder.
        if (!SceneObject.IsAlive())
            return;
        SceneObject.SetActive(false);
        Transform.Position = new Vector3(IdlePos, 0f);
    }

    protected override void Update()
    {
        if (_pool is null)
            return;
        _currentStageTime += Time.DeltaTime;
        _totalTime += Time.DeltaTime;
        // Stops by itself once the alpha reaches 1. From a start of 0 and a fade of 0.2 seconds,
        // the alpha is 0.5 after 0.1 seconds.
        if (_currentAlpha < 1f)
            UpdateAlpha(float.Lerp(StartAlpha, 1f, Math.Clamp(_totalTime / AlphaTime, 0f, 1f)));
        if (_currentStageTime > _currentStage.Time)
        {
            if (!NextStage())
            {
                _pool.PutObject(this);
                return;
            }
            // Time beyond the end of the stage is dropped, so each stage starts from zero and the
            // movement below already uses the new speed.
            _currentStageTime = 0f;
        }
        Transform.Position += new Vector3(0f, Time.DeltaTime * _currentStage.Speed, 0f);
    }

    private bool NextStage()
    {
        if (++_currentStageIndex >= Stages.Count)
            return false;
        _currentStage = Stages[_currentStageIndex];
        return true;
    }

    private void UpdateAlpha(float alpha)
    {
        _currentAlpha = alpha;
        SceneObject.GetOrAddComponent<CanvasGroup>().Opacity = alpha;
    }
}

public sealed class GameEntityStatViewPool(ViewLibrary views, Transform holder)
    : SingleThreadObjectPool<GameEntityStatViewPool, GameEntityStatView>(pool => CreateGameEntityStatView(views, holder, pool))
{
    private const string Template = "GameEntityStat";

    private static GameEntityStatView CreateGameEntityStatView(ViewLibrary views, Transform holder, GameEntityStatViewPool pool)
    {
        var view = views.Instantiate(Template, holder).GetComponent<GameEntityStatView>()
            ?? throw new InvalidOperationException("Unable to create instance of GameEntityStat");
        view.SetPool(pool);
        // Hides and parks the new view, so that nothing is visible until Activate is called.
        view.Dispose();
        return view;
    }
}
