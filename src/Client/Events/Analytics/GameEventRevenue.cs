using Screens.Events;

namespace Client.Events.Analytics;

/// <summary>Something has been bought for real money.</summary>
/// <param name="Receipt">Proves it, with its signature.</param>
public sealed record GameEventRevenue(
    string ProductId, string OrderId, int Quantity, double Price, string CurrencyCode, string Receipt, string ReceiptSignature) : IGameEvent;
