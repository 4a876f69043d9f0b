namespace Quellor;

/// <summary>Keeps the companions of one leader from talking across each other, and from saying what another has just said.</summary>
public sealed class SquadVoiceGate
{
    /// <summary>Seconds between two speakers; what must be heard waits less.</summary>
    private const float GapCritical = 1.2f, GapNormal = 2.6f;

    private const float EchoWindow = 8f;

    /// <summary>After so many lines in this time, whoever else has only chatter keeps it to himself.</summary>
    private const float BudgetWindow = 15f;

    private const int BudgetLines = 4;

    private readonly Dictionary<CompanionVoice.Line, (int Speaker, float At)> _said = [];
    private readonly (int Speaker, float At)[] _recent = new (int, float)[8];
    private int _next;

    public SquadVoiceGate() => Array.Fill(_recent, (-1, -999f));

    /// <summary>Asks for the floor. Whoever gets it has spoken.</summary>
    /// <param name="speaker">His place in the squad.</param>
    public bool TryClaim(int speaker, CompanionVoice.Line line, int priority, float time)
    {
        var last = _recent[(_next + _recent.Length - 1) % _recent.Length];
        if (last.Speaker >= 0 && last.Speaker != speaker && time - last.At < (priority >= 3 ? GapCritical : GapNormal)) return false;
        if (_said.TryGetValue(line, out var echo) && echo.Speaker != speaker && time - echo.At < EchoWindow) return false;
        if (priority < 2 && _recent.Count(one => time - one.At < BudgetWindow) >= BudgetLines && _recent.Any(one => one.Speaker != speaker && time - one.At < BudgetWindow)) return false;
        _said[line] = _recent[_next] = (speaker, time);
        _next = (_next + 1) % _recent.Length;
        return true;
    }
}
