using Engine.Ui;

namespace Lobby.Customization;

/// <summary>Moves the grave to the front while the player chooses one.</summary>
public sealed class CustomizeView : ViewBase<CustomizeViewModel>
{
    // Both stand in the view file.
    private const string SwapFocusAnimatorName = "Stage";
    private const string SwapFocusTriggerName = "IsGraveSelected";

    private Animator? _swapFocusAnimator;
    private bool _cachedTriggerState;

    protected override void OnInitialize()
    {
        _swapFocusAnimator = Transform.Find(SwapFocusAnimatorName)?.SceneObject.GetComponent<Animator>();
        ViewModel!.When(viewModel => viewModel.IsGraveSelected).StartWith(ViewModel!.IsGraveSelected).Subscribe(isSelected =>
        {
            _cachedTriggerState = isSelected;
            if (SceneObject.IsActive)
                Apply();
        }).AddTo(CompositeDisposable);
    }

    protected override void OnEnable() => Apply();

    private void Apply() => _swapFocusAnimator?.SetBool(SwapFocusTriggerName, _cachedTriggerState);
}
