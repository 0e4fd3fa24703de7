/*
 * Lets the player enter, clear or randomize a name and sends it to the server. RegistrationModel
 * first checks the name locally, then asks the room's IEditProfileContext. Both the local check
 * and the server report through ResultCode, from which RegistrationViewModel derives the error
 * text and the keyboard focus. Success disposes the model, while other results leave it ready for
 * another attempt.
 */
using System.Globalization;
using Client.Events.Analytics;
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Helpers;

namespace Lobby.Profile;

/// <summary>Changes the player's name.</summary>
public sealed partial class RegistrationModel(IRoomController roomController, IUserProfileController profile, ILogger log)
    : ModelBase<RegistrationModel>(log)
{
    private readonly Rnd _random = new();
    private IEditProfileContext? _context;

    [Observable] public partial string UserName { get; set; } = "";

    public bool IsClearEnabled => !string.IsNullOrEmpty(UserName);

    [Observable] public partial PlayerMessage.ChangeNameStatus ResultCode { get; private set; }

    public void Register()
    {
        // The check may also correct the name, so the result is written back and the player sees
        // exactly what is sent. For an invalid name, ResultCode holds the reason and no request is
        // made.
        var isValid = UserProfileName.TryFixAndValidate(UserName, out var name, out var result);
        (UserName, ResultCode) = (name ?? "", result);
        if (isValid)
            _context!.SetName(name!).Subscribe(OnChangeName).AddTo(CompositeDisposable);
    }

    /// <summary>
    /// Only fills the input. Nothing is sent until Register runs.
    /// </summary>
    public void SetRandomUserName() => UserName = _random.GetAny(BaseDataFacade.Instance.UserNameParts.GetNames());

    public void ClearUserName() => UserName = "";

    protected override void OnInitialize()
    {
        // Fails early without a context, which is why Register can use the field unchecked.
        _context = roomController.Room?.RequestContext<IEditProfileContext>() ?? throw new InvalidOperationException("Profiles can't be edited in this room");
        UserName = profile.Name ?? "";
    }

    /// <summary>
    /// Needs no error handler beside it, because SetName reports failed requests as the status
    /// ServerError.
    /// </summary>
    private void OnChangeName(PlayerMessage.ChangeNameStatus status)
    {
        ResultCode = status;
        if (status != PlayerMessage.ChangeNameStatus.Success)
            return;
        new GameEventProfileNameIsChanged().Publish();
        Dispose();
    }
}

public sealed partial class RegistrationViewModel(ILocalizer localizer, ITopControlsController topControls, RegistrationModel model, ILogger log)
    : ViewModelBase<RegistrationModel, RegistrationViewModel>(model, log)
{
    public string UserName
    {
        get => Model.UserName;
        set => Model.UserName = value;
    }

    public bool IsClearEnabled => Model.IsClearEnabled;

    /// <summary>
    /// Statuses without a text, Success among them, give an empty string, which HasError reads as
    /// no error. A new error status stays invisible until it gets a case here.
    /// </summary>
    public string ErrorMessage => Model.ResultCode switch
    {
        // The server also returns this status for invalid characters, which the text mentions too.
        PlayerMessage.ChangeNameStatus.InvalidLength => string.Format(
            CultureInfo.InvariantCulture, localizer.Localize("USER_NAME_LENGTH_ERROR"), UserProfileName.NameMinimumLength, UserProfileName.NameMaximumLength),
        PlayerMessage.ChangeNameStatus.Duplicate => localizer.Localize("NAME_ALREADY_TAKEN"),
        PlayerMessage.ChangeNameStatus.ServerError => localizer.Localize("ERROR_OCCURED_TRY_AGAIN"),
        _ => "",
    };

    public bool HasError => ErrorMessage.Length > 0;

    public string TitleText => localizer.Localize("REGISTRATION_CHANGE_NAME_LABEL");

    public string InputHintText => localizer.Localize("REGISTRATION_ENTER_NEW_NAME");

    public string RandomBtnText => localizer.Localize("RANDOM_LABEL");

    public string ContinueBtnText => localizer.Localize("CONTINUE_LABEL");

    /// <summary>Whether the input field has the focus, as it has at the start.</summary>
    [Observable] public partial bool IsKeyboardVisible { get; set; } = true;

    public void OkClickHandler()
    {
        // Register stores the result of the local check before it returns, so HasError is already
        // current on the next line. The server's answer may come later and is handled in
        // OnInitialize.
        Model.Register();
        // After an error, the player can correct the name at once.
        IsKeyboardVisible = HasError;
    }

    public void ClearClickHandler() => Model.ClearUserName();

    public void RandomClickHandler() => Model.SetRandomUserName();

    public void CloseClickHandler() => CloseScreen();

    /// <summary>
    /// Brings the keyboard back when the server refuses a name after OkClickHandler has hidden it.
    /// The |= only ever turns it on, so a status without an error doesn't take the focus from a
    /// player who is typing.
    /// </summary>
    protected override void OnInitialize() =>
        Model.CompositeDisposable.Follow(Model, model => model.ResultCode, _ => IsKeyboardVisible |= HasError);

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.TrophyRoadState);
    }
}

public sealed class RegistrationView : ViewBase<RegistrationViewModel>
{
    protected override void OnEnable() => new GameViewEventRegistrationViewEnabled().Publish();
}
