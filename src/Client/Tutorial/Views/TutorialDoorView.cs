using System.Numerics;
using Engine;
using Engine.Graphics;
using Game.Client.Fight.Tutorial.Client.Actors;
using Game.Common.Entities;
using KrobleView;

namespace Game.Client.Vellum.Fight.Tutorial.Actors;

/// <summary>The view of a door, a row of pegs that marks a closed path. An invisible wall blocks the path itself.</summary>
public sealed partial class TutorialDoorView : View<TutorialDoor>
{
    private const string WallAtlas = "atlases_effects_wallperk";

    public override void OnStart()
    {
        base.OnStart();
        var atlas = Resources.Get<SpriteAtlasAsset>(WallAtlas);
        // The first sprite is an open door.
        var renderer = GraphicManager.CreateSpriteRenderer(atlas.Sprites.ElementAt(Rnd.InsideInterval(1, atlas.Sprites.Count)));
        GraphicManager.AttachSprite(SceneObject, renderer, Vector2.Zero);
        SceneObject.SetLayer(SortingLayer.Main, 0);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.Position).BindToValue(position => Transform.Position = new Vector3(position.ToVellum(), 0f));
    }
}
