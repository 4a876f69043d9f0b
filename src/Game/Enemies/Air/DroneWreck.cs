/*
 * Drop turns the model it is handed into a loose physics body with this component on it, and sets
 * off the burst. From then on OnUpdate runs everything from the wreck's age: sparks and smoke
 * first, then lying still, then sinking and destroying the object.
 */
namespace Quellor;

/// <summary>What is left of a drone that was shot down: it tumbles, strikes sparks where it lands, and smoulders for a while.</summary>
public sealed class DroneWreck : Component
{
    private const float SparksFor = 3.5f, StaysFor = 14f, SinksIn = 1f;

    private RigidBody _body = null!;
    /// <summary>
    /// Velocity at the last update; a jump from it is how a strike is noticed, without collision
    /// events.
    /// </summary>
    private Vector3 _before;
    private float _age, _nextSparks;

    internal static void Drop(SceneObject model, Vector3 velocity, float width)
    {
        model.SetLayer(GameLayers.Corpse);
        model.Add<BoxCollider>(box => box.Size = new Vector3(width, 0.2f, width));
        var wreck = model.Add<DroneWreck>(made => made._body = model.Add<RigidBody>(body => (body.Mass, body.Drag, body.SpinDrag, body.Friction, body.Bounce, body.Continuous) = (2f, 0.1f, 0.6f, 0.7f, 0.3f, true)));
        wreck._body.Velocity = velocity;
        wreck._body.Spin = Dice.Effects.OnSphere() * Dice.Effects.Range(6f, 13f);
        var at = model.Transform.Position;
        Fx.Explosion(at, 0.32f);
        Fx.AirSparks(at, Vector3.UnitY, 8);
        AudioPlayer.Cue3D("Explosions/burst__small", Sfx.Explosion, at, 0.9f, 1.3f, 60f, Dice.Effects.Range(0.95f, 1.05f));
    }

    protected override void OnUpdate()
    {
        _age += Clock.Delta;
        // Once the body is gone, the wreck counts as standing still.
        var (at, velocity) = (Transform.Position, _body.Exists() ? _body.Velocity : Vector3.Zero);
        // It has struck something.
        if (Vector3.Distance(velocity, _before) > 2.5f && _age > 0.05f)
        {
            Fx.AirSparks(at, Vector3.UnitY * 1.5f, 10);
            AudioPlayer.Play3D(SoundBank.Named("Debris/debris__rattle"), at, 0.5f, 1.3f, 35f);
        }

        _before = velocity;
        if (_age < SparksFor && Clock.Time >= _nextSparks)
        {
            // Squared, so falling means faster than 2 metres a second: single sparks 0.04 seconds
            // apart, else pairs at longer, uneven gaps.
            var falls = velocity.LengthSquared() > 4f;
            _nextSparks = Clock.Time + (falls ? 0.04f : Dice.Effects.Range(0.15f, 0.4f));
            Fx.AirSparks(at, -velocity * 0.2f, falls ? 1 : 2);
            Fx.AirSmoke(at, Vector3.UnitY * 0.5f, Dice.Effects.Range(0.25f, 0.5f), Dice.Effects.Range(0.8f, 1.6f), new Color(0.16f, 0.15f, 0.15f, 0.6f));
        }

        if (_age < StaysFor) return;
        // Without its body, physics no longer moves the wreck or holds it up, so the next line can
        // lower it 0.4 metres through the ground over SinksIn.
        if (_body.Exists()) _body.DestroyNow();
        Transform.Position -= Vector3.UnitY * (0.4f / SinksIn * Clock.Delta);
        if (_age > StaysFor + SinksIn) Object.Destroy();
    }
}
