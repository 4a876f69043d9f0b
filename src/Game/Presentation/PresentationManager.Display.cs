namespace Quellor;

// What the commentary puts on the screen: the title of a wave, news, and marks over the last enemies.
public sealed partial class PresentationManager
{
    /// <summary>So many are hunted down with marks, after they had this long to come by themselves.</summary>
    private const int LastEnemies = 2;
    private const float MarkAfter = 10f;

    private const float MarkHeight = 2.3f;

    private readonly List<EnemyAI> _lastEnemies = new(LastEnemies);
    private UiRect? _hud;
    private WaveTitleCard _card = null!;
    private WorldMarkers _markers = null!;
    private StationMarkers _stations = null!;
    private KillFeed _feed = null!;
    private bool _titleDue;
    private float _lastEnemyTime;
    private float _lastEnemyScan;

    internal void OnCallout(string title, string sub, CalloutStyle style)
    {
        if (_hud.Exists()) _feed.Push(title, sub, style);
    }

    private void TickDisplay(WaveDirector? director)
    {
        if (PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
        if (root != _hud)
        {
            _hud = root;
            _card = new WaveTitleCard(root);
            _markers = new WorldMarkers(root);
            _stations = new StationMarkers(root);
            _feed = new KillFeed(root);
        }

        // By now all values of a wave that just began have come in.
        if (_titleDue && director is { Phase: WavePhase.Active }) _card.Show(director.CurrentWave, director.WaveName, director.Modifier);
        _titleDue = false;
        _card.Tick();
        _feed.Tick();
        _markers.Begin();
        MarkLastEnemies(director);
        ExtractionPresenter.Mark(_markers);
        CarePackage.Mark(_markers);
        _markers.End();
        _stations.Tick(director);
    }

    private void MarkLastEnemies(WaveDirector? director)
    {
        if (director is not { Phase: WavePhase.Active, EnemiesRemaining: >= 1 and <= LastEnemies })
        {
            _lastEnemyTime = 0f;
            return;
        }

        _lastEnemyTime += Clock.Delta;
        if (_lastEnemyTime < MarkAfter || PlayerCombat.Local.Live() is not { } player) return;
        var from = player.Transform.Position;
        _lastEnemyScan -= Clock.Delta;
        if (_lastEnemyScan <= 0f)
        {
            _lastEnemyScan = 0.5f;
            FindNearest(from);
        }

        foreach (var enemy in _lastEnemies)
            if (enemy.Live() is { IsDead: false } alive)
                _markers.Add(alive.Transform.Position + Vector3.UnitY * MarkHeight, UiKit.Danger, Numbers.Metres(Vector3.Distance(from, alive.Transform.Position)));
    }

    private void FindNearest(Vector3 from)
    {
        _lastEnemies.Clear();
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.Combatant.Live() is not { IsActive: true }) continue;
            var at = _lastEnemies.Count;
            while (at > 0 && Vector3.DistanceSquared(from, enemy.Transform.Position) < Vector3.DistanceSquared(from, _lastEnemies[at - 1].Transform.Position)) at--;
            if (at == LastEnemies) continue;
            if (_lastEnemies.Count == LastEnemies) _lastEnemies.RemoveAt(LastEnemies - 1);
            _lastEnemies.Insert(at, enemy);
        }
    }
}
