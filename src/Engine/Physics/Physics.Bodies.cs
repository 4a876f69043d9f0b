namespace Quellor.Engine;

// Where bodies have their place in the frame.
public static partial class Physics
{
    private const int StepsBetweenRenewals = 25;

    private static int _steps;

    [LoadHook(LoadPhase.CodeLoaded, -50)]
    internal static void HookLoop()
    {
        Loop.On(FramePhase.Physics, "Physics", Step);
        Loop.On(FramePhase.Input, "Bodies", Simulation.Show, -100);
        // Nothing of the last scene is remembered for having moved.
        Scenes.Loaded += static _ => Follow();
    }

    private static void Step()
    {
        Simulation.Step();
        if (++_steps % StepsBetweenRenewals == 0) World.Renew();
    }

    private static void ResetBodies()
    {
        Simulation.Reset();
        _steps = 0;
    }
}
