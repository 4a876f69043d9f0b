namespace Quellor;

// Jets of burning fuel: who feeds them, and the spots that go on burning where they licked a wall.
public sealed partial class Fx
{
    private const int MostSpots = 8;
    private const float SpotBurns = 2.5f, SpotGrows = 2.2f, SameSpot = 0.5f;

    /// <summary>Metres within which a shot belongs to a jet, or to a body.</summary>
    private const float SameJet = 2.5f;

    private readonly FlameStream[] _streams = new FlameStream[4];
    private readonly (Vector3 At, float Lit, float Due)[] _spots = new (Vector3, float, float)[MostSpots];
    private int _spotCursor;

    /// <summary>A shot of a flamethrower. The jet goes on until no more shots come.</summary>
    /// <param name="ends">Where each pellet went.</param>
    /// <param name="kinds">What each has hit.</param>
    /// <param name="local">Seen from the hand that holds the flamethrower.</param>
    public static void RewardFlameShot(WeaponData gun, Vector3 muzzle, Vector3 forward, Vector3[] ends, byte[] kinds, int count, bool local)
    {
        var range = RewardGunRules.FlameReach(gun.range);
        var stream = I.StreamFor(muzzle, local);
        if (!stream.Live) stream.Body = local ? null : BodyNear(muzzle);
        stream.Feed(muzzle, range, gun.hipSpread, local);
        if (!stream.Posed) stream.Point(stream.Muzzle ?? muzzle, muzzle + forward * range, forward);
        var licked = 0;
        for (var i = 0; i < Math.Min(count, Math.Min(ends.Length, kinds.Length)) && licked < 2; i++)
        {
            if ((PelletKind)kinds[i] != PelletKind.Fighter) continue;
            licked++;
            I._flameBody.Emit(ends[i] + Vector3.UnitY * 0.1f + Anywhere(0.15f), Vector3.UnitY * Rand(0.8f, 1.6f) + Anywhere(0.5f), Rand(0.4f, 0.65f), Rand(0.22f, 0.34f), FlameStream.Fuel);
        }
    }

    /// <summary>Each frame while the local player holds a flamethrower: the jet comes from the gun in view and goes where he looks.</summary>
    public static void RewardFlamePose(Vector3 nozzle, Vector3 eye, Vector3 forward)
    {
        foreach (var stream in I._streams)
            if (stream is { Live: true, Local: true }) stream.Pose(nozzle, eye, forward);
    }

    /// <summary>One frame of a jet that nobody shoots.</summary>
    /// <param name="spread">Degrees from its middle to its edge.</param>
    public static void BossFlameFeed(Vector3 nozzle, Vector3 direction, float range, float spread)
    {
        var stream = I.StreamFor(nozzle, local: false);
        stream.Body = null;
        stream.Feed(nozzle, Math.Max(0.5f, range), spread, local: false);
        stream.Point(nozzle, nozzle + direction, Vector3.UnitZ);
    }

    private void BuildFlames()
    {
        for (var i = 0; i < _streams.Length; i++) _streams[i] = new FlameStream(this);
        Array.Fill(_spots, (default, -99f, 0f));
    }

    /// <summary>The one that this shot belongs to, a free one, or the one that was fed longest ago.</summary>
    private FlameStream StreamFor(Vector3 muzzle, bool local)
    {
        FlameStream? same = null, free = null, oldest = null;
        var nearest = SameJet;
        foreach (var stream in _streams)
        {
            if (!stream.Live) free ??= stream;
            else if (stream.Local != local) continue;
            else if (local) return stream;
            else if (Vector3.Distance(stream.ShotFrom, muzzle) is var away && away < nearest) (same, nearest) = (stream, away);
        }

        if ((same ?? free) is { } found) return found;
        foreach (var stream in _streams)
            if (!stream.Local && (oldest is null || stream.FedAt < oldest.FedAt)) oldest = stream;
        oldest!.Stop();
        return oldest;
    }

    /// <summary>Whose gun it is that others see.</summary>
    private static PlayerBody? BodyNear(Vector3 muzzle)
    {
        PlayerBody? found = null;
        var nearest = SameJet;
        foreach (var fighter in Combatant.PlayerSide)
        {
            if (!fighter.isHuman || fighter.Object == PlayerCombat.Local.Live()?.Object) continue;
            var away = Vector3.Distance(fighter.Transform.Position + Vector3.UnitY * 1.4f, muzzle);
            if (away < nearest && fighter.Object.Get<PlayerBody>() is { } body) (found, nearest) = (body, away);
        }

        return found;
    }

    private void StepFlames(float delta)
    {
        foreach (var stream in _streams)
            if (stream.Live) stream.Step(delta);
        for (var i = 0; i < MostSpots; i++)
        {
            ref var spot = ref _spots[i];
            var left = 1f - (Now - spot.Lit) / SpotBurns;
            if (left <= 0f) continue;
            for (spot.Due += Maths.Lerp(4f, 8f, FxQuality.Fire) * delta; spot.Due >= 1f; spot.Due--) BossFloorFlame(spot.At, 0.45f, left);
        }
    }

    /// <summary>Sets a spot on fire, or keeps the one burning that is there.</summary>
    private void SetAlight(Vector3 at)
    {
        foreach (ref var spot in _spots.AsSpan())
        {
            if (Now - spot.Lit >= SpotGrows || Vector3.Distance(spot.At, at) >= SameSpot) continue;
            spot.Lit = Now;
            return;
        }

        _spots[_spotCursor] = (at, Now, 0f);
        _spotCursor = (_spotCursor + 1) % MostSpots;
    }
}
