/*
 * Builds the animated figures that a location's definitions list, and plays their animations with
 * the matching sounds. WarmupCoroutine creates them, spread over several frames if necessary:
 * environment figures start idling at once, while interactive ones are stored hidden under their
 * names. Each figure applies its own settings in OnStart. Its play methods use a single track and
 * publish a sound event for each animation.
 */
using System.Numerics;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Game.Client.Vellum.GameViewEvents.Tutorial.Interactive;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Entities.Collections;
using Screens.Skeletons;

namespace KrobleView.MatchView;

/// <summary>Creates the animated figures of a location: those that are always visible, and those that scripts play.</summary>
public sealed partial class SkeltaAnimationObjectManager : View, ISingleton
{
    private bool _isWarmedUp;

    [Tracked, Authored(false)] public partial MList<SkeltaMapAnimationView> EnvironmentAnimations { get; private set; }

    /// <summary>The figures that scripts play, by name. They are hidden until then.</summary>
    [Tracked, Authored(false)] public partial MDictionary<string, SkeltaMapAnimationView> InteractiveAnimations { get; private set; }

    public IEnumerator<YieldData> WarmupCoroutine()
    {
        if (_isWarmedUp)
            yield break;
        // Set before the first yield, so a second call stops at once even while the first is still
        // running.
        _isWarmedUp = true;
        if (!BaseDataFacade.Instance.Location.TryGetMapAnimationsDef(RoomIdentity.Id, out var animations))
            yield break;
        Transform.Position = Vector3.Zero;
        // A missing list counts as empty.
        foreach (var settings in animations.EnvironmentAnimations ?? [])
        {
            var view = Create("skeltas_environment_", settings);
            view.SwitchTo(settings.IdleAnimationName);
            EnvironmentAnimations.Add(view);
            // Gives up the rest of the frame only when it has already taken too long, so light
            // locations finish without a pause.
            if (FrameHelper.IsFrameTooHeavy())
                yield return 0f;
        }
        foreach (var settings in animations.InteractiveAnimations ?? [])
        {
            // Names are the keys by which figures are found, so the first one wins. Duplicates are
            // logged and skipped before a view is created for them.
            if (InteractiveAnimations.ContainsKey(settings.AnimationName))
            {
                Log.Error($"There are several animations with name {settings.AnimationName} in animation level defs for map Id = {RoomIdentity.Id}");
                continue;
            }
            var view = Create("skeltas_interactive_", settings);
            view.SceneObject.SetActive(false);
            InteractiveAnimations[settings.AnimationName] = view;
            if (FrameHelper.IsFrameTooHeavy())
                yield return 0f;
        }
    }

    /// <summary>
    /// The values are set in the callback and not after Create returns, because the figure's
    /// OnStart already reads its settings and its resource name, which is the prefix plus the
    /// animation name.
    /// </summary>
    private SkeltaMapAnimationView Create(string prefix, MapAnimationsDef.SkeltaMapAnimationSettings settings) => this.Create<SkeltaMapAnimationView>(view =>
    {
        (view.AnimationResourceId, view.AnimationSettings) = (prefix + settings.AnimationName, settings);
        view.Transform.SetParent(Transform);
    });
}

/// <summary>An animated figure of a location, with sounds.</summary>
public sealed partial class SkeltaMapAnimationView : SkeltaView
{
    private const int AnimationTrack = 0;

    [Authored(false)]
    public string AnimationResourceId { get; set; } = "";

    [Authored(false)]
    public MapAnimationsDef.SkeltaMapAnimationSettings AnimationSettings { get; set; } = null!;

    public override string SkeltaResourceId => AnimationResourceId;

    public override SortingLayer SortingLayer => SortingLayer.Main;

    /// <summary>
    /// The base call comes first, since the graphics and the skeleton are used below. Scale,
    /// sorting order and skin keep their defaults unless the settings override them.
    /// </summary>
    public override void OnStart()
    {
        base.OnStart();
        Transform.Position = new Vector3(AnimationSettings.Position.ToVellum(), 0f);
        if (AnimationSettings.IsCustomScale)
            Transform.LocalScale = new Vector3(AnimationSettings.Scale, AnimationSettings.Scale, 1f);
        if (AnimationSettings.IsCustomSortingOrder)
            Graphics!.SceneObject.SetLayer(SortingLayer.Main, AnimationSettings.SortingOrder);
        if (!string.IsNullOrWhiteSpace(AnimationSettings.SkinName))
            SkeletonAnimation!.SetSkin(AnimationSettings.SkinName);
    }

    public override void OnFinish()
    {
        base.OnFinish();
        // Passes the same view as PublishSoundEvent does, but no transform or animation, because
        // nothing follows.
        GameViewEventInteractiveTutorialSkeltaAnimationLoop.PublishIfRequired(null, AnimationSettings.AnimationName, null, this, false);
    }

    /// <summary>
    /// Returns the entry that is current on the track after the switch, or null if there is none.
    /// </summary>
    public ISkeltaTrackEntry? SwitchTo(string name, float timeScale = 1f)
    {
        AnimationController.SwitchTo(name, timeScale, AnimationTrack);
        PublishSoundEvent(name);
        return AnimationController.GetCurrent(AnimationTrack);
    }

    /// <summary>Plays an animation once and stays at its last frame.</summary>
    public ISkeltaTrackEntry? ForceSwitchAnimation(string name, float mixDuration = 0f)
    {
        var entry = AnimationController.PlayOnce(name, AnimationTrack, returnToSetupPose: false, mixDuration: mixDuration);
        PublishSoundEvent(name);
        return entry;
    }

    /// <summary>
    /// The sound waits for onStart, so it is heard when the queued animation begins and not when it
    /// is queued.
    /// </summary>
    public ISkeltaTrackEntry? QueueAnimation(string name, bool isLoop, float mixDuration = 0f) =>
        AnimationController.QueueAnimation(name, AnimationTrack, isLoop, mixDuration, onStart: _ => PublishSoundEvent(name));

    /// <summary>
    /// Offers the name to both kinds of sound event, single and looped. Each decides for itself
    /// whether it has something to publish.
    /// </summary>
    public void PublishSoundEvent(string name)
    {
        GameViewEventInteractiveTutorialSkeltaAnimation.PublishIfRequired(Transform, AnimationSettings.AnimationName, name);
        GameViewEventInteractiveTutorialSkeltaAnimationLoop.PublishIfRequired(Transform, AnimationSettings.AnimationName, name, this, false);
    }
}
