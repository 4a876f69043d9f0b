using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What spoils a climb for those who play it: nothing to shoot at, fights without end, enemies who stand about, frames that one feels.</summary>
internal sealed class ClimbWatch
{
    /// <summary>Milliseconds of a frame that everybody sees.</summary>
    public const double LongFrame = 33d;

    /// <summary>Seconds in which nobody shoots and nobody is hurt, on either side.</summary>
    public const float Dull = 40f;

    /// <summary>Seconds in which nobody dies and no boss loses a tenth of his health.</summary>
    public const float Stuck = 180f;

    /// <summary>Seconds without a shot or a step.</summary>
    private const float Stands = 60f;

    private const double FirstMinute = 60d;

    private readonly IdleWatch _idle = new(Stands);
    private readonly Standstills _standstills = new();
    /// <summary>Whenever something is loaded it has its first minute.</summary>
    private double _began = Clock.PreciseTime;

    private (int, int, int) _state;
    private int _shots;
    private readonly List<(string Name, double Time)> _marks = [];
    private (int Young, int Middle, int Full, (double Kernel, long Pages) Foreign) _frame;
    private int _processor;

    /// <summary>Who takes how long is told by the stations between them.</summary>
    public ClimbWatch()
    {
        Scenes.Loaded += _ => _began = Clock.PreciseTime;
        foreach (var (phase, before) in (ReadOnlySpan<(FramePhase, string)>)[(FramePhase.Input, "packets and fixed steps"), (FramePhase.Navigation, "updates"), (FramePhase.Animation, "navigation"), (FramePhase.BeforeDraw, "animation and late updates"), (FramePhase.FrameEnd, "canvases")])
            Loop.On(phase, "watch", () => Mark(before), int.MinValue);
    }

    public Longest Quiet { get; } = new();

    public Longest WithoutProgress { get; } = new();

    /// <summary>From its first enemy to its last.</summary>
    public Longest WholeWave { get; } = new();

    public int StoodAbout => _idle.Findings.Count;

    public int LongFrames { get; private set; }

    /// <summary>Frames that were long only because the machine stood still.</summary>
    public int StoodStill { get; private set; }

    public double Slowest { get; private set; }

    public int SlowestIn { get; private set; }

    private static int Wave => WaveDirector.I.Live()?.CurrentWave ?? 0;

    public void BeginFrame()
    {
        _frame = (GC.CollectionCount(0), GC.CollectionCount(1), GC.CollectionCount(2), WorkClock.Foreign);
        _standstills.Look();
        _processor = Thread.GetCurrentProcessorId();
        _marks.Clear();
        Mark("");
    }

    /// <summary>Only work counts: neither what other programs take, nor the compiler, who has done his part before players get the game.</summary>
    public void EndFrame()
    {
        if (Clock.PreciseTime - _began < FirstMinute) return;
        Mark("the rest");
        var took = _marks[^1].Time - _marks[0].Time;
        if (took > LongFrame && Math.Max(_standstills.Of(_processor), _standstills.Of(Thread.GetCurrentProcessorId())) is var still && still > LongFrame && took - still < LongFrame)
        {
            StoodStill++;
            Console.WriteLine($"  {took:0} ms in wave {Wave}, in which the machine stood still for {still:0}");
            return;
        }

        if (took > Slowest) (Slowest, SlowestIn) = (took, Wave);
        if (took <= LongFrame) return;
        LongFrames++;
        var most = Enumerable.Range(1, _marks.Count - 1).MaxBy(i => _marks[i].Time - _marks[i - 1].Time);
        Console.WriteLine($"  {took:0} ms in wave {Wave}, {WaveDirector.I.Live()?.Phase}, {EnemyAI.Alive.Count} enemies, {_marks[most].Time - _marks[most - 1].Time:0} of them for {_marks[most].Name}"
            + $", {WorkClock.Foreign.Kernel - _frame.Foreign.Kernel:0} for the system's kernel, {WorkClock.Foreign.Pages - _frame.Foreign.Pages} new pages of memory, collections {GC.CollectionCount(0) - _frame.Young}/{GC.CollectionCount(1) - _frame.Middle}/{GC.CollectionCount(2) - _frame.Full}{(GC.CollectionCount(0) == _frame.Young ? "" : Collected())}");
    }

    private static string Collected()
    {
        var last = GC.GetGCMemoryInfo(GCKind.Any);
        return $" (the last{(last.Concurrent ? ", in the background," : last.Compacted ? ", compacting," : "")} stopped the game for {last.PauseDurations[0].TotalMilliseconds:0.0} ms and kept {last.PromotedBytes / 1048576f:0.0} MB)";
    }

    private void Mark(string name) => _marks.Add((name, WorkClock.Milliseconds));

    /// <summary>Once a second.</summary>
    /// <param name="shots">That the players have fired so far.</param>
    public void Look(int shots)
    {
        var (director, now) = (WaveDirector.I!, Clock.PreciseTime);
        if (director.Phase != WavePhase.Active)
        {
            Quiet.Begin(now);
            WithoutProgress.Begin(now);
            WholeWave.Begin(now);
            return;
        }

        // With the last of them gone, the way to the helicopter is left.
        if (shots != _shots || AnybodyFights() || director.Extraction == ExtractPhase.Board) Quiet.Begin(now);
        _shots = shots;
        var state = (director.CurrentWave, director.EnemiesRemaining, (int)EnemyAI.Alive.Sum(static enemy => enemy.IsBoss ? enemy.Health!.Fraction * 10f : 0f));
        if (state != _state) WithoutProgress.Begin(now);
        _state = state;
        var stood = StoodAbout;
        _idle.Look();
        foreach (var finding in _idle.Findings.Skip(stood)) Console.WriteLine($"  Stands about: {finding}");
        WholeWave.Note(now, Wave, float.MaxValue);
        Tell(Quiet.Note(now, Wave, Dull), "Nothing to shoot at");
        Tell(WithoutProgress.Note(now, Wave, Stuck), "No progress");
    }

    /// <summary>Somebody has fired or was hurt within the last second.</summary>
    internal static bool AnybodyFights()
    {
        var since = Clock.Time - 1f;
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Health.Live()?.LastDamageTime >= since || enemy.LastShotTime >= since) return true;
        foreach (var body in Combatant.PlayerSide)
            if (body.health.Live()?.LastDamageTime >= since) return true;
        return false;
    }

    private static void Tell(bool due, string what)
    {
        if (!due) return;
        var director = WaveDirector.I!;
        Console.WriteLine($"  {what} in wave {director.CurrentWave} ({director.WaveName}), {director.EnemiesRemaining - EnemyAI.Alive.Count} to come, players at {string.Join(", ", GameSession.I!.players.Select(static player => $"{player.Transform.Position:0}"))}");
        foreach (var enemy in EnemyAI.Alive) Console.WriteLine($"    {enemy.ServerStallDiag(null, GameSession.I!.players[0].Object.Get<Combatant>())}");
    }

    /// <summary>The longest of many waits, and in which wave it was.</summary>
    internal sealed class Longest
    {
        private double _since;
        private bool _told;

        public float Seconds { get; private set; }

        public int Wave { get; private set; }

        public void Begin(double now) => (_since, _told) = (now, false);

        /// <summary>True once for each wait that lasts too long.</summary>
        public bool Note(double now, int wave, float tooLong)
        {
            var waited = (float)(now - _since);
            if (waited > Seconds) (Seconds, Wave) = (waited, wave);
            if (_told || waited <= tooLong) return false;
            return _told = true;
        }
    }
}
