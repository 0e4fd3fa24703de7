using System.Numerics;
using Client.Hud.World;
using Core.Logging;
using Engine;
using Engine.Views;
using Game.Client.Fight.Actors.Activatables;
using Game.Client.Fight.Actors.Activatables.Activator;
using Game.Client.Vellum.GameViewEvents.Activatables;
using Game.Common.Definitions.Models.Level;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Entities;
using KrobleView;
using KrobleView.MatchView;
using Screens.Events;
using Screens.Skeletons;
using Screens.Widgets.Tweens;

namespace Game.Client.Vellum.Fight.Activatables;

/// <summary>A thing that goes from state to state: a box that one shoots open, a fence that falls.</summary>
public sealed partial class ActivatableObjectView : View<ActivatableObject>
{
    private static readonly string[] TakeDamageAnimations = ["damage", "idle"];

    private static readonly EnemyViewDef.HealthBarDef HealthBar = new() { Offset = new(0f, 1.2f), Scale = new(1f, 1f) };

    private readonly Dictionary<string, ViewFigure> _skeltas = [];
    private EnemyViewInformer? _health;
    private int _lastHealth;
    private int _maxHealth;

    [Authored(false)]
    public ISkeltaSkeletonManager SkeltaSkeletonManager { get; private set; } = null!;

    [Authored(false)]
    public ViewLibrary Views { get; private set; } = null!;

    [Authored(false)]
    public ITweenManager TweenManager { get; private set; } = null!;

    public override void OnStart()
    {
        base.OnStart();
        Transform.Position = new Vector3(Model!.Position.ToVellum(), 0f);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.CurrentActivator).BindToValue(UpdateState);
        context.For<ActivatorHealth>().On(activator => activator.Health).BindToValueFrom((activator, health) =>
        {
            if (Model is not null && (activator.Owner ?? activator.Parent?.Owner) == Model)
                ShowHealth(health);
        });
    }

    public override void OnFinish()
    {
        _health?.Dispose();
        base.OnFinish();
        foreach (var skelta in _skeltas.Values)
            skelta.Dispose();
        _skeltas.Clear();
    }

    /// <summary>One after the other; the last one goes on unless all are to be played once.</summary>
    public void PlaySkeltaAnimations(string[]? animations, bool playOnce)
    {
        if (animations is not { Length: > 0 })
            return;
        foreach (var skelta in _skeltas.Values)
        {
            skelta.Controller.SkeletonAnimation?.ClearTrack(0);
            for (var i = 0; i < animations.Length; i++)
                skelta.Controller.QueueAnimation(animations[i], 0, loop: !playOnce && i == animations.Length - 1);
        }
    }

    private void UpdateState(ActivatorBase? activator)
    {
        if (activator is null || Model?.Config?.View is not { } view)
        {
            SceneObject.SetActive(false);
            return;
        }
        if (activator.Index >= view.States.Length)
        {
            Log.Error(
                $"View states are configured incorrectly. Activatable Id: {Model.ConfigId}, Required State Index: {activator.Index}, View states Count: {view.States.Length}");
            SceneObject.SetActive(false);
            return;
        }
        foreach (var config in view.Skeltas ?? [])
            CreateSkelta(config);
        var state = view.States[activator.Index];
        SceneObject.SetActive(!state.IsHidden);
        if (state.IsHidden)
            return;
        PlaySkeltaAnimations(state.Animations, state.PlayAnimationOnce);
        if (!string.IsNullOrEmpty(state.GameViewEvent))
            new GameViewEventActivatables(state.GameViewEvent, Transform.Position).Publish();
        if (state.SubViews is not { Count: > 0 })
            EndHealth();
    }

    private void CreateSkelta(ActivatableObjectViewSkeltaConfig config)
    {
        if (string.IsNullOrEmpty(config.ResourceId) || _skeltas.ContainsKey(config.ResourceId))
            return;
        var skelta = new ViewFigure(this, SkeltaSkeletonManager, config.ResourceId, ViewFigure.CommonScale);
        _skeltas.Add(config.ResourceId, skelta);
        if (!string.IsNullOrEmpty(config.Skin))
            skelta.Controller.SkeletonAnimation!.SetSkin(config.Skin);
        skelta.Transform.SceneObject.SetLayer(Enum.Parse<SortingLayer>(config.SortingLayer!), config.InLayerOrder);
        if (config.SettingsFlags.HasFlag(ActivatableSkeltaSpecialViewSettingFlags.FlipX))
            skelta.Transform.LocalScale *= new Vector3(-1f, 1f, 1f);
    }

    /// <summary>The first health that is seen is all of it.</summary>
    private void ShowHealth(int health)
    {
        _health ??= new EnemyViewInformer(Views, Transform, HealthBar, TweenManager);
        if (_maxHealth == 0)
            _maxHealth = health;
        if (health > 0 && health < _lastHealth)
            PlaySkeltaAnimations(TakeDamageAnimations, playOnce: false);
        _lastHealth = health;
        _health.FillAmount = _maxHealth == 0 ? 1f : (float)health / _maxHealth;
    }

    private void EndHealth()
    {
        if (_health is not null)
            _health.FillAmount = 1f;
        (_lastHealth, _maxHealth) = (0, 0);
    }
}
