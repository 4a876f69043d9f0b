namespace Quellor;

// From the last hit to a corpse that lies still.
public sealed partial class EnemyBody
{
    private const float CorpseSeconds = 20f;
    private const float ShotPush = 28f;

    /// <summary>Seconds since it died; below 0 while it lives.</summary>
    private float _deathT = -1f;

    private HumanRagdoll? _ragdoll;

    private void ResetDeath()
    {
        _deathT = -1f;
        _ragdoll = null;
    }

    private void Die(DamageInfo hit)
    {
        if (_deathT >= 0f || !_root.Exists() || !_model.Exists() || !_animator.Exists()) return;
        _deathT = 0f;
        _animator.Enabled = false;
        HitVolumes.Remove(_animator.Skeleton!);
        // The corpse outlives the enemy itself.
        _root.SetParent(null);
        _ragdoll = HumanRagdoll.Build(_animator.Skeleton!.Bone, _model.Transform, GameLayers.Corpse, _velSmoothed);
        if (_ragdoll is not null) _ragdoll[RagdollPart.Chest].Live()?.AddAt(hit.direction * ShotPush, hit.point == default ? Transform.Position + Vector3.UnitY * 1.2f : hit.point);
        _root.Object.Destroy(CorpseSeconds);
    }

    private void StepDeath(float delta)
    {
        _deathT += delta;
        _ragdoll?.PoseHead();
    }
}
