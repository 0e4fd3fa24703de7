/*
 * Listens to purchase results while a profile is in use and turns each failed one into a message.
 */
using Client.App.Notices;

namespace Lobby.Purchases;

/// <summary>Shows a message for every failed purchase, whichever screen has started it.</summary>
public sealed class PurchaseFailureNotifier(IPurchasingContext purchasing, IUIManager uiManager, ILocalizer localizer) : IProfileFeature
{
    private IDisposable? _failures;

    public void Initialize(IUserProfileController userProfile)
    {
        // Ends the subscription of an earlier Initialize, which would otherwise show each message
        // twice.
        Dispose();
        _failures = purchasing.Rewards.Where(static result => result.Operation.IsFailed).Subscribe(result => ShowFailure(result.Operation));
    }

    public void Dispose() => _failures?.Dispose();

    /// <summary>
    /// Failed states other than ServerBuyServerError count as unanswered.
    /// </summary>
    private void ShowFailure(StorePurchaseOperation operation) => uiManager.ShowInfoMessage(localizer.Localize(
        operation.PurchaseState == PurchaseOperationState.ServerBuyServerError ? "PURCHASE_REFUSED" : "PURCHASE_UNANSWERED"));
}
