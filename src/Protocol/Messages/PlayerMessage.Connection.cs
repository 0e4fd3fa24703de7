using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;

namespace Game.Common.Protocol;

// Vetting a connection, keeping it alive, signing in, and the accounts behind a player.
public abstract partial class PlayerMessage
{
    public enum PlatformCode
    {
        Unknown = 0,
        Standalone = 1,
        MobileAndroid = 2,
        MobileApple = 3,
        Bot = 10,
    }

    [ProtoSubtype(Type.PingDtoA2A)]
    public sealed partial class PingDtoA2A : PlayerMessage
    {
        /// <summary>Comes back with the answer; pings have a numbering of their own.</summary>
        public int RequestId;

        /// <summary>The sender's estimate in milliseconds, for the other end's information.</summary>
        public int Latency;
    }

    [ProtoSubtype(Type.ClientIdentityC2F)]
    public sealed partial class ClientIdentityC2F : RpcRequestPlayerMessage<ClientIdentityF2C>
    {
        public int Version;
        public PlatformCode Platform;
        public string? UniqueId;
        public string? BattleProtocolHash;

        /// <summary>The system language in the platform's numbering, English being 10.</summary>
        public int Language;

        /// <summary>Whole hours from UTC, without daylight saving.</summary>
        public int Timezone;

        public int ResourceVersion;
        public int LocaleVersion;
        public int DefinitionVersion;
        public string? DefinitionHash;
        public string? AttributionId;
        public DeviceInfo? DeviceInfo;
    }

    [ProtoSubtype(Type.ClientIdentityF2C)]
    public sealed partial class ClientIdentityF2C : RpcPlayerMessage
    {
        public IdentityStatusCode Status;
    }

    /// <summary>Why the front server closes the connection.</summary>
    [ProtoSubtype(Type.ServerErrorF2C)]
    public sealed partial class ServerErrorF2C : PlayerMessage
    {
        public ServerErrorCode Code;
    }

    [ProtoSubtype(Type.AuthC2S)]
    public sealed partial class AuthC2S : RpcRequestPlayerMessage<AuthS2C>
    {
        public AccountTypeCode AuthType;
        public string? Token;

        public override string ToString() => Describe(AuthType, Token);
    }

    [ProtoSubtype(Type.AuthS2C)]
    public sealed partial class AuthS2C : RpcPlayerMessage
    {
        public StatusCode Code;
        public LoginResultTypeCode Status;
        public long UserId;
        public int SessionId;
        public UserRoleCode UserRole;
    }

    /// <summary>Asks for the player who owns an account.</summary>
    [ProtoSubtype(Type.UserInfoC2S)]
    public sealed partial class UserInfoC2S : RpcRequestPlayerMessage<UserInfoS2C>
    {
        public AccountTypeCode AccountType;
        public string? Token;

        public override string ToString() => Describe(AccountType, Token);
    }

    [ProtoSubtype(Type.UserInfoS2C)]
    public sealed partial class UserInfoS2C : RpcPlayerMessage
    {
        public UserProfileStatsEntry? Profile;
    }

    /// <summary>Accounts that changed; those not listed are as before.</summary>
    [ProtoSubtype(Type.AccountChangeS2C)]
    public sealed partial class AccountChangeS2C : PlayerMessage
    {
        public List<AccountInfoEntry?>? Accounts;
        public int DateFromStart;
    }

    [ProtoSubtype(Type.AccountSignInC2S)]
    public sealed partial class AccountSignInC2S : RpcRequestPlayerMessage<AccountSignInS2C>
    {
        public AccountTypeCode AccountType;
        public string? Token;
        public Dictionary<string, string?>? Parameters;
    }

    [ProtoSubtype(Type.AccountSignInS2C)]
    public sealed partial class AccountSignInS2C : RpcPlayerMessage
    {
        public AccountOperationResultCode Status;

        /// <summary>With the token, the account to sign in with from now on.</summary>
        public AccountTypeCode AccountType;

        public string? Token;
    }

    [ProtoSubtype(Type.AccountLinkC2S)]
    public sealed partial class AccountLinkC2S : RpcRequestPlayerMessage<AccountLinkS2C>
    {
        public AccountTypeCode AccountType;
        public string? Token;
        public Dictionary<string, string?>? Parameters;
    }

    [ProtoSubtype(Type.AccountLinkS2C)]
    public sealed partial class AccountLinkS2C : RpcPlayerMessage
    {
        public AccountOperationResultCode Status;

        /// <summary>The player who already owns the account.</summary>
        public UserProfileStatsEntry? LinkedProfile;
    }

    [ProtoSubtype(Type.AccountDeleteC2S)]
    public sealed partial class AccountDeleteC2S : RpcRequestPlayerMessage<AccountDeleteS2C>;

    [ProtoSubtype(Type.AccountDeleteS2C)]
    public sealed partial class AccountDeleteS2C : RpcPlayerMessage
    {
        public AccountOperationResultCode Status;
    }

    [ProtoSubtype(Type.FcmTokenChangeC2S)]
    public sealed partial class FcmTokenChangeC2S : PlayerMessage
    {
        public string? Token;
    }

    // The token is a credential: logs learn whether there is one, and no more.
    private static string Describe(AccountTypeCode accountType, string? token) =>
        $"Type: {accountType} DId: {(token is null ? "NONE" : "***")}]";
}

/// <summary>What the client runs on.</summary>
[ProtoRecord]
public sealed partial class DeviceInfo
{
    public int ScreenWidth;
    public int ScreenHeight;
    public string? ProcessorType;

    /// <summary>MHz.</summary>
    public int ProcessorFrequency;

    /// <summary>MB.</summary>
    public int GraphicsMemorySize;

    /// <summary>MB.</summary>
    public int SystemMemorySize;

    public string? DeviceModel;
}

[Flags]
public enum IdentityStatusCode
{
    NoError = 0,
    BattleProtocolNotValid = 2,
    DefinitionNotValid = 256,
    LocaleNotValid = 512,
    ResourceNotValid = 1024,
}

public enum ServerErrorCode
{
    None = 0,
    BackendUnavailable = 1,
    FrontendConnectionLimit = 2,
    AuthErrorLimit = 3,
    ConcurrentConnected = 4,
    Inactivity = 6,
    BadBehavior = 7,
    ConnectionStateBroken = 666,
}

public enum StatusCode
{
    Error = 0,
    Ok = 1,
}
