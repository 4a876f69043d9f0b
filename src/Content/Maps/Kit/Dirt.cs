namespace Quellor.Content;

/// <summary>What the wind of a place leaves at the foot of its walls: dust, salt, sand, snow, ash.</summary>
/// <param name="Name">Heaps of it sound like what this says.</param>
/// <param name="Tone">Colour on walls.</param>
/// <param name="Share">How much of a wall's own colour it hides at the ground.</param>
/// <param name="Heap">Colour of heaps on the ground.</param>
internal sealed record Dirt(string Name, Color Tone, float Share, Color Heap)
{
    public static Dirt Dust { get; } = new("Dirt", new Color(0.63f, 0.57f, 0.49f), 0.45f, Color.Hex("#8f8271"));
}
