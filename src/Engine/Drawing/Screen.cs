namespace Quellor.Engine;

/// <summary>Size of the picture on the window, in pixels. Headless it keeps what it was set to.</summary>
public static class Screen
{
    public static int Width { get; private set; } = 1280;

    public static int Height { get; private set; } = 720;

    public static float Aspect => (float)Width / Height;

    /// <summary>After the size has changed.</summary>
    public static event Action? Resized;

    public static void Resize(int width, int height)
    {
        width = Math.Max(1, width);
        height = Math.Max(1, height);
        if (width == Width && height == Height) return;
        Width = width;
        Height = height;
        Event.Raise(Resized, nameof(Resized));
    }

    /// <summary>Something opaque lies over the whole picture, so cameras needn't draw into the window. They still do for a wanted copy.</summary>
    public static bool WorldHidden { get; set; }

    /// <summary>While the world is hidden: it is by a canvas of this order, and whatever lies below that can't be seen either.</summary>
    public static int HiddenBelow { get; set; } = int.MinValue;

    /// <summary>
    /// Copies the picture of this frame into a texture of any size, before the canvases of <paramref name="below"/> and higher are drawn:
    /// those may show it at once. Does nothing when headless.
    /// </summary>
    /// <param name="blur">0 keeps it sharp; each step doubles how far it is blurred.</param>
    public static void Capture(RenderTarget target, int blur = 0, int below = int.MaxValue)
    {
        if (GlRenderer.Current is null) return;
        Wanted.RemoveAll(other => ReferenceEquals(other.Target, target));
        Wanted.Add((target, blur, below));
    }

    /// <summary>The copy hasn't been taken yet.</summary>
    public static bool Awaits(RenderTarget target) => Wanted.Exists(wanted => ReferenceEquals(wanted.Target, target));

    internal static List<(RenderTarget Target, int Blur, int Below)> Wanted { get; } = [];

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Wanted.Clear();
        (WorldHidden, HiddenBelow) = (false, int.MinValue);
        Resized = null;
        Width = 1280;
        Height = 720;
    }
}
