namespace Quellor;

/// <summary>Keeps the eye of a player who is down out of the body that kneels beside him.</summary>
public sealed class DownedReviveCam
{
    /// <summary>Metres that whoever is at work counts as nearer than others.</summary>
    private const float HelperFirst = 0.5f;

    /// <summary>Metres a second at which the eye gets from one side to the other when somebody runs over it.</summary>
    private const float CrossingRate = 2f;

    /// <summary>Metres above the place of a body without bones.</summary>
    private static readonly float[] Heights = [1.55f, 1.2f, 0.9f];

    private readonly Vector3[] _points = new Vector3[3];
    private Transform? _target;
    private Skeleton? _bones;
    private Vector3 _away = -Vector3.UnitZ;
    private Vector3 _offset;

    /// <summary>Metres that the eye has backed away.</summary>
    public float Pull { get; private set; }

    /// <param name="eye">Where it would be.</param>
    /// <returns>What is to be added to that.</returns>
    public Vector3 Tick(Downable? own, Transform self, Vector3 eye, int walls, float delta)
    {
        var target = own.Live() is { IsDowned: true } body ? FindBody(body, self) : null;
        if (target != _target) (_target, _bones) = (target, target?.Object.GetInChildren<Skeleton>());
        if (target is null && Pull <= 0f) return _offset = Vector3.Zero;
        var need = target is null ? 0f : NeedFrom(target, self, eye);
        var free = ReviveFramingRules.MaxPull;
        if (Math.Max(need, Pull) > 0.001f && Physics.SphereCast(eye, ReviveFramingRules.ProbeRadius, _away, free + ReviveFramingRules.WallPad, walls, out var wall))
            free = Math.Max(0f, wall.Distance - ReviveFramingRules.WallPad);
        Pull = ReviveFramingRules.Ease(Pull, need, free, delta);
        return _offset = Maths.MoveTowards(_offset, _away * Pull, CrossingRate * delta);
    }

    public void Release() => (_target, _bones, Pull, _offset) = (null, null, 0f, Vector3.Zero);

    private static Transform? FindBody(Downable own, Transform self)
    {
        var nearest = Math.Max(own.reviveRange + 0.3f, ReviveFramingRules.NearRange);
        if (own.Reviver.Live() is { } reviver && Away(reviver.Transform) < nearest) return reviver.Transform;
        if (RevivePair.FindReviver(own) is { } helper) return helper;
        Transform? best = null;
        foreach (var friend in Combatant.PlayerSide)
        {
            if (!friend.IsActive || friend.Transform == self) continue;
            var away = Away(friend.Transform) - (own.IsRevivedBy(friend.Object) ? HelperFirst : 0f);
            if (away < nearest) (best, nearest) = (friend.Transform, away);
        }

        return best;

        float Away(Transform other) => Maths.FlatDistance(other.Position, self.Position);
    }

    private float NeedFrom(Transform target, Transform self, Vector3 eye)
    {
        Span<HumanBone> bones = [HumanBone.Head, HumanBone.Chest, HumanBone.Hips];
        for (var i = 0; i < _points.Length; i++) _points[i] = _bones.Live()?.Bone(bones[i])?.Position ?? target.Position + Vector3.UnitY * Heights[i];
        _points[0] += Vector3.UnitY * 0.08f;
        var way = (eye - _points[2]).Flat();
        if (way.LengthSquared() < 0.0001f) way = -self.Forward.Flat();
        if (way.LengthSquared() > 1e-6f) _away = Vector3.Normalize(way);
        return ReviveFramingRules.PullFor(eye, _away, _points, ReviveFramingRules.StandOff);
    }
}
