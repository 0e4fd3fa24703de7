using Client.App;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;

namespace Client.Features;

/// <summary>Remembers a team invitation until the team's screen has been opened.</summary>
public interface ITeamManager : IReactiveObject<ITeamManager>
{
    /// <summary>Whether the lobby should open the team's screen.</summary>
    bool ForceTeamInviteRequired { get; }

    /// <summary>The code of the team that the player has been invited to, or null to return to their own.</summary>
    string? UserAcceptedTeamCode { get; }

    void Initialize();

    void RiseForceTeamInvite();

    void HandleForceTeamInvite();

    void Reset();
}

public sealed partial class TeamManager(IDeepLinkProvider links, ILogger log) : ReactiveObject<ITeamManager>, ITeamManager, IAppService
{
    private ICompositeDisposable? _compositeDisposable;

    [Observable] public partial bool ForceTeamInviteRequired { get; private set; }

    [Observable] public partial string? UserAcceptedTeamCode { get; private set; }

    public void Initialize()
    {
        if (_compositeDisposable is not null)
        {
            log.Error("TeamManager already was initialized");
            return;
        }
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _compositeDisposable.Follow(links, links => links.AppDeepLinkCode, Accept);
    }

    public void RiseForceTeamInvite() => ForceTeamInviteRequired = true;

    public void HandleForceTeamInvite() => ForceTeamInviteRequired = false;

    public void Reset()
    {
        ForceTeamInviteRequired = false;
        UserAcceptedTeamCode = null;
    }

    public void Dispose()
    {
        Reset();
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    private void Accept(string? code)
    {
        if (string.IsNullOrEmpty(code))
            return;
        UserAcceptedTeamCode = code;
        ForceTeamInviteRequired = true;
    }
}
