using System.Numerics;
using Engine;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Entities;
using KrobleView.MatchView.Effects;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>Something that can hang on another view and move with it.</summary>
public abstract partial class AttachedActorView<TModel> : View<TModel>
    where TModel : class, IEntity
{
    public void SetViewForAttaching(View? viewForAttaching) =>
        Graphics!.SetParent(viewForAttaching.IsAlive() ? viewForAttaching!.Transform : null, keepWorld: false);
}

/// <summary>Takes krobles from whoever stands below it. It stays where it was put.</summary>
public sealed partial class StealCloudView : AttachedActorView<StealCloud>
{
    private readonly object _active = new();
    private readonly object _appear = new();
    private Vector3 _position;

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        Graphics.LocalPosition = _position = new Vector3(Model!.Position.ToVellum(), 0f);
        new EffectPicture(Resources, "fxs_prefabs_battle_fxstealcloud", Graphics).PlayAcross(Model.Radius * 2f);
        new GameViewEventInteractiveObjectLoop("StealCloud/Appear", _position, _appear).Publish();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model != null && view.Model.IsStealing).BindToValue(isStealing =>
            (isStealing ? new GameViewEventStealCloudActive(Graphics, _active) : new GameViewEventStealCloudActive(_active)).Publish());
    }

    public override void OnFinish()
    {
        base.OnFinish();
        new GameViewEventStealCloudActive(_active).Publish();
        new GameViewEventInteractiveObjectLoop(_appear).Publish();
        new GameViewEventInteractiveObjectSingle("StealCloud/Disappear", _position).Publish();
    }
}

/// <summary>Takes krobles from whoever comes near its owner, and goes with him.</summary>
public sealed partial class StealZoneActorView : AttachedActorView<StealZone>
{
    private readonly object _active = new();
    private readonly object _appear = new();

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        new EffectPicture(Resources, "fxs_prefabs_battle_fxstealzone", Graphics).PlayAcross(Model!.Radius * 2f);
        new GameViewEventDynamicInteractiveObjectLoop("StealZone/Appear", Graphics, _appear).Publish();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.OwnerPlayer).BindToValue(owner =>
            SetViewForAttaching(owner is null ? null : this.GetAll<PlayerView>().SingleOrDefault(view => view.Model == owner)));
        context.For(this).On(view => view.Model != null && view.Model.IsStealing).BindToValue(isStealing =>
            (isStealing ? new GameViewEventStealZoneActive(Graphics, _active) : new GameViewEventStealZoneActive(_active)).Publish());
    }

    public override void OnFinish()
    {
        new GameViewEventStealZoneActive(_active).Publish();
        new GameViewEventInteractiveObjectLoop(_appear).Publish();
        new GameViewEventDynamicInteractiveObjectSingle("StealZone/Disappear", Graphics).Publish();
        base.OnFinish();
    }
}
