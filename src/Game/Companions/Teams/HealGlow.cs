/*
 * On puts a light on a child object of the patient, and OnUpdate drives its brightness from its
 * own age until the object destroys itself, so no caller has to end it.
 */
namespace Quellor;

/// <summary>A green light on somebody while a medic's hands are on him.</summary>
public sealed class HealGlow : Component
{
    private const float FadesIn = 0.2f, FadesOut = 0.4f, Brightest = 2.2f;

    private static readonly Color Green = new(0.35f, 1f, 0.45f);

    private Light _light = null!;
    private float _age, _seconds;

    public static void On(Transform patient, float seconds)
    {
        AudioPlayer.Play3D(Sfx.Pickup, patient.Position + Vector3.UnitY * 1.2f, 0.7f, 1.15f, 30f);
        var made = new SceneObject("MedicHealGlow", patient);
        made.Transform.LocalPosition = new Vector3(0f, 1.1f, 0f);
        // At least half a second, so that the rise of 0.2 s is over before the fade begins.
        made.Add<HealGlow>(glow => glow._seconds = Math.Max(seconds, 0.5f));
    }

    protected override void OnCreated()
    {
        _light = Object.Add<Light>();
        (_light.Color, _light.Range, _light.Intensity) = (Green, 2.6f, 0f);
    }

    protected override void OnUpdate()
    {
        _age += Clock.Delta;
        if (_age >= _seconds + FadesOut)
        {
            Object.Destroy();
            return;
        }

        // For 2 seconds asked: half strength at 0.1 s, a pulse between 0.6 and 1 until 2 s, half
        // again at 2.2 s, gone at 2.4 s.
        var strength = _age < FadesIn ? _age / FadesIn : _age > _seconds ? 1f - (_age - _seconds) / FadesOut : 0.8f + 0.2f * MathF.Sin(9f * _age);
        _light.Intensity = Maths.Clamp01(strength) * Brightest;
    }
}
