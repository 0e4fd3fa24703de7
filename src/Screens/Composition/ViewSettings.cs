using Engine;

namespace Core.Client.Vellum.UI;

/// <summary>Describes how to show a screen.</summary>
/// <param name="ViewModel">The class of the view-model.</param>
/// <param name="Template">The name of the view in the view files.</param>
/// <param name="Layer">The parent of the view. A layer whose name begins with "Stack" keeps earlier screens below the new one.</param>
/// <param name="IsSingleton">Whether there is only one instance, which is hidden instead of destroyed.</param>
public sealed record ViewSettings(Type ViewModel, string Template, Transform Layer, bool IsSingleton = false);
