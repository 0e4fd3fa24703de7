/*
 * Gives view-models of an ISubModel the initialization, notifications and disposal of
 * ViewModelBase, and marks them as ISubViewModel.
 */
using Core.Client.UI;
using Microsoft.Extensions.Logging;

namespace Core.Client.Vellum.UI;

public abstract class SubViewModelBase<TSubModel, TSelf>(TSubModel model, ILogger log)
    : ViewModelBase<TSubModel, TSelf>(model, log), ISubViewModel<TSelf, TSubModel>
    where TSubModel : class, ISubModel
    where TSelf : class, ISubViewModel<TSelf, TSubModel>;
