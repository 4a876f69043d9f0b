namespace Quellor;

// What somebody shouts or does is heard from where he is by now, and breaks off when he dies.
public sealed partial class AudioPlayer
{
    private readonly Maker[] _makers = new Maker[PoolSize];

    /// <param name="Off">From him to his sound.</param>
    /// <param name="Life">What it ends with; null for who was dead already, and cries to the end.</param>
    private readonly record struct Maker(Transform? By, Vector3 Off, Health? Life);

    private void GoAlong(SoundSource source, Transform by) =>
        _makers[_sources.IndexOf(source)] = new Maker(by, source.Transform.Position - by.Position, by.Object.Get<Health>() is { IsDead: false } life ? life : null);

    private void FollowMakers()
    {
        for (var i = 0; i < PoolSize; i++)
        {
            var (by, off, life) = _makers[i];
            if (!by.Exists() || !_sources[i].Playing) continue;
            if (life.Exists() && life.IsDead) _sources[i].Stop();
            else _sources[i].Transform.Position = by.Position + off;
        }
    }
}
