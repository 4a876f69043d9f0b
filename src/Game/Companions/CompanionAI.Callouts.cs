/*
 * Turns newly seen enemies and a few dangers into spoken lines. Callouts picks one fresh track,
 * LineFor finds a line for it or none, and Say passes that to his live soldier, else to Voice. The
 * ammo check returns early, so it comes last.
 */
namespace Quellor;

// What he would tell the others.
public sealed partial class CompanionAI
{
    private float _lastAmmoCall = -99f;

    internal void Say(CompanionVoice.Line line, Vector3 about)
    {
        if (_hired.Live() is { } soldier) soldier.Say(line);
        else Voice.Say(line, about);
    }

    private void Callouts()
    {
        var (best, fresh) = ((Track?)null, 0);
        foreach (var track in _tracks)
        {
            if (!track.visible || track.announced) continue;
            // Set even when another track wins or LineFor gives null, so this pass uses up the
            // sighting.
            track.announced = true;
            fresh++;
            if (best is null || track.type.call > best.type.call) best = track;
        }

        if (best is not null && LineFor(best, fresh) is { } line) Say(line, best.lastKnown);
        if (_surrounded && !_wasSurrounded) Say(CompanionVoice.Line.Surrounded, _threatCentre);
        if (_heavy is { visible: true, fromLeader: < 40f } heavy && LeaderStands && Faces(heavy, LeaderPlace) > 120f) Say(CompanionVoice.Line.HeavyBackOpen, heavy.lastKnown);
        var empty = IsEmpty;
        // Low calls wait 30 seconds, but running empty 16 seconds after one speaks at once, as 16
        // > 15.
        if (AmmoLeft >= 0.2f || Clock.Time - _lastAmmoCall <= (empty ? 15f : 30f)) return;
        _lastAmmoCall = Clock.Time;
        Say(empty ? CompanionVoice.Line.OutOfAmmo : CompanionVoice.Line.LowAmmo, Place);
    }

    /// <summary>
    /// First match wins: a rusher at 30 m falls through and may still count towards ContactMany.
    /// </summary>
    private CompanionVoice.Line? LineFor(Track track, int fresh) => track.type.call switch
    {
        EnemyCall.Heavy => CompanionVoice.Line.Heavy,
        EnemyCall.Marksman => CompanionVoice.Line.Marksman,
        EnemyCall.Flanker => CompanionVoice.Line.Flanker,
        EnemyCall.Rusher when track.distance < 25f => CompanionVoice.Line.Rusher,
        _ when track == _behindLeader && track.fromLeader < 25f => CompanionVoice.Line.Flanker,
        _ when _visible >= 3 && fresh >= 2 => CompanionVoice.Line.ContactMany,
        _ when _freshContact || track.distance < 15f => CompanionVoice.Line.Contact,
        _ => null,
    };
}
