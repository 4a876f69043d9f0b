/*
 * Registers the ambient loops with the Recordings it is given. Each recipe is only stored by
 * AddLoop; it runs later, on a tape half a second longer than the loop, when the clip's samples
 * are made. The extra half second is folded into the seam and the result is scaled to the loop's
 * peak, so levels inside a recipe count only against each other. Steady layers must therefore
 * outlast the tape, and regular beats should divide the loop's length.
 */
namespace Quellor.Content;

/// <summary>Loops that are heard where they come from: cloth, leaves, tin and fire.</summary>
internal static class PlaceSounds
{
    /// <summary>
    /// Length of the loops below except the radar's. Recipes work on a tape of 7.5 seconds, which
    /// is why several of them schedule sounds past this value.
    /// </summary>
    private const float Seconds = 7f;

    public static void Record(Recordings recordings)
    {
        // Cloth that cracks in a wind which comes in strokes.
        recordings.AddLoop("Ambience/flag__flap", Seconds, 0.6f, tape =>
        {
            // Runs to 7.5 and not to 7, so that the half second which hides the seam has flaps in
            // it too.
            for (var at = 0f; at < Seconds + 0.5f; at += tape.Chance.Range(0.09f, 0.17f))
            {
                // Swings between 0.35 and 1: lowest at 0, full at about 1.75 seconds, low again at
                // 3.49. Two such strokes take 6.98 seconds, so the wind is as weak at the seam as
                // at the start (0.36 against 0.35). Another factor than 0.9 would make it jump
                // there.
                var stroke = 0.35f + 0.65f * MathF.Abs(MathF.Sin(at * 0.9f));
                tape.Hiss(at, stroke * tape.Chance.Range(0.3f, 1f), 0.012f, 0.026f, 180f, 1_900f).Thud(at + 0.01f, stroke * 0.25f, 110f, 0.02f);
            }

            tape.Low(2_600f);
        });
        recordings.AddLoop("Ambience/palms__rustle", Seconds, 0.5f, tape =>
        {
            // Five gusts, from 0 to 5.6; 1.4 goes into 7 a whole number of times, so the next gust
            // after the seam comes on the beat.
            for (var at = 0f; at < Seconds; at += 1.4f) tape.Hiss(at, tape.Chance.Range(0.3f, 0.9f), 0.9f, 0.32f, 1_900f, 7_500f);
            for (var i = 0; i < 90; i++) tape.Hiss(tape.Chance.Range(0f, Seconds + 0.4f), tape.Chance.Range(0.1f, 0.4f), 0.002f, 0.008f, 2_500f, 9_000f);
        });
        // One corner of a roof sheet that has come loose: it trembles, and now and then it slaps.
        recordings.AddLoop("Ambience/tin__rattle", Seconds, 0.6f, tape =>
        {
            // Each pair is a start and a number of slaps. With gaps of at most 0.13 the runs end
            // by 1.44, 3.42 and 6.03 seconds, so they never run into each other or over the seam.
            foreach (var (from, slaps) in (ReadOnlySpan<(float, int)>)[(0.4f, 9), (2.9f, 5), (4.6f, 12)])
            {
                var at = from;
                for (var i = 0; i < slaps; i++)
                {
                    // The last slap of a run gets full level and the ones before it at most half,
                    // so the trembling ends in a blow.
                    var hard = i == slaps - 1 ? 1f : tape.Chance.Range(0.15f, 0.5f);
                    tape.Strike(at, hard, 0.07f, 331f, 587f, 912f, 1_460f, 2_230f).Hiss(at, hard * 0.4f, 0f, 0.012f, 900f, 5_000f);
                    at += tape.Chance.Range(0.06f, 0.13f);
                }
            }

            tape.Space(0.25f, 0.04f, 0.3f, 2_400f);
        });
        // Wind that blows over an open end as over a bottle.
        recordings.AddLoop("Ambience/hall__howl", Seconds, 0.5f, tape =>
        {
            tape.Hiss(0f, 0.35f, 0f, 1_000f, 120f, 420f);
            // The glides hand over to each other at nearly the same pitch, and the last ends on
            // 204, where the first begins. Change one end and its neighbour has to follow, also
            // across the seam.
            foreach (var (at, from, to) in (ReadOnlySpan<(float, float, float)>)[(0f, 204f, 236f), (1.9f, 236f, 211f), (3.6f, 208f, 262f), (5.2f, 262f, 204f)])
                tape.Tone(at, 0.16f, from, to, 1.7f, 0.9f, 0.35f).Tone(at + 0.1f, 0.06f, from * 1.504f, to * 1.504f, 1.7f, 1f, 0.3f);
            tape.Space(0.6f, 0.09f, 0.7f, 900f).Low(1_300f);
        });
        recordings.AddLoop("Ambience/fire__crackle", Seconds, 0.6f, tape =>
        {
            tape.Hiss(0f, 0.16f, 0f, 1_000f, 90f, 700f);
            // The cube makes most crackles faint and a few loud: a draw of 0.2 gives 0.008, 0.6
            // gives 0.216, and 1 stays 1.
            for (var i = 0; i < 70; i++) tape.Hiss(tape.Chance.Range(0f, Seconds + 0.4f), MathF.Pow(tape.Chance.Range(0.2f, 1f), 3f), 0f, tape.Chance.Range(0.001f, 0.005f), 900f, 8_000f);
        });
        // Paddles that slap the water one after another, wood that groans, drops that fall back.
        recordings.AddLoop("Ambience/mill__wheel", Seconds, 0.6f, tape =>
        {
            tape.Hiss(0f, 0.2f, 0f, 1_000f, 500f, 4_200f);
            // Six paddles, at 0.1 to 5.9. Six turns of 1.16 make 6.96 seconds, so the gap over the
            // seam is 1.2, hardly longer than the others.
            for (var at = 0.1f; at < Seconds; at += 1.16f)
                tape.Thud(at, 0.5f, 84f, 0.06f).Hiss(at, 0.7f, 0.03f, 0.16f, 300f, 2_600f).Hiss(at + 0.34f, 0.3f, 0.1f, 0.24f, 1_400f, 6_500f).Tone(at + 0.5f, 0.13f, 118f, 131f, 0.5f, 0.2f, 0.16f, 0.6f);
            tape.Low(5_000f);
        });
        recordings.AddLoop("Ambience/stream__run", Seconds, 0.5f, tape =>
        {
            tape.Hiss(0f, 0.25f, 0f, 1_000f, 380f, 2_400f);
            for (var i = 0; i < 150; i++)
            {
                // Kept in a variable because both ends of the glide are built on it; with a factor
                // of 1.1 to 1.6 each drop rises in pitch.
                var tone = tape.Chance.Range(420f, 1_300f);
                tape.Tone(tape.Chance.Range(0f, Seconds + 0.3f), tape.Chance.Range(0.05f, 0.24f), tone, tone * tape.Chance.Range(1.1f, 1.6f), tape.Chance.Range(0.02f, 0.07f), 0.006f, 0.03f);
            }
        });
        recordings.AddLoop("Ambience/generator__hum", Seconds, 0.5f, tape =>
        {
            // Held for 8 seconds on a tape of 7.5, so the end of the note is not heard in the
            // loop.
            tape.Note(0f, 0.6f, 50f, 0f, Seconds + 1f, 0f, Timbre.Strings).Hiss(0f, 0.12f, 0f, 1_000f, 90f, 900f);
            // 0.07 goes into 7 a hundred times, which keeps the engine's beat whole at the seam.
            for (var at = 0f; at < Seconds + 0.5f; at += 0.07f) tape.Thud(at, 0.34f, 74f, 0.02f);
            tape.Low(1_500f);
        });
        // A load that turns on its hook, high up.
        recordings.AddLoop("Ambience/chain__sway", Seconds, 0.5f, tape =>
        {
            foreach (var (at, from, to) in (ReadOnlySpan<(float, float, float)>)[(0.3f, 210f, 262f), (2.6f, 270f, 224f), (5f, 196f, 240f)]) tape.Tone(at, 0.5f, from, to, 1.1f, 0.4f, 0.14f, 0.7f);
            for (var i = 0; i < 6; i++) tape.Clack(1.7f + i * 0.83f, tape.Chance.Range(0.1f, 0.4f), tape.Chance.Range(700f, 1_200f), 0.04f);
            tape.Space(0.7f, 0.12f, 0.6f, 1_600f).Low(2_000f);
        });
        // Water that falls from the height of a house into more of it.
        recordings.AddLoop("Ambience/weir__roar", Seconds, 0.7f, tape =>
        {
            tape.Hiss(0f, 1f, 0f, 1_000f, 50f, 480f).Hiss(0f, 0.4f, 0f, 1_000f, 700f, 5_200f);
            for (var at = 0f; at < Seconds; at += tape.Chance.Range(0.2f, 0.6f)) tape.Hiss(at, tape.Chance.Range(0.2f, 0.7f), 0.2f, 0.3f, 90f, 700f);
        });
        // This loop has its own length, and the times in it are plain numbers that must change
        // with it: the note of 6 seconds outlasts the tape of 5.5, and the two squeaks lie 2.5
        // apart, half a turn, so they stay even over the seam.
        recordings.AddLoop("Ambience/radar__turn", 5f, 0.5f, tape =>
        {
            tape.Note(0f, 0.5f, 71f, 0f, 6f, 0f, Timbre.Strings).Hiss(0f, 0.1f, 0f, 1_000f, 400f, 1_500f);
            tape.Tone(1.2f, 0.16f, 640f, 700f, 0.5f, 0.25f, 0.14f, 0.5f).Tone(3.7f, 0.12f, 690f, 620f, 0.5f, 0.25f, 0.14f, 0.5f);
            tape.Low(2_200f);
        });
    }
}
