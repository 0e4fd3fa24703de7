/*
 * Shows a magnet as an effect that covers its area of attraction, with sounds for its appearance
 * and end. OnStart places and starts everything once, a rule recolours the effect when the owner
 * changes, and OnFinish ends the loop.
 */
using System.Numerics;
using Engine;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Entities;
using KrobleView.MatchView.Effects;
using KrobleView.Services;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>The view of a magnet, which attracts pickups and doesn't move.</summary>
public sealed partial class MagnetView : View<Magnet>
{
    private const string EffectResourceId = "fxs_prefabs_battle_fxmagnet";

    /// <summary>
    /// Identifies this magnet's sound loop: OnFinish passes the same object to end what OnStart
    /// began.
    /// </summary>
    private readonly object _loop = new();
    private Vector3 _position;
    private EffectPicture _effect = null!;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        _position = new Vector3(Model!.Position.ToVellum(), 0f);
        Graphics.LocalPosition = _position;
        _effect = new EffectPicture(Resources, EffectResourceId, Graphics);
        // The effect takes a diameter, so a radius of 3 gives a width of 6.
        _effect.PlayAcross(Model.Radius * 2f);
        new GameViewEventInteractiveObjectLoop("Magnet/Appear", _position, _loop).Publish();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // A magnet without an owner isn't treated as belonging to others.
        context.For(this).On(view => view.Model!.OwnerPlayer).BindToValue(owner =>
            _effect.IsOthers = owner is not null && !PlayerTeamInfoService.IsTeammate(owner.PlayerNetId));
    }

    public override void OnFinish()
    {
        base.OnFinish();
        new GameViewEventInteractiveObjectLoop(_loop).Publish();
        new GameViewEventInteractiveObjectSingle("Magnet/Disappear", _position).Publish();
    }
}
