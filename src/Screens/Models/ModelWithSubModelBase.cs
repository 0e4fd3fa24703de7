using Microsoft.Extensions.Logging;

namespace Core.Client.UI;

public abstract class ModelWithSubModelBase<TSelf>(ISubModelFactory subModelFactory, ILogger log) : ModelBase<TSelf>(log)
    where TSelf : class, IModel<TSelf>
{
    /// <summary>An initialized part, which the caller keeps and disposes.</summary>
    protected TSubModel CreateSubModel<TSubModel>()
        where TSubModel : ISubModel
    {
        var subModel = subModelFactory.CreateSubModel<TSubModel>();
        subModel.Initialize();
        return subModel;
    }
}
