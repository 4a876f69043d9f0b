namespace Quellor;

// The volumes that shots hit. They hang on whatever moves, so what is hit is what is seen.
public abstract partial class EnemyBody
{
    private readonly List<Collider> _volumes = [];

    /// <summary>
    /// The host asks whether a client's shot passed so close to a moving part that the client saw a hit. Names the volume that the shot
    /// would have hit first, within <paramref name="limit"/> metres.
    /// </summary>
    /// <param name="origin">Of the shot.</param>
    /// <param name="direction">Of length 1.</param>
    /// <param name="limit">Metres.</param>
    /// <param name="hit">Where it would have hit.</param>
    public virtual bool PoseSlackHit(Vector3 origin, Vector3 direction, float limit, out RayHit hit)
    {
        hit = default;
        return false;
    }

    /// <param name="at">In the world; it is turned like the enemy.</param>
    /// <param name="worth">Factor on the damage.</param>
    protected T AddVolume<T>(string name, Transform parent, Vector3 at, float worth, Action<T> shape, bool isHead = false) where T : Collider, new()
    {
        var made = HitVolumes.Add(name, parent, at, Transform.Rotation, new(Health, GameLayers.Enemy, worth, isHead), shape);
        _volumes.Add(made);
        return made;
    }

    protected void AddVolumes(ReadOnlySpan<Collider> volumes) => _volumes.AddRange(volumes);

    /// <summary>Where everybody looks for the head, and aims at it.</summary>
    private Transform? HeadVolume => _volumes.Find(static volume => volume.Object.Get<Hitbox>() is { isHead: true })?.Transform;

    private void DropVolumes()
    {
        foreach (var volume in _volumes)
            if (volume.Exists()) volume.Object.DestroyNow();
        _volumes.Clear();
    }
}
