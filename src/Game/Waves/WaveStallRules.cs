namespace Quellor;

/// <summary>
/// When the last one or two of a wave and the squad don't find each other: first they are sent hunting, then they are brought near. When they do,
/// and shoot at each other without end, they storm.
/// </summary>
public static class WaveStallRules
{
    public const float RelocateEvery = 20f;

    internal const int TailMax = 2;

    /// <summary>Nobody is to look for an enemy much longer than twice this, and he needs some time to come.</summary>
    internal const float HuntAfter = 10f;

    /// <summary>Seconds after which a gunship that finds no fight has soldiers sent, and after which it leaves the rest to them.</summary>
    private const float SendsSoldiersAfter = 10f, LeavesToThemAfter = 20f;

    /// <summary>All of that comes so much sooner when nobody else is there to fight.</summary>
    private const float SoonerAlone = 5f;

    /// <summary>Seconds under a roof after which soldiers come although the squad fights a boss: longer than anybody takes cover who fights it himself.</summary>
    private const float SendsIntoFightAfter = 16f;

    /// <summary>A boss stays, and sends more.</summary>
    private const float BossSendsEvery = 25f;

    private const int BossSendsAtMost = 8;

    /// <summary>Nobody plays on for much longer with nothing to shoot at.</summary>
    private const float HomeAfter = 16f, RelocateAfter = 30f;

    /// <summary>A boss that flies tries for longer to get at somebody, and never leaves in the middle of a fight, unless it goes on for ever.</summary>
    private const float BossHomeAfter = 90f, BossSeenEnoughAfter = 300f, BossStaysAfterHit = 30f, BossHereAtMost = 600f;

    /// <summary>Wounds heal, so two who only scratch each other now and then would go on for ever.</summary>
    private const float StormAfter = 75f;

    /// <summary>A gunship over a squad that shoots at it now and then, and never brings it down, has seen enough.</summary>
    private const float SeenEnoughAfter = 120f, HereAtMost = 90f;

    /// <summary>Seconds on the way to the squad.</summary>
    private const float LongestWay = 8f;

    internal const float CloseMin = 5f;
    private const float DiagEvery = 30f;

    /// <summary>Whoever waits at a post of his own keeps everybody waiting, so he comes sooner than others.</summary>
    private const float LeavesPostAfter = 3f;

    /// <summary>Seconds without an enemy in his own sight after which those who come for a player are brought further on their way: from the far end of a map they would need too long.</summary>
    private const float HurriesAfter = 8f;

    public enum Act { None, Hunt, Relocate, Storm }

    /// <summary>Kept by whoever asks; all zero at rest.</summary>
    public struct Clock
    {
        public float since;
        public float lastActAt;

        /// <summary>0 waiting, 1 hunting, 2 relocating.</summary>
        public int stage;

        public int aliveSeen;
        public bool running;

        /// <summary>When the latest of them fell.</summary>
        public float fewSince;

        public bool storming;
    }

    /// <param name="goesOn">The wave wouldn't end with its last enemy anyway.</param>
    public static bool InTail(bool active, bool allSpawned, int alive, bool goesOn) => active && allSpawned && alive is >= 1 and <= TailMax && !goesOn;

    /// <param name="progress">Somebody was hurt, on either side.</param>
    public static Act Step(ref Clock clock, bool inTail, int alive, bool progress, float now)
    {
        if (!inTail)
        {
            clock = default;
            return Act.None;
        }

        if (!clock.running || clock.aliveSeen != alive)
        {
            clock = new Clock { since = now, lastActAt = now, fewSince = now, aliveSeen = alive, running = true };
            return Act.None;
        }

        if (progress)
        {
            (clock.since, clock.lastActAt, clock.stage) = (now, now, 0);
            if (clock.storming || now - clock.fewSince < StormAfter) return Act.None;
            clock.storming = true;
            return Act.Storm;
        }

        var due = clock.stage switch
        {
            0 => now - clock.since >= HuntAfter,
            1 => now - clock.since >= RelocateAfter,
            _ => now - clock.lastActAt >= RelocateEvery,
        };
        if (!due) return Act.None;
        clock.lastActAt = now;
        clock.stage = Math.Min(clock.stage + 1, 2);
        return clock.stage == 1 ? Act.Hunt : Act.Relocate;
    }

    /// <param name="idle">Seconds for which it has found no fight.</param>
    /// <param name="missed">Seconds for which somebody under a roof has seen neither it nor anybody else, though his squad may fight it.</param>
    /// <param name="times">That it has done so.</param>
    /// <param name="since">Seconds since the last time.</param>
    public static bool SendsSoldiers(float idle, float missed, bool alone, int times, float since, bool isBoss) =>
        (idle >= SendsSoldiersAfter - (alone ? SoonerAlone : 0f) || missed >= SendsIntoFightAfter) && (times == 0 || (isBoss && times < BossSendsAtMost && since >= BossSendsEvery));

    public static bool LeavesToSoldiers(float idle, bool alone) => idle >= LeavesToThemAfter - (alone ? SoonerAlone : 0f);

    /// <summary>Marksmen and crews leave their posts when hardly anybody else keeps the wave open.</summary>
    /// <param name="others">Enemies who come by themselves.</param>
    /// <param name="calm">Seconds since anybody was hurt.</param>
    public static bool LeavesPosts(int others, float calm) => others <= TailMax && calm >= LeavesPostAfter;

    /// <param name="lonely">Seconds for which a player has had nobody in sight.</param>
    public static bool Hurries(float lonely) => lonely >= HurriesAfter;

    /// <param name="lonely">Seconds for which a player has had nobody in sight, with only bosses left.</param>
    public static bool SendsBosses(float lonely) => lonely >= HuntAfter;

    /// <summary>The boss fights another player. Two who keep far apart would else only see him turn round: he would go to and fro between them, and fight neither.</summary>
    /// <param name="lonely">Seconds for which the one who waits has had nobody in sight.</param>
    public static bool BossLeavesPlayer(float lonely) => lonely >= 2f * HuntAfter;

    /// <summary>The boss fights this very player, and neither finds the other.</summary>
    /// <param name="unhurtFor">Seconds since anybody hit the boss.</param>
    public static bool BossComesOut(float lonely, float unhurtFor) => Math.Min(lonely, unhurtFor) >= RelocateAfter;

    /// <summary>An aircraft can't be brought nearer, and needs some time to be gone.</summary>
    /// <param name="hereFor">Seconds since it came.</param>
    public static bool GivesUp(in Clock clock, float now, float hereFor = 0f) => now - clock.since >= HomeAfter || now - clock.fewSince >= SeenEnoughAfter || hereFor >= HereAtMost;

    /// <summary>A boss that flies stays as long as somebody fights it, up to a point.</summary>
    /// <param name="unhurtFor">Seconds since somebody hit it.</param>
    /// <param name="sparedFor">Seconds since a player himself did.</param>
    /// <param name="hereFor">Seconds since it came.</param>
    public static bool BossGivesUp(float unhurtFor, float sparedFor, float hereFor) =>
        hereFor >= BossHereAtMost || (sparedFor >= BossStaysAfterHit && (Math.Min(unhurtFor, hereFor) >= BossHomeAfter || hereFor >= BossSeenEnoughAfter));

    /// <summary>They stay where they are. Crews leave their posts: who has nobody left to cover them comes himself.</summary>
    public static bool Exempt(bool flies, bool wounded) => flies || wounded;

    /// <param name="closed">Metres that an enemy has come nearer since the last act; the largest float for one that is new to it.</param>
    public static bool NeedsRelocate(bool onGround, bool hasWay, float closed) => !onGround || !hasWay || closed < CloseMin;

    /// <param name="way">Metres on foot to the squad.</param>
    /// <param name="speed">Metres a second.</param>
    public static bool IsFarBehind(float way, float speed) => way > LongestWay * speed;

    public static bool DiagDue(bool active, int remaining, float now, float last) => active && remaining is >= 1 and <= TailMax && now - last >= DiagEvery;
}
