/*
 * Begins six game modes one after another and checks that each has an active view of its goal and,
 * when the match ends, opens one screen with the expected type of results. A single set of staged
 * matches serves all modes, so each one has to be left before the next begins. The end of a match
 * is triggered on the client's match context instead of being played out.
 */
using Client.Battle;
using Client.Profile;
using Client.Results;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Engine;
using Engine.Hosting;
using Game.Client.Vellum.Fight.Activatables;
using Game.Client.Vellum.Fight.MatchView.InteractiveObjects;
using Game.Common.Definitions.Models.GameModes;
using KrobleView;
using KrobleView.MatchView.InteractiveObjects;
using Visual.Matches;

namespace Client.Tests.MatchView;

public class ModeTests
{
    [Fact]
    public void EachModeShowsItsGoalsAndItsResults()
    {
        using var matches = new StagedMatches(WindowKind.None);
        Play<HotSpotCollectorView, QuickMatchResultViewModel>(GameModeCode.BattleNewbieLocation2);
        Play<CollectorView, MatchResultsViewModel>(GameModeCode.BattleForKrobles);
        Play<ActivatableObjectView, MatchResultsViewModel>(GameModeCode.FlagCapture);
        Play<HotSpotCollectorView, CoopMatchResultsViewModel>(GameModeCode.CoopHotSpot);
        Play<PulledCollectorGoalZoneView, LamaMatchResultsViewModel>(GameModeCode.CoopLama);
        Play<PushedCollectorView, CoopMatchResultsViewModel>(GameModeCode.CoopTrain);

        // The type parameters are the expectations: a view that stands for the goal, and the view
        // model whose screen must open.
        void Play<TGoal, TResults>(GameModeCode mode)
            where TGoal : View
            where TResults : class, IViewModel<TResults>
        {
            matches.Begin((long)mode);
            // Half a second gives the match time to create its goals and show them.
            matches.Run(seconds: 0.5f);
            Assert.Contains(matches.Own.Core.Domain.All<TGoal>(), static goal => goal.SceneObject.IsActive);
            var room = (BattleRoom)matches.Client.RoomController.Room!;
            // The results hold just the current player, with the skin of a player who is really in
            // the room. The remaining lists may stay empty.
            var ownResult = new PlayerMatchResult { PlayerDescriptor = PlayerDescriptor.FromSkinId(room.Players.First().Character!.Skin), IsCurrent = true };
            room.RequestContext<IMatchContextInternal>()!.EndMatch([ownResult], new(), new(), room.GameModeIdent, isMatchByInvitation: false);
            matches.Run(seconds: 0.5f);
            // Two modes in a row expect the same type of results, so a screen left open by the
            // first would be counted here in the second.
            Assert.Single(SceneManager.FindComponents<ViewBase<TResults>>());
            matches.Leave();
        }
    }
}
