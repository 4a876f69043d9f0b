namespace Quellor;

/// <summary>
/// The body of an enemy who is a person. Read Build first (what it is made of), then Step (one frame), Gun and Poses (how it holds and
/// bends), Hits and Death.
/// </summary>
public sealed partial class SoldierBody : EnemyBody
{
    protected override IReadOnlyList<Renderer> Skin => _puppet?.renderers ?? [];

    protected override void OnCreated()
    {
        base.OnCreated();
        _lastPos = Transform.Position;
    }
}
