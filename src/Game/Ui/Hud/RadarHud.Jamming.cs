/*
 * Covers the radar with noise and a label while the player is jammed. BuildNoise makes the three
 * pieces once, switched off, and Jam runs at the end of each drawn frame, moving _jammed between 0
 * and 1 and deriving their strength from it. The contacts go on being updated underneath, so they
 * are current when the noise fades.
 */
namespace Quellor;

// Near a jammer it shows noise, and says why.
public sealed partial class RadarHud
{
    private const int NoiseSize = 64, NoiseSeed = 4519;
    private const float BrightDots = 0.06f;

    /// <summary>Seconds in which the noise comes and goes, and after which it jumps.</summary>
    private const float NoiseFade = 0.15f, NoiseJumps = 0.05f;

    private static Texture? _noiseTexture;

    private UiRawImage _noise = null!;
    private UiImage _noisePlate = null!;
    private UiText _noSignal = null!;
    private float _jammed;
    private float _nextJump;

    /// <summary>
    /// Made at first use, shared by whoever asks, and made anew if the texture was destroyed. The
    /// fixed seed gives the same dots each time.
    /// </summary>
    internal static Texture Noise
    {
        get
        {
            if (_noiseTexture.Exists()) return _noiseTexture;
            var dice = new Dice(NoiseSeed);
            var pixels = new uint[NoiseSize * NoiseSize];
            for (var i = 0; i < pixels.Length; i++)
            {
                // About 6 dots in 100 are bright and the rest nearly black. Each is opaque, so at
                // full strength nothing shows through.
                var light = (uint)(dice.Chance(BrightDots) ? dice.Range(150, 230) : dice.Range(14, 68));
                pixels[i] = 0xFF000000 | Math.Min(light + 6, 255) << 16 | light << 8 | light;
            }

            return _noiseTexture = new Texture(NoiseSize, NoiseSize, pixels, "RadarNoise") { Mipmaps = false, Filter = TextureFilter.Sharp };
        }
    }

    private void BuildNoise(UiRect clip)
    {
        _noise = Raw("JamStatic", clip, Noise, 0f);
        _noise.Rect.Stretch();
        _noisePlate = UiKit.Image("JamPlate", clip, Middle, Middle, Vector2.Zero, new(132f, 30f), new Color(0.035f, 0.04f, 0.045f, 0.86f), UiKit.White);
        _noSignal = UiKit.Text("JamLabel", clip, Middle, Middle, Vector2.Zero, new(200f, 28f), 18, TextAlign.Center, UiKit.Ink, bold: true);
        _noSignal.Text = "NO SIGNAL";
        ShowNoise(false);
    }

    private void Jam(PlayerCombat player)
    {
        var jams = player.health.Live() is { IsDead: false } && (SignalJamField.IsUp || Jamming.Reaches(player.Transform.Position));
        var before = _jammed;
        // Unscaled time, so slow motion doesn't stretch the fade. A frame of 0.015 s moves it by
        // 0.1, and ten of them complete it.
        _jammed = Maths.MoveTowards(_jammed, jams ? 1f : 0f, Clock.UnscaledDelta / NoiseFade);
        // Switches the objects only when the value leaves or reaches 0; this has to come before
        // the return below, or the noise would never be switched off.
        if (_jammed > 0f != before > 0f) ShowNoise(_jammed > 0f);
        if (_jammed <= 0f) return;
        // Who wants no flashes gets a picture that stands still.
        var calm = !FxQuality.BlastScreenFx;
        _noise.Color = Color.White.WithAlpha(_jammed);
        _noisePlate.Color = _noisePlate.Color.WithAlpha(0.86f * _jammed);
        // Swings between 0.55 and 1 of its strength, or stays at 1 for the calm picture.
        _noSignal.Color = UiKit.Ink.WithAlpha(_jammed * (calm ? 1f : 0.55f + 0.45f * Math.Abs(MathF.Sin(3f * Clock.UnscaledTime))));
        if (calm || Clock.UnscaledTime < _nextJump) return;
        _nextJump = Clock.UnscaledTime + NoiseJumps;
        // Shifts the window over the same texture by a random part of its size, which looks like
        // new noise without painting any.
        _noise.Window = new Rect(Dice.Effects.Value, Dice.Effects.Value, 1f, 1f);
    }

    private void ShowNoise(bool on)
    {
        _noise.Object.SetActive(on);
        _noisePlate.Object.SetActive(on);
        _noSignal.Object.SetActive(on);
    }
}
