namespace Quellor.Engine;

/// <summary>All agents that run, and the paths they wait for. Moves them after the components' updates.</summary>
internal static class AgentCrowd
{
    /// <summary>
    /// How much may be searched in one frame, in <see cref="Navigation.SearchWork"/>: about a millisecond, some fifteen paths.
    /// The rest of the requests waits for the next frame.
    /// </summary>
    private const int WorkAFrame = 5000;

    private static readonly List<NavigationAgent> Members = [];
    private static readonly Queue<NavigationAgent> Requests = new();

    public static Items<NavigationAgent> All => new(Members);

    public static void Add(NavigationAgent agent) => Members.Add(agent);

    public static void Remove(NavigationAgent agent) => Members.Remove(agent);

    public static void Request(NavigationAgent agent) => Requests.Enqueue(agent);

    private static void Step()
    {
        if (Navigation.Mesh is not { } mesh) return;
        var end = Navigation.SearchWork + WorkAFrame;
        while (Navigation.SearchWork < end && Requests.TryDequeue(out var agent)) agent.AnswerRequest();
        if (Clock.Delta <= 0f) return;
        // Everybody decides on what all did in the last frame, so that nobody's place in the list matters.
        for (var i = 0; i < Members.Count; i++) Members[i].Decide(mesh);
        for (var i = 0; i < Members.Count; i++) Members[i].GiveWay(Members);
        for (var i = 0; i < Members.Count; i++) Members[i].Walk(mesh.Cells);
    }

    [LoadHook(LoadPhase.CodeLoaded, -70)]
    internal static void HookLoop() => Loop.On(FramePhase.Navigation, "Navigation agents", Step);

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics()
    {
        Members.Clear();
        Requests.Clear();
    }
}
