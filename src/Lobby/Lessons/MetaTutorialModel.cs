/*
 * Holds what a tutorial step shows: a hint, a finger, their target and a collection of masks.
 * SetMaskParameters fits the collection to the given list, fills the masks by index and then
 * announces their number. The subject for that number is created in OnInitialize, so the model
 * must be initialized before masks are set or AvailableMaskCount is subscribed to.
 */
using System.Numerics;
using Core.Rx.IoC;

namespace Lobby.Lessons;

public sealed partial class MetaTutorialModel(IRxFacade rxFacade, ModelCollection<MetaTutorialMaskModel> maskModels, ILogger log)
    : ModelBase<MetaTutorialModel>(log)
{
    private ISubject<int> _availableMaskCount = null!;

    [Observable] public partial MetaTutorialHintDirectionType HintDirectionType { get; set; }

    [Observable] public partial MetaTutorialHintAnchor HintAnchor { get; set; }

    /// <summary>The localization key of the hint.</summary>
    [Observable] public partial string? HintText { get; set; }

    [Observable] public partial Vector2 HintOffset { get; set; }

    [Observable] public partial MetaTutorialFingerDirectionType FingerDirectionType { get; set; }

    [Observable] public partial Vector2 FingerOffset { get; set; }

    /// <summary>The control at which the hint and the finger point.</summary>
    [Observable] public partial string? TargetUIPath { get; set; }

    public ModelCollection<MetaTutorialMaskModel> MaskModels => maskModels;

    /// <summary>Emits the number of masks when all of them are set.</summary>
    public IObservable<int> AvailableMaskCount => _availableMaskCount;

    public void SetMaskParameters(IReadOnlyList<MaskParameters> maskParams)
    {
        ArgumentNullException.ThrowIfNull(maskParams);
        // Existing models are reused, so their subscribers stay attached: going from 3 masks to 1
        // removes indexes 2 and 1 and refills index 0.
        while (maskModels.Count < maskParams.Count)
            maskModels.AddNew<object?>(null, static (_, mask) => mask.Initialize());
        while (maskModels.Count > maskParams.Count)
            maskModels.RemoveAt(maskModels.Count - 1);
        for (var i = 0; i < maskParams.Count; i++)
            maskModels[i].InitializeFromMaskParameters(maskParams[i]);
        // Emitted after the masks have their values, so a subscriber can read them at once. An
        // empty list emits 0.
        _availableMaskCount.OnNext(maskParams.Count);
    }

    protected override void OnInitialize() => _availableMaskCount = rxFacade.CreateSubject<int>().AddTo(CompositeDisposable);

    protected override void OnDispose() => maskModels.Clear();
}
