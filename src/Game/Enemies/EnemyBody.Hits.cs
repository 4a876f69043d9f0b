namespace Quellor;

// What shows when it fires and when it is hit.
public sealed partial class EnemyBody
{
    private void ResetHits() { }

    /// <summary>The gun jumps. Called once for every shot it fires.</summary>
    public void Kick() => _kick = 1f;

    private void OnDamaged(DamageInfo hit) { }
}
