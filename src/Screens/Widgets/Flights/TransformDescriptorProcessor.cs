using System.Diagnostics.CodeAnalysis;
using Engine;

namespace Screens.Widgets.Flights;

/// <summary>Finds objects by tag and path: "TopControls;SoftCurrencyPanel/Icon" is a part of the object with the tag TopControls.</summary>
public static class TransformDescriptorProcessor
{
    public static bool TryFindTransform(string descriptor, [NotNullWhen(true)] out Transform? transform)
    {
        ArgumentNullException.ThrowIfNull(descriptor);
        transform = descriptor.Split(';') is [var tag, var path] ? SceneManager.FindByTag(tag)?.Transform.Find(path) : null;
        return transform is not null;
    }

    public static Transform FindTransform(string descriptor) => TryFindTransform(descriptor, out var transform)
        ? transform
        : throw new InvalidOperationException($"Unable to find transform by descriptor: {descriptor}");
}
