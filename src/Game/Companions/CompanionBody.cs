namespace Quellor;

/// <summary>
/// What is seen of a companion, and what bullets hit: the body that players have too, in clothes of its own. It shows what the mind tells all peers.
/// </summary>
[Order(late: 5)]
public sealed class CompanionBody : Component
{
    /// <summary>Metres above the ground at which enemies aim.</summary>
    private const float DownedChest = 0.35f;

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
        var stance = (_mind.Shows(CompanionFlags.Crouch) ? PlayerNet.StanceCrouch : 0) | (_mind.Shows(CompanionFlags.Prone) ? PlayerNet.StanceProne : 0) | (_mind.Shows(CompanionFlags.Sprinting) ? PlayerNet.StanceSprint : 0)
            | (_mind.Shows(CompanionFlags.Aiming | CompanionFlags.Firing) ? PlayerNet.StanceAds : 0) | (_mind.Shows(CompanionFlags.Reloading) ? PlayerNet.StanceReload : 0)
            | (_mind.Shows(CompanionFlags.Reviving) ? PlayerNet.StanceReviving : 0);
        _body.Preview = new PlayerBody.State(stance, _mind.AimPitch, downed ? InOneHand(_mind.WeaponShown) : _mind.WeaponShown, Downed: downed, Acts: new HandActs(Fires: _mind.Shows(CompanionFlags.Firing)));
        PlayerNet.MoveChest(_combatant, downed ? DownedChest : PlayerNet.ChestOf(stance));
    }

    /// <summary>Whoever lies there holds a pistol, as players do.</summary>
    private static int InOneHand(int weapon) => Ballistics.WeaponByIndex(weapon) is { weaponClass: WeaponClass.Sidearm } ? weapon : Ballistics.WeaponIndex(GameAssets.I?.startingSidearm);
}
