namespace Quellor;

/// <summary>
/// What is seen of a companion, and what bullets hit: the body that players have too, in clothes of its own. It shows what the mind tells all peers.
/// </summary>
[Order(late: 5)]
public sealed class CompanionBody : Component
{
    // Metres above the feet at which enemies aim.
    private const float StandingChest = 1.25f, CrouchedChest = 0.72f, HelpingChest = 0.85f, ProneChest = 0.22f, DownedChest = 0.35f;

    private CompanionAI _mind = null!;
    private PlayerBody _body = null!;
    private Combatant _combatant = null!;

    public Vector3? MuzzlePosition => _body.Muzzle.Live()?.Position;

    protected override void OnCreated()
    {
        _mind = Object.Get<CompanionAI>()!;
        _combatant = Object.Get<Combatant>()!;
        _body = Object.Get<PlayerBody>()!;
    }

    protected override void OnLateUpdate()
    {
        var downed = _mind.Health.IsDowned;
        var prone = _mind.Shows(CompanionFlags.Prone);
        var crouched = _mind.Shows(CompanionFlags.Crouch);
        var stance = (crouched ? PlayerNet.StanceCrouch : 0) | (prone ? PlayerNet.StanceProne : 0) | (_mind.Shows(CompanionFlags.Sprinting) ? PlayerNet.StanceSprint : 0)
            | (_mind.Shows(CompanionFlags.Aiming | CompanionFlags.Firing) ? PlayerNet.StanceAds : 0) | (_mind.Shows(CompanionFlags.Reloading) ? PlayerNet.StanceReload : 0)
            | (_mind.Shows(CompanionFlags.Reviving) ? PlayerNet.StanceReviving : 0);
        _body.Preview = new PlayerBody.State(stance, _mind.AimPitch, downed ? InOneHand(_mind.WeaponShown) : _mind.WeaponShown, Downed: downed, Acts: new HandActs(Fires: _mind.Shows(CompanionFlags.Firing)));
        _combatant.chestHeight = Maths.MoveTowards(_combatant.chestHeight, downed ? DownedChest : prone ? ProneChest : crouched ? CrouchedChest : _mind.Shows(CompanionFlags.Reviving) ? HelpingChest : StandingChest, 4f * Clock.Delta);
    }

    /// <summary>Whoever lies there holds a pistol, as players do.</summary>
    private static int InOneHand(int weapon) => Ballistics.WeaponByIndex(weapon) is { weaponClass: WeaponClass.Sidearm } ? weapon : Ballistics.WeaponIndex(GameAssets.I?.startingSidearm);
}
