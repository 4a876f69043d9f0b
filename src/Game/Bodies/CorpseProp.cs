namespace Quellor;

/// <summary>
/// A gun or another thing that somebody dropped in falling. Things that come to rest on an edge or an end are tipped over, and laid down
/// when that doesn't help.
/// </summary>
/// <param name="corpse">Whose it was; it is tipped away from there.</param>
/// <param name="box">Null for a thing that looks after itself.</param>
internal sealed class CorpseProp(Transform corpse, RigidBody body, BoxCollider? box)
{
    private const float JudgedFrom = 0.6f, SlowFor = 0.25f;
    private const float SlowSpeed = 0.2f, SlowSpin = 0.6f;
    private const float TipSpin = 3.2f;
    private const int MostTips = 2;

    /// <summary>Metres to something on which it lies.</summary>
    private const float Touching = 0.05f;

    private float _age;
    private float _slow;
    private int _tips;
    private bool _done = box is null;

    public BoxCollider? Box => box;

    private bool Moves => box.Exists() && body.Exists() && body.Running && !body.Kinematic;

    /// <summary>Out of the hands, spinning about its length; sideways from somebody who was lying.</summary>
    public void Throw(HumanRagdoll from, Vector3 velocity)
    {
        if (Math.Abs(from.Up.Y) < 0.7f)
        {
            var side = from.Right.Flat().Length() < 0.01f ? Vector3.UnitX : from.Right.Flat().Direction();
            body.Velocity = velocity + side * 0.7f;
            body.Spin = Vector3.Cross(Vector3.UnitY, side) * 3.5f + Dice.Effects.InsideSphere() * 0.8f;
            return;
        }

        body.Velocity = velocity + from.Forward * 0.4f;
        var turn = Dice.Effects.Range(3f, 4.5f) * (Dice.Effects.Chance(0.5f) ? -1f : 1f);
        body.Spin = Shape().Long * turn + Dice.Effects.InsideSphere() * 0.8f;
    }

    public void Blast(float push, Vector3 center, float radius)
    {
        if (!body.Exists()) return;
        body.AddExplosion(push, center, radius, 0.5f);
        _slow = 0f;
        _done = box is null;
    }

    public void Watch(float delta)
    {
        if (_done || !Moves) return;
        _age += delta;
        // One that is just beginning to fall over may fall asleep, and keeps the speed that it had.
        _slow = body.Asleep || (body.Velocity.Length() < SlowSpeed && body.Spin.Length() < SlowSpin) ? _slow + delta : 0f;
        if (_age < JudgedFrom || _slow < SlowFor) return;
        _slow = 0f;
        var onGround = FindGround(out var ground);
        if (Shape().LiesFlat(ground.Normal)) _done = true;
        else if (_tips++ < MostTips) Tip(ground.Normal);
        else
        {
            if (onGround) LayFlat(ground);
            _done = true;
        }
    }

    /// <summary>Its corpse stops moving: now or never.</summary>
    public void LayDown()
    {
        if (Moves && FindGround(out var ground) && !Shape().LiesFlat(ground.Normal)) LayFlat(ground);
    }

    public void Freeze()
    {
        if (body.Exists()) body.Enabled = false;
    }

    /// <summary>It goes from a place that something of the map takes, or has left.</summary>
    public void MakeWay(Bounds place)
    {
        if (box.Live() is { } thing && place.Grown(Touching).Contains(thing.ClosestPoint(place.Center))) thing.Object.Destroy();
    }

    private PropShape Shape() => new(box!.Size * box.Transform.Scale, box.Transform.Rotation);

    private Vector3 Center => box!.Transform.TransformPoint(box.Center);

    /// <summary>Without ground below, it lies as on a level one.</summary>
    private bool FindGround(out (Vector3 Point, Vector3 Normal) ground)
    {
        var found = Physics.Ray(Center + Vector3.UnitY * 0.05f, -Vector3.UnitY, 3f, Combatant.SolidMask, out var hit);
        ground = found ? (hit.Point, hit.Normal) : (Vector3.Zero, Vector3.UnitY);
        return found;
    }

    private void Tip(Vector3 normal)
    {
        var thin = Shape().Thin;
        var axis = Vector3.Cross(thin, normal * TipSide(thin, normal)).Direction();
        if (axis == Vector3.Zero) return;
        body.Spin = axis * TipSpin;
        body.Velocity = normal * 0.5f;
    }

    /// <summary>Which broad side comes up: the one that does already, else the one that has it fall away from the corpse.</summary>
    private float TipSide(Vector3 axis, Vector3 normal)
    {
        var up = Vector3.Dot(axis, normal);
        if (Math.Abs(up) > 0.25f) return up < 0f ? -1f : 1f;
        var away = corpse.Exists() ? (Center - corpse.Position).OnPlane(normal) : Vector3.Zero;
        return Vector3.Dot(axis, away) > 0f ? -1f : 1f;
    }

    private void LayFlat((Vector3 Point, Vector3 Normal) ground)
    {
        var shape = Shape();
        var thing = box!.Transform;
        var (place, pose) = (thing.Position, thing.Rotation);
        var flat = Look.FromTo(shape.Thin, ground.Normal * TipSide(shape.Thin, ground.Normal)) * pose;
        var center = ground.Point + ground.Normal * (shape.Thickness * 0.5f + 0.004f);
        foreach (var turn in (ReadOnlySpan<float>)[0f, 90f])
        {
            thing.Rotation = Look.Around(ground.Normal, turn) * flat;
            thing.Position += center - Center;
            if (Physics.CheckBox(center, shape.Size * 0.45f, thing.Rotation, Combatant.SolidMask)) continue;
            body.Enabled = false;
            return;
        }

        thing.SetPose(place, pose);
    }
}
