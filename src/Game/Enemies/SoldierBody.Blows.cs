namespace Quellor;

// Who is about to strike is heard, and a ring on the ground shows how far the blow reaches and when it comes.
public sealed partial class SoldierBody
{
    private GroundRing? _meleeRing;
    private bool _wasWindingUp;

    /// <summary>How far the gun is drawn back for a blow, and how far it has shot out, 0 to 1.</summary>
    private float _drawn, _thrust;

    /// <summary>The shoulder goes back with the gun, then both shoot forward. Shields strike by themselves, and heavies stamp.</summary>
    private void Strike(float delta)
    {
        var draws = !_isHeavy && !_isBastion && (Preview?.strike ?? Mind.Live() is { MeleeWindingUp: true });
        var thrusts = !draws && _drawn > 0f;
        _thrust = Maths.MoveTowards(_thrust, thrusts ? 1f : 0f, (thrusts ? 16f : 4f) * delta);
        _drawn = Maths.MoveTowards(_drawn, draws ? 1f : 0f, (draws ? 5f : 12f) * delta);
        if (_drawn <= 0f && _thrust <= 0f) return;
        var twist = 26f * _drawn - 30f * _thrust;
        _body.Torso.LocalRotation *= Look.Euler(12f * _thrust - 6f * _drawn, twist);
        _body.GunPivot.LocalRotation = Look.Euler(-10f * _drawn, -twist) * _body.GunPivot.LocalRotation;
    }

    /// <summary>Metres by which a blow moves the gun. It is drawn back past the neck, not through it.</summary>
    private Vector3 BlowReach => new(0.08f * _drawn, 0.05f * _drawn, 0.3f * _thrust - 0.12f * _drawn);

    private void UpdateMeleeTelegraph()
    {
        if (Mind.Live() is not { MeleeWindingUp: true } striker)
        {
            HideBlow();
            return;
        }

        if (!_wasWindingUp) WarnOfBlow(striker.StompWindingUp);
        _wasWindingUp = true;
        ShowBlow(striker.StompWindingUp, Math.Max(striker.MeleeRadius, 0.3f), striker.MeleeWindup01);
    }

    private void HideBlow()
    {
        if (_wasWindingUp && _meleeRing.Exists()) _meleeRing.Visible = false;
        _wasWindingUp = false;
    }

    private void WarnOfBlow(bool stomp)
    {
        var at = Transform.Position + Vector3.UnitY;
        if (stomp) AudioPlayer.Cue3D("Body/windup__stomp", Sfx.Deny, at, 1f, 0.45f, 50f);
        else AudioPlayer.Cue3D("Body/windup__melee", Sfx.Hurt, at, 0.6f, 1.25f, 40f);
    }

    /// <param name="part">How near the blow is, 0 to 1: a second line runs out to the edge.</param>
    private void ShowBlow(bool stomp, float radius, float part)
    {
        if (!_meleeRing.Exists())
        {
            _meleeRing = GroundRing.Create("MeleeRing", _body.Root);
            (_meleeRing.Glow, _meleeRing.Blanket, _meleeRing.Detail, _meleeRing.Pulse) = (0.5f, false, 0.75f, (0.25f, 4f));
            (_meleeRing.RefitInterval, _meleeRing.MoveTolerance, _meleeRing.EdgeGlow) = (0.1f, 0.3f, 0.5f);
        }

        _meleeRing.Visible = true;
        _meleeRing.Tint = new Color(1f, stomp ? 0.4f : 0.15f, 0.1f);
        _meleeRing.Fill = 0.05f + 0.15f * part;
        _meleeRing.SecondRing = (0.2f + (radius - 0.2f) * part, 0.6f + 0.6f * part, 0, 0f);
        _meleeRing.SetDisc(radius).Place(_body.Root.Position);
    }
}
