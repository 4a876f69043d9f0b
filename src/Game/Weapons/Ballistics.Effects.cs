namespace Quellor;

/// <summary>What is seen and heard of a shot: here when it was fired here, and again on every other machine.</summary>
public static partial class Ballistics
{
    /// <summary>Share of a gun's loudness that others hear.</summary>
    private const float WorldReportVolume = 0.55f;

    private const float RicochetChance = 0.14f;

    /// <summary>Metres between a gun as it is seen here and where its shot was told to begin.</summary>
    private const float GunElsewhere = 2f;

    /// <summary>Metres from where an enemy stands to where a shot can meet him, to the side and upwards.</summary>
    private const float BodyReach = 0.9f, BodyHeight = 2.3f;

    private static readonly SurfaceType[] RemoteSurfaces = new SurfaceType[MaxPellets];

    /// <param name="worldReport">False for the local player, whose own view shows the flash and plays the sound.</param>
    private static void DrawFx(
        WeaponData data, Vector3 muzzle, Vector3 forward, bool suppressed, Vector3[] ends, Vector3[] normals, byte[] kinds, SurfaceType[] surfaces, int count, bool worldReport)
    {
        if (data.rewardMech == RewardGunMech.Flamethrower)
        {
            Fx.RewardFlameShot(data, muzzle, forward, ends, kinds, count, local: !worldReport);
            return;
        }

        var rang = false;
        for (var i = 0; i < count; i++)
        {
            var kind = (PelletKind)kinds[i];
            if (kind != PelletKind.Nothing)
            {
                Fx.Impact(ends[i], normals[i], surfaces[i], kind == PelletKind.Scenery, ends[i] - muzzle, PelletSize(count), silent: false);
                if (kind == PelletKind.Fighter && SentryView.AnyLive) Fx.SentryShieldHit(ends[i], normals[i], ends[i] - muzzle);
                if (kind == PelletKind.Fighter && surfaces[i] == SurfaceType.Metal) ShieldProp.FeelShot(ends[i]);
                if (surfaces[i] == SurfaceType.Metal && !rang) rang = Ricochet(ends[i], kind);
                if (kind != PelletKind.Fighter && RewardGunRules.IncendiaryRounds(data.rewardMech)) Fx.IncendiarySpit(ends[i], normals[i]);
            }

            if (Fx.ShouldTrace(data, i, count)) Fx.Tracer(muzzle, ends[i], data.tracerColor);
        }

        Ragdoll.FeelShot(data, muzzle, ends.AsSpan(0, count));
        if (worldReport) ReportToWorld(data, muzzle, forward, suppressed);
        else Fx.MuzzleSmoke(muzzle, forward, data);
    }

    /// <summary>Draws a shot that the host has resolved. What it says was checked only for its form, so nothing here trusts its lengths.</summary>
    public static void PlayRemoteFx(in ShotFx fx)
    {
        if (WeaponByIndex(fx.weapon) is not { } data || fx.ends is null || fx.normals is null || fx.kinds is null) return;
        var count = Math.Min(Math.Min(fx.kinds.Length, MaxPellets), Math.Min(fx.ends.Length, fx.normals.Length));
        var shooter = NetworkObject.Find(fx.shooter).Live()?.Object;
        var hitsEnemies = shooter?.Get<EnemyAI>() is null;
        for (var i = 0; i < count; i++)
        {
            if (hitsEnemies && (PelletKind)fx.kinds[i] is PelletKind.Fighter or PelletKind.MetalFighter) fx.ends[i] = WhereSeen(fx.ends[i]);
            if ((PelletKind)fx.kinds[i] == PelletKind.MetalFighter) (fx.kinds[i], RemoteSurfaces[i]) = ((byte)PelletKind.Fighter, SurfaceType.Metal);
            else RemoteSurfaces[i] = fx.kinds[i] == 0 ? SurfaceType.Concrete : SurfaceLookup.At(fx.ends[i], fx.normals[i], fx.kinds[i]);
        }

        if (fx.holes is [var entry, var exit]) DrawRemotePassage(entry, exit);
        var muzzle = SeenMuzzle(shooter, fx.muzzle);
        DrawFx(data, muzzle, fx.forward, fx.suppressed, fx.ends, fx.normals, fx.kinds, RemoteSurfaces, count, worldReport: true);
        PlayerSuppression.RemoteShot(fx, data);
        RemoteShotSeen.Raise(muzzle);
        if (EnemyLoadout.IsEnemyWeapon(data)) EnemyBody.RemoteShotAt(muzzle);
    }

    /// <summary>A shot leaves the gun that is seen here. Players tell where theirs is in their own view, and whoever runs is further on by now.</summary>
    private static Vector3 SeenMuzzle(SceneObject? shooter, Vector3 told)
    {
        if (shooter.Live() is not { } who) return told;
        var seen = who.Get<PlayerBody>()?.MuzzleNear(told);
        // Aircraft and bosses have more than one gun.
        if (seen is null && who.Get<EnemyAI>() is { Flies: false, IsBoss: false }) seen = who.Get<EnemyBody>()?.MuzzlePosition;
        return seen is { } muzzle && Vector3.Distance(muzzle, told) < GunElsewhere ? muzzle : told;
    }

    /// <summary>Whoever moves is shown a little later than the host tells of him. What flies off him is seen on him, not before him.</summary>
    private static Vector3 WhereSeen(Vector3 hit)
    {
        var (off, nearest) = (Vector3.Zero, BodyReach);
        foreach (var enemy in EnemyAI.Alive)
        {
            if (!enemy.Exists() || enemy.Object.Get<NetworkTransform>() is not { } pose || Math.Abs(hit.Y - pose.LastKnown.Y) > BodyHeight) continue;
            if (Maths.FlatDistance(hit, pose.LastKnown) is var away && away < nearest) (off, nearest) = (enemy.Transform.Position - pose.LastKnown, away);
        }

        return hit + off;
    }

    private static void ReportToWorld(WeaponData data, Vector3 muzzle, Vector3 forward, bool suppressed)
    {
        var looks = EnemyLoadout.Looks(data) ?? data;
        Fx.WorldMuzzleFlash(muzzle, forward, looks, suppressed);
        // Whoever fires too fast to tell the shots apart has a sound of his own.
        if (looks.soundVolume > 0f) AudioPlayer.Play3D(SoundBank.Gun(looks, suppressed), muzzle, looks.soundVolume * WorldReportVolume, Dice.Effects.Range(0.96f, 1.04f), 90f);
    }

    /// <summary>Metal rings now and then, at most once a shot; the shield of a boss always does, and louder.</summary>
    private static bool Ricochet(Vector3 at, PelletKind kind)
    {
        var shield = kind == PelletKind.Fighter && EnemyAI.BossShieldAt(at);
        if (!shield && !Dice.Effects.Chance(RicochetChance)) return false;
        AudioPlayer.Play3D(Sfx.Ricochet, at, shield ? 0.55f : 0.3f, Dice.Effects.Range(0.8f, 1.2f), shield ? 60f : 35f);
        return true;
    }

    private static void DrawPassage(in RayHit entry, in BulletPenetration.Passage passage, Vector3 direction, int pellets)
    {
        var surface = SurfaceLookup.Classify(entry.Collider);
        var marks = LeavesMark(entry.Collider);
        Fx.Impact(entry.Point, entry.Normal, surface, marks, direction, PelletSize(pellets), silent: false);
        Fx.Impact(passage.ExitPoint, passage.ExitNormal, surface, marks, -direction, PelletSize(pellets) * 0.6f, silent: true);
    }

    /// <summary>The wall itself is looked for here: it tells what flies off it.</summary>
    private static void DrawRemotePassage(Vector3 entry, Vector3 exit)
    {
        const float before = 0.05f;
        var way = (exit - entry).Direction();
        if (!Physics.Ray(entry - way * before, way, 2f * before, ShotMask, out var wall) || !wall.Collider.Ray(exit + way * before, -way, 2f * before, out var back)) return;
        DrawPassage(wall, new BulletPenetration.Passage(0f, back.Point, back.Normal, HitsBehind: false, default), way, pellets: 1);
    }

    private static float PelletSize(int pellets) => pellets == 1 ? 1f : 0.5f;
}
