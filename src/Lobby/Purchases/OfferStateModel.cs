using Screens.Storage;

namespace Lobby.Purchases;

/// <summary>Remembers which offers have opened by themselves and when, so that none does so too often.</summary>
public interface IOfferStateModel : IReactiveObject<IOfferStateModel>
{
    /// <summary>The key in the local preferences.</summary>
    const string Key = "OfferStateInfo";

    /// <summary>Returns <see cref="DateTime.MinValue"/> if the offer has never been shown.</summary>
    DateTime GetLastOfferShowTime(int goodId);

    void SetLastOfferShowTime(int goodId, DateTime time);

    DateTime? LastOfferPopupDateTime { get; }

    /// <summary>0 for none.</summary>
    int LastOfferId { get; }

    /// <summary>Forgets offers that may be shown again.</summary>
    /// <param name="offerInterval">In minutes.</param>
    void MaintenanceShownOffers(int offerInterval);

    void ResetAllOffersCooldown();

    /// <summary>Discards the state in memory, after the stored one was changed.</summary>
    void Reset();

    /// <param name="lastShowTime">In UTC.</param>
    /// <param name="cooldownInMinutes">The time until the offer may be shown again.</param>
    static bool NotOnCooldown(DateTime lastShowTime, int cooldownInMinutes) => (DateTime.UtcNow - lastShowTime).TotalMinutes >= cooldownInMinutes;
}

/// <summary>The state as it is stored.</summary>
public sealed class OffersInfo
{
    /// <summary>The ids of the goods and the times at which they were shown, the latest last.</summary>
    public List<(int GoodId, DateTime Time)>? ShownOffers { get; set; }

    public DateTime? LastOfferPopupDateTime { get; set; }

    public int LastShowedOfferId { get; set; }
}

public sealed class OfferStateModel(IJsonFacade json, ILocalPlayerPrefs preferences, ILogger log) : ReactiveObject<IOfferStateModel>, IOfferStateModel
{
    private OffersInfo? _info;

    public DateTime? LastOfferPopupDateTime => Info.LastOfferPopupDateTime;

    public int LastOfferId => Info.LastShowedOfferId;

    private OffersInfo Info
    {
        get
        {
            _info ??= LoadFromPrefsOrDefault();
            _info.ShownOffers ??= [];
            return _info;
        }
    }

    private List<(int GoodId, DateTime Time)> ShownOffers => Info.ShownOffers!;

    public DateTime GetLastOfferShowTime(int goodId) => ShownOffers.Find(shown => shown.GoodId == goodId).Time;

    public void SetLastOfferShowTime(int goodId, DateTime time)
    {
        ShownOffers.RemoveAll(shown => shown.GoodId == goodId);
        ShownOffers.Add((goodId, time));
        var popupTime = LastOfferPopupDateTime;
        var offerId = LastOfferId;
        Info.LastOfferPopupDateTime = time;
        Info.LastShowedOfferId = goodId;
        if (popupTime != time)
            OnPropertyChanged(nameof(LastOfferPopupDateTime));
        if (offerId != goodId)
            OnPropertyChanged(nameof(LastOfferId));
        SaveToPrefs(Info);
    }

    public void MaintenanceShownOffers(int offerInterval) => ShownOffers.RemoveAll(shown => IOfferStateModel.NotOnCooldown(shown.Time, offerInterval));

    public void ResetAllOffersCooldown()
    {
        Info.LastShowedOfferId = 0;
        ShownOffers.Clear();
        SaveToPrefs(Info);
    }

    public void Reset() => _info = null;

    private OffersInfo LoadFromPrefsOrDefault()
    {
        try
        {
            if (preferences.Exists(IOfferStateModel.Key))
                return json.DeserializeObject<OffersInfo>(preferences.GetString(IOfferStateModel.Key));
        }
        catch (Exception error)
        {
            // Continue without the stored state.
            log.Error("Failed to deserialize offer state info", error);
        }
        return new();
    }

    private void SaveToPrefs(OffersInfo info)
    {
        try
        {
            preferences.SetString(IOfferStateModel.Key, json.SerializeObject(info));
        }
        catch (Exception error)
        {
            log.Error("Failed to serialize offer state info", error);
        }
    }
}
