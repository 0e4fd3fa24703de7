/*
 * Turns a resource id into a descriptor, asks the skeleton manager to create the figure, and hands
 * the finished graphic to a SkeltaWidget. Injection, the descriptor and the target widget may come
 * in any order: Request does nothing until both manager and descriptor exist, and UpdateWidget
 * does nothing until both widget and graphic exist. Settings wait in fields meanwhile. A new
 * descriptor first gives back the old figure through Forget, as does the destruction of the
 * widget, so this class holds one figure at a time.
 */
using System.Numerics;
using Core.Client.Vellum;
using Core.Logging;
using Core.Rx.IoC;
using Engine;
using Engine.Skeletons;
using Microsoft.Extensions.Logging;

namespace Screens.Skeletons;

/// <summary>Creates a figure by its resource id and shows it.</summary>
public sealed class SkeltaConfigurableWidget : UITankoBaseWithInject
{
    // Shows the drawing in its original size, before the scale of the widget is applied.
    private const float DrawnScale = 0.01f;

    private SkeltaWidget? _skeltaWidget;
    private Vector2 _pinPosition = new(0.5f);
    private float _scale = 1f;
    private string _skinName = "";
    private IReadOnlyList<string>? _animationSequence;
    private string _animationResourceId = "";
    private bool _isVisible = true;
    private ISkeltaSkeletonManager? _skeltaSkeletonManager;
    private ISkeltaSkeletonDescriptor? _skeltaSkeletonDescriptor;
    private ISkeltaSkeletonBuilderResult? _skeletonBuilderResult;
    /// <summary>
    /// Ties the callbacks of a request to this widget. It is created together with the manager, so
    /// it isn't null once the manager is set.
    /// </summary>
    private ICompositeDisposable? _skeltaCompositeDisposable;
    private ILogger? _log;

    public bool IsVisible
    {
        get => _isVisible;
        set
        {
            _isVisible = value;
            // Without a widget the value just waits in _isVisible, and UpdateWidget applies it
            // when the figure is shown.
            _skeltaWidget?.SceneObject.SetActive(value);
        }
    }

    public SkeltaWidget? SkeltaWidget
    {
        get => _skeltaWidget;
        set
        {
            _skeltaWidget = value;
            UpdateWidget();
        }
    }

    public Vector2 PinPosition
    {
        get => _pinPosition;
        set
        {
            _pinPosition = value;
            Apply();
        }
    }

    public float Scale
    {
        get => _scale;
        set
        {
            _scale = value;
            Apply();
        }
    }

    public string SkinName
    {
        get => _skinName;
        set
        {
            _skinName = value;
            Apply();
        }
    }

    public string AnimationName
    {
        get => _animationSequence is [var first, ..] ? first : "";
        // A new list each time, so setting the same name again restarts the animation in
        // SkeltaWidget.
        set => AnimationSequence = [value];
    }

    public IReadOnlyList<string>? AnimationSequence
    {
        get => _animationSequence;
        set
        {
            _animationSequence = value;
            Apply();
        }
    }

    /// <summary>The resource id of the figure. Setting it requests the figure again, even if the id is the same.</summary>
    public string AnimationResourceId
    {
        get => _animationResourceId;
        set
        {
            _animationResourceId = value;
            OnAnimationResourceIdChanged();
        }
    }

    [Authored(false)]
    public ISkeltaSkeletonDescriptor? SkeltaSkeletonDescriptor
    {
        get => _skeltaSkeletonDescriptor;
        set
        {
            // Null doesn't remove the figure, and the current descriptor doesn't load it again.
            if (value is null || value == _skeltaSkeletonDescriptor)
                return;
            // Has to come before the assignment, because Forget releases whatever descriptor the
            // field holds and then sets it to null.
            Forget();
            _skeltaSkeletonDescriptor = value;
            // Drops the notifier of the previous request, so that its late result can't replace
            // the new figure. After Request, this would drop the new notifier instead.
            _skeltaCompositeDisposable?.Clear();
            Request();
        }
    }

    [TankoInject]
    public void Constructor(ISkeltaSkeletonManager skeltaSkeletonManager, IRxFacade rxFacade)
    {
        _skeltaSkeletonManager = skeltaSkeletonManager;
        _skeltaCompositeDisposable = rxFacade.CreateCompositeDisposable();
        _log = LogManager.GetLogger(GetType());
        // The figure may have been set before the manager was injected.
        Request();
    }

    public void OnAnimationResourceIdChanged()
    {
        // An empty id keeps the present figure. Any other id goes through the property, which
        // releases the old figure before requesting the new one.
        if (_animationResourceId.Length > 0)
        {
            SkeltaSkeletonDescriptor =
                StaticSkeltaSkeletonDescriptor.FromResourceId(_animationResourceId, isForUIs: true, DrawnScale, fitInRect: false);
        }
    }

    protected override void VellumDestroy()
    {
        // Without injection nothing was requested, so there is nothing to give back.
        if (_skeltaCompositeDisposable is null or { IsDisposed: true })
            return;
        // Comes before Forget, so that a request still under way can't store a result after the
        // cleanup.
        _skeltaCompositeDisposable.Dispose();
        Forget();
    }

    private void Request()
    {
        if (_skeltaSkeletonManager is null || _skeltaSkeletonDescriptor is null)
            return;
        _skeltaSkeletonManager.Create(
            _skeltaSkeletonDescriptor,
            _skeltaSkeletonManager.GetNotifier(_skeltaCompositeDisposable!)
                .OnFail(() => _log!.Error("Unable to create skelta"))
                .OnSuccess((ISkeltaSkeletonBuilderResult result) =>
                {
                    _skeletonBuilderResult = result;
                    UpdateWidget();
                }));
    }

    private void Forget()
    {
        // Clearing the fields makes a repeated call harmless: neither the descriptor nor the
        // result is given back twice.
        if (_skeltaSkeletonDescriptor is not null)
            _skeltaSkeletonManager?.Release(_skeltaSkeletonDescriptor);
        _skeltaSkeletonDescriptor = null;
        _skeletonBuilderResult?.Dispose();
        _skeletonBuilderResult = null;
    }

    private void UpdateWidget()
    {
        // A player figure shows its front, and its back if it has no front. Results of other
        // types, and no result, give null.
        var graphic = _skeletonBuilderResult switch
        {
            PlayerSkeltaSkeletonUIBuilderResult player => player.Front ?? player.Back,
            StaticSkeltaSkeletonUIBuilderResult staticResult => staticResult.Animation,
            _ => null,
        };
        if (_skeltaWidget is null || graphic is null)
            return;
        // Comes before the graphic is assigned, because SkeltaWidget applies its stored values
        // when it receives one. In the other order the new figure would first get the old skin and
        // animation.
        Apply();
        _skeltaWidget.SkeletonGraphic = graphic.SceneObject.GetComponent<SkeletonGraphic>();
        _skeltaWidget.SceneObject.SetActive(_isVisible);
    }

    private void Apply()
    {
        if (_skeltaWidget is null)
            return;
        _skeltaWidget.SkinName = _skinName;
        _skeltaWidget.AnimationSequence = _animationSequence;
        _skeltaWidget.PinPosition = _pinPosition;
        _skeltaWidget.Scale = _scale;
    }
}
