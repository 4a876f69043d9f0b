namespace Quellor;

/// <summary>Who has been announced in this run and in this wave, and how many of each kind have come.</summary>
public sealed class ArrivalLedger
{
    private readonly HashSet<string> _thisRun = [], _thisWave = [];
    private readonly HashSet<(string Id, int Body)> _bodies = [];
    private int _wave = int.MinValue;

    public void NewRun()
    {
        _thisRun.Clear();
        NewWave(int.MinValue);
    }

    public void NewWave(int wave)
    {
        if (wave == _wave && wave != int.MinValue) return;
        _wave = wave;
        _thisWave.Clear();
        _bodies.Clear();
    }

    public bool Wants(EnemyIntel card) => card.announce switch
    {
        ArrivalRule.Every => !_thisWave.Contains(card.id),
        ArrivalRule.FirstInRun => !_thisRun.Contains(card.id),
        _ => false,
    };

    public void Note(string id)
    {
        _thisRun.Add(id);
        _thisWave.Add(id);
    }

    /// <summary>False for a body that has been counted.</summary>
    public bool Arrived(string id, int body) => _bodies.Add((id, body));

    /// <summary>"Raiders x3".</summary>
    public string Title(string name, string id)
    {
        var count = 0;
        foreach (var (kind, _) in _bodies)
            if (kind == id) count++;
        if (name.Length == 0 || count < 2) return name;
        var several = name[^1] switch { 's' or 'S' => name, 'y' => $"{name[..^1]}ies", _ => $"{name}s" };
        return $"{several} x{Numbers.Of(count)}";
    }
}
