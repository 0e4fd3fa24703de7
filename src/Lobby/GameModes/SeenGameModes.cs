using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Models.GameModes;
using Screens.Storage;

namespace Lobby.GameModes;

/// <summary>Which modes the player has chosen at least once.</summary>
public interface ISeenGameModes
{
    IObservable<GameModeCode> Changed { get; }

    /// <summary>Newcomers have no choice, so that theirs are never new.</summary>
    bool WasSeen(GameModeCode mode);

    void MarkAsSeen(GameModeCode mode);
}

public sealed class SeenGameModes(ILocalPlayerPrefs prefs) : ISeenGameModes
{
    private readonly ISubject<GameModeCode> _changed = RxExtensions.CreateSubject<GameModeCode>();

    public IObservable<GameModeCode> Changed => _changed;

    public bool WasSeen(GameModeCode mode) => mode.IsNewbieMode() || prefs.GetBool(Key(mode));

    public void MarkAsSeen(GameModeCode mode)
    {
        if (WasSeen(mode))
            return;
        prefs.SetBool(Key(mode), true);
        _changed.OnNext(mode);
    }

    private static string Key(GameModeCode mode) => $"SeenGameMode{(int)mode}";
}
