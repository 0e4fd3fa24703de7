using Client.App.Notices;
using Client.Profile;
using Core.Client.UI;
using Game.Common.Entities.Account;

namespace Game.Client.DevTools;

/// <summary>What developers see of matches, from one to the next.</summary>
public interface IDebugToolsManager
{
    /// <summary>0 is nothing; each level shows more than the one before.</summary>
    int Level { get; set; }

    /// <summary>On or off, for those who may see it.</summary>
    void RequestDebugToggle();
}

public sealed class DebugToolsManager(IPrivateUserProfileData user, IUIManager uiManager) : IDebugToolsManager
{
    public int Level { get; set; }

    public void RequestDebugToggle()
    {
        if (user.UserRole <= UserRoleCode.User)
            return;
        Level = Level == 0 ? 1 : 0;
        uiManager.ShowInfoMessage(Level == 0 ? "Matches look as usual" : "Matches show what developers see");
    }
}
