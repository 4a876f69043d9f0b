using System.Globalization;
using System.Text;

namespace Quellor;

// A wave comes in pushes: each chooses its directions and turns its groups into orders, which wait for room on the field.
public sealed partial class WaveDirector
{
    private const int MaxUsedBearings = 6;
    private const float PushSpread = 0.9f;

    /// <summary>More than all other differences between two gates.</summary>
    private const float FreshGate = 4f;

    private const int StragglerCount = 3;
    private const float StragglerDelay = 12f;
    private const float StragglerDelayLast = 8f;

    /// <summary>Seconds without a fight after which nobody is left waiting, and metres a second at which somebody takes half a minute to arrive.</summary>
    private const float PushWhenCalm = 3f, Slow = 2.75f;

    private readonly List<SpawnOrder> _queue = new(64);
    private readonly List<float> _usedBearings = new(8);
    private readonly List<int> _pickScratch = new(6);
    private readonly StringBuilder _directionText = new();
    private int _pushIndex;
    private bool _pushArmed;
    private float _nextPushAt;
    private float _lastPushTime;

    /// <summary>Seconds that the armed push has already waited for somebody who is down.</summary>
    private float _mercyUsed;

    private float _lastMainBearing;
    private int _stragglerAliveSeen = -1;
    private float _stragglerSince;
    private bool _stragglersPushed;

    /// <summary>One enemy waiting to be spawned.</summary>
    /// <param name="region">Index of the region it comes from; -1 while none is chosen.</param>
    internal record struct SpawnOrder(EnemyRole role, SpawnTactic tactic, bool elite, EnemyVariant variant, int region = -1);

    private static bool IsBasic(EnemyRole role) => role is EnemyRole.Standard or EnemyRole.Rusher or EnemyRole.Flanker or EnemyRole.Hornet;

    private void PushStep(float delta)
    {
        if (_pushIndex >= _def!.pushes.Length) return;
        var now = Clock.Time;
        var isMissed = SquadWaits;
        if (_pushArmed)
        {
            if (now < _nextPushAt && !isMissed) return;
            if (_mercyUsed < DirectorTuning.DownedMercyHold && Combatant.PlayerSide.Exists(body => body.isHuman && body.health.Live() is { IsDowned: true }))
            {
                _mercyUsed += delta;
                return;
            }

            StartPush(_def.pushes[_pushIndex], _pushIndex);
            _pushArmed = false;
            _pushIndex++;
            _lastPushTime = now;
            return;
        }

        var share = Math.Clamp(DirectorTuning.PushTriggerAliveFraction + DirectorTuning.PaceTriggerRange * _paceBias, 0.2f, 0.7f);
        var thinned = EnemyAI.Alive.Count <= MathF.Ceiling(share * AliveCap) && Waiting == 0;
        if (!thinned && !isMissed && now - _lastPushTime < DirectorTuning.PushMaxHold) return;
        _nextPushAt = now + GapBefore(_def.pushes[_pushIndex]) * (thinned ? 1f : 0.5f);
        _mercyUsed = 0f;
        _pushArmed = true;
    }

    /// <summary>
    /// It stands about, or one of it sees nobody while others shoot at a gunship over his roof, with only a boss, an aircraft or somebody slow on his way: then the
    /// next push comes at once.
    /// </summary>
    private bool SquadWaits => _pushIndex > 0 && Clock.Time - _lastPushTime >= PushWhenCalm
        && (Clock.Time - _calmSince >= PushWhenCalm || WaveStallRules.Hurries(LongestWithoutFoe().Seconds)) && !EnemyAI.Alive.Exists(ComesSoon) && QueueIsHeldUp;

    private static bool ComesSoon(EnemyAI enemy) =>
        enemy is { IsDead: false, IsBoss: false, WoundedActive: false, Archetype: { } type } && !Waits(enemy) && !type.Is(EnemyTraits.ComesFromAfar) && type.runSpeed >= Slow;

    private float GapBefore(PushDef push)
    {
        var gap = (push.gapBefore > 0f ? push.gapBefore : _def!.gap) * _squad.gapScale * (1f - DirectorTuning.PaceGapRange * _paceBias);
        return push.climax ? gap + DirectorTuning.ClimaxExtraGap : gap;
    }

    private void StartPush(PushDef push, int index)
    {
        EvaluateRegions();
        // Players hear where the first and the last push come from. Specials come by the best gate, which is announced for them anyway.
        var isTold = (index == 0 || push.climax) && !Array.Exists(push.groups, static group => IsAnnounced(group.role));
        var wanted = SpawnRotation.PushDirections(push.directions, push.Total);
        PickDirections(wanted, isTold ? (push.Total + wanted - 1) / wanted : 0);
        var main = _pickScratch.Count > 0 ? _pickScratch[0] : -1;
        if (main >= 0) _lastMainBearing = _evals[main].bearing;

        var escort = -1;
        var announced = false;
        var turn = 0;

        // Somebody comes by this gate.
        Span<bool> isUsed = stackalloc bool[_regions.Length];

        // Seconds by which the last boss of this push comes after the first; below 0 before there is one.
        var stagger = -1f;
        foreach (var group in push.groups)
        {
            var (role, count) = Comes(group);
            for (var left = count; left > 0; left--)
            {
                var region = group.tactic switch
                {
                    SpawnTactic.Flank => FlankRegion(main),
                    SpawnTactic.Overwatch => FarthestRegion(),
                    SpawnTactic.Escort => escort >= 0 ? escort : main,
                    _ => _pickScratch.Count > 0 ? _pickScratch[turn++ % _pickScratch.Count] : -1,
                };
                var order = new SpawnOrder(role, group.tactic, group.elite, group.variant, region);
                if (!IsAnnounced(role))
                {
                    if (LateDivert(order)) continue;
                    _queue.Add(order);
                    if (region >= 0) isUsed[region] = true;
                    continue;
                }

                if (order.region < 0) order.region = RegionForTactic(SpawnTactic.Assault, -1);
                if (order.region >= 0) isUsed[order.region] = true;
                if (escort < 0) escort = order.region;
                announced = true;
                if (BossDefs.IsBoss(role) && stagger >= 0f)
                {
                    AnnounceLater(order, stagger += BossSchedule.Stagger(Dice.Rules.Value));
                    continue;
                }

                if (BossDefs.IsBoss(role)) (stagger, _lastBossGate) = (0f, order.region);
                AnnounceHeavy(order, order.region, DirectorTuning.HeavyInboundDelay);
            }
        }

        foreach (var pick in _pickScratch) _usedBearings.Add(_evals[pick].bearing);
        if (_usedBearings.Count > MaxUsedBearings) _usedBearings.RemoveRange(0, _usedBearings.Count - MaxUsedBearings);
        for (var i = _pickScratch.Count - 1; i >= 0; i--)
            if (!isUsed[_pickScratch[i]]) _pickScratch.RemoveAt(i);
        // Those who come round the side are named only when nobody else comes.
        if (_pickScratch.Count == 0 && (isUsed.IndexOf(true) is >= 0 and var aside || (aside = main) >= 0)) _pickScratch.Add(aside);
        var directions = DirectionText();
        // Nobody believes in a last push while all of the first still stand.
        PushRpc(directions, push.climax && EnemyAI.Alive.Count < _spawnedThisWave, announced ? "" : push.banner);
        Decide($"Push {index + 1}/{_def!.pushes.Length}{(push.climax ? " CLIMAX" : "")}: +{push.Total} base -> queue {_queue.Count}, dirs [{directions}]");
    }

    /// <summary>The best gates, as far around the squad from one another as possible.</summary>
    /// <param name="told">Players are told that so many come by each of them, so gates come first by which they still can; 0 when nobody is told.</param>
    private void PickDirections(int wanted, int told)
    {
        _pickScratch.Clear();
        while (_pickScratch.Count < wanted)
        {
            var best = -1;
            var bestValue = float.MinValue;
            for (var i = 0; i < _evals.Length; i++)
            {
                if (!_evals[i].valid || _pickScratch.Contains(i)) continue;
                var value = _evals[i].score + (told > 0 ? FreshGate * Math.Min(_evals[i].freshPoints, told) / told : 0f);
                if (_pickScratch.Count > 0)
                {
                    var apart = 180f;
                    foreach (var pick in _pickScratch) apart = Math.Min(apart, Math.Abs(Maths.DeltaAngle(_evals[pick].bearing, _evals[i].bearing)));
                    value += PushSpread * apart / 180f;
                }

                if (value <= bestValue) continue;
                best = i;
                bestValue = value;
            }

            if (best < 0) return;
            _pickScratch.Add(best);
        }
    }

    private string DirectionText()
    {
        _directionText.Clear();
        foreach (var pick in _pickScratch)
        {
            if (_directionText.Length > 0) _directionText.Append(" / ");
            AppendZone(_directionText, _regions[pick].zone);
        }

        return _directionText.ToString();
    }

    /// <summary>Fits what still waits to a squad that has grown or shrunk.</summary>
    private void RetuneQueue(SquadTuning before, SquadTuning now)
    {
        var basics = _queue.Count(order => IsBasic(order.role));
        if (basics == 0) return;
        var target = Maths.RoundToInt(now.basicScale * basics / Math.Max(before.basicScale, 0.01f));
        for (var i = _queue.Count - 1; i >= 0 && basics > target; i--)
        {
            if (!IsBasic(_queue[i].role)) continue;
            _queue.RemoveAt(i);
            basics--;
        }

        var known = _queue.Count;
        for (var i = 0; i < known && basics < target; i++)
        {
            if (!IsBasic(_queue[i].role)) continue;
            _queue.Add(_queue[i]);
            basics++;
        }
    }

    /// <summary>Nobody has to look for the last few: they come.</summary>
    private void StragglerStep()
    {
        var alive = EnemyAI.Alive.Count;
        if (!AllHaveCome || alive is < 1 or > StragglerCount)
        {
            _stragglersPushed = false;
            _stragglerAliveSeen = -1;
            return;
        }

        if (alive != _stragglerAliveSeen)
        {
            _stragglerAliveSeen = alive;
            _stragglerSince = Clock.Time;
            _stragglersPushed = false;
            return;
        }

        if (_stragglersPushed || Clock.Time - _stragglerSince < (alive == 1 ? StragglerDelayLast : StragglerDelay)) return;
        _stragglersPushed = true;
        var sent = 0;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.IsDead || enemy.Archetype is not { } type || type.Is(EnemyTraits.ComesFromAfar) || BossDefs.IsBoss(type.role)) continue;
            enemy.SetPressureTarget(NearestHuman(enemy.Transform.Position));
            sent++;
        }

        Decide(string.Create(CultureInfo.InvariantCulture, $"Stragglers: {sent} of {alive} sent after the squad"));
    }
}
