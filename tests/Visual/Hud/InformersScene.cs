/*
 * Places the widgets that float over the arena in front of a world camera, with fixed values that
 * show their different states. The match that MatchScene has played provides the players, and
 * ShowPlayer gives each an informer and, if there is a window, a figure. Below them is a row of
 * informers for objects, and messages appear over three of the players. The local function Over
 * creates such a widget at a place in the world and returns it for further settings.
 */
using System.Numerics;
using Client.Hud.World;
using Client.Skeletons;
using Engine;
using Engine.Coroutines;
using Engine.Graphics;
using Engine.Rendering;
using Game.Common.Definitions.Models.GameModes;
using KrobleView;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Skeletons;
using Screens.Widgets.Tweens;
using Visual.Lobby;

namespace Visual.Hud;

/// <summary>Everything that is displayed above players and objects in the arena, in its original size.</summary>
public sealed class InformersScene : MatchScene
{
    private readonly DrawnFigures _figures = new();
    private Camera? _camera;

    public override Camera? World => _camera;

    public override void Open(VisualStage stage)
    {
        ArgumentNullException.ThrowIfNull(stage);
        // The camera shows 3.3 units above and below its center, which just includes the lower row
        // at -3.1. The mask takes all layers except 5 and 8.
        _camera = new SceneObject("World").AddComponent<Camera>();
        (_camera.OrthographicSize, _camera.CullingMask) = (3.3f, ~(1 << 8 | 1 << 5));
        var tweens = new TweenManager(new VellumCoroutineManager(null, 16, 600, NullLogger.Instance), NullLogger.Instance);
        var ownId = Facade.GetCurrentPlayerId();
        // Players are 2.6 units apart, so four of them stand at -3.9, -1.3, 1.3 and 3.9,
        // symmetrically around the center. The messages below use the first three of these places
        // and the same height.
        foreach (var (id, position) in Facade.GetAllPlayersIds().Select(static (id, i) => (id, new Vector2(i * 2.6f - 3.9f, 0.6f))))
            ShowPlayer(stage, tweens, id, id == ownId, position);

        Over<CollectorInformerWidget>("CollectorInformer", -3.9f).FillAmount = 0.7f;
        var spot = Over<HotSpotCollectorInformerWidget>("HotSpotCollectorInformer", -2f);
        // One widget gets both values: 0.4 for the own team and 1 for the other.
        spot.SetProgress(0.4f, isMyTeam: true);
        spot.SetProgress(1f, isMyTeam: false);
        Over<GraveInformerWidget>("GraveInformer", 0f).CurrentKrobleCount = 12;
        Over<LamaInformerWidget>("LamaInformer", 1.5f).SwitchToFast();
        Over<LamaInformerWidget>("LamaInformer", 2.5f).SwitchToQuestion();
        // Each message is above one of the players, and stays long enough to look at it.
        foreach (var (type, x) in new[]
        {
            (PlayerInformerMessageType.KillAssist, -3.9f),
            (PlayerInformerMessageType.AddedBattlePoints, -1.3f),
            (PlayerInformerMessageType.NoBullets, 1.3f),
        })
        {
            var messages = Over<PlayerInformerMessagesWidget>("PlayerInformerMessages", x, 0.6f);
            // Set before the message is shown, so that it applies to this message.
            messages.MessagesDuration = 60f;
            messages.ShowMessage(type);
        }

        T Over<T>(string view, float x, float y = -3.1f)
            where T : Component
        {
            // The view is attached to an empty object, which only provides the position.
            var anchor = new SceneObject(view).Transform;
            anchor.Position = new Vector3(x, y, 0f);
            // The widget may be on a child of the view, so it's searched for by type. The type has
            // to belong to the view, or the caller gets null.
            return stage.Views.ShowInWorld(view, anchor, SortingLayer.PvPUI).GetComponentInChildren<T>()!;
        }
    }

    /// <summary>
    /// Derives the values from the id, so that each player looks different.
    /// </summary>
    private void ShowPlayer(VisualStage stage, TweenManager tweens, byte id, bool isOwn, Vector2 position)
    {
        var profile = Facade.GetProfile(id)!;
        var widget = PlayerInformerWidget.Create(stage.Views);
        widget.Transform.Position = new Vector3(position, 0f);
        widget.Color = isOwn ? new Color(0.37f, 0.84f, 1f) : new Color(1f, 0.61f, 0.29f);
        widget.Initialize(Facade, GameModeCode.BattleForKrobles, tweens, id);
        widget.IsCurrentPlayer = isOwn;
        widget.PlayerName = profile.Name;
        // For the ids 1 to 4, health falls from 0.8 to 0.2 while the Krobles rise from 3 to 12. An
        // id of 5 or more would leave no health.
        widget.HealthFillAmount = 1f - id * 0.2f;
        widget.CurrentKroblesCount = id * 3;
        widget.CarriedKroblesCount = widget.CurrentKroblesCount;
        // The first and the last player carry the maximum.
        widget.MaxKroblesCount = isOwn ? 3 : 12;
        widget.HasClips = true;
        widget.ClipsCount = 4;
        // Not a whole number, so that one of the four clips is partly filled.
        widget.FilledClipsCount = 2.6f;
        widget.IsStandardWeapon = true;

        // Figures can't be drawn without a window.
        if (!GraphicsDevice.IsOpen || !_figures.TryCreateNow(
            PlayerSkeltaSkeletonDescriptor.FromDescription(profile.PlayerDescriptor, SkeltaSkeletonType.FrontAndBack, isForUI: false), out var figure))
        {
            // The informer set up above stays, just without a figure.
            return;
        }
        // Both sides exist because the descriptor asks for FrontAndBack. Only the front is shown,
        // so the back is turned off.
        var (front, back) = (((PlayerSkeltaSkeletonBuilderResult)figure).Front!, ((PlayerSkeltaSkeletonBuilderResult)figure).Back!);
        front.Transform.Position = new Vector3(position, 0f);
        front.SceneObject.SetLayer(SortingLayer.Main, 0);
        back.SceneObject.SetActive(false);
    }
}
