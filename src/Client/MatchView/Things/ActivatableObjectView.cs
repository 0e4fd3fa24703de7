/*
 * Shows an object whose current activator selects one of its configured states. SetModel supplies
 * the configuration, OnStart builds the figures from it, and a binding set up in Rules calls
 * UpdateState with the current activator. UpdateState hides or shows the object, plays the state's
 * animations, publishes its event and enables the sub-views that belong to the activator. Figures
 * and sub-views are kept while the view waits in its pool, and are released in OnFinish. SetModel
 * must therefore come before OnStart, and a reused view must have a matching ResourcesHash.
 */
using System.Numerics;
using Core.Logging;
using Engine;
using Game.Client.Fight.Actors.Activatables;
using Game.Client.Fight.Actors.Activatables.Activator;
using Game.Client.Vellum.GameViewEvents.Activatables;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using KrobleView;
using Screens.Events;
using Screens.Skeletons;

namespace Game.Client.Vellum.Fight.Activatables;

/// <summary>The view of an object with several states, such as a box that players can shoot open.</summary>
public sealed partial class ActivatableObjectView : View<ActivatableObject>, IPoolable<ActivatableObjectView>
{
    /// <summary>
    /// The figures by resource id; each is owned by this view and disposed in OnFinish.
    /// </summary>
    private readonly Dictionary<string, ViewFigure> _skeltas = [];
    /// <summary>
    /// Holds the sub-views created so far, including disabled ones, so that a state can be entered
    /// again without creating them anew.
    /// </summary>
    private readonly Dictionary<(ActivatorType Type, string? Template), ActivatableObjectSubViewBase> _subViews = [];
    /// <summary>
    /// The subset of _subViews that the present state has enabled.
    /// </summary>
    private readonly List<ActivatableObjectSubViewBase> _currentSubViews = [];
    private ActivatableObjectViewConfig _config = null!;

    [Authored(false)]
    public ISkeltaSkeletonManager SkeltaSkeletonManager { get; private set; } = null!;

    [Tracked, Authored(false)] public partial ModelPool<ActivatableObjectView>? Pool { get; set; }

    /// <summary>A hash that is equal for objects with the same graphics.</summary>
    public int ResourcesHash { get; private set; }

    public override void OnStart()
    {
        base.OnStart();
        // Computed once, as the figures are built only here. The pool compares it with the hash of
        // a new object's configuration before it reuses the view.
        ResourcesHash = _config.GetSkeltasHashCode();
        foreach (var skelta in _config.Skeltas ?? [])
            CreateSkelta(skelta);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.CurrentActivator).BindToValue(UpdateState);
    }

    /// <summary>
    /// Also runs for a reused view, whose figures stay as they are while the states now come from
    /// the new object's configuration.
    /// </summary>
    public void SetModel(ActivatableObject activatable)
    {
        ArgumentNullException.ThrowIfNull(activatable);
        _config = activatable.Config!.View!;
        Transform.Position = new Vector3(activatable.Position.ToVellum(), 0f);
        Model = activatable;
    }

    /// <summary>Does nothing, since the state of the object decides whether it is visible.</summary>
    public void OnReturningToGame()
    {
    }

    /// <summary>
    /// Hides the figures but keeps them for the next object; UpdateState makes the view visible
    /// again.
    /// </summary>
    public void OnReturningToPool() => SceneObject.SetActive(false);

    public override void OnFinish()
    {
        base.OnFinish();
        foreach (var subView in _subViews.Values)
            subView.DestroySelf();
        foreach (var skelta in _skeltas.Values)
            skelta.Dispose();
        _subViews.Clear();
        _skeltas.Clear();
    }

    /// <summary>Plays animations one after another. The last one repeats, unless all are played once.</summary>
    public void PlaySkeltaAnimations(string[]? animations, bool playOnce)
    {
        if (animations is not { Length: > 0 })
            return;
        foreach (var skelta in _skeltas.Values)
        {
            // Queued animations wait for those already on the track, so without this the old
            // state's animation would play first.
            skelta.Controller.SkeletonAnimation?.ClearTrack(0);
            // With "open" and "idle" and playOnce false, "open" plays once and "idle" repeats.
            // With playOnce true, neither repeats.
            for (var i = 0; i < animations.Length; i++)
                skelta.Controller.QueueAnimation(animations[i], 0, loop: !playOnce && i == animations.Length - 1);
        }
    }

    protected override void OnModelDestroyed() => this.ReturnToPoolOrDestroy();

    private void UpdateState(ActivatorBase? activator)
    {
        // Everything is disabled first, so a sub-view that the new state doesn't use can't stay
        // visible. One that it does use is enabled again below.
        foreach (var subView in _currentSubViews)
            subView.Disable();
        _currentSubViews.Clear();
        var state = activator is null ? null : FindState(activator.Index);
        // No activator, no matching state and a hidden state all end here, with the object
        // inactive and no animation or event.
        SceneObject.SetActive(state is { IsHidden: false });
        if (state is not { IsHidden: false })
            return;
        PlaySkeltaAnimations(state.Animations, state.PlayAnimationOnce);
        if (!string.IsNullOrEmpty(state.GameViewEvent))
            new GameViewEventActivatables(state.GameViewEvent, Transform.Position).Publish();
        if (state.SubViews is not { Count: > 0 } subViews)
            return;
        if (activator is ActivatorCompound compound)
        {
            foreach (var childActivator in compound.Activators ?? [])
            {
                // Children are matched to sub-views by key, not by position. A child without a
                // key, or with one that no sub-view has, shows nothing.
                if (!string.IsNullOrEmpty(childActivator.ActivatorKey)
                    && subViews.Find(config => config.ActivatorKey == childActivator.ActivatorKey) is { } config)
                {
                    Enable(childActivator, config);
                }
            }
        }
        else if (subViews.Count > 1)
        {
            // A single activator gives no way to choose between several sub-views, so none is
            // shown; the animations and the event have already been started.
            Log.Error("Non Compound Activators should contain 1 sub view");
        }
        else
        {
            Enable(activator!, subViews[0]);
        }
    }

    private ActivatableObjectViewStateConfig? FindState(int index)
    {
        // With three states, indexes 0 to 2 are found. Index 3 is logged and gives null, which
        // makes UpdateState hide the object.
        if (index < _config.States.Length)
            return _config.States[index];
        Log.Error(
            $"View states are configured incorrectly. Activatable Id: {Model?.ConfigId}, "
            + $"Required State Index: {index}, View states Count: {_config.States.Length}");
        return null;
    }

    private void CreateSkelta(ActivatableObjectViewSkeltaConfig config)
    {
        // If a resource id occurs twice, the first entry wins, and the skin, layer and flip of the
        // second are ignored.
        if (string.IsNullOrEmpty(config.ResourceId) || _skeltas.ContainsKey(config.ResourceId))
            return;
        var skelta = new ViewFigure(this, SkeltaSkeletonManager, config.ResourceId, ViewFigure.CommonScale);
        _skeltas.Add(config.ResourceId, skelta);
        if (!string.IsNullOrEmpty(config.Skin))
            skelta.Controller.SkeletonAnimation!.SetSkin(config.Skin);
        // The name must be one of SortingLayer's, since Enum.Parse throws for others.
        skelta.Transform.SceneObject.SetLayer(Enum.Parse<SortingLayer>(config.SortingLayer!), config.InLayerOrder);
        // Multiplying mirrors the figure and keeps its size: an x scale of 0.5 becomes -0.5.
        if (config.SettingsFlags.HasFlag(ActivatableSkeltaSpecialViewSettingFlags.FlipX))
            skelta.Transform.LocalScale *= new Vector3(-1f, 1f, 1f);
    }

    /// <summary>Shows the sub-view of an activator. Sub-views are created once, and reused for other activators of the same type.</summary>
    private void Enable(ActivatorBase activator, ActivatableObjectSubViewConfig config)
    {
        var key = (activator.Type, config.ResourceId);
        if (!_subViews.TryGetValue(key, out var subView))
        {
            subView = activator switch
            {
                ActivatorHealth health => Create<ActivatableObjectSubViewHealth, ActivatorHealth>(health),
                ActivatorTime time => Create<ActivatableObjectSubViewTime, ActivatorTime>(time),
                ActivatorPlayerInZone zone => Create<ActivatableObjectSubViewPlayerInZone, ActivatorPlayerInZone>(zone),
                _ => null,
            };
            // Activators of other types have no sub-view, and nothing is stored for them.
            if (subView is null)
                return;
            _subViews.Add(key, subView);
        }
        // Two children of a compound with the same type and resource share one sub-view. It
        // follows the first, and the second is skipped.
        if (_currentSubViews.Contains(subView))
            return;
        // A sub-view from the dictionary may still follow the activator of an earlier state or
        // object, so it is redirected before it is enabled.
        subView.Follow(activator);
        subView.Enable();
        _currentSubViews.Add(subView);

        // Init runs only at creation, so a reused sub-view keeps the configuration it was first
        // given.
        TSubView Create<TSubView, TActivator>(TActivator shown)
            where TSubView : ActivatableObjectSubViewBase<TActivator>
            where TActivator : ActivatorBase => this.Create<TSubView>(created => created.Init(shown, Transform, config));
    }
}
