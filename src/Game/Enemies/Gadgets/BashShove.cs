namespace Quellor;

/// <summary>Pushes somebody away within a fifth of a second, on the machine that moves him.</summary>
public sealed class BashShove : Component
{
    private const float Seconds = 0.22f;

    private Vector3 _push;
    private float _left;

    /// <param name="push">Metres.</param>
    public static void Apply(NetworkObject? body, Vector3 push)
    {
        if (body is not { IsOwner: true }) return;
        var shove = body.Object.GetOrAdd<BashShove>();
        (shove._push, shove._left, shove.Enabled) = (push, Seconds, true);
    }

    protected override void OnUpdate()
    {
        var before = _left;
        _left = Math.Max(0f, _left - Clock.Delta);
        // Fast at first: what is left of the way falls with the square of the time.
        var step = _push * ((before * before - _left * _left) / (Seconds * Seconds));
        if (Object.Get<CharacterController>() is { Running: true } body) body.Move(step);
        else Object.Get<NavigationAgent>()?.Move(step);
        if (_left <= 0f) Enabled = false;
    }
}
