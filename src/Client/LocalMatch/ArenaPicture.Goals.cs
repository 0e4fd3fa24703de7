/*
 * Points the player to goals outside the view with labelled arrows. DrawGoals goes through llamas
 * and the own goal zone, carts, flags and their carriers, places that take krobles, and last the
 * toys. Each candidate ends in PointTo, which ignores what is in view and otherwise draws the
 * arrow and sets isPointing. The toys read that flag, so they have to stay last: they get an arrow
 * only when nothing else did.
 */
using System.Numerics;
using Engine.Graphics;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Actors.InteractiveObjects;
using Game.Common.Fight.Helpers;

namespace Client.LocalMatch;

/// <summary>Arrows at the edge of the view to what matters now and lies outside.</summary>
internal sealed partial class ArenaPicture
{
    private const float ArrowSize = 0.4f;

    // What the interface covers on each side.
    private static readonly Vector2 ArrowMargin = new(1.1f, 1.9f);

    private void DrawGoals(Player own, Vector2 view)
    {
        var (center, isPointing) = (GetCenter(view), false);
        foreach (var llama in Core.Domain.Living<PulledCollector>())
        {
            // A llama counts as led only while it moves for the own team. One that stands still
            // gets an arrow, but its goal zone doesn't.
            var isLed = llama.MovementSpeed > 0 && IsOwnTeam(llama.OwnerTeamId);
            Point(llama.Position, "llama", Color32.White);
            if (isLed && Core.Domain.All<PulledCollectorGoalZone>().Find(zone => IsOwnTeam(zone.Info?.TeamId ?? 0)) is { Info: { } goal })
                Point(goal.Position, "goal", Friend);
        }
        foreach (var cart in Core.Domain.Living<PushedCollector>())
            Point(cart.Position, "train", Kroble);
        foreach (var flag in Core.Domain.Living<Pickup>())
        {
            if (flag is { IsDead: false, Enabled: true, PickupDef.ResourceType: ArenaResourceType.Flag })
                Point(flag.Position, "flag", Color32.White);
        }
        foreach (var player in Core.Domain.Living<Player>())
        {
            if (player != own && !player.IsDead && HasFlag(player) && player.CurrentStateToView is { } state)
                Point(state.Position, "flag", Color32.White);
        }
        if (own.Krobles > 0 && Core.Domain.Get<MatchStaticParameters>()?.GameMode != GameModeCode.BattleNewbieLocation0)
        {
            PointToNearest(Core.Domain.All<Collector>().FindAll(static tube => !tube.IsDead && tube.Enabled).ConvertAll(static tube => tube.Position), "tube", Kroble);
            PointToNearest(Core.Domain.All<HotSpotCollector>().FindAll(TakesOwnKrobles).ConvertAll(static spot => spot.Position), "hot spot", Kroble);
        }
        var toys = Core.Domain.All<Enemy>().FindAll(static enemy => !enemy.IsDead && enemy.Enabled).ConvertAll(static enemy => enemy.Position);
        // One toy in view is enough to leave the arrow out, even if the nearest one lies outside.
        if (!isPointing && !toys.Exists(toy => IsInView(At(toy))))
            PointToNearest(toys, "toys", Danger);

        bool IsInView(Vector2 place) => Math.Abs(place.X - center.X) < view.X / 2f && Math.Abs(place.Y - center.Y) < view.Y / 2f;

        void PointToNearest(IEnumerable<Game.Common.Base.Vector2> places, string text, Color32 color)
        {
            // MinBy needs at least one place here, so an empty list falls back to Own, which draws
            // no arrow while it is in view.
            var nearest = places.Select(At).DefaultIfEmpty(Own).MinBy(place => Vector2.DistanceSquared(place, Own));
            PointTo(nearest, text, color);
        }

        void Point(Game.Common.Base.Vector2 place, string text, Color32 color) => PointTo(At(place), text, color);

        void PointTo(Vector2 place, string text, Color32 color)
        {
            if (IsInView(place))
                return;
            var way = place - center;
            // The larger share tells which side is reached first. With a view of 20 by 10 the
            // arrow may go 8.9 sideways and 3.1 up. A goal at (17.8, 3.1) from the center has
            // shares 2 and 1, so the tip is at (8.9, 1.55). Half the view must exceed the margin
            // on both axes.
            var share = Vector2.Abs(way) / (view / 2f - ArrowMargin);
            var tip = center + way / Math.Max(share.X, share.Y);
            way = Vector2.Normalize(way);
            painter.Arrow(tip, way, ArrowSize, color);
            painter.Text(text, tip - way * ArrowSize * 2f - new Vector2(0f, SmallText / 2f), SmallText, Color32.White);
            isPointing = true;
        }
    }

    /// <summary>
    /// A spot without a score for the own team is left out, as is one that the team has filled.
    /// </summary>
    private bool TakesOwnKrobles(HotSpotCollector spot) => Core.Domain.All<HotSpotCollectorTeamScore>().Exists(
        score => score.CollectorId == spot.Node.Id && IsOwnTeam(score.TeamId) && !score.IsDone);

    private static bool HasFlag(Player player) => player.StatusEffectHolderBase?.StatusEffects.ContainsKey(StatusEffectType.FlagOwner) == true;
}
