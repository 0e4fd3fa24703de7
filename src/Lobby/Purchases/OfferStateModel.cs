using Screens.Storage;

namespace Lobby.Purchases;

/// <summary>Which offers have opened by themselves lately, so that none does so too often.</summary>
public interface IOfferStateModel : IReactiveObject<IOfferStateModel>
{
    /// <summary>Of what is stored on this machine.</summary>
    const string Key = "OfferStateInfo";

    /// <summary>The first moment there is if it never was.</summary>
    DateTime GetLastOfferShowTime(int goodId);

    void SetLastOfferShowTime(int goodId, DateTime time);

    DateTime? LastOfferPopupDateTime { get; }

    /// <summary>0 for none.</summary>
    int LastOfferId { get; }

    /// <summary>Forgets those that may open again.</summary>
    /// <param name="offerInterval">In minutes.</param>
    void MaintenanceShownOffers(int offerInterval);

    void ResetAllOffersCooldown();

    /// <summary>Somebody has changed what is stored.</summary>
    void Reset();

    /// <param name="lastShowTime">In UTC.</param>
    /// <param name="cooldownInMinutes">How long it has to rest.</param>
    static bool NotOnCooldown(DateTime lastShowTime, int cooldownInMinutes) => (DateTime.UtcNow - lastShowTime).TotalMinutes >= cooldownInMinutes;
}

/// <summary>As it is stored.</summary>
public sealed class OffersInfo
{
    /// <summary>Goods and times, the latest last.</summary>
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
        var (popupTime, offerId) = (LastOfferPopupDateTime, LastOfferId);
        (Info.LastOfferPopupDateTime, Info.LastShowedOfferId) = (time, goodId);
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
            // Whatever stands there, offers go on.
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
