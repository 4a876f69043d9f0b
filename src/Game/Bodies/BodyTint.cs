namespace Quellor;

/// <summary>
/// The resting colour of a body's parts, over their shared materials. Parts of any colour are drawn together with their like, so there
/// may be as many colours as one wants. Whoever flashes a body calls it again afterwards.
/// </summary>
public static class BodyTint
{
    public static void Rest(IReadOnlyList<Renderer> parts, Color color)
    {
        for (var i = 0; i < parts.Count; i++) Rest(parts[i], color);
    }

    public static void Rest(Renderer? part, Color color)
    {
        if (part.Exists()) part.Override = part.Override with { Color = color == Color.White ? null : color };
    }
}
