namespace Quellor;

/// <summary>
/// The body of an enemy who is a person: an <see cref="ArmedBody"/> that wears the clothes of his role. Read Build first (what he is made
/// of), then Step (one frame), Gun and Poses (how he holds and bends), Hits and Death.
/// </summary>
public sealed partial class SoldierBody : EnemyBody
{
    /// <summary>See <see cref="ArmedBody.GripGaps"/>.</summary>
    public (float Left, float Right) GripGaps => _body.GripGaps;

    protected override IReadOnlyList<Renderer> Skin => _body.Puppet.renderers;
}
