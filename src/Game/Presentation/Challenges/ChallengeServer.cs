/*
 * Runs a fixed array of slots, each holding one challenge with its state, progress and reward.
 * OnPush chooses the kinds for a wave and begins them; kills, wounds and Tick then move the
 * progress through SetProgress, which hands a slot that reaches its goal to Complete. Complete
 * pays and may start a timer, on which Tick begins the same kind again. OnPhase ends what is left
 * and must see the Active phase before the first push, because that phase empties the slots and
 * restarts the push count.
 */
namespace Quellor;

/// <summary>
/// Host: sets the squad two short challenges a wave, counts what it does for them, pays every player, and offers what is done once more for
/// more money. Everybody is told of each change.
/// </summary>
public sealed partial class ChallengeServer
{
    /// <summary>Seconds until a challenge that was done comes again.</summary>
    private const float RearmAfter = 2.5f;

    private readonly Slot[] _slots = [.. Enumerable.Range(0, ChallengeRules.Slots).Select(static number => new Slot(number))];
    /// <summary>
    /// Completions of each kind since the last ForgetWave; they set both the next reward and
    /// whether the kind comes back.
    /// </summary>
    private readonly Dictionary<ChallengeKind, int> _done = [];
    private readonly List<EnemyRole> _roles = new(9);
    private ChallengeKind[] _lastKinds = [];
    private int _pushes;

    private sealed class Slot(int number)
    {
        public ChallengeKind Kind;
        public ChallengeState State;
        public int Progress, Reward;
        public float LastKill;

        /// <summary>Game time at which it is offered again; 0 for never.</summary>
        public float RearmAt;

        public ChallengeUpdate Now => new(number, Kind, State, Progress, ChallengeRules.Goal(Kind), Reward);

        public bool Runs(ChallengeKind kind) => State == ChallengeState.Active && Kind == kind;
    }

    public IEnumerable<ChallengeUpdate> Slots => _slots.Select(static slot => slot.Now);

    public void ResetMatch()
    {
        // Nothing is sent here, unlike the changes that go through Tell.
        foreach (var slot in _slots) (slot.Kind, slot.State, slot.RearmAt) = (ChallengeKind.None, ChallengeState.Hidden, 0f);
        _lastKinds = [];
        ForgetWave();
    }

    public void OnPhase(WavePhase phase)
    {
        foreach (var slot in _slots)
        {
            // Any change of phase cancels a pending return, so a challenge done late in a wave
            // can't begin again after it.
            slot.RearmAt = 0f;
            if (phase is WavePhase.WaveComplete or WavePhase.Halted && slot.State == ChallengeState.Active) Tell(slot, ChallengeState.Failed);
            // Told before the next line wipes the kind, so that the update still names the
            // challenge to hide.
            if (phase == WavePhase.Intermission && slot.Kind != ChallengeKind.None) Tell(slot, ChallengeState.Hidden);
            if (phase is WavePhase.Intermission or WavePhase.Active) (slot.Kind, slot.State) = (ChallengeKind.None, ChallengeState.Hidden);
        }

        if (phase == WavePhase.Active) ForgetWave();
    }

    /// <summary>The first push of a wave brings its challenges.</summary>
    public void OnPush()
    {
        // A first slot that Set has already filled is left alone, and the push still counts, so
        // later pushes bring nothing either.
        if (++_pushes > 1 || _slots[0].Kind != ChallengeKind.None) return;
        var wave = Math.Max(1, WaveDirector.I.Live()?.CurrentWave ?? 1);
        WaveTitleCard.RolesIn(wave, _roles);
        var options = ChallengeRules.Options(wave, _roles.Exists(static role => EnemyArchetype.Of(role).Is(EnemyTraits.LaysMines)));
        // Nobody knows which buttons a partner has.
        if (!MobileControlSettings.MayStrike) options.Remove(ChallengeKind.ColdSteel);
        Set(ChallengeRules.Choose(options, _lastKinds, Dice.Rules));
    }

    /// <summary>One for each slot.</summary>
    public void Set(params ChallengeKind[] kinds)
    {
        // Kept across waves so that the next choice can take them into account; only ResetMatch
        // empties it. There may be no more kinds than slots, or the loop runs past the array.
        _lastKinds = kinds;
        for (var i = 0; i < kinds.Length; i++) Begin(_slots[i], kinds[i]);
    }

    public void Tick(float delta)
    {
        Forget();
        WatchSappers(delta);
        foreach (var slot in _slots)
        {
            if (slot.RearmAt <= 0f || Clock.Time < slot.RearmAt) continue;
            // Cleared before the check: a challenge that can't be done any more is dropped, not
            // asked about again in each tick.
            slot.RearmAt = 0f;
            if (WaveDirector.I.Live() is { Phase: WavePhase.Active } director && CanBeDone(slot.Kind, director)) Begin(slot, slot.Kind);
        }
    }

    /// <summary>Tells who joins late what the squad is at.</summary>
    public void ShowTo(ulong newcomer)
    {
        foreach (var slot in _slots)
            if (slot.State == ChallengeState.Active) PresentationNet.Challenge(slot.Now, newcomer);
    }

    private void Begin(Slot slot, ChallengeKind kind)
    {
        (slot.Kind, slot.Progress, slot.LastKill, slot.RearmAt) = (kind, 0, 0f, 0f);
        slot.Reward = ChallengeRules.Reward(_done.GetValueOrDefault(kind));
        // Otherwise kills made before the start would count towards the new burst.
        if (kind == ChallengeKind.Wipeout) _burst.Clear();
        Tell(slot, ChallengeState.Active);
    }

    private void SetProgress(Slot slot, int progress)
    {
        // Forget passes the same value in tick after tick; without this each of them would send an
        // update.
        if (progress == slot.Progress) return;
        slot.Progress = progress;
        if (progress < ChallengeRules.Goal(slot.Kind)) PresentationNet.Challenge(slot.Now);
        else Complete(slot);
    }

    private void Complete(Slot slot)
    {
        slot.Progress = ChallengeRules.Goal(slot.Kind);
        var done = _done[slot.Kind] = _done.GetValueOrDefault(slot.Kind) + 1;
        // With a limit of 3, the first and second completion bring the challenge back and the
        // third doesn't.
        if (done < ChallengeRules.MaxRepeatMultiplier) slot.RearmAt = Clock.Time + RearmAfter;
        if (GameSession.I.Live() is { } session)
            foreach (var player in session.players)
                if (player.Exists()) Pay(player, slot.Reward);
        Tell(slot, ChallengeState.Complete);
    }

    private static void Pay(PlayerCombat player, int reward)
    {
        var reason = new PayReason(PayKind.Other, "CHALLENGE");
        if (Economy.I.Live() is { } economy) economy.Award(player, reward, reason);
        else player.wallet.Live()?.Add(reward, reason);
    }

    private static void Tell(Slot slot, ChallengeState state)
    {
        // Set first, because Now copies the state into the update.
        slot.State = state;
        PresentationNet.Challenge(slot.Now);
    }

    private void ForgetWave()
    {
        _pushes = 0;
        _done.Clear();
        _planted.Clear();
        _burst.Clear();
    }
}
