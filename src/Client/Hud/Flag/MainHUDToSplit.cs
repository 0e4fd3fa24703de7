/*
 * Fits the shared match HUD to flag matches by closing the generic base classes over a model and a
 * view model of their own. Neither class adds behaviour; both only pass their dependencies to the
 * base constructor.
 */
using Client.App;
using Client.Hud.Main;
using Client.Server;
using Core.Client.UI;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Microsoft.Extensions.Logging;
using Screens.Resources;
using Screens.Skeletons;

namespace Client.Hud.Flag;

/// <summary>The HUD of a flag match. The timer and the player board are separate views.</summary>
public sealed class MainHUDToSplitModel(
    IPingHandler pingHandler,
    IRxZaridoroFacade rxZaridoroFacade,
    ModelCollection<MainHUDDeathReasonModel> deathReasons,
    ISubModelFactory subModelFactory,
    IRoomIdentity roomIdentity,
    ILogger log)
    : MatchHUDModelBase<MainHUDToSplitModel>(pingHandler, rxZaridoroFacade, deathReasons, subModelFactory, roomIdentity, log);

/// <summary>
/// The base is given both the model type and this class itself, so the model parameter must match
/// the first type argument.
/// </summary>
public sealed class MainHUDToSplitViewModel(
    IResourcesLocator resources,
    ISkeltaSkeletonManager skeletonManager,
    ViewModelCollection<MainHUDDeathReasonViewModel, MainHUDDeathReasonModel> deathReasons,
    MainHUDToSplitModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : MatchHUDViewModelBase<MainHUDToSplitModel, MainHUDToSplitViewModel>(resources, skeletonManager, deathReasons, model, subViewModelFactory, log);
