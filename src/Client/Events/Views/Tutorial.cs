using Engine;
using Screens.Events;

namespace Game.Client.Vellum.GameViewEvents.Tutorial
{
    public sealed class GameViewEventTutorialCompletedAppear : IGameEvent;
}

namespace Game.Client.Vellum.GameViewEvents.Tutorial.Mini
{
    public sealed class GameViewEventMiniTutorialStage(string? stage) : IGameEventIdPostfix
    {
        public string? Postfix => stage;
    }
}

namespace Game.Client.Vellum.GameViewEvents.Tutorial.Interactive
{
    /// <summary>A new hint is shown.</summary>
    public sealed class GameViewEventInteractiveTutorialHintAppear : IGameEvent;

    /// <summary>An animation starts on the map of the first match.</summary>
    public sealed record GameViewEventInteractiveTutorialSkeltaAnimation(string? Postfix, Transform? Transform)
        : IGameEventIdPostfix, IGameEventWithTransform
    {
        /// <summary>Publishes the event if the animation has a sound.</summary>
        public static void PublishIfRequired(Transform? transform, string? animationName, string? trackName)
        {
            var postfix = (animationName, trackName) switch
            {
                ("kroblesign", "1") => "Logo/Logo_move",
                ("kroblesign", "2") => "Logo/Logo_fall",
                ("busscene", "cutscene") => "Car/Car_Appear",
                ("busscene", "2") => "Car/Car_Open",
                ("busscene", "4") => "Car/Car_Final",
                ("dislikescene", "appear") => "Car/Dislike_Appear",
                ("dislikescene", "cutscene") => "Car/Dislike_Final",
                _ => null,
            };
            if (postfix is not null)
                new GameViewEventInteractiveTutorialSkeltaAnimation(postfix, transform).Publish();
        }
    }

    /// <summary>The continuous sound of a waiting figure on the map of the first match.</summary>
    public sealed record GameViewEventInteractiveTutorialSkeltaAnimationLoop(
        Transform? Transform, string? Postfix, object? SourceId, bool IsStart, bool IsKeyOff)
        : IGameEventIdPostfix, IGameEventWithTransform, IGameEventSoundLoop
    {
        private const string Idle = "idle";

        public IReadOnlyDictionary<string, float>? Parameters { get; } = new Dictionary<string, float>();

        /// <param name="transform">The source of the sound.</param>
        /// <param name="animationName">The name of the figure.</param>
        /// <param name="trackName">The animation that it plays, or null when it ends.</param>
        /// <param name="sourceId">The id of the source, the same for all animations of the figure.</param>
        /// <param name="isQueueTriggered">Whether the sound, if it is already playing, stops looping and plays on to its end.</param>
        public static void PublishIfRequired(
            Transform? transform, string? animationName, string? trackName, object sourceId, bool isQueueTriggered)
        {
            var (postfix, isStart) = (animationName, trackName) switch
            {
                ("busscene", Idle) => ("Car/Car_PreAppear", true),
                ("busscene", "cutscene") => ("Car/Car_PreAppear", false),
                ("busscene", "3") => ("Car/Car_Idle", true),
                ("busscene", "4") => ("Car/Car_Idle", false),
                _ => (GetPostfix(animationName), trackName == Idle),
            };
            if (postfix is not null)
                new GameViewEventInteractiveTutorialSkeltaAnimationLoop(transform, postfix, sourceId, isStart, isQueueTriggered).Publish();
        }

        private static string? GetPostfix(string? animationName) => animationName switch
        {
            "dislikescene" => "Car/Dislike_idle",
            "downwindowzombie1" => "Zombies/Zombie_Down",
            "poolzombie" => "Zombies/Zombie_Pool",
            "fancezombie1" => "Zombies/Zombie_Fance",
            "fatzombie" => "Zombies/Zombie_Flowers",
            "carzombie" => "Zombies/Zombie_Car",
            "topwindowzombie" => "Zombies/Zombie_Top",
            _ => null,
        };
    }
}
