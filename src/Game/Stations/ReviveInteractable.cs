namespace Quellor;

/// <summary>Lets a player help a downed comrade up by holding the use key. The host drives the revive.</summary>
public sealed class ReviveInteractable : Interactable
{
    private Downable? _body;

    public override bool IsContinuous => true;

    public override float ContinuousProgress => _body.Exists() ? _body.ReviveProgress : 0f;

    protected override void OnCreated()
    {
        _body = Object.Get<Downable>();
        // It never completes by itself.
        holdTime = 999f;
    }

    public override string Prompt(PlayerCombat? user)
    {
        if (_body.Live() is not { IsDowned: true } body) return "";
        var name = GameSettings.CallsignInText(body.DisplayName);
        return HasOffer(user) ? $"Revive {name}" : $"{name} is being revived";
    }

    public override bool HasOffer(PlayerCombat? user) => _body.Live() is { IsDowned: true } body && (!body.IsBeingRevived || IsHelping(user));

    /// <summary>He holds the key, and nobody else has his hands on the body: two would kneel in one place.</summary>
    public bool IsHelping(PlayerCombat? user) => user.Live()?.Holds(this) == true && _body.Live()?.IsRevivedByOther(user!.Object) == false;

    public override bool CanInteract(PlayerCombat? user) =>
        _body.Live() is { IsDowned: true } body && user.Exists() && user.Object != Object && user.health.Live() is { IsAlive: true } && body.IsInReach(user, user.Holds(this));

    public override void Apply(PlayerCombat user) { }

    public override void ServerHold(PlayerCombat user, bool holding)
    {
        if (_body.Exists()) _body.ServerHumanHold(user, holding);
    }
}
