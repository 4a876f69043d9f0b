/*
 * Makes the clips for being hit. All turns each row of the table into a movement that leaves Aim
 * by the row's amounts and returns to it, and then adds Stagger, which also moves hips and foot.
 * Aim is the zero of the row clips: they have to begin and end in it, or the added pose would keep
 * an offset.
 */
namespace Quellor.Content;

/// <summary>
/// What a hit does to a body. The trunk gives way at once and comes back slowly. All but the stagger are added to whatever the
/// body is doing, so only what changes in them counts.
/// </summary>
internal static class HitClips
{
    //  name                  length  back bends (pitch yaw roll)    head goes             gun moves                      gun turns
    private static readonly (string Name, float Length, Vector3 Back, Vector3 Look, Vector3 Gun, Vector3 GunTurn)[] Rows =
    [
        ("HR_Flinch_Front",   0.3667f, new(-9f, 5f, 2f),    new(-9f, 4f, 3f),    new(0f, 0.02f, -0.02f),    new(-9f, 5f, 4f)),
        ("HR_Flinch_Back",    0.3667f, new(11f, -4f, -2f),  new(8f, -3f, 2f),    new(0f, -0.02f, 0.02f),    new(10f, -4f, -3f)),
        ("HR_Flinch_Left",    0.3667f, new(2f, 9f, -9f),    new(2f, 8f, -8f),    new(0.02f, 0f, -0.01f),    new(3f, 9f, -6f)),
        ("HR_Flinch_Right",   0.3667f, new(2f, -9f, 9f),    new(2f, -8f, 8f),    new(-0.02f, 0f, -0.01f),   new(3f, -9f, 6f)),
        ("hit large front",   0.75f,   new(-20f, 14f, 4f),  new(-20f, 10f, 6f),  new(0.02f, 0.05f, -0.04f), new(-22f, 16f, 10f)),
        ("hit rifle front",   0.70f,   new(-16f, -18f, -5f), new(-12f, -14f, -8f), new(-0.02f, 0.03f, -0.03f), new(-14f, -22f, -12f)),
        ("hit large back",    0.75f,   new(24f, -6f, -3f),  new(22f, -5f, -4f),  new(0f, -0.06f, 0.03f),    new(26f, -8f, -6f)),
        ("hit large left",    0.75f,   new(5f, 16f, -20f),  new(6f, 14f, -18f),  new(0.04f, -0.02f, -0.02f), new(8f, 20f, -14f)),
        ("hit large right",   0.75f,   new(5f, -16f, 20f),  new(6f, -14f, 18f),  new(-0.03f, -0.02f, -0.02f), new(8f, -20f, 14f)),
        ("hit crouching",     0.60f,   new(-10f, 10f, 5f),  new(-12f, 8f, 6f),   new(0.01f, 0.03f, -0.03f), new(-12f, 12f, 8f)),
        ("hit rifle walking", 0.60f,   new(12f, 12f, -6f),  new(10f, 8f, -6f),   new(0.01f, -0.04f, -0.02f), new(14f, 14f, -8f)),
        ("shield block",      0.40f,   new(-6f, -4f, 0f),   new(5f, 0f, 0f),     new(0f, 0.01f, -0.04f),    new(-4f, 0f, 0f)),
    ];

    public static IEnumerable<Movement> All()
    {
        foreach (var row in Rows)
        {
            // Part 0 is Aim itself and 1 the full blow. The back gets 1.3 times its row, so the
            // -20 of the large front hit becomes -26; head and gun take their rows as written.
            Stance Struck(float part) => Stances.Aim with
            {
                Back = Stances.Aim.Back + row.Back * (part * 1.3f),
                Look = Stances.Aim.Look + row.Look * part,
                Gun = Stances.Aim.Gun with { At = Stances.Aim.Gun.At + row.Gun * part, Turn = Stances.Aim.Gun.Turn + row.GunTurn * part },
            };

            // Clips under half a second peak at 0.07 s, longer ones at 0.11. A flinch of 0.3667 s
            // thus has keys at 0.07, 0.154, 0.275 and 0.3667 s. A row shorter than about 0.21 s
            // would put the third of its five keys behind the fourth.
            var blow = row.Length < 0.5f ? 0.07f : 0.11f;
            yield return Movement.Through(row.Name, row.Length,
                [(0f, Struck(0f)), (blow, Struck(1f)), (blow * 2.2f, Struck(0.72f)), (row.Length * 0.75f, Struck(0.1f)), (row.Length, Struck(0f))]);
        }

        yield return Stagger();
    }

    /// <summary>Thrown back a step: the right foot catches the weight, then the body gathers itself over it.</summary>
    private static Movement Stagger()
    {
        var aim = Stances.Aim;
        // Gun places are counted from aim in each key and not from the key before, so the offsets
        // don't add up. The right foot is 0.07 off the ground on its way back.
        var struck = aim with
        {
            Hips = new(0.02f, -0.07f, -0.10f), HipsTurn = new(-8f, 28f, 2f), Back = new(-12f, 12f, 4f), Look = new(-8f, 6f, 4f),
            RightFoot = aim.RightFoot with { At = new(0.17f, 0.07f, -0.28f), Turn = new(12f, 36f, 0f) },
            Gun = aim.Gun with { At = aim.Gun.At + new Vector3(0.03f, 0.02f, -0.04f), Turn = new(-26f, 18f, 10f) },
        };
        // The foot is down at -0.46 and the hips have sunk to -0.14 over the bent legs.
        var caught = struck with
        {
            Hips = new(0.03f, -0.14f, -0.19f), HipsTurn = new(2f, 30f, 0f), Back = new(6f, 8f, 2f), Look = new(6f, 2f, 0f),
            RightFoot = aim.RightFoot with { At = new(0.18f, 0f, -0.46f), Turn = new(8f, 40f, 0f) },
            Gun = aim.Gun with { At = aim.Gun.At + new Vector3(0.02f, -0.06f, -0.02f), Turn = new(16f, 10f, 6f) },
        };
        // Starts from aim again, so trunk and gun are already home; only the hips and the right
        // foot, lifted for the step forward, still differ.
        var back = aim with
        {
            Hips = new(0.01f, -0.08f, -0.04f),
            RightFoot = aim.RightFoot with { At = new(0.16f, 0.05f, -0.26f), Turn = new(20f, 38f, 0f) },
        };
        // From 0.24 to 0.42 s the hips alone change, so the planted foot doesn't slide under the
        // weight. FootPlantBack shares its time with caught and has to move with it; the return at
        // 0.7 s falls between the lifted foot and aim.
        return Movement.Through("stagger", 0.8f, [(0f, aim), (0.10f, struck), (0.24f, caught), (0.42f, caught with { Hips = new(0.03f, -0.12f, -0.16f) }), (0.62f, back), (0.8f, aim)], new ClipEvent(0.24f, "FootPlantBack"), new ClipEvent(0.7f, "FootPlantReturn"));
    }
}
