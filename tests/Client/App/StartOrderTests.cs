/*
 * Compares the order in which AppInit arranges its steps with a fixed list. The test class
 * supplies the steps without running their constructors, CheckSteps logs the resulting order
 * through the same class, and the test turns the logged text back into short names.
 */
using System.Runtime.CompilerServices;
using Client.App;
using Core.Coroutines;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.App;

/// <summary>Checks the order of the game's real start-up steps.</summary>
public sealed class StartOrderTests : IInitStepsProvider, IErrorHandler, ILogger
{
    // Servers expect the requests of the steps in this order, which the declared dependencies don't fully determine.
    private const string Order = """
        CoreServices InternalLocaleModify
        LocalizerStatic ClientAnalyticSystem GameNotifications UpdateGameLaunchInfo GetServers SelectServer CheckLocalDirs VellumGamingService
        WarmupEntityDtoConverter CreateContentRuntimeConfig Definitions ResourceSystem EmbeddedResources LocaleModify LocalizerDynamic
        SaveContentDir SoundSystem
        ConnectToServer VerifyClientIdentity Auth InitialState GetUserProfile Advertising StartPingState BattlePassPreloaderContent WarmupCommonResources
        MetaTutorialState Quests RefreshGameModeSlots VipPass
        JoinDefaultRoom
        """;

    /// <summary>
    /// Each message overwrites the one before, so the order has to be in the last message that
    /// CheckSteps logs.
    /// </summary>
    private string _lastMessage = "";

    [Fact]
    public void StepsRunInTheOrderThatServersExpect()
    {
        new AppInit(new CoroutineManagerBase(1, 1, NullLogger.Instance), this, this, this).CheckSteps(force: true);
        // Drops the first line, then keeps what follows the last dot without "InitStep": a line
        // ending in ".AuthInitStep" gives "Auth". If there is no dot, -1 + 1 = 0 keeps the whole
        // line.
        var steps = _lastMessage.Split('\n')[1..].Select(static line => line[(line.LastIndexOf('.') + 1)..].Replace("InitStep", ""));
        // A null separator splits at any white space, so line breaks in Order merely group the
        // names.
        Assert.Equal(Order.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries), steps);
    }

    /// <summary>
    /// Reflection guarantees no order, so the types are sorted by name and kept in insertion order,
    /// which makes the result repeatable. The objects are created without constructors and their
    /// fields are unset, so they can be arranged but not run.
    /// </summary>
    IReadOnlyDictionary<Type, InitStepBase> IInitStepsProvider.GetSteps() => new OrderedDictionary<Type, InitStepBase>(typeof(AppInit).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(InitStepBase)) && !type.IsAbstract)
        .OrderBy(static type => type.Name, StringComparer.Ordinal)
        .Select(static type => KeyValuePair.Create(type, (InitStepBase)RuntimeHelpers.GetUninitializedObject(type))));

    void IErrorHandler.Handle(AppException exception) => throw exception;

    void ILogger.Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
        _lastMessage = formatter(state, exception);

    bool ILogger.IsEnabled(LogLevel logLevel) => true;

    IDisposable? ILogger.BeginScope<TState>(TState state) => null;
}
