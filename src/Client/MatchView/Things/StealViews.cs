using System.Numerics;
using Engine;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using KrobleView.MatchView.Effects;
using KrobleView.Services;
using Screens.Events;

namespace KrobleView.MatchView.InteractiveObjects;

/// <summary>Base class of views that can follow another view.</summary>
public abstract partial class AttachedActorView<TModel> : View<TModel>
    where TModel : class, IEntity
{
    private View? _attachedTo;

    public void SetViewForAttaching(View? viewForAttaching)
    {
        _attachedTo = viewForAttaching;
        Follow();
    }

    protected override void LateUpdate() => Follow();

    // Copies the position instead of becoming a child of the other view. Children are drawn together with their parent, so the area would cover
    // everything behind the player.
    private void Follow()
    {
        if (!_attachedTo.IsAlive())
            return;
        Graphics!.Position = _attachedTo!.Transform.Position;
        Graphics.LocalScale = _attachedTo.SceneObject.IsActive ? Vector3.One : Vector3.Zero;
    }
}

/// <summary>Base class for areas in which opponents lose krobles.</summary>
public abstract partial class StealView<TModel> : AttachedActorView<TModel>
    where TModel : StealZoneBase
{
    private readonly object _appear = new();
    private EffectPicture _effect = null!;

    [Authored(false)]
    public IPlayerTeamInfoService PlayerTeamInfoService { get; private set; } = null!;

    protected abstract string EffectResourceId { get; }

    /// <summary>The id of the repeated sound while krobles are stolen.</summary>
    protected object ActiveSound { get; } = new();

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        _effect = new EffectPicture(Resources, EffectResourceId, Graphics);
        _effect.PlayAcross(Model!.Radius * 2f);
        PublishAppearance(_appear);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.OwnerPlayer).BindToValue(SetOwner);
        context.For(this).On(view => view.Model != null && view.Model.IsStealing).BindToValue(PublishStealing);
    }

    public override void OnFinish()
    {
        PublishStealing(isStealing: false);
        new GameViewEventInteractiveObjectLoop(_appear).Publish();
        PublishDisappearance();
        base.OnFinish();
    }

    protected virtual void SetOwner(Player? owner) => _effect.IsOthers = owner is not null && !PlayerTeamInfoService.IsTeammate(owner.PlayerNetId);

    protected abstract void PublishAppearance(object sound);

    protected abstract void PublishStealing(bool isStealing);

    protected abstract void PublishDisappearance();
}

/// <summary>The view of a cloud that takes krobles from opponents below it. It doesn't move.</summary>
public sealed partial class StealCloudView : StealView<StealCloud>
{
    private Vector3 _position;

    protected override string EffectResourceId => "fxs_prefabs_battle_fxstealcloud";

    public override void OnStart()
    {
        Transform.LocalPosition = _position = new Vector3(Model!.Position.ToVellum(), 0f);
        base.OnStart();
        var isGreedy = BaseDataFacade.Instance.PerkDefs[Model.PerkDefId].AbilityLogic == AbilityLogic.StealCloudAll;
        new EffectPicture(Resources, EffectResourceId + (isGreedy ? "all" : "players"), Transform).PlayAcross(Model.Radius * 2f);
    }

    protected override void PublishAppearance(object sound) =>
        new GameViewEventInteractiveObjectLoop("StealCloud/Appear", _position, sound).Publish();

    protected override void PublishStealing(bool isStealing) => (isStealing
        ? new GameViewEventStealCloudActive(Graphics, ActiveSound)
        : new GameViewEventStealCloudActive(ActiveSound)).Publish();

    protected override void PublishDisappearance() => new GameViewEventInteractiveObjectSingle("StealCloud/Disappear", _position).Publish();
}

/// <summary>The view of an area that moves with its owner and takes krobles from opponents in it.</summary>
public sealed partial class StealZoneActorView : StealView<StealZone>
{
    protected override string EffectResourceId => "fxs_prefabs_battle_fxstealzone";

    /// <summary>Attaches the view to its owner's view. It is hidden if there is none.</summary>
    protected override void SetOwner(Player? owner)
    {
        base.SetOwner(owner);
        var view = owner is null ? null : this.GetAll<PlayerView>().SingleOrDefault(view => view.Model == owner);
        SetViewForAttaching(view);
        SceneObject.SetActive(view is not null);
    }

    protected override void PublishAppearance(object sound) =>
        new GameViewEventDynamicInteractiveObjectLoop("StealZone/Appear", Graphics, sound).Publish();

    protected override void PublishStealing(bool isStealing) => (isStealing
        ? new GameViewEventStealZoneActive(Graphics, ActiveSound)
        : new GameViewEventStealZoneActive(ActiveSound)).Publish();

    protected override void PublishDisappearance() => new GameViewEventDynamicInteractiveObjectSingle("StealZone/Disappear", Graphics).Publish();
}
