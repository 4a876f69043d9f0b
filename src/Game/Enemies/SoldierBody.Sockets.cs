namespace Quellor;

// Places on body, gear and gun that a boss's attacks come from.
public sealed partial class SoldierBody
{
    private readonly Dictionary<string, Transform> _sockets = [];

    /// <summary>A place by its name; null where the model has none.</summary>
    public Transform? BossSocket(string name)
    {
        if (_sockets.TryGetValue(name, out var known) && known.Exists()) return known;
        return IsBuilt && _body.Root.FindDeep(name) is { } found ? _sockets[name] = found : null;
    }
}
