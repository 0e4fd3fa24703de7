/*
 * Ends the tutorial and leads on to matchmaking. The view model first moves the praise from an
 * offset to its place and then makes the window with the privacy policy visible. When the policy
 * has been handled, the model joins a matchmaking room, provided that the player has accepted.
 */
using System.Numerics;
using Client.App;
using Client.Platform;
using Client.Server;
using Game.Client.UI.Models.Tutorial;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;
using Screens.Widgets.Tweens;

namespace Game.Client.UI.Models.Tutorial
{
    /// <summary>A screen for the end of the tutorial, on which players accept the privacy policy and go on to real matches.</summary>
    public sealed class TutorialFinalMessageModel(
        IShareFeedbackManager shareFeedback,
        IGameServerState serverState,
        IGameServerApi gameServerApi,
        IErrorHandler errorHandler,
        IRoomController roomController,
        ILogger log) : PrivacyPolicyModelBase<TutorialFinalMessageModel>(shareFeedback, serverState, gameServerApi, errorHandler, log)
    {
        protected override void OnPrivacyPolicyHandled()
        {
            // Whatever isn't an explicit true stops here, so no room is joined without consent.
            if (IsAccepted != true)
                throw new InvalidOperationException("Privacy policy verification failed");
            roomController.RoomJoin(RoomTypeCode.MatchMaking);
        }
    }
}

namespace Game.Client.Vellum.UI.ViewModels.Tutorial
{
    /// <summary>Lets the praise drop in, and then shows the window with the privacy policy.</summary>
    public sealed partial class TutorialFinalMessageViewModel(ITweenManager tweenManager, TutorialFinalMessageModel model, ILogger log)
        : PrivacyPolicyViewModelBase<TutorialFinalMessageModel, TutorialFinalMessageViewModel>(model, log)
    {
        private const float MoveSeconds = 0.9f;

        /// <summary>
        /// The tween runs from this offset to (0, 0), where the praise rests in its own place.
        /// </summary>
        private static readonly Vector2 Above = new(0f, 900f);

        private ITweenChain? _reveal;

        [Observable] public partial Vector2 MoveOffset { get; private set; }

        [Observable] public partial bool IsPopupVisible { get; private set; }

        protected override void OnInitialize()
        {
            base.OnInitialize();
            // Set before the chain plays, so that the praise doesn't start out at its final place.
            MoveOffset = Above;
            _reveal = tweenManager.BuildTweenChain()
                .Vector2(Above, default, MoveSeconds, offset => MoveOffset = offset, Ease.EaseOutBounce)
                .TweenAction(() => IsPopupVisible = true)
                .Sequence();
            // The window becomes visible in the chain's second step, after the move of 0.9
            // seconds.
            _reveal.Play();
        }

        protected override void OnDispose()
        {
            base.OnDispose();
            // The steps of the chain write to this view model, so the chain must end with it. It
            // is null if OnInitialize hasn't run.
            _reveal?.Dispose();
            _reveal = null;
        }
    }
}
