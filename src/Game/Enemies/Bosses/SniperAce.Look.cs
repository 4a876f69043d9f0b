/*
 * Shows the ace's aim as a laser, a sign at the lens, a glow on the wall in between and a glint
 * that flares with each beep. ShowPhase rewinds the beep count, and ShowFrame then works from the
 * phase time and calls ShowBurn and Beep. ShowShot stands apart from that: Shoot sends the
 * bullet's path through Fired, and each peer draws it from there.
 */
namespace Quellor;

// The laser, the glint of his glass, three beeps, and the shot.
public sealed partial class SniperAce
{
    private const float OnMe = 2.5f;

    /// <summary>The wall is mostly near, where signs are small.</summary>
    private const float BurnSize = 2.5f;

    private static readonly Color Red = new(1f, 0.08f, 0.04f);
    /// <summary>
    /// Seconds into the aim, in rising order, because the loop in ShowFrame stops at the first beep
    /// that is not due yet.
    /// </summary>
    private static readonly (float At, float Pitch)[] Beeps = [(0f, 1f), (0.4f, 1.2f), (0.8f, 1.45f)];

    private LaserBeam? _laser;
    private Light? _glint;
    private BossSign? _sign, _burn;
    private int _beeped;

    private Vector3 Lens => GunPoint + Vector3.UnitY * 0.09f;

    protected override void ShowPhase(byte before, byte now)
    {
        // Without this the count would stay at three after a full aim, and the next aim would be
        // silent.
        _beeped = 0;
        if (now == Smokes) AudioPlayer.Cue3D("Weapons/grenade__pin", Sfx.MagOut, GunPoint, 0.9f, 1f, 30f);
        if (now == Staggers) Shout(Cry.Attack);
    }

    protected override void ShowFrame(float delta)
    {
        _laser ??= new LaserBeam(Transform, "AceLaser", Red);
        if (!_glint.Exists())
        {
            _glint = new SceneObject("Glint", Transform).Add<Light>();
            (_glint.Color, _glint.Intensity) = (new Color(1f, 0.15f, 0.08f), 0f);
        }

        var aims = Phase == Aims && !Enemy.IsDead;
        var locked = PhaseTime >= LocksAt;
        if (aims) _laser.Show(Lens, Enemy.LaserPoint, locked ? 1f : 0.8f, locked ? 1.3f : 1f, dot: true);
        else _laser.Hide();
        _sign ??= new BossSign(Transform, Red);
        var strength = aims ? locked ? 0.8f : 0.5f : 0f;
        _sign.Show(Lens, strength);
        ShowBurn(strength);
        // In smoke the light is all that gives him away.
        var wanted = aims && InSmoke ? 2f * (0.6f + 0.4f * MathF.Abs(MathF.Sin(18f * Clock.Time))) : 0f;
        _glint.Transform.Position = Lens;
        _glint.Range = InSmoke ? 4f : 1.5f;
        // Beep lifts the light to 3.6, 4.8 and then 6, and here it sinks by 30 a second: outside
        // smoke the last flare is gone after 0.2 seconds.
        _glint.Intensity = Maths.MoveTowards(_glint.Intensity, wanted, 30f * delta);
        _glint.Enabled = _glint.Intensity > 0.01f;
        while (aims && _beeped < Beeps.Length && PhaseTime >= Beeps[_beeped].At) Beep(_beeped++);
    }

    /// <summary>No wall that he shoots through hides what is coming: it glows where his light comes out.</summary>
    private void ShowBurn(float strength)
    {
        _burn ??= new BossSign(Transform, Red);
        var (aim, way) = (Enemy.LaserPoint, Lens - Enemy.LaserPoint);
        // The ray runs from the aimed point back to the lens, so it first meets the wall nearest
        // that point. With two walls in between, only that one glows.
        if (strength <= 0f || !Physics.Ray(aim, way.Direction(), way.Length(), Combatant.EnvMask, out var wall)) _burn.Show(aim, 0f);
        else _burn.Show(wall.Point, BurnSize * strength);
    }

    /// <summary>Whoever has the light on him hears it as if it were in his ear.</summary>
    private void Beep(int number)
    {
        var pitch = Beeps[number].Pitch;
        _glint!.Intensity = Math.Max(_glint.Intensity, 6f * (0.6f + 0.2f * number));
        var isMe = PlayerCombat.Local.Live() is { } me && Vector3.Distance(me.Transform.Position + Vector3.UnitY * 1.2f, Enemy.LaserPoint) <= OnMe;
        if (isMe) AudioPlayer.Cue2D("UI/lock__warn", Sfx.Beep, 0.75f, 1.6f * pitch, pitch);
        else AudioPlayer.Cue3D("UI/lock__warn", Sfx.Beep, Lens, 0.9f, 1.6f * pitch, 90f, pitch);
    }

    private void ShowShot(Vector3 from, Vector3 to, Vector3 wall, int walls)
    {
        var way = (to - from).Direction();
        Enemy.Body.Live()?.Kick();
        Fx.WorldMuzzleFlash(from, way, EnemyLoadout.Looks(Enemy.FireWeapon), suppressed: false);
        Fx.Tracer(from, to, new Color(1f, 0.45f, 0.25f));
        Fx.Impact(to, -way, SurfaceType.Concrete, decal: false, way, 1.5f, silent: false);
        AudioPlayer.Cue3D("Guns/dmr__near", Sfx.HeavyShot, from, 1f, 0.75f, 140f);
        // With no wall pierced, the wall point is the zero vector and must not be drawn. After
        // two, only the first gets a mark, since Shoot passes on no other.
        if (walls < 1) return;
        Fx.Impact(wall, -way, SurfaceType.Concrete, decal: true, way, 1.5f, silent: true);
        AudioPlayer.Cue3D("Bullets/crack__by", Sfx.Ricochet, wall, 0.8f, 1f, 30f);
    }
}
