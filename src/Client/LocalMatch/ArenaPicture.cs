/*
 * Paints one frame of a match from the state in the domain, without changing that state. Draw is
 * the entry: it updates Own first, then paints from the ground upwards, so that later shapes cover
 * earlier ones. Positions of moving actors go through the shared Motion, which gets the seconds of
 * the frame. DrawPlayer only collects labels, and DrawLabels places and paints them once all
 * players are known. GetCenter gives the middle of the view and relies on the Own that the last
 * Draw has left.
 */
using System.Numerics;
using Engine.Graphics;
using Game.Client.Fight;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Activatables;
using Game.Client.Fight.Actors.Activatables.Activator;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Actors.InteractiveObjects;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PvpCore;

namespace Client.LocalMatch;

/// <summary>Draws a match as plain shapes.</summary>
internal sealed partial class ArenaPicture(ClientMatch match, Painter painter)
{
    private const float SmallText = 0.24f;
    private const float LineWidth = 0.05f;
    private const float Border = 1f;

    // Nobody stands behind the abilities at the bottom or the clock at the top.
    private const float BarHeight = 1.2f;

    // A body that touches it gives its krobles.
    private const float CollectorRadius = 1f;

    // Around each player. Who sleeps cannot be hurt.
    private static readonly Vector2 Awake = new(14f, 7f);

    private static readonly Vector2 LabelSize = new(1.2f, 0.36f);

    private static readonly Color32 Floor = new(58, 84, 92);
    private static readonly Color32 Tile = new(66, 95, 103);
    private static readonly Color32 Solid = new(150, 160, 186);
    private static readonly Color32 OwnColor = new(94, 214, 255);
    private static readonly Color32 Friend = new(110, 230, 150);
    private static readonly Color32 Opponent = new(255, 150, 80);
    private static readonly Color32 Danger = new(235, 75, 75);
    private static readonly Color32 Kroble = new(255, 214, 64);
    private static readonly Color32 Health = new(90, 220, 110);
    private static readonly Color32 Rage = new(200, 110, 255);
    private static readonly Color32 Shade = new(0, 0, 0, 120);

    private readonly Motion _motion = new();
    private readonly Hits _hits = new();
    /// <summary>
    /// Filled by DrawPlayer and emptied by DrawLabels within the same frame. The own player's label
    /// comes first, which gives it precedence when labels are moved apart.
    /// </summary>
    private readonly List<Label> _labels = [];
    /// <summary>
    /// The time given to the current Draw, kept so that the helpers hand the same value to Motion
    /// and Hits.
    /// </summary>
    private float _seconds;

    private ZariDoro Core => match.Core;

    /// <summary>Where the own player is drawn.</summary>
    public Vector2 Own { get; private set; }

    public void Draw(float seconds, Vector2 view, Controls controls, bool hasGround)
    {
        _seconds = seconds;
        // Own is set before anything can return early, so it is up to date even in a frame that
        // paints nothing. While the player is dead or has no state, it keeps its last value, and
        // the view stays there.
        var own = match.ControlledPlayer;
        if (own?.CurrentStateToView is { } state && !own.IsDead)
            Own = _motion.Follow(own, state.Position, seconds);

        // Where there is a ground already, everything has a view.
        if (!hasGround)
            return;
        DrawGround();
        DrawZones();
        DrawCollectors();
        DrawWalkers();
        foreach (var thing in Core.Domain.Living<ActivatableObject>())
            DrawObject(thing);
        foreach (var enemy in Core.Domain.Living<Enemy>())
            DrawEnemy(enemy);
        if (own is { IsDead: false })
            DrawAim(own, controls);
        foreach (var player in Core.Domain.Living<Player>())
            DrawPlayer(player, own);
        // Has to follow the loop over the players: a label can only avoid those that are already
        // in the list.
        DrawLabels();
        if (own is { IsDead: false })
            DrawGoals(own, view);
    }

    /// <summary>The middle of the view: the own player, but not far past the edge of the arena.</summary>
    public Vector2 GetCenter(Vector2 view)
    {
        // Before the match has a level there are no edges to respect.
        if (Core.Domain.Get<MatchStaticParameters>()?.GetLevelDef() is not { } level)
            return Own;
        // How far the center may move from the middle of the arena. An arena of 30 by 20 in a view
        // of 20 by 10 gives 15 + 1 - 10 = 6 sideways and 10 + 1 - 5 = 6 upwards. An arena smaller
        // than the view gives zero instead of a negative room, which would turn the bounds of the
        // clamp around.
        var room = Vector2.Max(Vector2.Zero, At(level.Rect.size) / 2f + new Vector2(Border) - view / 2f);
        var middle = At(level.Rect.center);
        // Added after the limit to zero, so even an arena that fits into the view can be moved up
        // and down by this much, out from under the bars.
        room.Y += BarHeight;
        // No farther from the player than toys are awake.
        var slack = Vector2.Max(Vector2.Zero, (Awake - view) / 2f);
        // The clamp around Own comes last and therefore wins where it disagrees with the edge of
        // the arena.
        return Vector2.Clamp(Vector2.Clamp(Own, middle - room, middle + room), Own - slack, Own + slack);
    }

    private static Vector2 At(Game.Common.Base.Vector2 position) => new(position.x, position.y);

    private void DrawGround()
    {
        if (Core.Domain.Get<MatchStaticParameters>()?.GetLevelDef() is not { } level)
            return;
        painter.Box(At(level.Rect.min), At(level.Rect.size), Floor);
        // Lines lie on even coordinates of the match, not at steps from the corner. A left edge at
        // -7 gives -3.5, rounded up to -3, so the first line is at -6.
        for (var x = MathF.Ceiling(level.Rect.min.x / 2f) * 2f; x < level.Rect.max.x; x += 2f)
            painter.Line(new Vector2(x, level.Rect.min.y), new Vector2(x, level.Rect.max.y), LineWidth, Tile);
        for (var y = MathF.Ceiling(level.Rect.min.y / 2f) * 2f; y < level.Rect.max.y; y += 2f)
            painter.Line(new Vector2(level.Rect.min.x, y), new Vector2(level.Rect.max.x, y), LineWidth, Tile);
        painter.Outline(
            new Game.Common.Base.Polygon([level.Rect.min, new(level.Rect.min.x, level.Rect.max.y), level.Rect.max, new(level.Rect.max.x, level.Rect.min.y)]),
            LineWidth * 3f,
            Solid);
    }

    private void DrawZones()
    {
        foreach (var zone in Core.Domain.Living<PulledCollectorGoalZone>())
        {
            if (zone.Info is { } info)
                painter.Disc(At(info.Position), info.Radius, TeamColor(info.TeamId) * new Color32(255, 255, 255, 60));
        }
        foreach (var checkpoint in Core.Domain.Living<PushedCollectorCheckpoint>())
        {
            if (checkpoint is { Info: { } info, IsDead: false })
                painter.Ring(At(info.Position), info.Radius, LineWidth * 2f, info.IsFinal ? Health : Kroble);
        }
        foreach (var trap in Core.Domain.Living<Trap>())
        {
            // The scale is a full width, hence the half. The lower limit keeps small traps
            // visible: a scale of 0.5 gives 0.4 rather than 0.25.
            if (!trap.IsDead)
                painter.Disc(At(trap.Position), Math.Max(0.4f, trap.Scale.x / 2f), Danger * new Color32(255, 255, 255, 70));
        }
        foreach (var trap in Core.Domain.Living<EnemyTrap>())
        {
            if (!trap.IsDead)
                painter.Disc(At(trap.Position), trap.AoeSize / 2f, Danger * new Color32(255, 255, 255, 90));
        }
        foreach (var zone in Core.Domain.Living<StealZoneBase>())
            painter.Ring(At(((IKroblesReceiver)zone).Position), zone.Radius, LineWidth, Rage);
    }

    private void DrawFlag(Vector2 place)
    {
        painter.Line(place, place + new Vector2(0f, 0.9f), LineWidth, Color32.White);
        painter.Box(place + new Vector2(0f, 0.5f), new Vector2(0.5f, 0.4f), Danger);
    }

    private void DrawCollectors()
    {
        foreach (var grave in Core.Domain.Living<Grave>())
        {
            // An empty grave isn't drawn.
            if (grave.ResourceAmount > 0)
                DrawCollector(grave.Position, grave.Radius, 1f, new Color32(150, 150, 160), $"{grave.ResourceAmount}");
        }
        foreach (var collector in Core.Domain.Living<Collector>())
        {
            // The ring shows the room that is left, like its caption: a progress of 0.25 leaves
            // three quarters of it.
            if (!collector.IsDead && collector.Enabled)
                DrawCollector(collector.Position, CollectorRadius, 1f - collector.Progress, Kroble, $"room for {collector.RemainingCapacity}");
        }
        foreach (var spot in Core.Domain.Living<HotSpotCollector>())
            DrawHotSpot(spot);
    }

    private void DrawWalkers()
    {
        foreach (var llama in Core.Domain.Living<PulledCollector>())
        {
            DrawWalker(
                llama, llama.Position, llama.Info.ActivationDistance, llama.MovementSpeed > 0 ? TeamColor(llama.OwnerTeamId) : Color32.White, "llama");
        }
        foreach (var cart in Core.Domain.Living<PushedCollector>())
        {
            painter.Line([.. cart.Info.Path.Select(At)], LineWidth * 3f, Shade, false);
            DrawWalker(cart, cart.Position, cart.Info.ActivationDistance, Kroble, $"train {cart.CollectedCount}");
        }
    }

    /// <summary>Each team fills a ring of its own, the own team the outer one.</summary>
    private void DrawHotSpot(HotSpotCollector spot)
    {
        // Only the plain ring without filling or caption. The teams' scores are painted over it
        // below.
        DrawCollector(spot.Position, CollectorRadius, 0f, Kroble, "");
        foreach (var score in Core.Domain.Living<HotSpotCollectorTeamScore>())
        {
            if (score.CollectorId != spot.Node.Id)
                continue;
            var isOwn = IsOwnTeam(score.TeamId);
            if (isOwn)
                DrawCaption(spot.Position, CollectorRadius, score.IsDone ? "full" : $"{score.CurrentScore}/{score.MaxScore}");
            // The own ring has a radius of 1, that of other teams 0.84, so the two don't cover
            // each other. The cast comes before the division: 3 of 12 has to give 0.25, not a
            // whole number.
            painter.Ring(
                At(spot.Position), CollectorRadius - (isOwn ? 0f : 0.16f), LineWidth * 2f, TeamColor(score.TeamId), (float)score.CurrentScore / score.MaxScore);
        }
    }

    /// <summary>Krobles are taken within the ring.</summary>
    private void DrawWalker(IEntity walker, Game.Common.Base.Vector2 position, float radius, Color32 color, string text)
    {
        var place = _motion.Follow(walker, position, _seconds);
        painter.Ring(place, radius, LineWidth, color * new Color32(255, 255, 255, 110));
    }

    private void DrawCollector(Game.Common.Base.Vector2 position, float radius, float filled, Color32 color, string text)
    {
        painter.Ring(At(position), radius, LineWidth * 2f, color, filled);
        DrawCaption(position, radius, text);
    }

    /// <summary>Below, since players carry their names above.</summary>
    private void DrawCaption(Game.Common.Base.Vector2 position, float radius, string text) =>
        painter.Text(text, At(position) - new Vector2(0f, radius + SmallText * 1.4f), SmallText, Color32.White);

    private void DrawObject(ActivatableObject thing)
    {
        var place = At(thing.Position);
        painter.Box(place - Vector2.One / 2f, Vector2.One, Kroble * new Color32(180, 180, 180));
        // A compound is opened to look at its parts, and a single activator becomes a list of one.
        // That one may be null, which OfType drops, so such an object is drawn without a number.
        var activators = thing.CurrentActivator is ActivatorCompound { Activators: { } parts } ? parts : [thing.CurrentActivator!];
        if (activators.OfType<ActivatorHealth>().FirstOrDefault() is { } health)
            painter.Text($"{health.Health}", place + new Vector2(0f, -SmallText / 2f), SmallText, Color32.White);
    }

    private void DrawAim(Player own, Controls controls)
    {
        // No line is drawn without a direction, since a zero vector can't be normalized and has no
        // length to divide by. The same goes for a missing rage model or weapon.
        var (aim, rage) = (controls.Aim, own.GetRageModel());
        if (aim == default || (controls.IsRage ? rage?.RageWeapon : rage?.MainWeapon) is not { } weapon)
            return;
        var faint = (controls.IsRage ? Rage : Color32.White) * new Color32(255, 255, 255, (byte)(controls.IsShooting ? 35 : 70));
        // Such a weapon hits a point, so the ring sits at the mouse but no farther than the range:
        // an aim of (6, 8) has length 10, and a range of 5 halves it to (3, 4). Other weapons show
        // a line of their full range, however near the mouse is.
        if (weapon.AimingType == AimingType.InPointRelease)
            painter.Ring(Own + aim * Math.Min(1f, weapon.Range / aim.Length()), Math.Max(0.3f, weapon.AoeSize / 2f), LineWidth, faint);
        else
            painter.Line(Own, Own + Vector2.Normalize(aim) * weapon.Range, LineWidth * 2f, faint);
    }

    private void DrawEnemy(Enemy enemy)
    {
        if (enemy.IsDead || !enemy.Enabled || enemy.SettingsData is not { } settings)
            return;
        var place = _motion.Follow(enemy, enemy.Position, _seconds);
        var radius = settings.GetRadius();
        // The divisor is at least 1, so a maximum of zero can't spoil the share. Only hurt enemies
        // get a bar.
        var share = enemy.Health / Math.Max(1f, settings.GetMaxHealth());
        if (share < 1f)
            DrawBar(place + new Vector2(0f, radius + 1f), 0.6f, share, Danger);
    }

    private void DrawPlayer(Player player, Player? own)
    {
        if (player.IsDead || player.CurrentStateToView is not { } state || player.Profile is not { Info: { } info } profile)
            return;
        // The own player has already been followed in Draw. Taking Own keeps its rings and label
        // exactly where the aim starts and the view is centered.
        var place = player == own ? Own : _motion.Follow(player, state.Position, _seconds);
        // Without a team of its own, the own player sees everybody else as an opponent.
        var color = player == own ? OwnColor : own?.Profile?.Team is { } team && team == profile.Team ? Friend : Opponent;
        if (_hits.IsFresh(player, player.Health, _seconds))
            painter.Ring(place, 0.38f, LineWidth * 3f, Danger);
        // One ring at most: being unable to move takes precedence over being unhurtable.
        if (!player.CurrentCapabilities.HasFlag(Game.Common.Fight.Capabilities.Movement))
            painter.Ring(place, 0.45f, LineWidth * 2f, Rage);
        else if (!player.CurrentCapabilities.HasFlag(Game.Common.Fight.Capabilities.ReceiveDamage))
            painter.Ring(place, 0.45f, LineWidth, Color32.White);
        // Beside the name.
        if (HasFlag(player))
            DrawFlag(place + new Vector2(0.6f, 0f));
        // The own label goes to the front, where DrawLabels never moves it. The others follow in
        // the order of the domain and make way. Krobles are shown only if there are some.
        _labels.Insert(
            player == own ? 0 : _labels.Count,
            new Label(
                place + new Vector2(0f, 1.4f),
                player.Krobles > 0 ? $"{info.Name}  {player.Krobles}" : info.Name ?? "",
                player.Health / Math.Max(1f, player.MaxHealth),
                color));
    }

    /// <summary>Above all bodies, and one above the other where they would meet.</summary>
    private void DrawLabels()
    {
        for (var i = 0; i < _labels.Count; i++)
        {
            var label = _labels[i];
            var place = label.Place;
            // Compares with the labels that have already found their place. Two labels meet only
            // if they are too close on both axes.
            for (var j = 0; j < i; j++)
            {
                var way = Vector2.Abs(_labels[j].Place - place);
                if (way.X >= LabelSize.X || way.Y >= LabelSize.Y)
                    continue;
                // Slightly more than one height above the other label, so that rounding can't make
                // the two meet again. Over a label at 2.0, one at 2.1 moves to 2.378, and the gap
                // of 0.378 exceeds the height of 0.36.
                place.Y = _labels[j].Place.Y + LabelSize.Y * 1.05f;
                // The new place may meet a label that was checked before, so the search starts
                // over; the loop raises -1 to 0. It ends because each move goes upwards and there
                // are only finitely many labels to pass.
                j = -1;
            }
            // Stored back, since later labels have to avoid the place where this one is painted,
            // not where it began.
            _labels[i] = label with { Place = place };
            DrawBar(place, 0.9f, label.Health, label.Color);
            painter.Text(label.Text, place + new Vector2(0f, 0.12f), SmallText, Color32.White);
        }
        // Otherwise the labels of this frame would be painted again in the next one and push the
        // new ones upwards.
        _labels.Clear();
    }

    /// <summary>Somebody who looks where it goes.</summary>
    private void DrawBody(Vector2 place, float radius, Color32 color, Vector2 direction)
    {
        painter.Disc(place - new Vector2(0f, radius * 0.35f), radius * 1.1f, Shade, Shade, blur: 0.3f);
        painter.Disc(place, radius, color * new Color32(110, 110, 125));
        painter.Disc(place, radius * 0.87f, color, color * new Color32(205, 205, 215));
        var look = direction == default ? new Vector2(0f, -0.2f) : Vector2.Normalize(direction) * 0.42f;
        var side = new Vector2(Math.Max(MathF.Abs(look.Y) * 0.6f + 0.2f, 0.26f), 0f);
        foreach (var eye in new[] { look - side, look + side })
        {
            painter.Disc(place + eye * radius, radius * 0.24f, Color32.White * new Color32(255, 255, 255, color.A));
            painter.Disc(place + (eye + look * 0.22f) * radius, radius * 0.12f, new Color32(20, 24, 34, color.A));
        }
    }

    private void DrawBar(Vector2 middle, float width, float share, Color32 color)
    {
        // Both boxes start at the left end, so the bar empties from the right. The middle counts
        // for the width only; the height goes up from it.
        var min = middle - new Vector2(width / 2f, 0f);
        painter.Box(min, new Vector2(width, 0.09f), Shade);
        painter.Box(min, new Vector2(width * Math.Clamp(share, 0f, 1f), 0.09f), color);
    }

    /// <summary>
    /// False for every id as long as the own player, its profile or its team is missing, because
    /// null equals no number.
    /// </summary>
    private bool IsOwnTeam(int teamId) => match.ControlledPlayer?.Profile?.Team?.Id == teamId;

    private Color32 TeamColor(int teamId) => IsOwnTeam(teamId) ? Friend : Opponent;

    private readonly record struct Label(Vector2 Place, string Text, float Health, Color32 Color);
}
