namespace Quellor;

/// <summary>A shield that an enemy carries before him. Bullets that strike it hardly hurt him, and it falls when he does.</summary>
public abstract class CarriedShield : Component
{
    /// <summary>What is left of a bullet's damage.</summary>
    private const float Worth = 0.01f;

    private const float ClinkGap = 0.07f;

    private Transform? _grip;
    private float _lastClink;

    /// <summary>Kilograms.</summary>
    public abstract float Mass { get; }

    /// <summary>Where the left hand holds it.</summary>
    public Vector3 HandlePoint => (_grip.Live() ?? Transform).Position;

    /// <summary>What can be hit of it, in its own space.</summary>
    protected abstract Bounds Box { get; }

    /// <summary>By how much a bullet may strike beside it: the body has moved since.</summary>
    protected abstract Vector3 Tolerance { get; }

    /// <summary>Of the sound of a bullet on it.</summary>
    protected abstract (float Volume, float Low, float High) Ring { get; }

    /// <summary>Armour-piercing rounds don't pierce it.</summary>
    public static bool IsShield(Collider? collider) => collider.Exists() && (collider.Object.Get<CarriedShield>().Exists() || collider.Object.Get<GunShield>().Exists());

    /// <summary>Moves it for this frame.</summary>
    public abstract void Pose(float delta);

    /// <summary>Whether a bullet struck its face.</summary>
    public bool Stops(in DamageInfo hit)
    {
        if (hit.kind != DamageKind.Bullet || hit.point.LengthSquared() < 0.0001f) return false;
        var off = Vector3.Abs(Transform.InverseTransformPoint(hit.point) - Box.Center) - Box.Extents - Tolerance;
        return off.X <= 0f && off.Y <= 0f && off.Z <= 0f;
    }

    /// <summary>The same, and it rings then.</summary>
    public bool Deflects(in DamageInfo hit)
    {
        if (!Stops(hit)) return false;
        OnStruck(Transform.InverseTransformPoint(hit.point), hit.direction);
        if (Clock.Time - _lastClink <= ClinkGap) return true;
        _lastClink = Clock.Time;
        if (SoundBank.Named("Body/shield__hit") is { } clink) AudioPlayer.Play3D(clink, hit.point, Ring.Volume, Dice.Effects.Range(Ring.Low, Ring.High), 45f);
        else AudioPlayer.Play3D(Sfx.ArmorHit, hit.point, 0.5f, Dice.Effects.Range(1.1f, 1.4f), 45f);
        return true;
    }

    /// <summary>From now on it is a thing like any other. Gives its box.</summary>
    public Bounds LetGo()
    {
        var box = Box;
        OnLetGo();
        Object.Get<Hitbox>()?.DestroyNow();
        Object.Get<BoxCollider>()?.DestroyNow();
        DestroyNow();
        return box;
    }

    protected static T Make<T>(Template? art, Health? health, Transform carrier, Action<T> more) where T : CarriedShield, new()
    {
        var shield = new SceneObject(typeof(T).Name, carrier) { Layer = GameLayers.Enemy };
        if (art is not null) art.Spawn(shield.Transform.Position, shield.Transform.Rotation, shield.Transform).Transform.LocalScale = Vector3.One;
        return shield.Add<T>(made =>
        {
            made._grip = shield.Transform.FindDeep("Grip");
            more(made);
            if (!health.Exists()) return;
            shield.Add<Hitbox>(box => (box.owner, box.multiplier) = (health, Worth));
            // He would shut a player into a corner with it.
            shield.Add<BoxCollider>(box => (box.Center, box.Size, box.LetsWalkersThrough) = (made.Box.Center, made.Box.Size, true));
        });
    }

    /// <param name="at">In its own space.</param>
    protected virtual void OnStruck(Vector3 at, Vector3 way) { }

    protected virtual void OnLetGo() { }
}
