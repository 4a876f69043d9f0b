namespace Quellor;

// Jumping at a ledge climbs it, jumping at a thin obstacle while running vaults it. Both are short moves along a fixed path.
public sealed partial class PlayerMotor
{
    /// <summary>Share of the move after which the body is over the edge.</summary>
    private const float LipAt = 0.55f;

    private const float Walkable = 0.7f;

    /// <summary>Layers of those who may stand where the move ends.</summary>
    private const int Bodies = 1 << GameLayers.Enemy | 1 << GameLayers.Ally;

    /// <summary>Metres above the feet that can be climbed.</summary>
    public float mantleMinHeight = 0.6f, mantleMaxHeight = 1.45f;

    /// <summary>Metres in front of the body at which a wall is in reach.</summary>
    public float mantleReach = 0.8f;

    /// <summary>Seconds.</summary>
    public float mantleDuration = 0.45f;

    /// <summary>Metres up to which an obstacle is vaulted.</summary>
    public float vaultMaxHeight = 1.1f, vaultMaxThickness = 0.9f;

    private Vector3 _mantleStart, _mantleLip, _mantleEnd, _mantleDirection;
    private float _mantleProgress, _mantleTime, _mantleExitSpeed;
    private bool _vaulting, _ducking;

    /// <summary>Since the last move he hasn't stood clear of everybody yet.</summary>
    private bool _mayBeInside;

    /// <summary>True for a vault.</summary>
    public Signal<bool> MantleStarted { get; } = new();

    public bool IsMantling { get; private set; }

    public bool IsVaulting => IsMantling && _vaulting;

    /// <summary>The way leads through a window, or under something else that is too low for a standing body.</summary>
    private bool IsDucking => IsMantling && _ducking;

    public float MantleProgress => IsMantling ? Maths.Clamp01(_mantleProgress) : 0f;

    private bool TryMantle(Vector2 move)
    {
        if (IsMantling || Frozen || IsDowned || IsDead || IsProne || ProneBlend > 0f || !_controller.Exists() || !_controller.Enabled) return false;
        var (feet, radius) = (Transform.Position, Radius);
        var ground = IsGrounded ? feet.Y : Math.Min(_lastGroundY, feet.Y);
        if (!FindWall(feet, Transform.Forward, radius, out var wall)) return false;
        var into = -wall.Normal.Flat();
        if (into.LengthSquared() < 0.0001f) return false;
        into = Vector3.Normalize(into);
        if (Vector3.Dot(into, Transform.Forward) < 0.6f || !FindTop(wall.Point, into, ground, out var top)) return false;
        var height = top - ground;
        if (top < wall.Point.Y - 0.05f || height < mantleMinHeight || height > mantleMaxHeight || top < feet.Y - 0.1f) return false;
        var rise = Math.Max(0.05f, top + 0.06f - feet.Y);
        if (Physics.SphereCast(feet + Vector3.UnitY * (_controller.Height - radius), radius * 0.9f, Vector3.UnitY, rise + 0.05f, ClimbMask, out _)) return false;

        var lip = (wall.Point - into * (radius + 0.03f)) with { Y = top + 0.06f };
        return (move.Y > 0.3f && height <= vaultMaxHeight && TryVault(wall.Point, lip, into, top, radius))
            || TryClimb(wall.Point, lip, into, top, radius);
    }

    private bool FindWall(Vector3 feet, Vector3 forward, float radius, out RayHit nearest)
    {
        nearest = default;
        var found = false;
        foreach (var height in (ReadOnlySpan<float>)[0.35f, 0.8f, 1.2f])
        {
            if (!Physics.Ray(feet + Vector3.UnitY * height, forward, radius + mantleReach, ClimbMask, out var hit)) continue;
            // What physics moves would slip away under the hands.
            if (MathF.Abs(hit.Normal.Y) >= 0.4f || hit.Collider.Live()?.Object.GetInParents<RigidBody>() is { Kinematic: false }) continue;
            if (found && hit.Distance >= nearest.Distance) continue;
            nearest = hit;
            found = true;
        }

        return found;
    }

    private bool FindTop(Vector3 wall, Vector3 into, float ground, out float height)
    {
        height = 0f;
        // Many walls are thinner than a hand reaches.
        foreach (var reach in (ReadOnlySpan<float>)[0.3f, 0.1f])
        {
            var above = (wall + into * reach) with { Y = ground + mantleMaxHeight + 0.35f };
            if (Physics.CheckSphere(above, 0.08f, ClimbMask)) return false;
            if (!Physics.Ray(above, -Vector3.UnitY, mantleMaxHeight + 0.37f - mantleMinHeight, ClimbMask, out var top) || top.Normal.Y < Walkable) continue;
            height = top.Point.Y;
            return true;
        }

        return false;
    }

    private bool TryVault(Vector3 wall, Vector3 lip, Vector3 into, float top, float radius)
    {
        var beyond = (wall + into * (vaultMaxThickness + 0.05f)) with { Y = top - 0.08f };
        if (Physics.CheckSphere(beyond, 0.05f, ClimbMask) || !Physics.Ray(beyond, -into, vaultMaxThickness + 0.05f, ClimbMask, out var far)) return false;
        var thickness = Vector3.Dot(far.Point - wall, into);
        if (thickness <= 0.05f || thickness > vaultMaxThickness) return false;
        var end = (far.Point + into * (radius + 0.15f)) with { Y = top + 0.05f };
        var over = lip + into * (radius + 0.03f + thickness * 0.5f);
        if (!CapsuleFree(end, crouchHeight, radius) || !CapsuleFree(over, crouchHeight, radius) || Fenced(lip, end)) return false;
        _ducking = !CapsuleFree(over, standHeight, radius);
        BeginMantle(vault: true, IsCrouching || !CapsuleFree(end, standHeight, radius), lip, end, into);
        return true;
    }

    private bool TryClimb(Vector3 wall, Vector3 lip, Vector3 into, float top, float radius)
    {
        var above = (wall + into * (radius + 0.12f)) with { Y = top + 0.3f };
        if (!Physics.Ray(above, -Vector3.UnitY, 0.6f, ClimbMask, out var floor) || floor.Normal.Y < Walkable) return false;
        var end = floor.Point + Vector3.UnitY * 0.02f;
        var stands = CapsuleFree(end, standHeight, radius);
        if ((!stands && !CapsuleFree(end, crouchHeight, radius)) || !CapsuleFree(lip, crouchHeight, radius) || Fenced(lip, end)) return false;
        _ducking = false;
        BeginMantle(vault: false, !stands, lip, end, into);
        return true;
    }

    /// <summary>
    /// Something thin stands on the edge, with room for a body before and behind it. A railing is lower than this, and below a lintel the way is free.
    /// </summary>
    private static bool Fenced(Vector3 lip, Vector3 end)
    {
        return Crosses(0.5f) && Crosses(1.25f);

        bool Crosses(float height) => Physics.Line(lip + Vector3.UnitY * height, end with { Y = lip.Y + height }, ClimbMask);
    }

    private static bool CapsuleFree(Vector3 feet, float height, float radius) => !Physics.CheckCapsule(
        feet + Vector3.UnitY * (radius + 0.03f), feet + Vector3.UnitY * Math.Max(radius + 0.04f, height - radius), radius * 0.95f, ClimbMask);

    private void BeginMantle(bool vault, bool crouchAtEnd, Vector3 lip, Vector3 end, Vector3 direction)
    {
        (_mantleStart, _mantleLip, _mantleEnd, _mantleDirection) = (Transform.Position, lip, end, direction);
        _mantleProgress = 0f;
        _mantleTime = Math.Max(0.1f, mantleDuration * (vault ? 0.9f : 1f));
        _mantleExitSpeed = vault ? Math.Clamp(HorizontalSpeed, walkSpeed * 0.8f, sprintSpeed * 0.85f) : 0.6f;
        IsMantling = true;
        _vaulting = vault;
        if (crouchAtEnd) IsCrouching = true;
        _sprintLatched = false;
        _verticalVelocity = 0f;
        // The path leads through the edge.
        _controller!.Enabled = false;
        MantleStarted.Raise(vault);
    }

    private void TickMantle(float delta)
    {
        _mantleProgress += delta / _mantleTime;
        var at = PointAt(Maths.Clamp01(_mantleProgress));
        Velocity = (at - Transform.Position) / Math.Max(delta, 0.0001f);
        Transform.Position = at;
        IsSprinting = true;
        SprintBlend = Maths.MoveTowards(SprintBlend, 1f, 6f * delta);
        if (_mantleProgress >= 1f) EndMantle(completed: true);
    }

    private Vector3 PointAt(float progress)
    {
        if (progress < LipAt)
        {
            var up = progress / LipAt;
            var point = Vector3.Lerp(_mantleStart, _mantleLip, Maths.SmoothStep(0f, 1f, up));
            point.Y = _mantleStart.Y + (_mantleLip.Y - _mantleStart.Y) * (1f - (1f - up) * (1f - up));
            return point;
        }

        var over = (progress - LipAt) / (1f - LipAt);
        var end = Vector3.Lerp(_mantleLip, _mantleEnd, Maths.SmoothStep(0f, 1f, over));
        if (_vaulting) end.Y += 0.06f * MathF.Sin(over * MathF.PI);
        return end;
    }

    private void EndMantle(bool completed)
    {
        IsMantling = IsSprinting = false;
        if (_controller.Exists()) _controller.Enabled = true;
        _mayBeInside = true;
        if (!completed) return;
        _verticalVelocity = _vaulting ? -1f : -2f;
        Velocity = _mantleDirection * _mantleExitSpeed + Vector3.UnitY * _verticalVelocity;
        if (_vaulting) return;
        _groundedTimer = EdgeGrace;
        _lastGroundY = Transform.Position.Y;
        _wasTouching = true;
    }

    /// <summary>Whoever comes down in somebody so large that he isn't pushed out of him at once walks out, and bumps into people again from then on.</summary>
    private void LeaveBodies()
    {
        if (!_mayBeInside || !_controller.Exists()) return;
        _mayBeInside = _controller.IsInside(Bodies);
        _controller.Mask = _mayBeInside ? ~Bodies : Physics.Everything;
    }
}
