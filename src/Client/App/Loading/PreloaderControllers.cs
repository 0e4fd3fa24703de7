using Client.Events.Analytics;
using Engine.Graphics;
using Game.Common.Definitions.Models.GameModes;
using Screens.Events;

namespace Client.App;

/// <summary>The elements of the loading screen.</summary>
[Flags]
public enum PreloaderElementVisible
{
    None = 0,
    LogoCompany = 1,
    LogoGame = 2,
    LogoFriend = 4,
    Progress = 8,
}

/// <summary>The appearance of the loading screen.</summary>
/// <param name="Picture">The sprite in the background.</param>
/// <param name="Hint">The localization key of a gameplay hint, or an empty string.</param>
/// <param name="HintNumber">The number of the hint and the count of all hints, such as "2/5".</param>
public sealed record PreloaderLook(string Picture = PreloaderLook.UsualPicture, string Hint = "", string HintNumber = "")
{
    public const string UsualPicture = "loading";
}

/// <summary>Supplies a look for the loading screen and decides how long it is used. The screen shows the one that was pushed last.</summary>
public interface IPreloaderController : IDisposable
{
    PreloaderElementVisible ElementVisible { get; }

    /// <summary>Whether the look is still in use. If not, the next update of the screen returns to the previous one.</summary>
    bool Enable { get; }

    /// <summary>Whether the loading screen ignores requests to hide it.</summary>
    bool IgnoreDisable { get; }

    PreloaderLook Look { get; }

    /// <summary>Loads the look and calls one of the two callbacks.</summary>
    void LoadAsync(Action done, Action error);

    /// <summary>Called when the screen shows this look, and when it is enabled again meanwhile.</summary>
    void OnEnable();
}

public abstract class PreloaderBaseController(PreloaderLook look) : IPreloaderController
{
    public abstract PreloaderElementVisible ElementVisible { get; }

    public virtual bool Enable => true;

    public virtual bool IgnoreDisable => false;

    public PreloaderLook Look => look;

    public virtual void LoadAsync(Action done, Action error) => done();

    public virtual void OnEnable()
    {
    }

    public void Dispose() => GC.SuppressFinalize(this);
}

/// <summary>The default look, at the bottom of the stack.</summary>
public sealed class PreloaderDefaultController() : PreloaderBaseController(new PreloaderLook())
{
    public override PreloaderElementVisible ElementVisible =>
        PreloaderElementVisible.LogoCompany | PreloaderElementVisible.LogoGame | PreloaderElementVisible.LogoFriend | PreloaderElementVisible.Progress;
}

/// <summary>The plain picture at launch, until the loading screen is enabled for the first time.</summary>
public sealed class PreloaderStaticController() : PreloaderBaseController(new PreloaderLook())
{
    private int _counter;

    public override PreloaderElementVisible ElementVisible => PreloaderElementVisible.None;

    public override bool Enable => _counter < 1;

    public override void OnEnable() => _counter++;
}

/// <summary>The look of a battle pass season, or the default one if the season has no picture.</summary>
public sealed class PreloaderBattlePassController(int seasonId) : PreloaderBaseController(FindLook($"loading_season{seasonId}"))
{
    public override PreloaderElementVisible ElementVisible =>
        PreloaderElementVisible.LogoCompany | PreloaderElementVisible.LogoGame | PreloaderElementVisible.Progress;

    private static PreloaderLook FindLook(string picture) => SpriteLibrary.Contains(picture) ? new PreloaderLook(picture) : new PreloaderLook();
}

/// <summary>Keeps the loading screen over the matchmaking of new players, with a hint to read, until their match is ready.</summary>
public sealed class PreloaderBattleNewbieController(GameModeCode gameMode) : PreloaderBaseController(CreateLook(gameMode))
{
    private const int HintCount = 5;

    // One use for the queue and one for entering the match.
    private int _counter = 2;

    public override PreloaderElementVisible ElementVisible => PreloaderElementVisible.None;

    public override bool Enable => _counter > 0;

    public override bool IgnoreDisable => _counter > 0;

    public override void LoadAsync(Action done, Action error)
    {
        new GameViewEventExitTutorialScreenEnabled().Publish();
        done();
    }

    public override void OnEnable() => _counter--;

    private static PreloaderLook CreateLook(GameModeCode gameMode)
    {
        var number = gameMode switch
        {
            GameModeCode.BattleNewbieLocation2 => 3,
            GameModeCode.BattleNewbieLocation1 => 2,
            _ => 1,
        };
        return new PreloaderLook(Hint: $"PRELOADER_NEWBIE_HINT_{number}", HintNumber: $"{number}/{HintCount}");
    }
}
