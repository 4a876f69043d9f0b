/*
 * Draws the match on the local player's HUD, once a frame through TickDisplay. The parts hang on
 * the HUD's root, so BuildDisplay makes them anew when that root changes. World marks are gathered
 * afresh between Begin and End from the last enemies, boxes, extraction and care packages.
 * FindLast fills _lastEnemies for both the marks here and the commentary, whose _marksLast decides
 * whether they are drawn.
 */
namespace Quellor;

// What the commentary puts on the screen: the title of a wave, news, challenges, and marks over the last enemies.
public sealed partial class PresentationManager
{
    private const float MarkHeight = 2.3f;

    /// <summary>Seconds after which it is looked anew who of the last is nearest.</summary>
    private const float FindLastEvery = 0.5f;

    private readonly ChallengeHud _challengeHud = new();
    private readonly List<EnemyAI> _lastEnemies = new(LastEnemies);
    /// <summary>
    /// The root for which the parts below were built. Until it is set they are null, so whoever
    /// uses them outside TickDisplay has to check it first.
    /// </summary>
    private UiRect? _hud;
    private WaveTitleCard _card = null!;
    private WorldMarkers _markers = null!;
    private StationMarkers _stations = null!;
    private KillFeed _feed = null!;
    private bool _titleDue;
    private float _lastEnemyScan;

    /// <inheritdoc cref="WaveTitleCard.Foot"/>
    internal static float TitleFoot => I.Live() is { } shown && shown._hud.Exists() ? shown._card.Foot : 0f;

    internal ChallengeUpdate Challenge(int slot) => _challengeHud[slot];

    internal void OnChallenge(in ChallengeUpdate update)
    {
        if (_challengeHud.Apply(update) && ProgressionTracker.I.Live() is { } tracker) tracker.AwardChallenge();
    }

    private void TickDisplay(WaveDirector? director)
    {
        // Leaves before _titleDue is cleared, so a title that is due waits for the HUD.
        if (PlayerHud.Local.Live()?.Root.Live() is not { } root) return;
        if (root != _hud) BuildDisplay(root);

        // By now all values of a wave that just began have come in.
        if (_titleDue && director is { Phase: WavePhase.Active }) _card.Show(director.CurrentWave, director.WaveName, director.Modifier);
        // Cleared even if nothing was shown, so a wave that is already over gets no late title.
        _titleDue = false;
        _card.Tick();
        _feed.Tick();
        _challengeHud.Tick();
        _markers.Begin();
        MarkLastEnemies();
        _boxes.Tick(_markers);
        ExtractionPresenter.Mark(_markers);
        CarePackage.Mark(_markers);
        _markers.End();
        _stations.Tick(director);
    }

    private void BuildDisplay(UiRect root)
    {
        _hud = root;
        _markers = new WorldMarkers(root);
        _stations = new StationMarkers(root);
        _radio.Build(root);
        _card = new WaveTitleCard(root);
        _feed = new KillFeed(root);
        _challengeHud.Build(PlayerHud.Local!);
    }

    private void MarkLastEnemies()
    {
        if (!_marksLast || PlayerCombat.Local.Live() is not { } player) return;
        _lastEnemyScan -= Clock.Delta;
        if (_lastEnemyScan <= 0f) FindLast();
        // The list may be half a second old, so each enemy is checked again for being alive.
        foreach (var enemy in _lastEnemies)
            if (enemy.Live() is { IsDead: false } alive)
                _markers.Add(alive.Transform.Position + Vector3.UnitY * MarkHeight, UiKit.Danger, Numbers.Metres(Vector3.Distance(player.Transform.Position, alive.Transform.Position)));
    }

    /// <summary>The nearest first.</summary>
    private void FindLast()
    {
        // Set here, so a search asked for by the commentary also puts off the next one.
        _lastEnemyScan = FindLastEvery;
        // Without a living player, distances count from the origin.
        var from = PlayerCombat.Local.Live()?.Transform.Position ?? Vector3.Zero;
        _lastEnemies.Clear();
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.Combatant.Live() is not { IsActive: true }) continue;
            // Finds the place by distance. With 5 m and 9 m kept, an enemy at 7 m moves up to
            // place 1 and pushes out the 9 m one; one at 12 m stays at 2, which equals
            // LastEnemies, and is skipped.
            var at = _lastEnemies.Count;
            while (at > 0 && Vector3.DistanceSquared(from, enemy.Transform.Position) < Vector3.DistanceSquared(from, _lastEnemies[at - 1].Transform.Position)) at--;
            if (at == LastEnemies) continue;
            if (_lastEnemies.Count == LastEnemies) _lastEnemies.RemoveAt(LastEnemies - 1);
            _lastEnemies.Insert(at, enemy);
        }
    }
}
