using System.Globalization;

namespace Quellor;

// What is looked at now and then, and the money that days have brought.
public sealed partial class LiveRuzTracker
{
    /// <summary>Seconds in which nobody can have gone down and been helped up.</summary>
    private const float GivesBackFor = 5f;

    private static readonly string[] CompanionNames = Enum.GetNames<CompanionKind>();

    /// <summary>Who went down, who helped whom up.</summary>
    /// <returns>The player has got up since the last look.</returns>
    private bool LookAtBody(Run run)
    {
        run.stands = run.player.Live()?.health.Live() is { IsAlive: true };
        if (run.net.Live() is { } net)
        {
            var (revives, falls) = (net.ServerStats.revives, net.ServerStats.downs);
            // What a resumed run gives back at its beginning was done before.
            var isNew = Clock.Time - run.since >= GivesBackFor;
            var done = isNew ? revives - run.revivesSeen : 0;
            if (Net.IsClientOnly) done = run.Tracker.Believable.Revives(done, Clock.Time);
            Report(LiveStat.Revives, done);
            Report(LiveStat.ReviveEvents, done);
            // Whoever falls as the wave ends is up at once.
            if (isNew && falls > run.fallsSeen && !run.wasDown && run.stands) (run.wasDown, run.companionHelps, run.downs) = (true, false, run.downs + 1);
            (run.revivesSeen, run.fallsSeen) = (revives, falls);
        }

        if (run.body.Live() is not { } body) return false;
        if (body.IsDowned)
        {
            if (!run.wasDown) run.downs++;
            (run.wasDown, run.companionHelps) = (true, CompanionHelps(body));
            return false;
        }

        var gotUp = run.wasDown && body.health.Live() is { IsAlive: true };
        run.wasDown = false;
        if (!gotUp || Net.IsClientOnly && run.Tracker.Believable.Revives(1, Clock.Time) == 0) return gotUp;
        Report(LiveStat.ReviveEvents);
        if (run.companionHelps) Report(LiveStat.RevivedByCompanion);
        return true;
    }

    private static bool CompanionHelps(Downable body)
    {
        foreach (var companion in CompanionAI.All)
            if (companion.Exists() && body.IsRevivedBy(companion.Object)) return true;
        return false;
    }

    private static void LookAtGuns(Run run)
    {
        const int Mk4 = 4;
        if (run.player.Live() is not { } player) return;
        foreach (var gun in player.slots)
            if (gun is { Tier: >= Mk4 } && gun.data.Exists()) LiveRuz.ReportOne(Achievements.SetMk4, gun.data.Name);
    }

    private void LookAtSquad(Run run)
    {
        var fighters = 0;
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, Destroyed: false }) fighters++;
        foreach (var companion in CompanionAI.All)
        {
            if (!companion.Exists() || companion.IsTeam) continue;
            fighters++;
            if (companion.IsLedBy(run.player)) LiveRuz.ReportOne(Achievements.SetCompanions, CompanionNames[(int)companion.kind]);
        }

        if (run.fullSquad || fighters < FullSquad) return;
        run.fullSquad = true;
        if (CountsOnce(LiveRuz.D.fullSquadRuns)) Report(LiveStat.FullSquadMatches);
    }

    /// <summary>At the end of the first wave, once a match. Only the host's own money is real.</summary>
    private static void PayCash(Run run)
    {
        // Nobody goes on with a repeated lesson another day: the supply waits for a run that is saved. Whoever is out buys nothing more.
        if (run.gotCash || TutorialState.Replay || WaveDirector.I.Live() is { Extracted: true } || !Net.IsServer || run.player.Live()?.wallet.Live() is not { IsMirror: false } wallet) return;
        run.gotCash = true;
        var amount = LiveRuz.TakeCash(RunSave.RunId, run.Map);
        if (amount == 0) return;
        wallet.Add(amount, new PayReason(PayKind.Other, "DAILY SUPPLY"));
        var left = LiveRuz.D.supply.cash;
        var rest = left > 0 ? string.Create(CultureInfo.InvariantCulture, $"  (${left:N0} for later matches)") : "";
        run.player!.ShowToast(string.Create(CultureInfo.InvariantCulture, $"Daily supply: +${amount:N0}{rest}"));
    }

    /// <summary>The next wave runs: the run was saved before it, or goes on without a save.</summary>
    private static void SettleCash(Run run)
    {
        if (run.gotCash && WaveDirector.I.Live() is { Phase: WavePhase.Active }) LiveRuz.SettleCash();
    }
}
