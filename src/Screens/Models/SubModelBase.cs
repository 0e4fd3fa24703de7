using Microsoft.Extensions.Logging;

namespace Core.Client.UI;

/// <summary>The base of models of parts of a screen, like a buy button or a counter.</summary>
public abstract class SubModelBase<TSelf>(ILogger log) : ModelBase<TSelf>(log), ISubModel<TSelf>
    where TSelf : class, IModel<TSelf>;
