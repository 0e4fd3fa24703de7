using System.Numerics;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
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
        var effect = GraphicManager.CreateFxById(Resources, EffectResourceId);
        effect.SetParent(Graphics, keepWorld: false);
        effect.LocalPosition = Vector3.Zero;
        effect.LocalScale = new Vector3(Model.Radius * 2f);
        effect.SceneObject.SetActive(true);
        new GameViewEventInteractiveObjectLoop("Magnet/Appear", _position, _loop).Publish();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        new GameViewEventInteractiveObjectLoop(_loop).Publish();
        new GameViewEventInteractiveObjectSingle("Magnet/Disappear", _position).Publish();
    }
}
