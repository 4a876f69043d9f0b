namespace Quellor.Content;

/// <summary>Breathes a little, and leans towards the pointer, so that the picture behind the menu lives.</summary>
internal sealed class MenuCamera : Component
{
    private static readonly Vector3 Place = new(0.6f, 1.45f, -5.2f);
    private static readonly Vector3 Aim = new(1.55f, 1.42f, 4f);

    private Vector2 _lean;

    protected override void OnStarted() => Pose(0f);

    protected override void OnUpdate()
    {
        var middle = new Vector2(Screen.Width, Screen.Height) * 0.5f;
        var wanted = Mouse.Position == Vector2.Zero ? Vector2.Zero : Vector2.Clamp((Mouse.Position - middle) / middle, -Vector2.One, Vector2.One);
        _lean = Vector2.Lerp(_lean, wanted, 1f - MathF.Exp(-2f * Clock.UnscaledDelta));
        Pose(Clock.UnscaledTime);
    }

    private void Pose(float time)
    {
        var breath = new Vector3(MathF.Sin(time * 0.23f) * 0.10f, MathF.Sin(time * 0.31f) * 0.04f, 0f);
        Transform.Position = Place + breath + new Vector3(_lean.X * 0.12f, _lean.Y * 0.05f, 0f);
        Transform.LookAt(Aim);
    }
}
