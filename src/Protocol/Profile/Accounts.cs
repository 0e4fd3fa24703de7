/*
 * Describes users, their accounts and the outcomes of signing in, registering and account
 * operations. A UserEntry owns a list of AccountEntry objects, and the login and registration
 * results each combine a result code with an optional user. AccountEntry.ToInfo produces the
 * reduced AccountInfoEntry for the client, which takes over the account type and the provider's
 * user id but neither the token nor the profile data.
 */
using Game.Common.Protocol;

namespace Game.Common.Entities.Account;

public enum AccountTypeCode
{
    Unknown = 0,
    Device = 1,
    Mob = 9,
    ServerToken = 10,
    SocialGoogle = 100,
    SocialApple = 101,
    Facebook = 102,
}

public enum LoginResultTypeCode : byte
{
    Success = 0,
    Incorrect = 1,
    Ban = 2,
    NoService = 3,
    NoUserEntry = 4,
    ErrorData = 10,
    ServerCountAccess = 100,

    /// <summary>Set by the client itself if it has no way left to sign in, or if the request has failed.</summary>
    Self = 200,

    DropServer = 250,
    VersionClient = 251,
}

/// <summary>
/// Bot lies between Moderator and Admin, so a comparison such as "at least Moderator" would include
/// bots.
/// </summary>
public enum UserRoleCode
{
    User = 0,
    Moderator = 1,
    Bot = 5,
    Admin = 9,
}

/// <summary>
/// FatalError is 666, so this enum can't be narrowed to a byte as LoginResultTypeCode is.
/// </summary>
public enum AccountOperationResultCode
{
    NoError = 0,
    ErrorAccountLinked = 1,
    ErrorAccountTypeExists = 2,
    ErrorAccountSame = 3,
    InvalidTokenOrAccountType = 4,
    UserNotExists = 5,
    ErrorSign = 6,
    FatalError = 666,
}

public enum RegistrationTypeCode
{
    Success = 0,
    Exists = 1,
    InvalidAccountType = 2,
    Error = 3,
}

/// <summary>An account as the client sees it.</summary>
[ProtoRecord]
public sealed partial class AccountInfoEntry
{
    public AccountTypeCode AccountType;

    /// <summary>Empty if the account isn't linked.</summary>
    public string? UserId;

    /// <summary>
    /// ToInfo leaves this null.
    /// </summary>
    public Dictionary<string, string?>? Properties;
}

/// <summary>An account with the data of its provider. The game server stores accounts in <c>PlayerSave</c> instead.</summary>
public sealed class AccountEntry
{
    public AccountTypeCode AccountType { get; set; }

    public string? Token { get; set; }

    public Dictionary<string, string>? ProfileData { get; set; }

    public DateTime DateAdd { get; set; }

    public AccountInfoEntry ToInfo()
    {
        // Picks the ProfileData key that holds the user id. Unknown shares "sub" with SocialApple;
        // types such as Device or Facebook have no key and get an empty id.
        var key = AccountType switch
        {
            AccountTypeCode.Unknown or AccountTypeCode.SocialApple => "sub",
            AccountTypeCode.SocialGoogle => "provider_account_id",
            _ => null,
        };
        // A Google account whose "provider_account_id" is "123" gets UserId "123". Missing
        // ProfileData or a missing key gives an empty string, not null.
        return new AccountInfoEntry
        {
            AccountType = AccountType,
            UserId = key is not null && ProfileData?.TryGetValue(key, out var id) == true ? id : "",
        };
    }
}

public sealed class UserEntry
{
    public long Id { get; set; }

    public int SessionId { get; set; }

    public UserRoleCode Role { get; set; }

    public DateTime DateRegistration { get; set; }

    public List<AccountEntry> Accounts { get; set; } = [];
}

public sealed class LoginResultEntry
{
    public UserEntry? UserData { get; set; }

    /// <summary>
    /// Defaults to Success, so a failure must be set explicitly.
    /// </summary>
    public LoginResultTypeCode ResultCode { get; set; }

    public byte AccessFlags { get; set; }

    public string? BanMessage { get; set; }

    public DateTime BanDate { get; set; }
}

public sealed class RegisterResultEntry
{
    public UserEntry? UserData { get; set; }

    public RegistrationTypeCode ResultCode { get; set; }
}
