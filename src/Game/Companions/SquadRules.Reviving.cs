namespace Quellor;

// Who goes to whom when several are down: the most urgent first, the nearest goes, and nobody changes his mind for a few steps.
public static partial class SquadRules
{
    public const int MaxSquad = 4, MaxBodies = 4;

    /// <summary>Seconds that another one must be sooner there to take over.</summary>
    private const float StickSeconds = 1.5f;

    /// <summary>One companion's part in it.</summary>
    /// <param name="Kneels">At which body he already is; -1 for none.</param>
    public record struct Helper(bool Stands, int Kneels = -1)
    {
        /// <summary>The body that he goes to, or -1.</summary>
        public int Body { get; set; } = -1;
    }

    /// <param name="reach">Seconds from each companion to each body (body by body); below 0 when he can't.</param>
    /// <param name="current">For each body, who was on his way; -1 for nobody.</param>
    public static void AssignRevivers(Span<Helper> squad, ReadOnlySpan<float> reach, ReadOnlySpan<int> current)
    {
        // Nobody lets go of whom he is helping up: while he does, the others bleed on and would seem more urgent, in turns.
        var helped = 0;
        foreach (ref var helper in squad)
            if (helper is { Stands: true, Kneels: >= 0 } && helper.Kneels < current.Length) helped |= 1 << (helper.Body = helper.Kneels);
        for (var body = 0; body < current.Length; body++)
        {
            if ((helped & 1 << body) != 0) continue;
            var chosen = PickReviver(squad, reach.Slice(body * squad.Length, squad.Length), current[body]);
            if (chosen >= 0) squad[chosen].Body = body;
        }
    }

    private static int PickReviver(ReadOnlySpan<Helper> squad, ReadOnlySpan<float> reach, int current)
    {
        var best = -1;
        for (var i = 0; i < squad.Length; i++)
            if (squad[i] is { Stands: true, Body: < 0 } && reach[i] >= 0f && (best < 0 || reach[i] < reach[best])) best = i;

        var stays = best >= 0 && current >= 0 && current != best && squad[current] is { Stands: true, Body: < 0 } && reach[current] >= 0f && reach[current] <= reach[best] + StickSeconds;
        return stays ? current : best;
    }
}
