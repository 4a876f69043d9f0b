/*
 * Turns the phase he is in into what one sees and hears of him, and changes neither the phase nor
 * the fight. ShowPhase plays the sounds of a step once as it begins and rewinds the clink counter;
 * ShowFrame then reads Phase and PhaseTime each frame to drive breath, glow, sign and smoke. It
 * has Make build the sound source and the light before anything else touches them, so Shine can
 * rely on both.
 */
namespace Quellor;

// One hears him breathe before one sees him. The bottles on his back glow when the fog is near.
public sealed partial class PlagueDoctor
{
    private const float BreathFrom = 2.5f, BreathTo = 26f, ExhalesFrom = 3.2f, ExhalesTo = 4.4f;

    /// <summary>
    /// Seconds into Cans, in rising order because _clinks only waits for the next one. They lie
    /// before CansFor (1 s), or the phase would end before they sound.
    /// </summary>
    private static readonly float[] ClinksAt = [0.12f, 0.30f, 0.48f, 0.62f];

    private static readonly Color Venom = new(0.55f, 0.85f, 0.2f), Breath = new(0.66f, 0.72f, 0.46f, 0.34f), Lit = new(1.6f, 3f, 0.4f), Dull = new(0.05f, 0.10f, 0.02f);

    private static readonly Posture
        Mortar = new() { GunUp = 42f, GunMoved = new Vector3(0f, 0.08f, 0.04f), Bend = -8f },
        ThreeCans = new() { LeftHand = new Vector3(-0.42f, 1.16f, -0.05f), InLeftHand = "PlagueCanInHand", Bend = -8f, Turn = -24f },
        Spreads = new() { LeftHand = new Vector3(-0.66f, 0.84f, 0.05f), GunUp = -34f, GunMoved = new Vector3(0.22f, -0.06f, -0.04f), Bend = -18f };

    private SoundSource? _breath;
    private Light? _glow;
    private BossSign? _sign;
    private MeshRenderer? _bottles;
    /// <summary>
    /// For _lit, -1 lies outside the 0 to 1 of a strength, so the first Shine with bottles present
    /// writes their glow even at strength 0.
    /// </summary>
    private float _lit = -1f, _nextExhale, _nextWisp, _nextVent;
    private int _clinks;

    public override Posture Posture => Phase switch { Volley => Mortar, Cans => ThreeCans, Vents => Spreads, _ => IsArriving ? Spreads : default };

    protected override void ShowArrival()
    {
        Shout(Cry.Call);
        Say("hisslong", Enemy.EyePoint, 60f);
    }

    protected override void ShowPhase(byte before, byte now)
    {
        // Without this a second throw would start at 4, past the end of ClinksAt, and stay silent.
        _clinks = 0;
        if (now == Volley)
        {
            AudioPlayer.Cue3D("Boss/PlagueDoctor__clink", Sfx.WeaponSwap, GunPoint, 0.9f, 0.6f, 45f, 0.58f);
            Shout(Cry.Attack);
        }
        else if (now == Cans) Shout(Cry.Attack);
        else if (now == Vents) Say("hisslong", Enemy.EyePoint, 60f);
        else if (now == Slips)
        {
            Say("crack", Transform.Position + Vector3.UnitY, 60f);
            Say("laugh", Enemy.EyePoint, 45f);
        }
    }

    protected override void ShowFrame(float delta)
    {
        if (!_breath.Exists()) Make();
        var lives = !Enemy.IsDead;
        _breath!.Volume = GameSettings.EffectsVolume * (Phase == Vents ? 1.25f : 1f);
        if (lives && !_breath.Playing) _breath.Play();
        else if (!lives && _breath.Playing) _breath.Stop();
        var vents = lives && (Phase == Vents || IsArriving);
        // Venting climbs from 0.4 to 1: halfway, at 0.55 s, it is 0.7. Dead he gets 0, and because
        // the return comes only after this and the sign, his light still fades out.
        Shine(lives && Phase == Vents ? 0.4f + 0.6f * Maths.Clamp01(PhaseTime / VentFor) : vents ? 0.5f : 0f, delta);
        (_sign ??= new BossSign(Transform, Venom)).Show(Phase == Cans ? FistPoint : Phase == Volley ? GunPoint : Enemy.EyePoint + Vector3.UnitY * 0.7f, lives && IsDangerous ? Maths.Clamp01(3f * PhaseTime) : 0f);
        if (!lives) return;
        // One sound a frame at most. The name is picked before _clinks++ runs in the last
        // argument, so indices 0 to 2 clink, 3 hisses, and that argument goes 1, 1.06, 1.12, 1.18.
        if (Phase == Cans && _clinks < ClinksAt.Length && PhaseTime >= ClinksAt[_clinks])
            AudioPlayer.Cue3D(_clinks == 3 ? "Boss/PlagueDoctor__hiss" : "Boss/PlagueDoctor__clink", Sfx.Pickup, FistPoint, 0.8f, 1f, 35f, 1f + 0.06f * _clinks++);
        Smoke(vents);
    }

    protected override void ShowNothing()
    {
        if (_breath.Exists()) _breath.Stop();
    }

    private void Make()
    {
        _breath = new SceneObject("Breath", Transform).Add<SoundSource>(static breath =>
            (breath.Clip, breath.Loop, breath.SpatialBlend, breath.RollOff, breath.MinDistance, breath.MaxDistance, breath.Priority) = (SoundBank.Named("Boss/PlagueDoctor__breath"), true, 1f, RollOff.Linear, BreathFrom, BreathTo, 96));
        _breath.Transform.LocalPosition = new Vector3(0f, 1.8f, 0.2f);
        _glow = new SceneObject("Venom glow", Transform).Add<Light>(static glow => (glow.Range, glow.Color, glow.Intensity, glow.Enabled) = (4f, Venom, 0f, false));
        _glow.Transform.LocalPosition = new Vector3(0f, 1.7f, -0.6f);
        _bottles = (Enemy.Body.Live() as SoldierBody)?.BossSocket("CanGlow")?.Object.Get<MeshRenderer>();
    }

    private void Shine(float strength, float delta)
    {
        _glow!.Intensity = Maths.MoveTowards(_glow.Intensity, 2.4f * strength, 6f * delta);
        _glow.Enabled = _glow.Intensity > 0.01f && FxQuality.MuzzleLights;
        // Measured against the strength last written, not that of the last frame, so slow changes
        // add up until they reach 0.02 and are written.
        if (Math.Abs(strength - _lit) < 0.02f || !_bottles.Exists()) return;
        _lit = strength;
        _bottles.Override = _bottles.Override with { Glow = Color.Lerp(Dull, Lit, strength) };
    }

    private void Smoke(bool vents)
    {
        if (Clock.Time >= _nextWisp)
        {
            _nextWisp = Clock.Time + Maths.Lerp(0.75f, 0.45f, FxQuality.Smoke);
            Puff(Transform.Position + new Vector3(Dice.Effects.Range(-0.45f, 0.45f), 0.25f, Dice.Effects.Range(-0.45f, 0.45f)), Vector3.Zero, 1f, 2.2f, 0.16f);
        }

        // About twenty puffs a second, one a frame at most; without the socket the timer stays put
        // and the next frame tries again.
        if (vents && Clock.Time >= _nextVent && (Enemy.Body.Live() as SoldierBody)?.BossSocket("CanGlow") is { } bottles)
        {
            _nextVent = Clock.Time + 0.05f;
            Puff(bottles.Position + Vector3.UnitY * 0.5f, Vector3.UnitY * 2.4f, 0.6f, 1.4f, 0.5f);
        }

        // Has to stay last: the return would skip whatever came after it.
        if (Clock.Time < _nextExhale) return;
        _nextExhale = Clock.Time + Dice.Effects.Range(ExhalesFrom, ExhalesTo);
        Puff(Enemy.EyePoint + Transform.Forward * 0.4f, Transform.Forward * 0.6f, 0.35f, 1.1f, 0.34f);

        static void Puff(Vector3 at, Vector3 velocity, float size, float life, float alpha) =>
            Fx.AirSmoke(at, velocity + Dice.Effects.InsideSphere() * 0.25f, size * Dice.Effects.Range(0.8f, 1.2f), life * Dice.Effects.Range(0.85f, 1.15f), Breath.WithAlpha(alpha));
    }

    private static void Say(string key, Vector3 at, float heard) => AudioPlayer.Cue3D($"Boss/PlagueDoctor__{key}", Sfx.Land, at, 1f, 0.6f, heard, Dice.Effects.Range(0.96f, 1.03f));
}
