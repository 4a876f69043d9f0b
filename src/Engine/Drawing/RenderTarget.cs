namespace Quellor.Engine;

/// <summary>A texture that cameras and canvases draw into. Colours are multiplied with their opacity.</summary>
public sealed class RenderTarget(int width, int height, string name = "") : Texture(width, height, null, name)
{
    /// <summary>Samples a pixel, 1 to 4: more make finer edges and cost as much more.</summary>
    public int Samples { get; init; } = 1;

    /// <summary>What it shows now, red in the lowest byte and bottom row first; null when headless.</summary>
    public uint[]? Read() => GlRenderer.Current?.Read(this);
}
