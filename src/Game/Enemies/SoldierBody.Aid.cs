/*
 * Gives a sound and a puff when a medic begins tending, and again when he ends it with somebody
 * getting up close by.
 */
namespace Quellor;

// One hears and sees a medic at his work.
public sealed partial class SoldierBody
{
    /// <summary>Metres within which whoever gets up is his patient.</summary>
    private const float PatientWithin = 2.5f;

    private bool _tended;

    private void CueAid()
    {
        if (_role != EnemyRole.Medic || Mind.Live() is not { } medic || medic.IsTending == _tended) return;
        // Stored before the patient check, so an ending without a patient passes silently and
        // isn't tried again.
        _tended = medic.IsTending;
        var at = Transform.Position + Transform.Forward * 0.6f + Vector3.UnitY * 0.45f;
        if (_tended) AudioPlayer.Cue3D("Foley/gear__rattle", Sfx.Pickup, at, 0.7f, 0.9f, 35f);
        else if (!GetsUpNear(at)) return;
        else AudioPlayer.Play3D(Sfx.ReviveDone, at, 0.45f, 0.8f, 35f);
        Fx.Impact(at, Vector3.UnitY, SurfaceType.Salt, decal: false, -Vector3.UnitY, 1f, silent: true);
    }

    private static bool GetsUpNear(Vector3 at) => EnemyAI.Alive.Exists(one => one.WoundGettingUp && Vector3.Distance(one.Transform.Position, at) < PatientWithin);
}
