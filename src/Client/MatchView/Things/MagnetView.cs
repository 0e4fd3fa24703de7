using System.Numerics;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using KrobleView.MatchView.Effects;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>Draws pickups towards it. It stays where it was put.</summary>
public sealed partial class MagnetView : View<Magnet>
{
    private const string EffectResourceId = "fxs_prefabs_battle_fxmagnet";

    private readonly object _loop = new();
    private Vector3 _position;

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        _position = new Vector3(Model!.Position.ToVellum(), 0f);
        Graphics.LocalPosition = _position;
        new EffectPicture(Resources, EffectResourceId, Graphics).PlayAcross(Model.Radius * 2f);
        new GameViewEventInteractiveObjectLoop("Magnet/Appear", _position, _loop).Publish();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        new GameViewEventInteractiveObjectLoop(_loop).Publish();
        new GameViewEventInteractiveObjectSingle("Magnet/Disappear", _position).Publish();
    }
}
