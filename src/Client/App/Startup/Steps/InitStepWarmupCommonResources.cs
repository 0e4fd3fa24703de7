/*
 * Loads the resources of a few packs ahead of time and keeps the startup step open until that has
 * succeeded or failed. Prerequisites takes over the server's initial state, OnStart decides from
 * it and from the tutorial flag whether to load at all, and FindCommonResources works out which
 * ids to load.
 */
using Client.Profile;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Client.App;

/// <summary>Preloads the common resources of lobby and matches, if the server asks for it and the player may already enter the lobby.</summary>
[InitStepOrder(2, typeof(InitStepGetUserProfile), typeof(InitStepBattlePassPreloaderContent))]
public sealed class InitStepWarmupCommonResources(
    IUserProfileController userProfile, IResourceManager resourceManager, IGamePreloader preloader, ILogger log) : InitStepBase
{
    /// <summary>
    /// Compared with the pack names of resolved files by exact, case-sensitive match.
    /// </summary>
    private static readonly string[] CommonPacks = ["Core", "Common", "BattleCommon"];

    private PlayerMessage.InitialStateS2C _initialState = null!;

    protected override bool Prerequisites()
    {
        if (!ProvideStepResult<InitStepInitialState, PlayerMessage.InitialStateS2C>(out var initialState))
            return false;
        _initialState = initialState;
        return true;
    }

    protected override void OnStart()
    {
        var wanted = _initialState.WarmupCommonResource;
        log.Warn($"[warmup_common_resources] State: {wanted}");
        // Either condition alone is enough to skip. The step then counts as done, and the progress
        // view is never turned on by it.
        if (wanted == WarmupCommonResourceCode.IgnoreWarmupCommonResource || !userProfile.IsTutorialShown)
        {
            Done();
            return;
        }
        log.Info("Start  warmup common resources");
        preloader.SetProgressView(true, "LOADING_MESSAGE");
        resourceManager.PreloadAsync(FindCommonResources(), resourceManager.GetNotifier(CompositeDisposable)
            .OnProgressChange(progress => preloader.SetProgress(progress))
            .OnSuccess(() => Done())
            .OnFail(() => Fail(AppExceptionCode.Resources_WarmupCommonResourcesFailed)));
    }

    private IEnumerable<string> FindCommonResources()
    {
        var resolver = resourceManager.Resolver;
        // Grouping by file id means that a file is resolved once, however many resources it holds:
        // one with three resources takes one lookup and yields three ids. Files that can't be
        // resolved are left out without an error.
        return resolver.DataFacade.LogicalFiles
            .GroupBy(static file => file.FileId)
            .Where(file => resolver.TryResolveFile(file.Key, out var physical) && CommonPacks.Contains(physical.PackName))
            .SelectMany(static file => file, static (_, resource) => resource.ResourceId);
    }
}
