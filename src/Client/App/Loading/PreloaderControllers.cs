using Client.Events.Analytics;
using Engine.Graphics;
using Game.Common.Definitions.Models.GameModes;
using Screens.Events;

namespace Client.App;

/// <summary>Parts of the loading screen.</summary>
[Flags]
public enum PreloaderElementVisible
{
    None = 0,
    LogoCompany = 1,
    LogoGame = 2,
    LogoFriend = 4,
    Progress = 8,
}

/// <summary>What the loading screen looks like.</summary>
/// <param name="Picture">Behind everything.</param>
/// <param name="Hint">The key of a text that is worth knowing.</param>
/// <param name="HintNumber">Which one of how many it is.</param>
public sealed record PreloaderLook(string Picture = PreloaderLook.UsualPicture, string Hint = "", string HintNumber = "")
{
    public const string UsualPicture = "loading";
}

/// <summary>A look of the loading screen, as long as it is wanted. The last one that was pushed is seen.</summary>
public interface IPreloaderController : IDisposable
{
    PreloaderElementVisible ElementVisible { get; }

    /// <summary>Otherwise the look before it comes back when the screen appears again.</summary>
    bool Enable { get; }

    /// <summary>The screen stays, whoever wants it away.</summary>
    bool IgnoreDisable { get; }

    PreloaderLook Look { get; }

    /// <summary>Calls one of both.</summary>
    void LoadAsync(Action done, Action error);

    /// <summary>It is seen from now on.</summary>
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

/// <summary>The usual look, which is always there.</summary>
public sealed class PreloaderDefaultController() : PreloaderBaseController(new PreloaderLook())
{
    public override PreloaderElementVisible ElementVisible =>
        PreloaderElementVisible.LogoCompany | PreloaderElementVisible.LogoGame | PreloaderElementVisible.LogoFriend | PreloaderElementVisible.Progress;
}

/// <summary>The bare picture, until there is something to tell.</summary>
public sealed class PreloaderStaticController() : PreloaderBaseController(new PreloaderLook())
{
    private int _counter;

    public override PreloaderElementVisible ElementVisible => PreloaderElementVisible.None;

    public override bool Enable => _counter < 1;

    public override void OnEnable() => _counter++;
}

/// <summary>The picture of a season; the usual one until somebody has drawn it.</summary>
public sealed class PreloaderBattlePassController(int seasonId) : PreloaderBaseController(FindLook($"loading_season{seasonId}"))
{
    public override PreloaderElementVisible ElementVisible =>
        PreloaderElementVisible.LogoCompany | PreloaderElementVisible.LogoGame | PreloaderElementVisible.Progress;

    private static PreloaderLook FindLook(string picture) => SpriteLibrary.Contains(picture) ? new PreloaderLook(picture) : new PreloaderLook();
}

/// <summary>Stays over the queue of newcomers, who learn something meanwhile, until their match is there.</summary>
public sealed class PreloaderBattleNewbieController(GameModeCode gameMode) : PreloaderBaseController(CreateLook(gameMode))
{
    private const int HintCount = 5;

    // The queue, and the way into the match.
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
