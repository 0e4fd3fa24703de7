/*
 * Ties a battle room to a scene: camera, controls, arena picture, screens and overlay. The first
 * Show builds a room and owns it; the second shows a room it is given, and with a given camera the
 * view is a guest that neither moves that camera nor starts the session. Update passes input on,
 * refreshes the screen's model and copies the player's decision into IsOver and IsAgainWanted,
 * which the owner has to read. Drawing happens apart from that, when the camera reports that it
 * has rendered. OnDestroy undoes the subscription and disposes what the view owns.
 */
using System.Numerics;
using Autofac;
using Client.App;
using Client.Battle;
using Client.Features;
using Client.Profile;
using Core.Client.UI;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI;
using Core.Client.Vellum.UI.Extensions;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Client;
using Game.Client.DevTools;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Entities.Account;
using Game.Common.Entities.Room;
using Game.Server.Definitions;
using Color = Engine.Graphics.Color;

namespace Client.LocalMatch;

/// <summary>A match that fills the window, until there is a lobby to come from.</summary>
public sealed class LocalMatchView : Component
{
    // Toys are awake within 14 × 7 units around a player: whoever sees more sees them sleep.
    private const float MostHeight = 6.6f;
    private const float MostWidth = 14f;

    private static readonly Color Outside = new(0.1f, 0.14f, 0.2f);

    private readonly Painter _painter = new();
    private Camera _camera = null!;
    private BattleRoom _room = null!;
    /// <summary>
    /// Set only when the view made the room itself; OnDestroy disposes this one and leaves a
    /// borrowed room to its keeper.
    /// </summary>
    private BattleRoom? _ownRoom;
    /// <summary>
    /// True when a camera was given. It decides who moves the camera, how input is handled, and
    /// whether the ground is drawn.
    /// </summary>
    private bool _isGuest;
    private Controls _controls = null!;
    private ArenaPicture _picture = null!;
    private MatchHudModel _hud = null!;
    private ScreenStage _screens = null!;
    private IUIManager? _dialogs;
    private MessageBoxModel? _question;

    /// <summary>The player has left the match.</summary>
    public bool IsOver { get; private set; }

    /// <summary>The player wants another one.</summary>
    public bool IsAgainWanted { get; private set; }

    internal RxZaridoroFacade Facade { get; } = new();

    // From the first full state on.
    private bool IsPlaying => _room.Match?.Input is not null;

    private static Vector2 WindowSize => new(GameWindow.Width, GameWindow.Height);

    /// <summary>
    /// Size of the visible part in world units. OrthographicSize is half the height, hence the
    /// doubling: an aspect of 2 and a size of 3 show 12 × 6.
    /// </summary>
    private Vector2 Seen => _isGuest ? new Vector2(_camera.Aspect, 1f) * _camera.OrthographicSize * 2f : View;

    private static Vector2 View
    {
        get
        {
            var ratio = WindowSize.X / WindowSize.Y;
            // The tighter limit wins. 1280 × 720 would allow a height of 7.875, so 6.6 holds and
            // the width is 11.73; a window three times as wide as high gets 14 × 4.67.
            var height = Math.Min(MostHeight, MostWidth / ratio);
            return new Vector2(height * ratio, height);
        }
    }

    /// <summary>Opens a match.</summary>
    /// <param name="descriptor">Which match.</param>
    /// <param name="userId">Who is signed in.</param>
    /// <param name="link">The way to it.</param>
    /// <param name="mode">What is played.</param>
    /// <param name="resources">What the screens are made from.</param>
    /// <param name="coroutines">Runs the room.</param>
    /// <param name="clock">That of the system, unless it is given.</param>
    public static LocalMatchView Show(
        RoomExtendDescriptor descriptor,
        long userId,
        IMatchLink link,
        HostMode mode,
        ScreenResources resources,
        ICoroutineManager coroutines,
        TimeProvider? clock = null)
    {
        // User and room need each other: the user is made first without a room, and gets it before
        // the room is initialized.
        var user = new LocalUser(userId);
        var gameServerApi = new MatchServerApi(link);
        // Any type other than the first two ends up as a MatchBonusGiftContext, so a new kind of
        // context needs its own branch here.
        var contexts = new ContextsManager(type =>
            type == typeof(MatchContext) ? new MatchContext(gameServerApi, user, LogManager.GetLogger<MatchContext>())
            : type == typeof(QuestsContext) ? new QuestsContext(gameServerApi, user, new QuestManager(), LogManager.GetLogger<QuestsContext>())
            : new MatchBonusGiftContext(gameServerApi, user, LogManager.GetLogger<MatchBonusGiftContext>()));
        var room = new BattleRoom(descriptor, gameServerApi, contexts, coroutines, user, LogManager.GetLogger<BattleRoom>(), clock);
        user.Room = room;
        room.Initialize();
        var view = Show(room, mode, resources);
        view._ownRoom = room;
        return view;
    }

    /// <summary>Shows the match of a room that others keep.</summary>
    /// <param name="camera">Looks at the match already, and at all of it that has a view.</param>
    /// <param name="screens">Show what the player reads during the match, and hold the sticks.</param>
    public static LocalMatchView Show(
        BattleRoom room, HostMode mode, ScreenResources resources, Camera? camera = null, IUIManager? screens = null)
    {
        // The room must already have its Core, its Match and a match context, as they are used
        // below without a check.
        ArgumentNullException.ThrowIfNull(room);
        var view = new SceneObject("Match").AddComponent<LocalMatchView>();
        view._room = room;
        if (camera is not null)
        {
            // Awake has already made a camera, which gives way to the given one. Draw compares
            // with the field, so it follows the change.
            view._camera.SceneObject.Destroy();
            (view._camera, view._isGuest, view._dialogs) = (camera, true, screens);
        }
        view.Facade.SetCore(room.Core!);
        view._controls = new Controls(view.Facade);
        view._picture = new ArenaPicture(room.Match!, view._painter);
        // Both instances are ExternallyOwned, so disposing the container leaves them alone:
        // OnDestroy disposes the facade, and the context stays with the room.
        view._screens = new ScreenStage("Hud", resources, ["Hud", "StackDialogs"], builder =>
        {
            builder.RegisterInstance<IRxZaridoroFacade>(view.Facade).ExternallyOwned();
            builder.RegisterInstance(room.RequestContext<IMatchContext>()!).ExternallyOwned();
            builder.RegisterInstance(mode);
        });
        view._hud = view._screens.Manager.ShowView<MatchHudViewModel, MatchHudModel>()
            ?? throw new InvalidOperationException("The screen of the match can't be shown.");
        view._hud.IsPlain = !view._isGuest;
        var overlay = new SceneObject("Overlay");
        overlay.Transform.SetParent(view.Transform);
        overlay.AddComponent<MatchOverlay>().Initialize(room.Match!, view.Facade, room.LocationId);
        // Stays behind the wiring above, so that the facade, picture and screens exist before the
        // session starts.
        if (camera is null)
            room.StartSession();
        return view;
    }

    protected override void Awake()
    {
        _camera = new SceneObject("Camera").AddComponent<Camera>();
        _camera.Transform.SetParent(Transform);
        _camera.BackgroundColor = Outside;
        _camera.CullingMask = Canvas.WorldLayers;
        // The event is static: without the removal in OnDestroy it would keep a destroyed view
        // alive and go on calling its Draw.
        Camera.Rendered += Draw;
    }

    protected override void Update()
    {
        if (!_isGuest)
        {
            // Half of the visible height, so 6.6 units become 3.3.
            _camera.OrthographicSize = View.Y / 2f;
            _camera.Transform.Position = new Vector3(_picture.GetCenter(View), 0f);
        }
        if (IsPlaying)
        {
            // A guest only watches. Otherwise input counts while the match has the focus and no
            // results are there, and is let go in any other case. The second argument is pixels
            // per unit: 720 pixels over 6.6 units are about 109.
            if (_isGuest)
                _controls.Watch(_camera.WorldToScreen(_picture.Own), WindowSize.Y / Seen.Y);
            else if (_hud is { IsFocused: true, Results: null })
                _controls.Update(_camera.WorldToScreen(_picture.Own), WindowSize.Y / Seen.Y);
            else
                _controls.LetGo();
            // Set before the refresh, because the view model reads it while refreshing.
            _hud.IsRage = _controls.IsRage;
            _hud.Refresh();
        }
        if (GameInput.WasBackPressed)
            GoBack();
        if (_hud is { IsFocused: true, Results: not null } && GameInput.WasPressed(Key.Enter))
            _hud.PlayAgain();
        // Wanting another match also ends this one; leaving sets IsOver alone.
        IsAgainWanted = _hud.IsAgainWanted;
        IsOver = IsAgainWanted || _hud.IsLeaving;
    }

    protected override void OnDestroy()
    {
        Camera.Rendered -= Draw;
        // A match that failed to open has neither.
        _screens?.Dispose();
        // Comes after the screens, whose view model reads the facade, and before the room, whose
        // Core the facade was given.
        Facade.Dispose();
        _ownRoom?.Dispose();
    }

    private void GoBack()
    {
        // It hears the key itself.
        if (_isGuest && _question is { IsInitialized: true })
            return;
        // One step back at a time: a view lying over the match is closed first, finished matches
        // are left at once, and only a running one asks. The question goes to the given dialogs if
        // there are any, otherwise to the view's own screens.
        if (!_hud.IsFocused)
            _screens.Manager.CloseLastView();
        else if (_hud.Results is not null)
            _hud.Leave();
        else
            _question = (_dialogs ?? _screens.Manager).SystemMessage("EXIT_GAME_CONFIRMATION_TITLE", "EXIT_GAME_CONFIRMATION_MESSAGE_TXT")
                .WithButton("BUTTON_YES_TEXT", _hud.Leave, isHighlighted: false)
                .WithButton("CANCEL", null, isHighlighted: true)
                .WithCloseButton(static () => { });
    }

    private void Draw(Camera camera, Batcher batcher)
    {
        // Other cameras raise the same event, and the arena belongs in the picture of this one
        // only.
        if (camera != _camera)
            return;
        _painter.Begin(batcher);
        _picture.Draw(Time.DeltaTime, Seen, _controls, hasGround: !_isGuest);
    }

    /// <summary>The room that the program is in, while there is no other.</summary>
    private sealed class LocalUser(long userId) : IRoomController, IPrivateUserProfileData
    {
        public BaseRoom? Room { get; set; }

        public long UserId { get; } = userId;

        public UserRoleCode UserRole => UserRoleCode.User;

        public void Initialize(long userId, UserRoleCode userRoleCode) => throw new NotSupportedException("Nobody signs in here");

        public void RoomJoin(RoomTypeCode code) => throw new NotSupportedException("There is no other room");

        /// <summary>
        /// Does nothing until a room has been set.
        /// </summary>
        public void RoomEnter() => Room?.RoomEnter();

        public void RoomExit() => throw new NotSupportedException("There is no other room");
    }
}
