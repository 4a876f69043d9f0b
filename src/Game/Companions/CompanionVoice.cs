namespace Quellor;

/// <summary>
/// What a companion says. The host decides whether he may speak now and which words he takes; every peer then lets him be heard and read as
/// its own player stands. All of them share one channel with the announcer.
/// </summary>
public sealed partial class CompanionVoice : NetworkComponent
{
    /// <summary>Nobody repeats himself sooner, in seconds, except where an answer is expected.</summary>
    private const float LineRepeat = 20f;

    /// <summary>The same of what is said most, by who has only one way to say it.</summary>
    private const float OnlyWordsRepeat = 40f;

    /// <summary>Seconds between two lines of one speaker: chatter, and what is worth saying.</summary>
    private const float ChatterGap = 4f, Gap = 0.7f;

    /// <summary>So many lines in this time are enough chatter.</summary>
    private const float BudgetWindow = 15f;

    private const int BudgetLines = 3;

    private static readonly RemoteCall<CompanionVoice, (Line line, byte variant, Vector3 about)> Speech = new(SendTo.Everyone, (voice, said) => voice.Show(said.line, said.variant, said.about));

    private static readonly Dictionary<ulong, SquadVoiceGate> Gates = [];

    private readonly Dictionary<Line, (float At, int Variant)> _said = [];
    private readonly float[] _recent = [-99f, -99f, -99f, -99f, -99f, -99f];
    private int _next;
    private CompanionAI _owner = null!;

    public static List<CompanionVoice> All { get; } = new(8);

    public bool IsWren => _owner.kind == CompanionKind.Wren;

    private float LastAny => _recent[(_next + _recent.Length - 1) % _recent.Length];

    /// <summary>Host: says something, if it is time and he has words for it.</summary>
    /// <param name="about">The place that it is about.</param>
    public bool Say(Line line, Vector3 about)
    {
        if (!IsServer || !IsSpawned || Choose(line, about, Clock.Time) is not { } chosen) return false;
        Speech.Send(this, (chosen.Line, chosen.Variant, about));
        return true;
    }

    private (Line Line, byte Variant)? Choose(Line asked, Vector3 about, float now)
    {
        if ((IsWren ? asked : CompanionVoiceScript.ScriptLine(_owner.kind, asked, _owner.IsBeforeLeader(about))) is not { } line || Texts(_owner.kind, line) is not { Length: > 0 } texts) return null;
        // The occasion decides how urgent it is, also when he has only the words of another.
        var (priority, cooldown, _) = Table.GetValueOrDefault(asked, Table.GetValueOrDefault(line));
        var (saidAt, last) = _said.GetValueOrDefault(line, (-99f, -1));
        var (askedAt, _) = _said.GetValueOrDefault(asked, (-99f, -1));
        var rests = Answers(asked) ? cooldown : Math.Max(cooldown, texts.Length > 1 || !IsHeardMost(line) ? LineRepeat : OnlyWordsRepeat);
        if (now - Math.Max(saidAt, askedAt) < rests) return null;
        if (priority < 3 && now - LastAny < (priority < 2 ? ChatterGap : Gap)) return null;
        if (priority < 2 && _recent.Count(at => now - at < BudgetWindow) >= BudgetLines) return null;
        // Asked last: what is refused for another reason costs the squad nothing.
        if (!MayInterrupt(asked, priority, now)) return null;
        var variant = Dice.Effects.Range(0, texts.Length);
        if (variant == last) variant = (variant + 1) % texts.Length;
        // The others speak of a wave before it.
        if (line == Line.WaveStart && WaveDirector.I.Live() is { } director && director.CurrentWave <= Math.Max(director.startWave, 1)) variant = 0;
        _said[asked] = _said[line] = (now, variant);
        _recent[_next] = now;
        _next = (_next + 1) % _recent.Length;
        return (line, (byte)variant);
    }

    private bool MayInterrupt(Line line, int priority, float now)
    {
        if (CompanionAI.CountOf(_owner.LeaderClientId) < 2) return true;
        if (!Gates.TryGetValue(_owner.LeaderClientId, out var gate)) Gates[_owner.LeaderClientId] = gate = new SquadVoiceGate();
        return gate.TryClaim(_owner.SquadSlot, line, priority, now);
    }

    /// <summary>Who gives an order or is helped up waits for a word.</summary>
    private static bool Answers(Line line) => line is >= Line.FocusDown and <= Line.Respawned or >= Line.GiftThanks and <= Line.TierVeteran;

    private static bool IsHeardMost(Line line) => line is Line.Contact or Line.Reloading;

    protected override void OnCreated() => _owner = Object.Get<CompanionAI>()!;

    protected override void OnSpawned() => All.Add(this);

    protected override void OnDespawned() => All.Remove(this);

    protected override void OnDestroyed() => All.Remove(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        All.Clear();
        Gates.Clear();
        CuesSaid.Clear();
    }
}
