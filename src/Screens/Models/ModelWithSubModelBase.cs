using Microsoft.Extensions.Logging;

namespace Core.Client.UI;

public abstract class ModelWithSubModelBase<TSelf>(ISubModelFactory subModelFactory, ILogger log) : ModelBase<TSelf>(log)
    where TSelf : class, IModel<TSelf>
{
    /// <summary>Creates and initializes a sub-model, which the caller has to dispose.</summary>
    protected TSubModel CreateSubModel<TSubModel>()
        where TSubModel : ISubModel
    {
        var subModel = subModelFactory.CreateSubModel<TSubModel>();
        subModel.Initialize();
        return subModel;
    }
}
