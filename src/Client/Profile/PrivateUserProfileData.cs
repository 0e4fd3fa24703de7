/*
 * Holds the id and role of the signed-in user; both keep their default values until Initialize
 * sets them together, and a later call replaces them.
 */
using Game.Common.Entities.Account;

namespace Client.Profile;

/// <summary>The signed-in user.</summary>
public interface IPrivateUserProfileData
{
    long UserId { get; }

    UserRoleCode UserRole { get; }

    void Initialize(long userId, UserRoleCode userRoleCode);
}

public sealed class PrivateUserProfileData : IPrivateUserProfileData
{
    public long UserId { get; private set; }

    public UserRoleCode UserRole { get; private set; }

    public void Initialize(long userId, UserRoleCode userRoleCode) => (UserId, UserRole) = (userId, userRoleCode);
}
