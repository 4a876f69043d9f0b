/*
 * Keeps a player's claymores from planting to blast. The host's ServerPlace checks the limits,
 * adds the mine to _placed and sends Placed, upon which each machine builds its picture in
 * _claymores. ServerTickClaymores scans _placed, and a mine that is tripped or has lost its ground
 * goes through Detonate, which deals the damage and sends Removed to take the picture away.
 * _placed decides what happens and _claymores is only what is seen; the id from _lastId joins the
 * two.
 */
namespace Quellor;

// Claymores on the ground: the host arms them, waits for somebody to walk into the beams, and sets them off.
public sealed partial class PlayerEquipment
{
    /// <summary>Metres and half the angle of what a mine watches.</summary>
    public const float ClaymoreTrigger = 3f, ClaymoreConeHalf = 45f;

    private const int MaxPlacedClaymores = 4;
    private const float ClaymoreArm = 1f, ClaymoreRadius = 5f, ClaymoreDamage = 240f, ClaymoreRim = 0.3f;
    private const float ScanEvery = 0.1f, TripHeight = 1.6f, TripClose = 0.8f, BlastAhead = 1.2f;

    /// <summary>
    /// About 0.707. The dot product of two level unit vectors is above it when they are less than
    /// 45 degrees apart, so no angle has to be worked out.
    /// </summary>
    private static readonly float ConeDot = MathF.Cos(ClaymoreConeHalf * Maths.DegreesToRadians);

    private static readonly RemoteCall<PlayerEquipment, (Vector3 at, Vector3 forward)> Place = new(SendTo.Host, (gear, mine) => gear.ServerPlace(mine.at, mine.forward));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Vector3 forward)> Placed =
        new(SendTo.Everyone, (gear, mine) => gear.ShowClaymore(mine.id, mine.at, mine.forward));

    private static readonly RemoteCall<PlayerEquipment, (int id, bool exploded)> Removed = new(SendTo.Everyone, (gear, mine) => gear.RemoveClaymore(mine.id, mine.exploded));
    /// <summary>
    /// The bool says nothing and is ignored; that the call arrives is the message.
    /// </summary>
    private static readonly RemoteCall<PlayerEquipment, bool> TeamRefund = new(SendTo.Owner, (gear, _) => gear.TakeBack());

    /// <summary>On the host, the oldest first.</summary>
    private readonly List<Claymore> _placed = [];

    private readonly Dictionary<int, SceneObject> _claymores = [];
    private float _scanTimer;

    private readonly record struct Claymore(int Id, Vector3 At, Vector3 Forward, float ArmedAt);

    /// <summary>On the host: how many of this player stand.</summary>
    public int PlacedClaymores => _placed.Count;

    /// <summary>False when the partners' own are all that a squad may have standing.</summary>
    public bool MayPlantClaymore => TeamGearRules.MayPlace(Players, CountOf(static gear => gear._claymores.Count), _claymores.Count, TeamGearRules.TeamClaymores);

    internal static int Players => Everybody.Count;

    /// <summary>
    /// Right only on the host, where _placed is filled. MayPlantClaymore counts _claymores instead,
    /// which clients have too.
    /// </summary>
    private static int TeamPlaced => CountOf(static gear => gear._placed.Count);

    /// <summary>Anybody this close trips it; further off, only in front.</summary>
    internal static bool ClaymoreTrips(Vector3 mine, Vector3 forward, Vector3 feet)
    {
        // Up or down alike, so somebody on another floor doesn't trip it.
        if (Math.Abs(feet.Y - mine.Y) > TripHeight) return false;
        var way = (feet - mine).Flat();
        var distance = way.Length();
        if (distance > ClaymoreTrigger) return false;
        // The close test comes first and also keeps a distance of zero from being divided by. For
        // a mine that faces +Z, feet 1 aside and 2 ahead give 0.89 and trip it; 2 aside and 1
        // ahead give 0.45 and don't.
        return distance < TripClose || Vector3.Dot(way / distance, forward.Flat().Direction()) > ConeDot;
    }

    private void ServerPlace(Vector3 at, Vector3 forward)
    {
        if (!MayUse(EquipmentUse.Claymore, at, forward)) return;
        var team = TeamPlaced;
        // Refused for the team's limit, not by MayUse, so the claymore goes back: the host sees to
        // its stock here, and TakeBack raises the owner's own count.
        if (!TeamGearRules.MayPlace(Players, team, _placed.Count, TeamGearRules.TeamClaymores))
        {
            ServerStock(EquipmentUse.Claymore, 1);
            TeamRefund.Send(this, true);
            return;
        }

        // ReplacesOwn may be true only for somebody who has a mine standing, as the first is taken
        // without a look. Removing one is enough, because each call adds just one.
        if (_placed.Count >= MaxPlacedClaymores || TeamGearRules.ReplacesOwn(Players, team, _placed.Count, TeamGearRules.TeamClaymores))
        {
            var oldest = _placed[0];
            _placed.RemoveAt(0);
            Removed.Send(this, (oldest.Id, false));
        }

        _placed.Add(new Claymore(++_lastId, at, forward.Direction(), Clock.Time + ClaymoreArm));
        Placed.Send(this, (_lastId, at, forward));
    }

    private void ServerTickClaymores(float delta)
    {
        if (_placed.Count == 0 || (_scanTimer -= delta) > 0f) return;
        // Set before the pulse is looked at, so a scan that a pulse swallows is tried again only
        // after the full 0.1 seconds.
        _scanTimer = ScanEvery;
        if (SignalJamField.PulseNow) return;
        // Backwards, because removing one moves up those behind it, and going forwards would skip
        // a mine.
        for (var i = _placed.Count - 1; i >= 0; i--)
        {
            var mine = _placed[i];
            // An unarmed mine does nothing, even with its ground gone. Once armed, it goes off
            // when nothing is under it or somebody trips it, and enemies are searched only while
            // it still stands.
            if (Clock.Time < mine.ArmedAt || (StandsOnSomething(mine) && !SomebodyTrips(mine))) continue;
            _placed.RemoveAt(i);
            Detonate(mine);
        }
    }

    /// <summary>Drums and crates break, and a mine that stood on one goes up with it.</summary>
    private static bool StandsOnSomething(in Claymore mine) => ShownGround.Below(mine.At + Vector3.UnitY * 0.1f, 0.2f, out _);

    /// <summary>Only by those whom its blast would hurt: nobody wastes a mine behind a wall.</summary>
    private static bool SomebodyTrips(in Claymore mine)
    {
        // The cheap test of range and angle comes before the one for walls. That one starts from
        // the same middle that Detonate uses, so what trips the mine and what it hurts agree.
        foreach (var enemy in Combatant.EnemySide)
            if (enemy.Exists() && enemy.health.Live() is { IsAlive: true, Invulnerable.Value: false } && ClaymoreTrips(mine.At, mine.Forward, enemy.Transform.Position)
                && !Explosions.BlastBlocked(Explosions.BlastEye(MiddleOfBlast(mine)), enemy.ChestPoint)) return true;
        return false;
    }

    /// <summary>Ahead of it, but before any wall, and on the stair or ramp that begins there, not inside.</summary>
    private static Vector3 MiddleOfBlast(in Claymore mine)
    {
        const float up = 0.3f;
        var eye = mine.At + Vector3.UnitY * up;
        // A wall at 0.9 puts the middle at 0.7, one at 0.1 leaves it right above the mine, and
        // without a wall it is 1.2 ahead.
        var ahead = Physics.Ray(eye, mine.Forward, BlastAhead, Combatant.EnvMask, out var wall) ? Math.Max(0f, wall.Distance - 0.2f) : BlastAhead;
        var over = eye + mine.Forward * ahead;
        // Looks down from 0.3 above the mine's height: a step in between becomes the middle,
        // otherwise it drops back to the mine's own height.
        return Physics.Ray(over, -Vector3.UnitY, up, Combatant.EnvMask, out var ground) ? ground.Point : over - Vector3.UnitY * up;
    }

    private void Detonate(in Claymore mine)
    {
        var centre = MiddleOfBlast(mine);
        Explosions.ServerDamage(centre, ClaymoreRadius, ClaymoreDamage * PrestigeHooks.SquadBlastScale(this), Object, Team.Players, out var kills, ClaymoreRim, mine.Forward);
        // The owner is hurt by a call of his own, without the squad's scale, and it adds nothing
        // to the kills.
        Explosions.ServerSelfDamage(centre, ClaymoreRadius, ClaymoreDamage, Object, ClaymoreRim, mine.Forward);
        CreditExplosiveKills(kills);
        Removed.Send(this, (mine.Id, true));
    }

    private void ShowClaymoresTo(ulong newcomer)
    {
        // Mines that aren't armed yet are sent as well; when they arm is known only to the host.
        foreach (var mine in _placed) Placed.Send(this, (mine.Id, mine.At, mine.Forward), only: newcomer);
    }

    private void ShowClaymore(int id, Vector3 at, Vector3 forward)
    {
        // The same mine may be announced twice to a newcomer; the first picture stays, and no
        // second sound plays.
        if (_claymores.ContainsKey(id)) return;
        _claymores[id] = ClaymoreVisual.Build($"Claymore_{id}", at, forward, out _);
        AudioPlayer.Play3D(SoundBank.Named("Weapons/claymore__arm"), at + Vector3.UnitY * 0.2f, 0.7f, 1f, 25f);
    }

    private void RemoveClaymore(int id, bool exploded)
    {
        if (!_claymores.Remove(id, out var mine) || !mine.Exists()) return;
        // Only for show, from where the picture stands; the host has dealt the damage by then.
        if (exploded) Blast(mine.Transform.Position + mine.Transform.Forward * 0.6f, 0.9f, claymore: true);
        else if (IsOwner) _combat.Live()?.ShowToast($"{(Players > 1 ? "Team" : "Claymore")} limit {MaxPlacedClaymores}: your oldest claymore was removed");
        mine.Destroy();
    }

    private void TakeBack()
    {
        Claymores++;
        if (_combat.Exists()) Deny(TeamGearRules.LimitToast(sentry: false));
    }

    private void ClearClaymores()
    {
        // Tells nobody, so each machine has to clear its own.
        _placed.Clear();
        foreach (var mine in _claymores.Values)
            if (mine.Exists()) mine.Destroy();
        _claymores.Clear();
        if (_ghost.Exists()) _ghost.Destroy();
        _ghost = null;
    }
}
