namespace Quellor;

/// <summary>
/// The charge of a dead bomb dog. It burns for three seconds, beeping faster and faster, then blows, and soon sets off others that lie near.
/// Each peer has its own; the host's decides.
/// </summary>
public sealed class BombCorpse : StandingThing
{
    public const float Fuse = 3f;

    private const float Radius = 6f, Damage = 140f, Edge = 0.25f, Heard = 40f;

    /// <summary>Share of its damage that the enemy's own people take.</summary>
    private const float FriendsShare = 0.5f;

    /// <summary>Seconds until one goes off that was caught in a blast, and for which the lamp stays on at the end.</summary>
    private const float ChainDelay = 0.3f, SolidLast = 0.25f;

    /// <summary>Factor on what players take from the dogs of a boss, who sends several at once.</summary>
    private const float PackScale = 0.6f;

    private const float FirstPause = 0.5f, LastPause = 0.08f;

    /// <summary>Seconds for which a blast can still have been what hit somebody.</summary>
    private const float BlastMatters = 1.5f;

    private const int BlastsKept = 8;

    private static readonly Announcement<(int id, ulong hound, Vector3 at, Seconds left)> Lit = new(SendTo.Everyone, it => Create(it.id, it.hound, it.at, it.left));
    private static readonly Announcement<(int id, Vector3 at)> Blown = new(SendTo.Everyone, it => ShowBlast(it.id, it.at));
    private static readonly List<BombCorpse> Burning = new(8);

    /// <summary>The latest blasts, the oldest first.</summary>
    private static readonly Queue<(Vector3 At, float Time)> Blasts = new(BlastsKept);

    private int _id;
    private ulong _hound;
    private BombPack? _pack;
    private float _left;
    private float _nextBeep, _litUntil;

    /// <summary>Host: who has killed the dog; null when no player did.</summary>
    private SceneObject? _credit;

    private float _playerScale = 1f;

    public static IReadOnlyList<BombCorpse> All => Burning;

    /// <summary>Host: lights the charge of a dog that has just died.</summary>
    public static void Light(EnemyAI hound, SceneObject? killer)
    {
        var id = EnemyAI.NextGrenadeId();
        Lit.Send((id, hound.ObjectId, PackOf(hound)?.Transform.Position ?? hound.Transform.Position + Vector3.UnitY * 0.45f, Fuse));
        if (Find(id) is { } bomb) (bomb._credit, bomb._playerScale) = (killer, hound.WasBossMan ? PackScale : WaveDefinitions.BombPlayerScale(WaveDirector.I.Live()?.CurrentWave ?? 0));
    }

    /// <summary>Such a charge burns here, or has just gone off: that is what somebody was hit by.</summary>
    public static bool NearPack(Vector3 point, float radius)
    {
        foreach (var bomb in Burning)
            if (Vector3.Distance(bomb.Transform.Position, point) <= radius) return true;
        foreach (var (at, time) in Blasts)
            if (Clock.Time - time <= BlastMatters && Vector3.Distance(at, point) <= radius) return true;
        return false;
    }

    protected override bool RunsOut => true;

    protected override void ShowTo(ulong newcomer) => Lit.Send((_id, _hound, Transform.Position, _left), newcomer);

    protected override void OnCreated()
    {
        base.OnCreated();
        Burning.Add(this);
        DangerZone.Mark(this, Radius);
    }

    protected override void OnDestroyed() => Burning.Remove(this);

    protected override void OnUpdate()
    {
        if (EnemyAI.MatchOver)
        {
            _pack.Live()?.Lamp(false);
            Object.Destroy();
            return;
        }

        _left -= Clock.Delta;
        if (_pack.Live() is { } pack) Transform.Position = pack.Transform.Position;
        if (_left > 0f && Clock.Time >= _nextBeep) Beep(1f - Math.Min(_left / Fuse, 1f));
        _pack.Live()?.Lamp(_left <= SolidLast || Clock.Time < _litUntil);
        if (IsServer && _left <= 0f) Blow();
    }

    private static BombCorpse? Find(int id) => Burning.Find(bomb => bomb._id == id);

    private static BombPack? PackOf(EnemyAI? hound) => (hound.Live()?.Body.Live() as HoundBody)?.Pack.Live();

    private static void Create(int id, ulong hound, Vector3 at, float left)
    {
        if (Find(id) is not null) return;
        var body = new SceneObject("BombCorpse");
        body.Transform.Position = at;
        var pack = PackOf(NetworkObject.Find(hound)?.Object.Get<EnemyAI>());
        if (pack is not null) pack.IsFused = true;
        body.Add<BombCorpse>(bomb => (bomb._id, bomb._hound, bomb._pack, bomb._left) = (id, hound, pack, left));
    }

    /// <param name="burnt">Share of the fuse.</param>
    private void Beep(float burnt)
    {
        var pause = Maths.Lerp(FirstPause, LastPause, burnt);
        (_nextBeep, _litUntil) = (Clock.Time + pause, Clock.Time + Math.Min(0.5f * pause, 0.07f));
        AudioPlayer.Cue3D("Device/sapper__fuse", Sfx.Beep, Transform.Position, 0.7f + 0.25f * burnt, 1.5f + 0.6f * burnt, 40f, 1f + 0.2f * burnt);
    }

    private void Blow()
    {
        var at = Transform.Position + Vector3.UnitY * 0.1f;
        BombCorpse[] others = [.. Burning.Where(other => other != this && Vector3.DistanceSquared(other.Transform.Position, Transform.Position) <= Radius * Radius)];
        var hound = NetworkObject.Find(_hound)?.Object;
        Blown.Send((_id, at));
        if (EnemyAI.WaveLive)
        {
            Explosions.ServerDamage(at, Radius, _playerScale * Damage, hound, Team.Enemies, Edge);
            Explosions.ServerDamageStructures(at, Radius, Math.Max(0f, 2f - _playerScale) * Damage, hound, Edge);
        }

        Explosions.ServerDamage(at, Radius, FriendsShare * Damage, _credit.Live(), Team.Players, Edge);
        NoiseBus.Emit(at, Heard, Team.Players);
        foreach (var other in others) other._left = Math.Min(other._left, ChainDelay);
    }

    private static void ShowBlast(int id, Vector3 at)
    {
        if (Blasts.Count == BlastsKept) Blasts.Dequeue();
        Blasts.Enqueue((at, Clock.Time));
        Fx.Explosion(at, 1.1f);
        AudioPlayer.Play3D(Sfx.Explosion, at, 1f, 0.95f, 90f);
        CamShake.At(at, 0.5f, 16f);
        if (Find(id) is not { } bomb) return;
        bomb._pack.Live()?.Spend();
        bomb.Object.DestroyNow();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Burning.Clear();
        Blasts.Clear();
    }
}
