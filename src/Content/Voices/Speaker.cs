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
/// <param name="Chest">Decibels by which the chest sounds along; below 0 it is thin.</param>
/// <param name="Nose">The same of the nose.</param>
/// <param name="Air">The same of breath and consonants.</param>
public sealed record Speaker(string Name, string Voice, float Size, float Pace, float Pitch, float Melody, float Temper, float Chest, float Nose, float Air)
{
    //                                          name       voice    size   pace   pitch  melody temper chest nose  air
    public static readonly Speaker Wren    = new("Wren",    "rms",   1.08f, 1.00f, 124f, 21f, 0.5f, -3f,  1f,  2f);
    public static readonly Speaker Rook    = new("Rook",    "awb",   0.98f, 1.12f, 108f, 11f, 0.2f,  3f,  0f,  0f);
    public static readonly Speaker Finch   = new("Finch",   "slt",   0.91f, 1.12f, 156f,  8f, 0.1f,  0f, -2f,  5f);
    public static readonly Speaker Brant   = new("Brant",   "rms",   0.94f, 1.16f,  86f, 14f, 0.3f,  4f, -2f,  0f);
    public static readonly Speaker Dunlin  = new("Dunlin",  "awb",   1.12f, 1.06f, 150f, 20f, 0.3f, -5f,  5f,  0f);
    public static readonly Speaker Rey     = new("Rey",     "slt",   1.00f, 1.06f, 182f, 18f, 0.3f, -2f,  1f,  2f);
    public static readonly Speaker Command = new("Command", "slt",   0.84f, 1.10f, 122f,  8f, 0.0f, -5f,  4f, -5f);
    public static readonly Speaker Ally    = new("Ally",    "kal16", 1.08f, 1.20f, 122f, 16f, 0.2f,  0f,  0f,  2f);
    public static readonly Speaker Hostile = new("Hostile", "kal16", 0.90f, 1.18f,  88f, 20f, 0.6f,  2f, -1f,  2f);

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
