/*
 * Registers the sounds of handling guns and of spent cases landing, each as a recipe of layers on
 * a Tape. Record derives the magazine and bolt sounds for three gun sizes from one tone per size,
 * then adds the sounds that are written out singly. Most cases go through Bounce, which draws its
 * rhythm and pitch from the tape's Chance.
 */
namespace Quellor.Content;

/// <summary>Magazines, bolts, pumps, shells: what hands do to guns, and what guns drop.</summary>
internal static class MechanismSounds
{
    public static void Record(Recordings recordings)
    {
        // Pitch of the metal by size of the gun.
        foreach (var (size, tone) in (ReadOnlySpan<(string, float)>)[("pistol", 2_300f), ("rifle", 1_500f), ("lmg", 950f)])
        {
            // Each pass of the loop has its own tone, so a recipe keeps the one for its size even
            // if it runs after the loop has ended. The multipliers tie the layers to it: the lower
            // strike partial is 483 hertz for the pistol, 315 for the rifle and about 200 for the
            // lmg.
            recordings.Add($"GunMech/magout__{size}", 3, 0.34f, 0.5f, tape => tape.Clack(0f, 0.6f, tone * 1.3f).Hiss(0.02f, 0.4f, 0.03f, 0.035f, 500f, 3_400f).Clack(0.11f, 0.7f, tone * 0.7f, 0.018f).Strike(0.11f, 0.7f, 0.016f, tone * 0.21f, tone * 0.34f));
            // Thud, clack and strike share 0.07 seconds so that they are heard as one blow; the
            // brighter clack at 0.105 follows as a separate click. Move the three together.
            recordings.Add($"GunMech/magin__{size}", 3, 0.36f, 0.6f, tape => tape.Hiss(0f, 0.25f, 0.04f, 0.02f, 600f, 3_000f).Thud(0.07f, 0.6f, tone * 0.11f, 0.022f).Clack(0.07f, 0.8f, tone * 0.8f, 0.014f).Strike(0.07f, 0.7f, 0.018f, tone * 0.23f, tone * 0.38f).Clack(0.105f, 0.8f, tone * 1.5f, 0.012f));
            recordings.Add($"GunMech/bolt__{size}", 3, 0.42f, 0.62f, tape => tape.Clack(0f, 0.6f, tone).Hiss(0.01f, 0.22f, 0.05f, 0.02f, 1_200f, 5_000f).Clack(0.13f, 1f, tone * 0.75f, 0.02f).Strike(0.13f, 0.5f, 0.016f, tone * 0.26f, tone * 0.41f).Thud(0.13f, 0.3f, tone * 0.1f, 0.02f));
        }

        // Two strokes, each a slide of noise that ends in a clack: at 0.17 and, harder and with a
        // thud, at 0.42.
        recordings.Add("GunMech/rack__rifle", 3, 0.75f, 0.62f, tape => tape.Clack(0f, 0.5f, 1_900f).Hiss(0.04f, 0.3f, 0.07f, 0.02f, 900f, 4_600f).Clack(0.17f, 0.8f, 1_250f, 0.016f).Hiss(0.3f, 0.28f, 0.06f, 0.02f, 900f, 4_600f).Clack(0.42f, 1f, 1_500f, 0.018f).Thud(0.42f, 0.35f, 150f, 0.02f));
        // Back and forward: each slide ends in a clack and a thud at the same instant, 0.09 and
        // 0.29, and the second pair is pitched higher.
        recordings.Add("GunMech/pump__shotgun", 3, 0.6f, 0.7f, tape => tape.Hiss(0f, 0.4f, 0.05f, 0.02f, 500f, 3_200f).Clack(0.09f, 0.9f, 820f, 0.02f).Thud(0.09f, 0.6f, 130f, 0.025f).Hiss(0.2f, 0.4f, 0.05f, 0.02f, 600f, 3_600f).Clack(0.29f, 1f, 1_020f, 0.02f).Thud(0.29f, 0.5f, 150f, 0.025f));
        recordings.Add("GunMech/chamber__shotgun", 2, 0.4f, 0.6f, tape => tape.Clack(0f, 0.7f, 1_100f, 0.016f).Thud(0.05f, 0.7f, 140f, 0.03f).Clack(0.12f, 1f, 900f, 0.02f));
        recordings.Add("GunMech/shellin__all", 4, 0.26f, 0.5f, tape => tape.Hiss(0f, 0.3f, 0.03f, 0.012f, 800f, 3_600f).Thud(0.05f, 0.7f, 190f, 0.016f).Clack(0.055f, 0.7f, 1_350f, 0.012f));
        recordings.Add("GunMech/dryfire__all", 3, 0.12f, 0.45f, tape => tape.Clack(0f, 1f, 2_700f, 0.006f).Clack(0.012f, 0.4f, 1_700f, 0.008f));
        recordings.Add("GunMech/swap__all", 3, 0.42f, 0.4f, tape => tape.Cloth(0f, 0.7f, 0.18f).Clack(0.16f, 0.8f, 1_450f, 0.014f).Thud(0.17f, 0.5f, 160f, 0.03f));

        // Spent cases: thin brass that bounces a few times, ever quicker.
        recordings.Add("GunMech/casing__all", 6, 0.5f, 0.28f, tape => Bounce(tape, 4_300f, 0.02f));
        // The knock on the wood goes on the tape first, since Bounce returns nothing to chain on.
        recordings.Add("Casing/brass__wood", 4, 0.4f, 0.22f, tape => Bounce(tape.Strike(0f, 0.6f, 0.012f, 420f, 760f), 3_700f, 0.01f));
        recordings.Add("Casing/brass__dirt", 4, 0.2f, 0.14f, tape => tape.Hiss(0f, 0.8f, 0.001f, 0.012f, 300f, 2_400f).Strike(0f, 0.3f, 0.008f, 3_400f, 5_100f));
        recordings.Add("Casing/shell__hard", 4, 0.5f, 0.3f, tape => Bounce(tape, 1_250f, 0.012f));
    }

    /// <summary>
    /// Lays five strokes, each at 0.55 of the level before: 1, 0.55, 0.30, 0.17, 0.09.
    /// </summary>
    private static void Bounce(Tape tape, float tone, float ring)
    {
        // Only the first gap is drawn; the later ones shrink from it by 0.62. A gap of 0.1 puts
        // the strokes at 0, 0.1, 0.162, 0.2 and 0.224 seconds, and the widest draw puts the last
        // at about 0.31.
        var (at, gap, level) = (0f, tape.Chance.Range(0.09f, 0.14f), 1f);
        for (var i = 0; i < 5; i++)
        {
            // Only the lowest partial wavers from stroke to stroke; the upper two stay fixed to
            // the tone.
            tape.Strike(at, level, ring, tone * tape.Chance.Range(0.92f, 1.1f), tone * 1.58f, tone * 2.31f).Hiss(at, level * 0.3f, 0f, 0.002f, 2_500f, 12_000f);
            at += gap;
            gap *= 0.62f;
            level *= 0.55f;
        }
    }
}
