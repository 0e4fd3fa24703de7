using Engine;

namespace Core.Client.Vellum.UI;

/// <summary>How one screen is shown.</summary>
/// <param name="ViewModel">The class of its view-model.</param>
/// <param name="Template">The name in the view files.</param>
/// <param name="Layer">What it lies under. A layer called "Stack" keeps those that were there before.</param>
/// <param name="IsSingleton">There is one, which is hidden rather than destroyed.</param>
public sealed record ViewSettings(Type ViewModel, string Template, Transform Layer, bool IsSingleton = false);
