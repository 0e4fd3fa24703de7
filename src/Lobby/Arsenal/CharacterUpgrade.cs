using Client.App.Notices;
using Client.Events.Analytics;
using Core.Client.Vellum.UI.Extensions;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Lobby.Purchases;
using Lobby.Shop;

namespace Lobby.Arsenal;

/// <summary>What "Upgrade" does, on whichever screen it stands.</summary>
public sealed class CharacterUpgrade(IUIManager uiManager, IUserProfileController profile, ILocalizer localizer, ILogger log)
{
    /// <summary>Leads to what is lacking, or lets somebody grow and shows what it has brought.</summary>
    /// <param name="character">Whom it is about.</param>
    /// <param name="ask">Asks the server. Not called when something is lacking.</param>
    /// <param name="failure">What the log says when no answer comes.</param>
    /// <param name="ending">Whoever goes there doesn't wait for the answer.</param>
    /// <param name="setWaiting">Whether the player waits for the answer: one click makes one level.</param>
    public void Start(
        IRxArsenalCharacter character, Func<IObservable<UpdateInventoryStatus>> ask, string failure, ICompositeDisposable ending, Action<bool> setWaiting)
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
        ask().Subscribe(
            End,
            error =>
            {
                log.Error(failure, error);
                // Only the answer was lost: he has grown, and it is paid.
                End(character.Level > level ? UpdateInventoryStatus.Success : UpdateInventoryStatus.UnknownError);
            }).AddTo(ending);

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
