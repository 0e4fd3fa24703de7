/*
 * Compares the player's balance with the price for the not-enough-currency window. A model gets
 * the full price through Setup and keeps the balance current from the profile's resource stream;
 * its view model turns the two into a progress value and a label. The generic bases hold this
 * logic, and the sealed classes only fix the currency and its sprite, which gives each currency
 * its own type to create and bind.
 */
using Game.Common.Definitions.Enums;

namespace Lobby.Purchases;

/// <summary>The data that depend on the missing currency.</summary>
public interface INotEnoughCurrencyDataModel : ISubModel
{
    /// <param name="amount">The full price.</param>
    void Setup(int amount);
}

public abstract partial class NotEnoughCurrencyDataModel<TSelf>(ResourceType currency, IUserProfileController profile, ILogger log)
    : SubModelBase<TSelf>(log), INotEnoughCurrencyDataModel
    where TSelf : class, ISubModel<TSelf>
{
    [Observable] public partial int ResourceAmount { get; private set; }

    [Observable] public partial int OwnedAmount { get; private set; }

    public void Setup(int amount) => ResourceAmount = amount;

    /// <summary>
    /// The subscription goes into CompositeDisposable so that it ends with the model. The balance
    /// doesn't depend on Setup, before which the price is 0.
    /// </summary>
    protected override void OnInitialize() =>
        profile.GetResourceValueStream(currency).Subscribe(amount => OwnedAmount = amount).AddTo(CompositeDisposable);
}

public sealed class NotEnoughKroblesDataModel(IUserProfileController profile, ILogger log)
    : NotEnoughCurrencyDataModel<NotEnoughKroblesDataModel>(ResourceType.Krobles, profile, log);

public sealed class NotEnoughGoldKroblesDataModel(IUserProfileController profile, ILogger log)
    : NotEnoughCurrencyDataModel<NotEnoughGoldKroblesDataModel>(ResourceType.GoldKrobles, profile, log);

public interface INotEnoughCurrencyDataViewModel : ISubViewModel
{
    int ResourceAmount { get; }

    string CurrencySprite { get; }

    float Progress { get; }

    string ProgressLabel { get; }
}

public abstract partial class NotEnoughCurrencyDataViewModel<TModel, TSelf>(string sprite, TModel model, ILogger log)
    : SubViewModelBase<TModel, TSelf>(model, log), INotEnoughCurrencyDataViewModel
    where TModel : NotEnoughCurrencyDataModel<TModel>, ISubModel<TModel>
    where TSelf : class, ISubViewModel<TSelf, TModel>
{
    public int ResourceAmount => Model.ResourceAmount;

    public string CurrencySprite => sprite;

    /// <summary>
    /// The cast avoids integer division, and Math.Max avoids dividing by a price of 0. 50 owned of
    /// 200 gives 0.25. The value isn't capped: 300 of 200 gives 1.5.
    /// </summary>
    public float Progress => (float)Model.OwnedAmount / Math.Max(Model.ResourceAmount, 1);

    public string ProgressLabel => $"{Model.OwnedAmount}/{Model.ResourceAmount}";
}

public sealed class NotEnoughKroblesDataViewModel(NotEnoughKroblesDataModel model, ILogger log)
    : NotEnoughCurrencyDataViewModel<NotEnoughKroblesDataModel, NotEnoughKroblesDataViewModel>("kroble", model, log);

public sealed class NotEnoughGoldKroblesDataViewModel(NotEnoughGoldKroblesDataModel model, ILogger log)
    : NotEnoughCurrencyDataViewModel<NotEnoughGoldKroblesDataModel, NotEnoughGoldKroblesDataViewModel>("gold_kroble", model, log);
