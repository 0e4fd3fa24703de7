using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;

namespace Game.Common.Protocol;

// Messages for connecting, pings, signing in and accounts.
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
        /// <summary>Sent back with the answer. Pings are numbered separately from requests.</summary>
        public int RequestId;

        /// <summary>The latency that the sender has measured, in milliseconds. For information only.</summary>
        public int Latency;
    }

    [ProtoSubtype(Type.ClientIdentityC2F)]
    public sealed partial class ClientIdentityC2F : RpcRequestPlayerMessage<ClientIdentityF2C>
    {
        public int Version;
        public PlatformCode Platform;
        public string? UniqueId;
        public string? BattleProtocolHash;

        /// <summary>The system language as a number of <c>SystemLanguage</c>; English is 10.</summary>
        public int Language;

        /// <summary>The offset from UTC in whole hours, without daylight saving time.</summary>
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

    /// <summary>Lists the accounts that have changed. All others are as before.</summary>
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

        /// <summary>The account to sign in with from now on, using the token.</summary>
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

    // The token is a credential, so logs only show whether there is one.
    private static string Describe(AccountTypeCode accountType, string? token) =>
        $"Type: {accountType} DId: {(token is null ? "NONE" : "***")}]";
}

/// <summary>The device and system of the client.</summary>
[ProtoRecord]
public sealed partial class DeviceInfo
{
    public int ScreenWidth;
    public int ScreenHeight;
    public string? ProcessorType;

    /// <summary>In MHz.</summary>
    public int ProcessorFrequency;

    /// <summary>In MB.</summary>
    public int GraphicsMemorySize;

    /// <summary>In MB.</summary>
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
