using Client.App.Notices;
using Client.Events.Analytics;
using Core.Client.Vellum.UI.Extensions;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Lobby.Purchases;
using Lobby.Shop;

namespace Lobby.Arsenal;

/// <summary>Upgrades characters, for the "Upgrade" buttons of all screens.</summary>
public sealed class CharacterUpgrade(IUIManager uiManager, IUserProfileController profile, ILocalizer localizer, ILogger log)
{
    /// <summary>Upgrades the character and shows the rewards. If cards or krobles are missing, opens a screen that offers them.</summary>
    /// <param name="character">The character to upgrade.</param>
    /// <param name="sendRequest">Sends the request. Only called if the player can pay.</param>
    /// <param name="failure">The log message for a failed request.</param>
    /// <param name="owner">The owner of the subscription. The result is ignored once it is disposed.</param>
    /// <param name="setWaiting">Called with true before the request and false after it, so that a second click doesn't buy another level.</param>
    public void Start(
        IRxArsenalCharacter character,
        Func<IObservable<UpdateInventoryStatus>> sendRequest,
        string failure,
        ICompositeDisposable owner,
        Action<bool> setWaiting)
    {
        ArgumentNullException.ThrowIfNull(character);
        var price = character.GetNextLevelPrice();
        if (character.Cards < price.CardsAmount)
        {
            uiManager.ShowView<ShopViewModel, ShopModel>()?.SetCards(character.Id);
            uiManager.ShowInfoMessage(localizer.Localize("NOT_ENOUGH_CARDS_LABEL"));
            return;
        }
        if (profile.Resources.GetValueOrDefault(ResourceType.Krobles) < price.KroblesAmount)
        {
            uiManager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()?.InitializeFromData(price.KroblesAmount, ResourceType.Krobles);
            return;
        }
        var level = character.Level;
        setWaiting(true);
        sendRequest().Subscribe(
            End,
            error =>
            {
                log.Error(failure, error);
                // If the character has a new level, the upgrade has succeeded and only the reply was lost.
                End(character.Level > level ? UpdateInventoryStatus.Success : UpdateInventoryStatus.UnknownError);
            }).AddTo(owner);

        void End(UpdateInventoryStatus status)
        {
            setWaiting(false);
            Finish(character, status);
        }
    }

    private void Finish(IRxArsenalCharacter character, UpdateInventoryStatus status)
    {
        var prices = character.CharacterDef.UpgradeRequirementsDefs;
        if (character.Level < prices.Count)
        {
            new GameViewEventUpgradeCharacter(
                character.Level + 1, character.Id, prices[character.Level].KroblesAmount, status == UpdateInventoryStatus.Success).Publish();
        }
        else
        {
            log.Error($"Unexpected number of character levels. Current: {character.Level} Expected: {prices.Count}");
        }
        if (status == UpdateInventoryStatus.Success)
        {
            uiManager.ShowView<ArsenalUpgradeRewardViewModel, ArsenalUpgradeRewardModel>()?.InitializeFromRxArsenalCharacter(character);
            return;
        }
        log.Error($"Unable to upgrade character. Status: {status}");
        uiManager.NonCriticalErrorNotification();
    }
}
