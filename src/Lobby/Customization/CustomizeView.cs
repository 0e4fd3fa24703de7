/*
 * Passes IsGraveSelected on to the stage animator and plays a drop animation whenever the pedestal
 * or grave image changes. The selection is cached while the scene object is inactive and applied
 * once it's enabled.
 */
using Engine.Ui;

namespace Lobby.Customization;

/// <summary>Moves the grave to the front while the player chooses one, and animates new pedestals and graves.</summary>
public sealed class CustomizeView : ViewBase<CustomizeViewModel>
{
    // Names from the view file.
    private const string SwapFocusAnimatorName = "Stage";
    private const string SwapFocusTriggerName = "IsGraveSelected";

    private Animator? _swapFocusAnimator;
    private bool _cachedTriggerState;

    protected override void OnInitialize()
    {
        _swapFocusAnimator = Transform.Find(SwapFocusAnimatorName)?.SceneObject.GetComponent<Animator>();
        CompositeDisposable.Follow(ViewModel!, viewModel => viewModel.IsGraveSelected, isSelected =>
        {
            // Stored in either case, so that OnEnable applies the latest value and not the one
            // from before the object was hidden.
            _cachedTriggerState = isSelected;
            if (SceneObject.IsActive)
                Apply();
        });
        ViewModel!.When(viewModel => viewModel.PedestalImageTexture).Subscribe(_ => Drop("Hero/Pedestal")).AddTo(CompositeDisposable);
        ViewModel!.When(viewModel => viewModel.GraveSprite).Subscribe(_ => Drop("Grave/Picture")).AddTo(CompositeDisposable);
    }

    protected override void OnEnable() => Apply();

    /// <summary>
    /// Does nothing if the stage, the child at the path or its animator is missing, so a renamed
    /// node silently loses its animation.
    /// </summary>
    private void Drop(string path) => _swapFocusAnimator?.Transform.Find(path)?.SceneObject.GetComponent<Animator>()?.Play("Drop");

    private void Apply() => _swapFocusAnimator?.SetBool(SwapFocusTriggerName, _cachedTriggerState);
}
