namespace Engine.Assets;

/// <summary>An asset that can change while it is in use, so that developers see what they draw at once.</summary>
internal interface IRenewable
{
    /// <param name="newer">What was made of its new file. It isn't used otherwise.</param>
    void Renew(object newer);
}
