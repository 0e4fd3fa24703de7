using Screens.Events;

namespace Client.Events.Analytics;

/// <summary>A purchase for real money, for analytics. Never published at present, because the game sells nothing for real money.</summary>
/// <param name="Receipt">The proof of the purchase, which <paramref name="ReceiptSignature"/> belongs to.</param>
public sealed record GameEventRevenue(
    string ProductId, string OrderId, int Quantity, double Price, string CurrencyCode, string Receipt, string ReceiptSignature) : IGameEvent;
