/*
 * Builds, moves and clears the gear that depends on a soldier's role. BuildRoleParts makes it once
 * the body and gun are there, and ResetRoleParts clears it for another build. While he lives,
 * StepRoleParts follows his mind with laser and heavy gun, while StepSpecials and HoldShield may
 * claim the left hand through leftHand. DropShield hands the shield to the ragdoll, and
 * PutOutLights darkens what would otherwise go on shining. Parts a role lacks stay null, so the
 * steps check for them first.
 */
namespace Quellor;

// What only some roles have: weak spots and plates, the rotary gun, the laser, the shield.
public sealed partial class SoldierBody
{
    private const float TankWorth = 2f;

    /// <summary>Degrees a second of a rotary gun at full speed.</summary>
    private const float SpinSpeed = 1400f;

    /// <summary>Share of it that is gained or lost a second: spinning up, at rest, and when he dies.</summary>
    private const float SpinsUp = 1.2f, SlowsDown = 0.6f, SlowsDying = 0.8f;

    private const float VentPuffEvery = 0.3f;

    /// <summary>Shares a second by which a gas grenadier lifts his arm.</summary>
    private const float ArmRate = 5f;

    /// <summary>Light behind a sentinel's drum while it is cool.</summary>
    private const float VentRests = 0.3f;

    /// <summary>A pistol beside a shield is held further out.</summary>
    private static readonly Vector3 PastTheShield = new(0.16f, 0f, 0.06f);

    /// <summary>Seen from the upright torso.</summary>
    private static readonly Vector3 LeftShoulder = new(-0.3f, 0.55f, 0f);

    private static readonly Color LaserRed = new(1f, 0.1f, 0.05f);
    private static readonly Color SpinGlow = new(1f, 0.5f, 0.15f), HotGlow = new(1f, 0.22f, 0.06f), VentGlow = new(1f, 0.4f, 0.1f), HotBarrel = new(3f, 0.9f, 0.24f);
    /// <summary>
    /// The least change of heat that is written to the barrels' renderers.
    /// </summary>
    private const float HeatShows = 0.01f;

    /// <summary>The mouth of the launcher on his shoulder, if he has one.</summary>
    public Transform? LauncherMuzzle { get; private set; }

    private Transform? _barrels;
    private Light? _glow, _ventLight;
    private Light? _censerLight;
    private LaserBeam? _laser;
    private CarriedShield? _shield;
    /// <summary>
    /// Renderers under _barrels, gathered by FindBarrels so that a change of heat needn't search
    /// for them.
    /// </summary>
    private readonly List<MeshRenderer> _barrelParts = [];
    private float _barrelSpin, _barrelHeat;
    private bool _wasSpinning, _wasVenting;
    /// <summary>
    /// Clock times: when the present venting began, from which its heat is reckoned, and when the
    /// next puff is due.
    /// </summary>
    private float _ventStart, _nextVentPuff;
    private float _nextPing;

    /// <summary>How high a gas grenadier has lifted his arm, 0 to 1.</summary>
    private float _armUp;

    /// <summary>
    /// Lights and barrels are only forgotten here, while laser, mortar round and binoculars have
    /// clean-up of their own that must run before a new build.
    /// </summary>
    private void ResetRoleParts()
    {
        (_barrels, _glow, _ventLight, _censerLight, _barrelSpin) = (null, null, null, null, 0f);
        (_wasSpinning, _wasVenting, _nextPing, _armUp, LauncherMuzzle) = (false, false, 0f, 0f, null);
        LetGoOfThrown();
        RemoveBinoculars();
        LetGoOfRound();
        _laser?.Destroy();
        (_laser, _shield) = (null, null);
    }

    /// <summary>
    /// Needs _role, Variant, _primary, Muzzle and the pivots to be set already. A role without a
    /// case gets nothing.
    /// </summary>
    private void BuildRoleParts(EnemyArchetype type)
    {
        switch (_role)
        {
            case EnemyRole.Marksman:
                _laser = new LaserBeam(Transform, "MarksmanLaser", LaserRed);
                Object.GetOrAdd<SniperGlint>().Bind(Mind);
                break;
            case EnemyRole.Heavy:
                FindBarrels("Rotary_Barrels");
                LauncherMuzzle = _body.Root.FindDeep("LauncherMuzzle");
                if (Muzzle.Exists()) _glow = Lamp("SpinGlow", Muzzle, Vector3.Zero, 4f, 0f, SpinGlow);
                // The plate reaches from 0.02 below the torso's origin up to the neck. With the
                // neck at 0.6 it is 0.62 high and centred at 0.29, so it spans -0.02 to 0.6.
                var plate = HitVolumes.NeckHeight(_body) + 0.02f;
                AddPlate("FrontPlateHit", new Vector3(0f, plate * 0.5f - 0.02f, 0.24f), new Vector3(0.78f, plate, 0.06f), type.frontPlateMultiplier, isPlate: true);
                var (pack, size) = Variant switch
                {
                    EnemyVariant.Explosive => (new Vector3(0f, 0.34f, -0.36f), new Vector3(0.44f, 0.44f, 0.26f)),
                    EnemyVariant.Sentinel => (LateSquads.DrumAt, LateSquads.DrumSize),
                    _ => (new Vector3(0f, 0.36f, -0.33f), new Vector3(0.5f, 0.56f, 0.24f)),
                };
                AddPlate("PowerPackHit", pack, size, type.backPackMultiplier);
                // The lamp sits 0.08 behind the drum's rear face. That point is reckoned on the
                // torso, as the drum's is, then turned into the chest's space because the chest is
                // its parent.
                if (Variant == EnemyVariant.Sentinel) _ventLight = Lamp("VentGlow", _body.Chest, _body.Chest.InverseTransformPoint(_body.Torso.TransformPoint(pack - Vector3.UnitZ * (size.Z * 0.5f + 0.08f))), 2.5f, VentRests, VentGlow);
                break;
            case EnemyRole.Censer:
                AddPlate("TankHit", new Vector3(0f, 0.42f, -0.25f), new Vector3(0.42f, 0.66f, 0.2f), TankWorth);
                _censerLight = Lamp("TankLight", _body.Chest, new Vector3(0f, 0.46f, -0.24f), 0.7f, 0.35f, new Color(0.6f, 1f, 0.3f));
                break;
            case EnemyRole.FlameJuggernaut:
                AddPlate("TankHit", new Vector3(0f, 0.5f, -0.345f), new Vector3(0.58f, 0.98f, 0.28f), 1f);
                break;
            case EnemyRole.SiegeShield:
                // ResetPosture is what looks up _boss; if that is another kind of move, the cast
                // hands over null.
                _shield = TowerShield.Create(_boss as SiegeShield, Health, _body.Root);
                // This adds to where the pivot is, so a second run on the same pivot would push
                // the gun out further.
                _body.GunPivot.LocalPosition += PastTheShield;
                break;
            case EnemyRole.MinigunBrute:
                FindBarrels("Thunderer_Barrels");
                break;
            case EnemyRole.Observer or EnemyRole.MortarCommander:
                BuildBinoculars();
                break;
            case EnemyRole.GunCrew:
                TakeLoads();
                break;
            case EnemyRole.Bastion:
                _shield = BastionShield.Create(Mind, Health, _body.Hips);
                _body.GunPivot.LocalPosition += PastTheShield;
                break;
        }
    }

    /// <summary>A box on the chest, placed as the upright torso sees it.</summary>
    private void AddPlate(string name, Vector3 at, Vector3 size, float worth, bool isPlate = false)
    {
        // A body without Health gets no plates.
        if (!Health.Exists()) return;
        var made = AddVolume<BoxCollider>(name, _body.Chest, _body.Torso.TransformPoint(at), worth, box => box.Size = size);
        made.Object.Get<Hitbox>()!.isPlate = isPlate;
    }

    private static Light Lamp(string name, Transform parent, Vector3 at, float range, float intensity, Color color)
    {
        // A lamp may start at intensity 0, as the one at the heavy's muzzle does until
        // StepHeavyGun raises it.
        var lamp = ArmedBody.Pivot(name, parent, at).Object.Add<Light>();
        (lamp.Range, lamp.Intensity, lamp.Color) = (range, intensity, color);
        return lamp;
    }

    private void StepRoleParts(float delta)
    {
        AimLaser();
        CueAid();
        if (_isHeavy) StepHeavyGun(delta);
    }

    /// <summary>A sapper who kneels at his charge is heard; a gas grenadier lifts his arm high before he throws.</summary>
    private void StepSpecials(float delta, ref Vector3? leftHand)
    {
        var special = Mind.Live() is { SpecialWindingUp: true };
        if (_role == EnemyRole.Sapper && special && Clock.Time >= _nextPing)
        {
            _nextPing = Clock.Time + 0.5f;
            AudioPlayer.Cue3D("Device/sapper__ping", Sfx.Beep, Transform.Position + Vector3.UnitY * 0.4f, 0.5f, 1.05f, 35f);
        }

        // At 5 shares a second the arm is up after 0.2 seconds. It sinks at the same rate, so the
        // hand is led back and doesn't jump when the windup ends.
        _armUp = Maths.MoveTowards(_armUp, special && _role == EnemyRole.Censer ? 1f : 0f, ArmRate * delta);
        if (_armUp > 0f) Reach(ref leftHand, _body.Torso.TransformPoint(LeftShoulder) + Transform.Up * 0.5f - Transform.Forward * 0.2f - Transform.Right * 0.1f, Maths.SmoothStep(0f, 1f, _armUp));
    }

    private void HoldShield(float delta, ref Vector3? leftHand)
    {
        if (!_shield.Exists()) return;
        _shield.Pose(delta);
        // The handle overrides any place the hand was given before, and is read only after the
        // shield has been posed.
        leftHand = _shield.HandlePoint;
    }

    /// <summary>It falls with its bearer.</summary>
    private void DropShield(Ragdoll fallen)
    {
        // Once handed over, the shield is forgotten here, so HoldShield can't pull it back to the
        // hand.
        if (_shield.Exists()) fallen.AddProp(_shield.Transform, _shield.LetGo(), _shield.Mass);
        _shield = null;
    }

    private void AimLaser()
    {
        if (_laser is null) return;
        if (Mind.Live() is { LaserOn: true } aiming) _laser.Show(MuzzlePosition, aiming.LaserPoint, 0.9f, 1f, dot: true);
        else _laser.Hide();
    }

    private void StepHeavyGun(float delta)
    {
        var mind = Mind.Live();
        // Without a live mind all three are false: the barrels run down and the muzzle goes dark.
        var (spinning, firing, venting) = (mind is { SpinningUp: true }, mind is { HeavyFiring: true }, mind is { HeavyVenting: true });
        // From rest to full speed takes about 0.83 seconds, and back about 1.67.
        _barrelSpin = Maths.MoveTowards(_barrelSpin, spinning || firing ? 1f : 0f, (spinning || firing ? SpinsUp : SlowsDown) * delta);
        TurnBarrels(_barrelSpin * SpinSpeed * delta);
        // A sentinel is heard before he fires.
        if (spinning && !_wasSpinning && _ventLight.Exists()) AudioPlayer.Cue3D("Weapons/kite__spinup", Sfx.Land, MuzzlePosition, 0.9f, 1.6f);
        _wasSpinning = spinning;
        if (venting && !_wasVenting)
        {
            // Set only in the frame in which venting starts, or the heat would never fall. The
            // first puff is due at once.
            _ventStart = _nextVentPuff = Clock.Time;
            AudioPlayer.Cue3D("Weapons/overheat__hiss", Sfx.Land, MuzzlePosition, 1f, 2.4f, 60f);
        }

        _wasVenting = venting;
        // Falls from 1 to 0 over the venting time. Halfway it is 0.5, which gives the muzzle 1.9
        // and the drum 2.45, give or take the flicker of 0.4.
        var heat = 1f - Maths.Clamp01((Clock.Time - _ventStart) / EnemyAI.HeavyVentSeconds);
        if (_ventLight.Exists()) _ventLight.Intensity = venting ? 1.2f + 2.5f * heat + 0.4f * MathF.Sin(18f * Clock.Time) : VentRests;
        if (_glow.Exists())
        {
            _glow.Color = venting ? HotGlow : SpinGlow;
            // Venting comes before spinning, and spinning before firing, when several are told at
            // once.
            _glow.Intensity = venting ? 3.2f * heat + 0.3f : spinning ? 2.5f + MathF.Sin(30f * Clock.Time) : firing ? 1.5f : 0f;
        }

        if (!venting || Clock.Time < _nextVentPuff) return;
        _nextVentPuff = Clock.Time + VentPuffEvery;
        Fx.Impact(MuzzlePosition, Vector3.UnitY, SurfaceType.Metal, decal: false, -Vector3.UnitY, 1f, silent: true);
    }

    /// <summary>Of a rotary gun.</summary>
    /// <param name="heat">0 to 1: how they glow.</param>
    public void TurnBarrels(float degrees, float heat = 0f)
    {
        if (!_barrels.Exists()) return;
        _barrels.LocalRotation *= Look.Around(Vector3.UnitZ, degrees);
        // Compared with the heat last written, not that of the last call, so small steps add up:
        // rising by 0.004 a call, it is written at the third.
        if (Math.Abs(heat - _barrelHeat) < HeatShows) return;
        _barrelHeat = heat;
        // Squared, so that the glow comes late: half the heat gives a quarter of the colour.
        var glow = HotBarrel.Times(heat * heat);
        foreach (var barrel in _barrelParts) barrel.Override = barrel.Override with { Glow = glow };
    }

    private void FindBarrels(string name)
    {
        (_barrels, _barrelHeat) = (_primary?.root.Find(name), 0f);
        // Emptied even if no barrels are found, so that no renderers of an earlier gun stay in the
        // list.
        _barrelParts.Clear();
        if (_barrels.Exists()) _barrels.Object.GetInChildren(_barrelParts);
    }

    /// <summary>Whatever glows or shines on it goes out.</summary>
    private void PutOutLights()
    {
        // Only hidden; ResetRoleParts destroys it.
        _laser?.Hide();
        if (_glow.Exists()) _glow.Intensity = 0f;
        if (_ventLight.Exists()) _ventLight.Intensity = 0f;
        if (_censerLight.Exists()) _censerLight.Intensity = 0f;
        LetGoOfThrown();
        LetGoOfRound();
        HoldUp(null);
        if (_lenses.Exists()) _lenses.Enabled = false;
        // Whatever he looked at, they hang on him now.
        if (_binoculars.Exists()) _binoculars.SetParent(_body.Chest);
    }
}
