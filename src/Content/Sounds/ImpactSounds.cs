/*
 * Registers the sounds of bullets striking or passing, of heavy things falling and of grenades
 * being handled, each as a recipe that lays short layers on a Tape. Record hands each recipe to
 * the given Recordings under its name; Metal, Whiz, Ricochet and Pin hold the longer or shared
 * recipes. The class keeps no state of its own: what varies between runs of a recipe is drawn from
 * the Chance of the tape it is given.
 */
namespace Quellor.Content;

/// <summary>Bullets that hit, bullets that miss, and heavy things that fall.</summary>
internal static class ImpactSounds
{
    public static void Record(Recordings recordings)
    {
        recordings.Add("Impacts/impact__concrete", 5, 0.4f, 0.7f, tape => tape.Hiss(0f, 1f, 0f, 0.006f, 900f, 11_000f).Thud(0f, 0.6f, 170f, 0.018f).Scatter(0.02f, 0.22f, 9, 0.25f, 0.006f, 1_800f, 8_000f));
        // The pitch is drawn inside the recipe, so each run gets its own. Metal's highest partial
        // then lies between about 3,013 and 4,763 hertz.
        recordings.Add("Impacts/impact__metal", 5, 0.5f, 0.7f, tape => Metal(tape, tape.Chance.Range(620f, 980f), 0.07f));
        recordings.Add("Impacts/impact__wood", 4, 0.3f, 0.65f, tape => tape.Strike(0f, 1f, 0.016f, 330f, 610f, 940f, 1_500f).Hiss(0f, 0.8f, 0f, 0.006f, 500f, 5_500f).Scatter(0.015f, 0.15f, 6, 0.14f, 0.005f, 1_200f, 5_000f));
        recordings.Add("Impacts/impact__dirt", 4, 0.4f, 0.6f, tape => tape.Thud(0f, 0.5f, 112f, 0.022f).Hiss(0f, 1f, 0.0008f, 0.02f, 300f, 2_600f).Scatter(0.02f, 0.4f, 16, 0.26f, 0.007f, 900f, 4_500f));
        recordings.Add("Impacts/impact__flesh", 5, 0.28f, 0.7f, tape => tape.Thud(0f, 0.55f, 135f, 0.02f).Hiss(0f, 1f, 0.0005f, 0.011f, 350f, 2_600f).Strike(0f, 0.4f, 0.008f, 390f, 640f).Hiss(0.016f, 0.7f, 0.006f, 0.018f, 800f, 4_200f));
        // A bolt stops dead in wood, and its shaft shivers.
        recordings.Add("Impacts/arrow__wood", 3, 0.6f, 0.7f, tape => tape.Strike(0f, 1f, 0.014f, 260f, 470f, 880f).Hiss(0f, 0.8f, 0f, 0.005f, 700f, 6_000f).Tone(0.004f, 0.35f, 104f, 92f, 0.3f, 0.004f, 0.09f, 0.5f).Strike(0.004f, 0.2f, 0.06f, 415f, 832f));
        // The thud goes in as part of the argument because Metal returns nothing to chain on. It
        // sounds together with Metal's own softer thud at 160.
        recordings.Add("Impacts/armor__hit", 4, 0.35f, 0.7f, tape => Metal(tape.Thud(0f, 0.8f, 190f, 0.024f), tape.Chance.Range(1_050f, 1_250f), 0.03f));
        recordings.Add("Impacts/thud__heavy", 3, 0.9f, 0.9f, tape => tape.Thud(0f, 1f, 48f, 0.12f).Hiss(0f, 0.5f, 0.002f, 0.04f, 120f, 1_800f).Scatter(0.05f, 0.16f, 10, 0.4f, 0.012f, 500f, 3_000f).Space(0.15f, 0.02f, 0.12f, 900f));
        recordings.Add("Impacts/thud__crate", 3, 0.8f, 0.85f, tape => tape.Thud(0f, 1f, 66f, 0.09f).Strike(0f, 0.6f, 0.05f, 180f, 310f, 520f, 870f).Clack(0.09f, 0.4f, 700f, 0.03f).Space(0.15f, 0.02f, 0.1f, 1_500f));
        recordings.Add("Impacts/grenade__bounce", 3, 0.3f, 0.5f, tape => Metal(tape, 1_400f, 0.02f));

        recordings.Add("Bullets/whiz__by", 6, 0.34f, 0.5f, Whiz);
        // Three bursts start at 0, 0.0006 and 0.004 seconds, each weaker than the one before and
        // with a lower upper limit: 20,000, then 9,000, then 4,000 hertz.
        recordings.Add("Bullets/crack__by", 5, 0.3f, 0.85f, tape => tape.Hiss(0f, 1f, 0f, 0.0009f, 1_500f, 20_000f).Hiss(0.0006f, 0.5f, 0f, 0.006f, 700f, 9_000f).Hiss(0.004f, 0.18f, 0.01f, 0.04f, 900f, 4_000f));
        recordings.Add("Bullets/ricochet__hit", 5, 0.6f, 0.5f, Ricochet);

        // Grenades: a fist of steel.
        recordings.Add("Grenade/bounce__hard", 4, 0.3f, 0.6f, tape => tape.Thud(0f, 0.8f, 210f, 0.018f).Strike(0f, 0.7f, 0.02f, 1_150f, 1_890f, 3_050f));
        // With the tone fixed at 760, the partials are 760, 1,231, 1,832, 2,561 and 3,694 hertz on
        // every run.
        recordings.Add("Grenade/bounce__metal", 4, 0.5f, 0.6f, tape => Metal(tape.Thud(0f, 0.4f, 230f, 0.02f), 760f, 0.09f));
        recordings.Add("Grenade/bounce__wood", 4, 0.3f, 0.6f, tape => tape.Strike(0f, 1f, 0.022f, 240f, 440f, 710f).Strike(0f, 0.3f, 0.014f, 1_250f, 2_000f));
        recordings.Add("Grenade/bounce__soft", 4, 0.25f, 0.5f, tape => tape.Thud(0f, 1f, 95f, 0.028f).Hiss(0f, 0.4f, 0.002f, 0.02f, 300f, 1_800f));
        // Two names share the Pin recipe and the same numbers; change both entries together if
        // they are to go on sounding alike.
        recordings.Add("Grenade/pin__pull", 3, 0.35f, 0.45f, Pin);
        recordings.Add("Weapons/grenade__pin", 3, 0.35f, 0.45f, Pin);
        recordings.Add("Grenade/throw__whoosh", 3, 0.4f, 0.4f, tape => tape.Whoosh(0f, 1f, 0.24f, 350f, 1_900f).Cloth(0.02f, 0.4f, 0.12f));
    }

    /// <summary>
    /// The multipliers are not whole numbers, so the partials ring like struck metal and not like a
    /// musical note. Only the strike follows the tone; the click before it and the thud below it
    /// stay the same for every caller.
    /// </summary>
    private static void Metal(Tape tape, float tone, float ring) =>
        tape.Hiss(0f, 1f, 0f, 0.003f, 1_200f, 14_000f)
            .Strike(0f, 0.9f, ring, tone, tone * 1.62f, tone * 2.41f, tone * 3.37f, tone * 4.86f)
            .Thud(0f, 0.35f, 160f, 0.014f);

    private static void Pin(Tape tape) => tape.Clack(0f, 0.5f, 3_900f, 0.01f).Hiss(0.03f, 0.2f, 0.02f, 0.012f, 2_500f, 9_000f).Clack(0.11f, 1f, 3_200f, 0.03f);

    /// <summary>The tone of what passes falls in the moment it is nearest.</summary>
    private static void Whiz(Tape tape)
    {
        // One draw scales all three layers, so they stay in proportion: the tone falls from 2,635
        // to about 1,063 hertz at 0.85, and from 3,720 to 1,500 at 1.2.
        var pitch = tape.Chance.Range(0.85f, 1.2f);
        tape.Hiss(0f, 0.7f, 0.1f, 0.028f, 2_600f * pitch, 6_500f * pitch)
            .Hiss(0.08f, 0.9f, 0.035f, 0.035f, 1_100f * pitch, 3_000f * pitch)
            .Tone(0f, 0.16f, 3_100f * pitch, 1_250f * pitch, 0.22f, 0.1f, 0.03f);
    }

    private static void Ricochet(Tape tape)
    {
        // Scales only the two gliding tones; the noise of the hit and the trail behind it keep
        // their bands.
        var pitch = tape.Chance.Range(0.8f, 1.25f);
        // The two tones lie 40 hertz apart before scaling, so they start 32 to 50 hertz apart and
        // beat roughly against each other. Bringing them to the same pitch would lose that.
        tape.Hiss(0f, 0.8f, 0f, 0.003f, 1_500f, 12_000f)
            .Tone(0.004f, 0.5f, 3_400f * pitch, 1_050f * pitch, 0.4f, 0.012f, 0.11f, 0.1f)
            .Tone(0.004f, 0.3f, 3_440f * pitch, 1_090f * pitch, 0.42f, 0.012f, 0.1f)
            .Hiss(0.01f, 0.16f, 0.02f, 0.09f, 2_200f, 6_000f);
    }
}
