namespace Quellor;

// Before the report comes, whoever has lost sinks to the side.
public sealed partial class GameOverPanel
{
    private const float FallTime = 1.4f, FallRoll = 15f, FallPitch = -5f;

    private void TiltView(float time)
    {
        if (_data.extracted || PlayerCombat.Local.Live()?.rig.Live() is not { } rig) return;
        var part = GameSettings.HeadBob * UiKit.Edge(0f, FallTime, time);
        rig.cinematicEuler = new Vector3(FallPitch, 0f, FallRoll + 1.2f * MathF.Sin(1.3f * time)) * part;
    }
}
