namespace Quellor;

/// <summary>
/// A helicopter on its way down. It bursts, spirals out of the sky with its engines screaming, and strikes the ground where a ring has told
/// everybody to be elsewhere. All peers show the same fall; the host's hurts whoever is below, and says what the wreck is like.
/// </summary>
[Order(late: 11)]
public sealed class KiteFall : StandingThing
{
    private const float Seconds = 3.4f, RestsAt = 1.2f;

    /// <summary>Metres to the side at which it swings, how often, and degrees through which it turns.</summary>
    private const float Swing = 6f, Swings = 1.2f, Turns = 700f;

    /// <summary>Metres of a fall that leave room for all of that. One that stood on the ground hardly moves.</summary>
    private const float FullFrom = 10f;

    /// <summary>Seconds in which it tips over from the way it hung in the air.</summary>
    private const float TipsIn = 0.5f;

    private const float BlastRadius = 8f, PlayerDamage = 110f, EnemyDamage = 250f, Edge = 0.25f;
    private const float Shake = 0.9f, ShakeFelt = 60f, ShakeFull = 25f;

    private static readonly Announcement<(ulong enemy, string model, Vector3 from, Vector3 to, Degrees yaw, Factor spin, Seconds age)> Falls = new(SendTo.Everyone, Show);

    private Airframe _craft = null!;
    private Vector3 _from, _to;
    private float _yaw, _spin, _part;
    private ulong _enemy;
    private float _nextSmoke;
    private Vector3 _smokedAt;
    private GroundRing? _ring;
    private Spring3 _sway;

    /// <summary>How it hung in the air, seen from where its fall begins.</summary>
    private Vector3 _hung;
    private Quaternion _hungTurned;

    /// <summary>Where it strikes the ground.</summary>
    internal Vector3 Ends => _to;

    /// <summary>Host: this enemy has been shot down.</summary>
    internal static void Begin(ulong enemy, Vector3 from, Vector3 to, float yaw, float spin) => Falls.Send((enemy, "", from, to, yaw, spin, 0f));

    /// <summary>Where it is after a share of its fall, and how far it has turned. The slide comes first, then the drop.</summary>
    public static (Vector3 Place, float Turn) Path(Vector3 from, Vector3 to, float spin, float part)
    {
        part = Maths.Clamp01(part);
        var (slide, room) = (1f - (1f - part) * (1f - part), Maths.Clamp01((from.Y - to.Y - RestsAt) / FullFrom));
        var (sin, cos) = MathF.SinCos(2f * MathF.PI * Swings * part * spin);
        var swing = room * Swing * MathF.Sin(MathF.PI * part);
        return (new Vector3(
            Maths.Lerp(from.X, to.X, slide) + swing * (cos - 1f), Maths.Lerp(from.Y, to.Y + RestsAt, part * part), Maths.Lerp(from.Z, to.Z, slide) + swing * sin), room * spin * Turns * MathF.Pow(part, 1.3f));
    }

    protected override bool RunsOut => true;

    protected override void ShowTo(ulong newcomer) => Falls.Send((_enemy, _craft.Model, _from, _to, _yaw, _spin, _part * Seconds), newcomer);

    protected override void OnLateUpdate()
    {
        var delta = Clock.Delta;
        if (delta <= 0f) return;
        _part += delta / Seconds;
        var part = Maths.Clamp01(_part);
        var (place, turn) = Path(_from, _to, _spin, part);
        _sway.Step(delta, 6f, 0.35f);
        var hangs = 1f - Maths.SmoothStep(0f, 1f, _part * Seconds / TipsIn);
        Transform.SetPose(place + _hung * hangs, Tilt(turn, part) * Quaternion.Slerp(Quaternion.Identity, _hungTurned, hangs) * Look.Euler(_sway.x));
        // Whoever it strikes is shown where from.
        if (IsServer && NetworkObject.Find(_enemy).Live() is { } fallen) fallen.Transform.Position = place;
        _craft.Power = Maths.MoveTowards(_craft.Power, 0.2f, 0.35f * delta);
        _craft.Pitch = 1.25f - 0.6f * part + 0.05f * MathF.Sin(23f * Clock.Time);
        Burn();
        if (_ring.Exists()) _ring.Opacity = 0.8f + 0.2f * part;
        if (_part >= 1f) Strike();
    }

    protected override void OnDestroyed()
    {
        if (_ring.Exists()) _ring.Object.Destroy();
    }

    private static void Show((ulong enemy, string model, Vector3 from, Vector3 to, Degrees yaw, Factor spin, Seconds age) said)
    {
        if (((NetworkObject.Find(said.enemy)?.Object.Get<EnemyBody>() as KiteGunship)?.Release() ?? Another(said.model, said.from, said.to, said.yaw)) is not { } craft) return;
        var fall = craft.Object.Add<KiteFall>(made =>
            (made._craft, made._from, made._to, made._yaw, made._spin, made._enemy, made._part) = (craft, said.from, said.to, said.yaw, said.spin, said.enemy, said.age / Seconds));
        (fall._hung, fall._hungTurned) = (craft.Transform.Position - said.from, Quaternion.Inverse(fall.Tilt(0f, 0f)) * craft.Transform.Rotation);
        fall._sway.v = Dice.Effects.OnSphere() * new Vector3(40f, 60f, 40f);
        craft.Lit = false;
        fall._ring = GroundRing.Create("CrashRing").SetDisc(BlastRadius);
        (fall._ring.Tint, fall._ring.Fill, fall._ring.EdgeGlow, fall._ring.Glow, fall._ring.Pulse) = (new Color(1f, 0.15f, 0.08f), 0.14f, 1.2f, 0.5f, (0.55f, 2.2f));
        fall._ring.Place(said.to);
        DangerZone.Mark(fall, BlastRadius, said.to);
        var at = craft.Exhaust;
        AudioPlayer.Play3D(SoundBank.Named("Air/heli__dying"), at, 1f, 1f, 160f, craft.Transform);
        if (said.age > 0f) return;
        Fx.Explosion(at, 0.8f);
        Fx.AirSparks(at, Vector3.UnitY * 2f, 16);
        AudioPlayer.Play3D(Sfx.Explosion, at, 0.8f, 1.2f, 120f);
        RadioVoice.Say(RadioLine.EnemyChopperDown);
    }

    /// <summary>For somebody who is shown anew how far it is, or has only just come in: he has no such helicopter any more, or never had.</summary>
    private static Airframe? Another(string model, Vector3 at, Vector3 to, float yaw)
    {
        // Anything else that can be made may be somebody with a will of his own.
        if (!AircraftArt.Helicopters.Contains(model) || KiteWreck.SpoilsFilm(to) || Airframe.Create(model, null) is not { } craft) return null;
        craft.Transform.SetPose(at, Look.Yaw(yaw));
        return craft;
    }

    private Quaternion Tilt(float turn, float part) => Look.Yaw(_yaw + turn) * Look.Euler(10f + 16f * part, 0f, _spin * (16f + 28f * part));

    /// <summary>A thick black trail with fire at its head.</summary>
    private void Burn()
    {
        if (Clock.Time < _nextSmoke) return;
        _nextSmoke = Clock.Time + 0.03f;
        var at = _craft.Exhaust;
        Fx.AirTrail(_smokedAt == default ? at : _smokedAt, at, Vector3.UnitY * 1.5f, 2.4f, 1f);
        _smokedAt = at;
        Fx.AirFire(at + Dice.Effects.InsideSphere() * 0.4f, Vector3.UnitY * 0.8f, Dice.Effects.Range(1f, 1.6f), Dice.Effects.Range(0.25f, 0.4f), new Color(1f, Dice.Effects.Range(0.45f, 0.6f), 0.18f));
        if (Dice.Effects.Chance(0.3f)) Fx.AirSparks(at, Vector3.UnitY, 3);
    }

    private void Strike()
    {
        Fx.Explosion(_to + Vector3.UnitY * 0.6f, 2.4f);
        Fx.Explosion(_to + Vector3.UnitY + Transform.Forward.Flat().Direction() * 2.5f, 1.3f);
        Fx.AirSparks(_to + Vector3.UnitY, Vector3.UnitY * 4f, 24);
        CamShake.At(_to, Shake, ShakeFelt, ShakeFull);
        AudioPlayer.Play3D(SoundBank.Named("Explosions/explosion__vehicle"), _to, 1f, Dice.Effects.Range(0.85f, 0.95f), 170f);
        AudioPlayer.Play3D(SoundBank.Named("Debris/debris__scrap"), _to, 0.9f, 0.7f, 90f);
        if (IsServer) Crush();
        Object.Destroy();
    }

    private void Crush()
    {
        var middle = _to + Vector3.UnitY * 0.6f;
        if (EnemyAI.WaveLive && !EnemyAI.MatchOver) Explosions.ServerDamage(middle, BlastRadius, PlayerDamage, NetworkObject.Find(_enemy)?.Object, Team.Enemies, Edge);
        Explosions.ServerDamage(middle, BlastRadius, EnemyDamage, null, Team.Players, Edge);
        // Nobody is to be shut in by it.
        var size = _craft.Hull.Size;
        KiteWreck.Leave(_craft.Model, _to, _yaw + Path(_from, _to, _spin, 1f).Turn, solid: !EnemyAI.PlayerSideWithin(_to, Math.Max(size.X, size.Z) * 0.5f + 1f));
    }
}
