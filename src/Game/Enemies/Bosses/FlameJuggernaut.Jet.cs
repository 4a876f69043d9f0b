/*
 * Turns a sweep of the jet into damage, ground fire, light and sound. BeginSweep fixes the middle
 * direction and clears the tallies; Sweep then turns him through the arc, burns those of the
 * player side through Burn ten times a second, and lays fire through SetAlight. ShowPhase and
 * ShowFrame only present this: fan, glow, flames and noise follow from Phase and PhaseTime.
 * BeginSweep has to run before Sweep, since _middle, _lastPatch and _dealt carry over from call to
 * call.
 */
namespace Quellor;

// The jet: whom it burns, what it sets on fire, and how all see and hear it.
public sealed partial class FlameJuggernaut
{
    /// <summary>Degrees that a sweep goes over, and that the jet is wide to either side.</summary>
    private const float Arc = 100f, HalfJet = 18f;

    /// <summary>Metres that it reaches, and up to which it is hottest; share of its heat at the end.</summary>
    private const float Reach = 8f, HottestTo = 4f, EndShare = 0.55f;

    private const float JetTick = 0.1f, TickDamage = 7.5f, MostOfSweep = 45f, JetHeight = 2.2f;
    private const int ScorchEvery = 3;
    private const float PatchEvery = 12f, PatchRadius = 1.3f, PatchSeconds = 4f, PatchHarm = 10f, PatchShort = 0.4f, OffWalls = 0.05f;
    private const float StreamSpread = 16f, RoarEvery = 0.45f;

    private static readonly Color Fuel = new(1f, 0.55f, 0.18f);

    private readonly Dictionary<Combatant, float> _dealt = [];
    private float _middle, _side = 1f, _lastPatch, _tick;
    private GroundRing? _fan;
    private Light? _glow;
    private float _nextPuff, _nextRoar;
    private int _patches;

    /// <summary>Degrees from the middle of a sweep so many seconds into it.</summary>
    public static float SweepAngle(float time, float side) => side * Arc * (0.5f - Maths.Clamp01(time / SweepTime));

    /// <summary>What a tenth of a second in the jet does.</summary>
    /// <param name="taken">What this sweep has done to him already.</param>
    public static float JetDamage(float distance, float taken)
    {
        if (distance is < 0f or > Reach) return 0f;
        // Full heat up to 4 m, then falling evenly to 55 percent at 8 m: at 6 m it is 0.775, which
        // makes 5.8 points a tick.
        var heat = 1f - (1f - EndShare) * Math.Max(0f, distance - HottestTo) / (Reach - HottestTo);
        // What is left of the 45 caps the tick: after 42 points only 3 more go through, then none.
        // At full heat the cap is reached in six ticks.
        return Math.Clamp(MostOfSweep - taken, 0f, TickDamage * heat);
    }

    protected override void ShowPhase(byte before, byte now)
    {
        _nextRoar = 0f;
        if (now == Spits)
        {
            AudioPlayer.Cue3D("Debris/gas__jet", Sfx.Debris, GunPoint, 0.8f, 1.5f, 45f, 1.35f, Transform);
            AudioPlayer.Cue3D("Debris/leak__hiss", Sfx.Debris, GunPoint, 0.9f, 1.3f, 40f, 1.2f, Transform);
        }
        else if (now == Lifts)
        {
            AudioPlayer.Cue3D("Weapons/grenade__pin", Sfx.WeaponSwap, Enemy.EyePoint, 0.9f, 1.3f, 40f, 1.15f);
            Shout(Cry.Attack);
        }
        else if (now == Burns) AudioPlayer.Cue3D("Boss/FlameJuggernaut__burns", Sfx.Downed, Enemy.EyePoint, 1f, 0.6f, 60f, by: Transform);
    }

    protected override void ShowFrame(float delta)
    {
        var phase = Enemy.IsDead ? (byte)0 : Phase;
        ShowFan(phase == Spits);
        ShowGlow(phase, delta);
        if (Enemy.IsDead) return;
        var nozzle = GunPoint;
        if (phase == Sweeps)
        {
            Fx.BossFlameFeed(nozzle, Transform.Forward, Reach, StreamSpread);
            if (Clock.Time < _nextRoar) return;
            _nextRoar = Clock.Time + RoarEvery;
            AudioPlayer.Cue3D("Debris/gas__jet", Sfx.Debris, nozzle, 1f, 0.8f, 55f, 0.7f, Transform);
            return;
        }

        if (Clock.Time < _nextPuff) return;
        _nextPuff = Clock.Time + (phase is Spits or Lifts ? 0.03f : 0.08f);
        if (phase == Burns) Fx.Burn(Enemy.Health);
        var ahead = Enemy.Body.Live()?.MuzzleForward ?? Transform.Forward;
        Fx.BossPilotFlare(nozzle, ahead, phase == Spits ? 0.6f + 1.4f * Maths.Clamp01(PhaseTime / SpitTime) : 0.08f);
        if (phase == Lifts) Fx.BossPilotFlare(FistPoint + Vector3.UnitY * 0.2f, Vector3.UnitY, 1f);
    }

    private void BeginSweep()
    {
        _middle = Look.YawOf(WayTo(_aim));
        (_lastPatch, _tick) = (SweepAngle(0f, _side) + _side * PatchEvery * 0.5f, 0f);
        _patches = 0;
        _dealt.Clear();
        Phase = Sweeps;
    }

    private void Sweep(float delta)
    {
        // With _side at 1 this goes from 50 degrees through 0 at half time to -50, to either side
        // of the _middle fixed at the start.
        var angle = SweepAngle(PhaseTime, _side);
        Transform.Rotation = Look.Yaw(_middle + angle);
        var (nozzle, ahead) = (EnemyGrenade.ClearOf(Enemy.EyePoint, GunPoint), Transform.Forward);
        var free = Physics.Ray(nozzle, ahead, Reach, Combatant.EnvMask, out var wall) ? wall.Distance : Reach;
        // At least 0.3 m even with the nozzle against a wall, so that a body right at it can still
        // burn.
        var length = Math.Max(free, 0.3f);
        // Whole ticks are used up and the rest carried over, so the harm doesn't hang on the frame
        // rate: 0.25 s gives two ticks and leaves 0.05.
        for (_tick += delta; _tick >= JetTick; _tick -= JetTick)
            for (var i = Combatant.PlayerSide.Count - 1; i >= 0; i--) Burn(Combatant.PlayerSide[i], nozzle, ahead, length);
        // _lastPatch starts 6 degrees outside the arc, so the first patch falls 6 degrees into it
        // and the others 12 apart: near 44, 32, 20 and so on when _side is 1.
        if (Math.Abs(angle - _lastPatch) >= PatchEvery)
        {
            // The patch lies 0.4 m short of the jet's end, so 7.6 m out in the open; with a wall
            // at 0.6 m it lies at 0.55.
            _lastPatch = angle;
            // Never on the other side of a wall.
            SetAlight(nozzle + ahead * Math.Max(length - PatchShort, Math.Min(0.8f, free - OffWalls)));
        }

        if (PhaseTime >= SweepTime) (Phase, _nextSweep) = (0, Clock.Time + Rest(SweepPause));
    }

    private void Burn(Combatant body, Vector3 nozzle, Vector3 ahead, float length)
    {
        if (EnemyAI.MatchOver || !body.IsActive || body.IsDowned) return;
        var chest = body.ChestPoint;
        var way = (chest - nozzle).Flat();
        var distance = way.Length();
        if (Math.Abs(chest.Y - nozzle.Y) > JetHeight || distance > length) return;
        // Whoever stands beside the nozzle, or behind it, is no safer.
        if (distance >= 0.3f && Look.Angle(ahead.Flat(), way) > HalfJet && !IsBefore(body.Transform.Position, HalfJet)) return;
        // The length was measured along the middle of the jet only, so a wall may still cover
        // someone off to its side.
        if (Physics.Line(nozzle, chest, Combatant.EnvMask)) return;
        var taken = _dealt.GetValueOrDefault(body);
        var damage = JetDamage(distance, taken);
        // Only harm that ServerBurn reports as done is counted. The direction falls back to ahead
        // where the distance is too near 0 to divide by.
        if (damage > 0f && BossFirePatches.ServerBurn(body, damage, Object, nozzle, distance > 0.01f ? way / distance : ahead)) _dealt[body] = taken + damage;
    }

    /// <summary>
    /// Looks for floor from 0.3 m above the point to 3.7 m below it; over a deeper drop there is no
    /// patch. _patches grows only when floor is found, and numbers 0, 3, 6 and so on leave a
    /// scorch.
    /// </summary>
    private void SetAlight(Vector3 below)
    {
        if (Physics.Ray(below + Vector3.UnitY * 0.3f, -Vector3.UnitY, 4f, Combatant.EnvMask, out var floor))
            BossFirePatches.ServerAdd(floor.Point, PatchRadius, PatchSeconds, PatchHarm, Object, _patches++ % ScorchEvery == 0 ? FireTrace.Scorch : FireTrace.None);
    }

    private void ShowFan(bool shown)
    {
        if (!_fan.Exists())
        {
            if (!shown) return;
            _fan = GroundRing.Create("Flame fan", Transform).SetSector(Reach, Arc);
            (_fan.Tint, _fan.Glow, _fan.Pulse, _fan.EdgeGlow, _fan.RefitInterval, _fan.MoveTolerance) = (new Color(1f, 0.45f, 0.08f), 0.5f, (0.25f, 4.8f), 1.1f, 0.08f, 0.15f);
        }

        _fan.Visible = shown;
        if (!shown) return;
        var part = Maths.Clamp01(PhaseTime / SpitTime);
        (_fan.Opacity, _fan.Fill) = (0.4f + 0.6f * part, 0.12f + 0.12f * part);
        // He himself turns aside before he sweeps.
        _fan.Place(Transform.Position, Vector3.UnitY, WayTo(Enemy.LaserPoint));
    }

    /// <summary>Level, to this point; ahead if he stands on it.</summary>
    private Vector3 WayTo(Vector3 point) => (point - Transform.Position).Flat() is var way && way.Length() > 0.1f ? way : Transform.Forward;

    private void ShowGlow(byte phase, float delta)
    {
        if (!_glow.Exists())
        {
            _glow = new SceneObject("Pilot glow", Transform).Add<Light>();
            (_glow.Range, _glow.Color, _glow.Intensity) = (5f, Fuel, 0f);
        }

        var wanted = Enemy.IsDead ? 0f : phase switch { Spits => 1f + 4f * Maths.Clamp01(PhaseTime / SpitTime), Sweeps => 5.5f, Lifts => 2.5f, _ => 0.6f };
        _glow.Transform.Position = phase == Lifts ? FistPoint : GunPoint;
        // At 30 a second the glow needs about 0.16 s from 0.6 to 5.5, so it swells and fades
        // between phases instead of jumping.
        _glow.Intensity = Maths.MoveTowards(_glow.Intensity, wanted, 30f * delta);
        _glow.Enabled = _glow.Intensity > 0.01f && FxQuality.MuzzleLights;
    }
}
