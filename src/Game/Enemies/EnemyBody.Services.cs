namespace Quellor;

// What others ask of a body.
public sealed partial class EnemyBody
{
    /// <summary>Where its shots, its laser and its flashes start.</summary>
    public Vector3 MuzzlePosition => _muzzle.Exists() ? _muzzle.Position : Transform.Position + Vector3.UnitY * 1.4f + Transform.Forward * 0.6f;

    /// <summary>Where it points while it aims.</summary>
    public Vector3 MuzzleForward => _muzzle.Exists() ? _muzzle.Forward : Transform.Forward;
}
