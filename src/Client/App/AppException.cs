/*
 * Gives an error that is meant for the player a numeric code and a way to be handled.
 * AppController shows the path: it translates a fatal disconnect into an AppExceptionCode, wraps
 * it in an AppException and passes that to IErrorHandler.Handle. The handler can tell the cases
 * apart by Code, without reading the message.
 */
namespace Client.App;

/// <summary>An error that is shown to the player.</summary>
public sealed class AppException : Exception
{
    public AppException(AppExceptionCode code, Exception? innerException = null)
        : this(code, null, innerException)
    {
    }

    /// <summary>
    /// Null and an empty message both fall back to the name of the code, so Auth_DeleteAccount
    /// alone gives the message "Auth_DeleteAccount". Renaming an enum member therefore changes this
    /// text. A message of spaces is kept as it is.
    /// </summary>
    public AppException(AppExceptionCode code, string? message, Exception? innerException)
        : base(string.IsNullOrEmpty(message) ? code.ToString() : message, innerException) => Code = code;

    public AppExceptionCode Code { get; }
}

/// <summary>Shows errors to the player and leads them back into the game.</summary>
public interface IErrorHandler
{
    /// <summary>
    /// AppController passes a new exception here without throwing it, so its stack trace is null in
    /// that case.
    /// </summary>
    void Handle(AppException exception);
}

/// <summary>Error codes. The thousands identify the part of the program.</summary>
public enum AppExceptionCode
{
    None = 0,
    /// <summary>
    /// AppController falls back to this for a disconnect code that has no case of its own there.
    /// </summary>
    RestartOnDisconnect = 1,

    InitErrors = 1000,
    Init_ResultProviderNoResult = 1001,
    Init_ResultProviderTypeMismatch = 1002,
    Init_ContentDirCreation = 1003,
    Init_NonValidGameState = 1004,

    /// <summary>
    /// The group itself has the round number, and its errors follow with gaps. Dividing leads back
    /// to the group: 2005 / 1000 = 2.
    /// </summary>
    NetworkErrors = 2000,
    Network_DisconnectedFromServer = 2001,
    Network_ConnectionToServerFailed = 2003,
    Network_OperationRequestTimeout = 2004,
    Network_DisconnectByPing = 2005,
    Network_ServerCommunicationError = 2006,
    Network_PingHandlerInitialize = 2007,
    Network_OperationHandleFail = 2008,
    Network_PingTimeoutByDisconnectDuration = 2009,

    DiscoveryErrors = 3000,
    Discovery_NetworkError = 3001,
    Discovery_NoServersWereFound = 3002,
    Discovery_BadResponse = 3003,
    Discovery_ApplicationIsOutOfDate = 3004,
    Discovery_SelectServer = 3005,

    ResourcesErrors = 4000,
    Resources_ClearCacheFailed = 4001,
    Resources_InitializationFailed = 4003,
    Resources_IncorrectMode = 4004,
    Resources_DeleteLocalDataFailed = 4005,
    Resources_UnzipLocalDataFailed = 4006,
    Resources_DatabaseDownloadFailed = 4007,
    Resources_SoundMasterBankFailToLoad = 4019,
    Resources_Room_DownloadFailed = 4020,
    Resources_WarmupCommonResourcesFailed = 4021,
    Resources_FontLocaleModify = 4022,
    Resources_InternalFontLocaleModify = 4023,

    DefinitionsErrors = 5000,
    Definitions_DownloadFailed = 5001,
    Definitions_InitializationFailed = 5002,

    LocaleErrors = 6000,
    Locale_LoadStaticFailed = 6001,
    Locale_DownloadDynamicFailed = 6002,
    Locale_UnzipDynamicFailed = 6003,
    Locale_LoadDynamicFailed = 6004,

    Auth_Errors = 7000,
    Auth_AuthFailed = 7001,
    Auth_IdentityError = 7002,
    Auth_ChangeAccount = 7003,
    Auth_PrivacyPolicyRejected = 7004,
    Auth_ClientIdentity = 7005,
    Auth_DeleteAccount = 7006,
    /// <summary>
    /// A group within the group: 7500 to 7505 still divide to 7, so they count as authentication
    /// errors.
    /// </summary>
    Auth_AccountLink = 7500,
    Auth_AccountLink_AuthFailedPlayGames = 7501,
    Auth_AccountLink_AuthFailedGameCenter = 7502,
    Auth_AccountLink_AuthFailedFacebook = 7503,
    Auth_AccountLink_AuthChangeErrorReconnect = 7504,
    Auth_AccountLink_AccountLinked = 7505,

    GameLogic = 8000,
    GameLogic_Profile_GetInitial = 8001,
    GameLogic_Profile_Initialize = 8002,
    GameLogic_InitStep_GetInitialState = 8003,
    GameLogic_InitStep_InitialState = 8004,
    GameLogic_QuestGetAll = 8005,
    GameLogic_QuestInitialize = 8006,
    GameLogic_GameModeSlots = 8007,

    /// <summary>
    /// From here on the group number has two digits, for example 10003 / 1000 = 10, so the first
    /// digit alone doesn't identify it.
    /// </summary>
    ForceToDefaultRoom = 10000,
    ForceToDefaultRoom_PvPLogicError = 10001,
    ForceToDefaultRoom_EnteringTimeoutExceeded = 10002,
    ForceToDefaultRoom_CriticalPing = 10003,
    ForceToDefaultRoom_RoomInitializationFailed = 10004,
    ForceToDefaultRoom_ServerUnavailable = 10005,
    ForceToDefaultRoom_UserNotAllowed = 10006,

    AdvertisingError = 12000,
    Advertising_Initialize = 12001,

    PluginsError = 13000,
    Plugins_VellumGamingService_Initialize = 13001,
}
