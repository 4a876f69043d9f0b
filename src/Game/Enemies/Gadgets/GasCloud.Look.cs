/*
 * Draws the cloud: BuildLook makes the ring and two layers of puffs once, and StepLook sets them
 * anew at each step. BuildLook needs Radius to be set already. The ring and the puff rates follow
 * from _age rather than from earlier steps, so a cloud that starts with some age looks right at
 * once.
 */
namespace Quellor;

// A ring that fills from its rim, then low green gas, thickest at the ground.
public sealed partial class GasCloud
{
    /// <summary>Seconds that its last puffs live on.</summary>
    private const float LastPuffs = 4f;

    /// <summary>Seconds in which the ring fills, and in which the warning turns into a stain.</summary>
    private const float RingFills = 0.8f, Stains = 0.45f;

    private const float Rim = 0.3f;

    private static readonly Color Warning = new(0.78f, 0.92f, 0.32f), Stain = new(0.62f, 0.8f, 0.22f);
    private static readonly Gradient Fade = new([(0f, Color.White), (1f, new Color(0.9f, 0.95f, 0.85f))], [(0f, 0f), (0.25f, 1f), (0.7f, 0.8f), (1f, 0f)]);

    private GroundRing _ring = null!;
    private Particles _high = null!, _low = null!;

    private void BuildLook()
    {
        _ring = GroundRing.Create("GasRing", Transform).SetDisc(Radius, Rim);
        _ring.Place(Transform.Position);
        // 1 at a radius of 5, where the high puffs measure 2.3 to 3.5.
        var r = Radius / 5f;
        _high = new CloudLayer("GasSmoke", FxMaterials.GasSmoke, 0.9f, Emitter.Ball(0.7f * Radius, squash: new Vector3(1f, 0.5f, 1f)), 110)
        {
            Life = (2.4f, 3.6f), Size = (1.8f * r + 0.5f, 2.8f * r + 0.7f), Speed = (0.1f, 0.4f), Weight = -0.012f, Growth = (0.6f, 1.35f), Fade = Fade, Stir = 0.35f, Before = 1f,
            Colours = (new Color(0.74f, 0.78f, 0.56f, 0.26f), new Color(0.66f, 0.72f, 0.5f, 0.26f)),
        }.Build(Transform);
        _low = new CloudLayer("GasLow", FxMaterials.GasSmoke, 0.3f, Emitter.Ring(0.82f * Radius, 0.55f), 120)
        {
            Life = (3f, 4.2f), Size = (2.4f * r + 0.6f, 3.4f * r + 0.8f), Speed = (0.2f, 0.6f), Weight = 0.002f, Growth = (0.6f, 1.5f), Fade = Fade, Stir = 0.35f, Before = -1f,
            Colours = (new Color(0.7f, 0.76f, 0.5f, 0.42f), new Color(0.62f, 0.68f, 0.44f, 0.42f)),
        }.Build(Transform);
        CloudLayer.Shade(Transform.Position + Vector3.UnitY * 0.8f, new Vector3(0.8f * Radius, 1.2f, 0.8f * Radius), _high, _low);
    }

    private void StepLook()
    {
        var filled = Maths.Clamp01(_age / RingFills);
        var stain = Maths.Clamp01((_age - RingFills) / Stains);
        // Quick at first, then slower: after 0.4 seconds the edge has gone three quarters of the
        // way, to about 3.8 metres of 5.
        _ring.Edge = Rim + (Radius - Rim) * (1f - (1f - filled) * (1f - filled));
        (_ring.Tint, _ring.EdgeGlow, _ring.Fill, _ring.Glow) = (Color.Lerp(Warning, Stain, stain), 1.25f - 0.15f * stain, 0.22f - 0.07f * stain, 0.5f - 0.25f * stain);
        _ring.Pulse = _age < RingFills ? (0.45f, 5f) : Damaging ? (0.2f, 0.7f) : default;
        // Fades over the last second: of 8 seconds, full at 7 and gone at 8.
        _ring.Opacity = (0.95f - 0.4f * stain) * (1f - Maths.Clamp01(_age - _seconds + 1f));
        _ring.Visible = _age <= _seconds;

        var (r, scale) = (Radius / 5f, FxQuality.ParticleScale);
        // No new puffs in the last 1.5 seconds. The longest-lived last 4.2, so they are gone 2.7
        // seconds after the end, before LastPuffs runs out and the object goes.
        var stands = _age < _seconds - 1.5f;
        // Grows with the area: 30 a second at radius 5, 10.5 at half of that, before the quality
        // scale.
        _high.Rate = !stands ? 0f : _age < RingFills ? 4f * scale : (26f * r * r + 4f) * scale;
        _low.Rate = !stands ? 0f : _age < RingFills ? 6f * scale : (24f * r * r + 6f) * scale;
    }
}
