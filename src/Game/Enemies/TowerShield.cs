namespace Quellor;

/// <summary>
/// A wall of steel with a foot, taller than his chest. He drags it over the ground, slams it down before he fires, and its slit glows
/// while he does. Its origin is the foot.
/// </summary>
public sealed class TowerShield : CarriedShield
{
    private const float Follows = 20f, GlowRate = 2.2f;

    /// <summary>Of the slit: at rest, and how much more before he fires.</summary>
    private const float Rest = 0.25f, Warns = 1.4f;

    private static readonly Color Ember = new(4f, 0.55f, 0.2f);

    private SiegeShield? _bearer;
    private MeshRenderer? _slit;
    private float _glow;

    /// <param name="At">To the right, above the ground, and ahead, in metres on a man of normal size.</param>
    /// <param name="Angles">Degrees.</param>
    public readonly record struct Hold(Vector3 At, Vector3 Angles)
    {
        public static Hold Lerp(in Hold from, in Hold to, float part) => new(Vector3.Lerp(from.At, to.At, part), Vector3.Lerp(from.Angles, to.Angles, part));
    }

    public override float Mass => 14f;

    protected override Bounds Box => new(new Vector3(-0.50f, 0f, -0.045f), new Vector3(0.50f, 1.30f, 0.055f));

    protected override Vector3 Tolerance => new(0.06f, 0.06f, 0.15f);

    protected override (float Volume, float Low, float High) Ring => (0.3f, 0.7f, 0.85f);

    public static TowerShield Create(SiegeShield? bearer, Health? health, Transform body)
    {
        var shield = Make<TowerShield>(Templates.Find("TowerShield"), health, body, made => made._bearer = bearer);
        shield._slit = shield.Transform.FindDeep("Slit")?.Object.Get<MeshRenderer>();
        var hold = SiegeShield.Carried;
        shield.Transform.SetLocalPose(hold.At, Look.Euler(hold.Angles));
        return shield;
    }

    public override void Pose(float delta)
    {
        var hold = _bearer.Live()?.Wall ?? SiegeShield.Carried;
        var part = delta > 0f ? Maths.Approach(Follows, delta) : 1f;
        Transform.SetLocalPose(Vector3.Lerp(Transform.LocalPosition, hold.At, part), Quaternion.Slerp(Transform.LocalRotation, Look.Euler(hold.Angles), part));
        Shine(Maths.MoveTowards(_glow, Rest + Warns * (_bearer.Live()?.Warning ?? 0f), GlowRate * delta));
    }

    protected override void OnLetGo() => Shine(0f);

    private void Shine(float glow)
    {
        if (glow == _glow && glow > 0f) return;
        _glow = glow;
        if (_slit.Exists()) _slit.Override = _slit.Override with { Glow = Ember.Times(glow) };
    }
}
