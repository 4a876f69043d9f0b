namespace Quellor.Engine;

/// <summary>Where it stands on the ground, and its body with it.</summary>
public sealed partial class NavigationAgent
{
    /// <summary>How far from the mesh it may be set down.</summary>
    private const float LandingReach = 2f;

    private GroundPoint _place = GroundPoint.None;
    private Vector3 _bodyPosition;

    /// <summary>How far the body still is from its place, after something was put down where it stood, or on its way past something.</summary>
    private Vector3 _behind;
    private int _meshVersion;

    /// <summary>Obstacles may have taken its ground away, and code may have moved the body.</summary>
    private void FindPlace()
    {
        var isNewGround = _meshVersion != Navigation.Version;
        _meshVersion = Navigation.Version;
        var body = Transform.Position - Vector3.UnitY * BaseOffset;
        if (isNewGround && _place.Exists) StepTo(_place.Position);
        else if (!_place.Exists) PlaceAt(body);
        else if (MovesBody && Vector3.DistanceSquared(Transform.Position, _bodyPosition) > 0.0001f) KeepUpWith(body);
        if (isNewGround && HasPath && AutoRepath && PathStatus != PathStatus.Complete) RequestPath();
    }

    /// <summary>Its body comes after it.</summary>
    private bool StepTo(Vector3 point)
    {
        var before = _place.Position + _behind;
        if (!PlaceAt(point)) return false;
        _behind = before - _place.Position;
        return true;
    }

    /// <summary>
    /// Goes where the body went. Over the ground if possible: the nearest place in space may be a step above or below, and behind.
    /// </summary>
    private void KeepUpWith(Vector3 point)
    {
        const float nearby = 0.3f;
        if (!_place.Exists || IsDropping || Navigation.Mesh is not { } mesh || MathF.Abs(point.Y - _place.Position.Y) > 1f)
        {
            PlaceAt(point);
            return;
        }

        GroundQueries.Ray(mesh.Cells, _place, point, out var end, out _);
        if ((end.Position - point).Flat().LengthSquared() < nearby * nearby) _place = end;
        else PlaceAt(point);
        _bodyPosition = Transform.Position;
    }

    private bool PlaceAt(Vector3 point)
    {
        _drop = null;
        _behind = Vector3.Zero;
        Navigation.Find(point, LandingReach, out _place);
        _bodyPosition = Transform.Position;
        return _place.Exists;
    }

    private void PlaceBody()
    {
        if (!MovesBody || !_place.Exists) return;
        _behind = Maths.MoveTowards(_behind, Vector3.Zero, Math.Max(Speed, 2f) * Clock.Delta);
        _bodyPosition = _place.Position + _behind + Vector3.UnitY * BaseOffset;
        Transform.Position = _bodyPosition;
    }

    /// <summary>As far as the ground goes, then on along its edge.</summary>
    /// <param name="keepPace">Walkers who meet a corner hurry round it.</param>
    private void Slide(WalkableCells cells, Vector3 offset, bool keepPace = false)
    {
        // In short frames the first step of a walk is next to nothing. Left out, nobody would ever set out.
        for (var i = 0; i < 4 && (i == 0 || offset.LengthSquared() > 1e-8f); i++)
        {
            var ended = GroundQueries.Ray(cells, _place, _place.Position + offset, out var end, out var direction);
            offset -= (end.Position - _place.Position).Flat();
            _place = end;
            if (!ended) return;
            var left = offset.Length();
            if (direction is 0 or 2) offset.X = 0f;
            else offset.Z = 0f;
            if (!keepPace) continue;
            if (offset.LengthSquared() < 0.01f * left * left) offset = WayRound(cells, direction);
            // Who is only carried that way, and wants the other, must be able to turn round.
            else if (Vector3.Dot(offset, _wanted) < 0f) continue;
            offset = offset.Direction() * left;
        }
    }

    /// <summary>The direction to where the ground goes on right beside an edge, or zero.</summary>
    private Vector3 WayRound(WalkableCells cells, int direction)
    {
        var column = cells.ColumnAt(_place.Position);
        var middle = cells.Center(column, _place.Floor);
        var isUpper = direction is 0 or 2 ? _place.Position.Z > middle.Z : _place.Position.X > middle.X;
        // The nearer side first.
        var first = direction is 0 or 2 ? (isUpper ? 1 : 3) : isUpper ? 0 : 2;
        for (var side = first;; side ^= 2)
        {
            var beside = cells.Beside(column, _place.Floor, side);
            if (beside >= 0 && cells.Beside(cells.ColumnBeside(column, side), beside, direction) >= 0)
                return side switch { 0 => Vector3.UnitX, 1 => Vector3.UnitZ, 2 => -Vector3.UnitX, _ => -Vector3.UnitZ };
            if (side != first) return Vector3.Zero;
        }
    }
}
