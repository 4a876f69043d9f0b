namespace Quellor.Content;

/// <summary>
/// Who lends somebody his voice, and how it is bent until nobody else has it. All of it stays audible through a radio:
/// <c>./voices hear</c> tells whether the words do, too.
/// </summary>
/// <param name="Name">Folder of his recordings.</param>
/// <param name="Voice">The recorded person whom the speech program imitates.</param>
/// <param name="Size">Of throat and chest: above 1 is a smaller person, and brighter.</param>
/// <param name="Pace">Above 1 takes its time.</param>
/// <param name="Pitch">Of calm speech, in hertz.</param>
/// <param name="Melody">Hertz by which the pitch goes up and down.</param>
/// <param name="Temper">0 says even a warning calmly, 1 shouts it.</param>
public sealed record Speaker(string Name, string Voice, float Size, float Pace, float Pitch, float Melody, float Temper)
{
    //                                          name       voice  size   pace   pitch  melody temper
    public static readonly Speaker Wren    = new("Wren",    "rms", 1.05f, 1.00f, 115f, 18f, 0.5f);
    public static readonly Speaker Rook    = new("Rook",    "awb", 0.98f, 1.10f, 112f, 12f, 0.2f);
    public static readonly Speaker Finch   = new("Finch",   "slt", 0.92f, 1.08f, 158f, 10f, 0.1f);
    public static readonly Speaker Brant   = new("Brant",   "rms", 0.94f, 1.14f,  86f, 14f, 0.3f);
    public static readonly Speaker Dunlin  = new("Dunlin",  "awb", 1.07f, 1.04f, 144f, 18f, 0.3f);
    public static readonly Speaker Rey     = new("Rey",     "slt", 1.00f, 1.02f, 182f, 18f, 0.4f);
    public static readonly Speaker Command = new("Command", "slt", 0.86f, 1.05f, 125f, 12f, 0.0f);
    public static readonly Speaker Ally    = new("Ally",    "awb", 1.00f, 1.04f, 122f, 16f, 0.4f);

    public static Speaker Of(CompanionKind who) => who switch
    {
        CompanionKind.Shield => Rook,
        CompanionKind.Marksman => Finch,
        CompanionKind.Grenadier => Brant,
        CompanionKind.Engineer => Dunlin,
        CompanionKind.Harrier => Rey,
        _ => Wren,
    };
}
