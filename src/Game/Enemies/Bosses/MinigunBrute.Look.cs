/*
 * Turns the brute's phase and the time spent in it into sound, light, smoke and camera shake.
 * ShowPhase plays the sounds that mark a change, while ShowFrame does the rest: it eases spin and
 * heat towards what the phase asks for, then feeds them to the barrels, the roar and the glow.
 * One-off moments such as stamps and vents are counted by Beat, which has to be 0 when an arrival,
 * Plants or Cools starts. ShowNothing ends what would otherwise last until another frame.
 */
namespace Quellor;

// Fire from his exhausts while the gun spins up, a roar like a torn sheet, barrels that glow, and steam when it is over.
public sealed partial class MinigunBrute
{
    /// <summary>Seconds into his arrival: two stamps, the gun goes up, comes down, and is loaded.</summary>
    private const float HoistAt = 1.85f, SlamAt = 2.3f;

    /// <summary>
    /// Indexed by Beat, so the times must rise and their order must match the cases in BeatArrival.
    /// HoistAt also decides when Posture raises the gun.
    /// </summary>
    private static readonly float[] ArrivalBeats = [0.5f, 1.05f, HoistAt, SlamAt, 2.75f];

    /// <summary>Metres over his eyes: between his exhausts, and over most walls.</summary>
    private const float SignAbove = 0.85f;

    private const float StampAt = 0.32f, VentAt = 0.85f, BreathAt = 1.6f;

    /// <summary>Degrees a second, and how fast they change.</summary>
    private const float FullSpin = 2400f, SpinFrom = 250f, SpinsFaster = 4000f, SpinsSlower = 1000f;

    /// <summary>Seconds between two bullets that are heard on his plates.</summary>
    private const float ClankGap = 0.11f;

    /// <summary>
    /// Heat runs from 0 to 1 and these are changes a second, except GlowsFrom, the heat below which
    /// the barrels give no light. Cooling from 1, he passes 0.35 after about 2.4 of the 2.8
    /// seconds.
    /// </summary>
    private const float HeatRises = 0.9f, HeatFalls = 0.4f, HeatFades = 0.16f, GlowsFrom = 0.35f;

    private static readonly Color Ember = new(1f, 0.42f, 0.16f), Blaze = new(1f, 0.72f, 0.4f), ExhaustFire = new(1f, 0.62f, 0.28f, 0.9f);
    private static readonly string[] Exhausts = ["Exhaust_L", "Exhaust_R"];

    /// <summary>
    /// Sent unreliably because a lost one costs only a single impact effect, and Fire sends more
    /// while he goes on firing at a wall.
    /// </summary>
    private static readonly RemoteCall<MinigunBrute, (Vector3 at, Vector3 normal, Vector3 way)> Chews =
        new(SendTo.Everyone, static (_, it) => Fx.Impact(it.at, it.normal, SurfaceType.Concrete, decal: false, it.way, 2.6f, silent: true), Delivery.Unreliable);

    private SoundSource? _roar;
    private Light? _glow;
    private BossSign? _sign;
    /// <summary>
    /// The three next times are moments on Clock.Time; at 0 they let the first puff, shake or clank
    /// through at once.
    /// </summary>
    private float _spin, _heat, _nextPuff, _nextShake, _nextClank;

    protected override void OnSpawned()
    {
        base.OnSpawned();
        Object.Get<Health>()?.Damaged.Listen(this, Clank);
    }

    protected override void ShowPhase(byte before, byte now)
    {
        base.ShowPhase(before, now);
        if (now == SpinsUp) Play("spinup", GunPoint, 80f);
        else if (now == Cools) Play("spindown", GunPoint, 65f);
    }

    protected override void ShowFrame(float delta)
    {
        // Make builds the roar and the glow together, so this one check covers both for the calls
        // below.
        if (!_roar.Exists()) Make();
        var fires = Fires && !Enemy.IsDead;
        // Comes before Glow, which reads the heat set here. A dead man counts as phase 0, so his
        // barrels run down and don't stop dead.
        TurnBarrels(Enemy.IsDead ? (byte)0 : Phase, delta);
        Fx.ShotLightsMuted.HoldWhile(this, fires);
        Roar(fires);
        Glow(fires);
        (_sign ??= new BossSign(Transform, BossSign.Orange)).Show(Enemy.EyePoint + Vector3.UnitY * SignAbove, Phase is Plants or SpinsUp && !Enemy.IsDead ? Maths.Clamp01((Phase == SpinsUp ? 0.5f : 0f) + PhaseTime) : 0f);
        if (Enemy.IsDead) return;
        if (IsArriving) BeatArrival();
        else if (Phase == Plants && Beat == 0 && PhaseTime >= StampAt) Stamp(1f, 0.32f, 18f);
        else if (Phase == Cools) BeatCooling();
        Smoke();
        if (!fires || Clock.Time < _nextShake) return;
        _nextShake = Clock.Time + 0.22f;
        CamShake.At(Transform.Position, 0.13f, 16f);
    }

    protected override void ShowDeath()
    {
        base.ShowDeath();
        // Cools has played this sound on entry already, so only a death while the gun spins up or
        // fires needs it here.
        if (Fires || Phase == SpinsUp) Play("spindown", GunPoint, 65f);
    }

    protected override void ShowNothing()
    {
        // The hold and the loop are otherwise ended only by ShowFrame.
        Fx.ShotLightsMuted.Release(this);
        if (_roar.Exists()) _roar.Stop();
    }

    private void Make()
    {
        _roar = new SceneObject("Gun roar", Transform).Add<SoundSource>(static roar =>
            (roar.Clip, roar.Loop, roar.SpatialBlend, roar.RollOff, roar.MinDistance, roar.MaxDistance, roar.Priority) = (SoundBank.Named("Boss/MinigunBrute__stream"), true, 1f, RollOff.Linear, 5f, 90f, 64));
        _glow = new SceneObject("Gun heat", Transform).Add<Light>(static glow => (glow.Range, glow.Intensity, glow.Enabled) = (1.6f, 0f, false));
    }

    private void Clank(DamageInfo hit)
    {
        // A hit at the zero point is taken as having no place to sound from. The gap lets through
        // about nine clanks a second at most, however many bullets land.
        if (hit.kind != DamageKind.Bullet || hit.point == Vector3.Zero || Enemy.IsDead || Clock.Time < _nextClank) return;
        _nextClank = Clock.Time + ClankGap;
        if (SoundBank.Named("Body/shield__hit") is { } clank) AudioPlayer.Play3D(clank, hit.point, 0.16f, Dice.Effects.Range(0.72f, 0.92f), 30f);
    }

    private void TurnBarrels(byte phase, float delta)
    {
        // Matters only to SpinsUp: 0.75 s in, it is 0.5, which asks for 1325 degrees a second and
        // a heat of 0.275.
        var part = Maths.Clamp01(PhaseTime / SpinFor);
        var (spin, heat) = phase switch
        {
            SpinsUp => (SpinFrom + (FullSpin - SpinFrom) * part, 0.05f + 0.45f * part),
            Streams or Sweeps => (FullSpin, 1f),
            Cools => (0f, 1f - 0.75f * Maths.Clamp01(PhaseTime / CoolFor)),
            _ => (0f, 0f),
        };
        // Both follow their goal at a limited rate, so a change of phase never makes them jump.
        // From full spin the barrels need 2.4 s to stand still, a little less than he cools.
        _spin = Maths.MoveTowards(_spin, spin, (spin > _spin ? SpinsFaster : SpinsSlower) * delta);
        _heat = Maths.MoveTowards(_heat, heat, (heat > _heat ? HeatRises : phase == Cools ? HeatFalls : HeatFades) * delta);
        (Enemy.Body.Live() as SoldierBody)?.TurnBarrels(_spin * delta, _heat);
    }

    private void Roar(bool fires)
    {
        _roar!.Transform.Position = GunPoint;
        _roar.Volume = GameSettings.EffectsVolume;
        // Started only when silent, since playing it anew each frame would keep the loop at its
        // beginning.
        if (fires && !_roar.Playing) _roar.Play();
        else if (!fires && _roar.Playing) _roar.Stop();
    }

    private void Glow(bool fires)
    {
        // While he fires, the light flickers ahead of the muzzle; otherwise it sits 0.3 m behind
        // it, on the hot barrels, and fades with the heat: 0.585 at full heat, nothing at 0.35.
        _glow!.Transform.Position = GunPoint + (fires ? Transform.Forward * 0.9f : -Transform.Forward * 0.3f);
        (_glow.Intensity, _glow.Range, _glow.Color) = fires ? (Dice.Effects.Range(1.1f, 2.1f), 4.5f, Blaze) : (Enemy.IsDead ? 0f : Math.Max(0f, _heat - GlowsFrom) * 0.9f, 1.6f, Ember);
        _glow.Enabled = _glow.Intensity > 0.01f && FxQuality.MuzzleLights;
    }

    private void BeatArrival()
    {
        // Plays at most one beat a call, so after a long frame the late ones follow one by one and
        // none is skipped.
        if (Beat >= ArrivalBeats.Length || ArrivedFor < ArrivalBeats[Beat]) return;
        switch (Beat)
        {
            case 0 or 1:
                Stamp(1f, 0.4f, 26f);
                // Stamp has moved Beat on already; going on to the increment below would swallow
                // the next beat.
                return;
            case 2:
                Shout(Cry.Attack);
                break;
            case 3:
                AudioPlayer.Cue3D("Impacts/thud__heavy", Sfx.Land, GunPoint, 1f, 0.6f, 50f, 0.8f);
                CamShake.At(Transform.Position, 0.25f, 18f);
                break;
            default:
                AudioPlayer.Cue3D("Weapons/heavygun__ready", Sfx.WeaponSwap, GunPoint, 1f, 0.8f, 55f, 0.8f);
                break;
        }

        Beat++;
    }

    private void BeatCooling()
    {
        if (Beat == 0 && PhaseTime >= VentAt) Play("vent", GunPoint, 60f);
        else if (Beat == 1 && PhaseTime >= BreathAt) Play("breath", Enemy.EyePoint, 30f);
        else return;
        Beat++;
    }

    /// <summary>A foot that shakes the street.</summary>
    private void Stamp(float volume, float shake, float radius)
    {
        // Counting here is what keeps the stamp in Plants from repeating every frame, as ShowFrame
        // asks for it only at Beat 0.
        Beat++;
        var at = Transform.Position + Vector3.UnitY * 0.1f;
        Play("stamp", at, 70f, volume);
        CamShake.At(at, shake, radius);
        Fx.Impact(at, Vector3.UnitY, SurfaceType.Dirt, decal: false, -Vector3.UnitY, 1.6f, silent: true);
    }

    /// <summary>His engine spits fire while it drives the gun, and steam while that cools.</summary>
    private void Smoke()
    {
        var works = Phase is SpinsUp or Streams or Sweeps;
        if (Clock.Time < _nextPuff || Enemy.Body.Live() is not SoldierBody body) return;
        // 25 puffs a second from each pipe while the gun works, 20 while it cools, then about
        // three until the heat is down to 0.08, and two when idle.
        _nextPuff = Clock.Time + (works ? 0.04f : Phase == Cools ? 0.05f : _heat > 0.08f ? 0.3f : 0.5f);
        foreach (var name in Exhausts)
        {
            // A body without this socket loses only that pipe.
            if (body.BossSocket(name) is not { } pipe) continue;
            if (works)
            {
                // Grows from 0.35 to 1 over the 1.5 s of spinning up, then settles at 0.6: the
                // flames leap highest just before he opens fire.
                var strength = Phase == SpinsUp ? 0.35f + 0.65f * Maths.Clamp01(PhaseTime / SpinFor) : 0.6f;
                Fx.AirFire(pipe.Position, Vector3.UnitY * (3.5f * strength) + Dice.Effects.InsideSphere() * 0.3f, strength * Dice.Effects.Range(0.9f, 1.4f), Dice.Effects.Range(0.2f, 0.36f), ExhaustFire);
            }
            else Fx.AirSmoke(pipe.Position, Vector3.UnitY * Dice.Effects.Range(0.8f, 1.8f) + Dice.Effects.InsideSphere() * 0.3f, Dice.Effects.Range(0.3f, 0.6f), Dice.Effects.Range(0.7f, 1.4f), new Color(0.94f, 0.95f, 0.96f, Phase == Cools ? 0.4f : 0.12f));
        }

        // Shares the puff timer above, so the gun steams at the same 20 a second, from points up
        // to 0.6 m back along the barrels.
        if (Phase == Cools && PhaseTime > 0.6f)
            Fx.AirSmoke(GunPoint - Transform.Forward * Dice.Effects.Range(0f, 0.6f), Vector3.UnitY * Dice.Effects.Range(0.6f, 1.5f) + Dice.Effects.InsideSphere() * 0.4f, Dice.Effects.Range(0.25f, 0.5f), Dice.Effects.Range(0.7f, 1.3f), new Color(0.94f, 0.95f, 0.96f, 0.42f));
    }

    /// <summary>
    /// The key completes the sound's name: "vent" becomes Boss/MinigunBrute__vent.
    /// </summary>
    private void Play(string key, Vector3 at, float heard, float volume = 1f) =>
        AudioPlayer.Cue3D($"Boss/MinigunBrute__{key}", Sfx.Land, at, volume, 0.6f, heard, Dice.Effects.Range(0.96f, 1.03f), Transform);
}
