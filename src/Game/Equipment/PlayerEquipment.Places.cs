namespace Quellor;

// Over a bad line a guest has run on for a second or more before his word comes.
public sealed partial class PlayerEquipment
{
    /// <summary>Seconds from one note to the next.</summary>
    private const float NoteEvery = 0.1f;

    /// <summary>Seconds without a word from him after which nobody knows where he runs, and the metres a second that he can.</summary>
    private const float SilentAfter = 1f, RunsAtMost = 10f;

    /// <summary>On the host: where he was in the last two seconds.</summary>
    private readonly Vector3[] _places = new Vector3[20];

    /// <summary>On the host: metres that he may have run while his line was gone, and until when things may come that he did there.</summary>
    private (float Metres, float Until) _strayed;

    private float _nextNote, _heardAt;
    private int _note;

    private void NotePlace()
    {
        if (!IsGuest || Clock.Time < _nextNote) return;
        _nextNote = Clock.Time + NoteEvery;
        _places[_note++ % _places.Length] = Transform.Position;
        if (NetworkManager.Current!.Hears(OwnerId, SilentAfter)) _heardAt = Clock.Time;
        else _strayed = (RunsAtMost * (SilentAfter + Clock.Time - _heardAt), Clock.Time + NoteEvery * _places.Length);
    }

    /// <summary>He stands near enough to this place, or has just been there.</summary>
    private bool IsInReach(Vector3 at) => CoopGuardRules.Within(at - PlaceBeside(Object, at), Reach);

    /// <summary>Host: where a player stands or has just been, or may have run while his line was gone, whichever is nearest to what he asks for. By now he may have run on.</summary>
    internal static Vector3 PlaceBeside(SceneObject player, Vector3 at)
    {
        var nearest = player.Transform.Position;
        if (player.Get<PlayerEquipment>() is not { } gear) return nearest;
        // What he asked for while this machine stood still comes before he is seen where he has run meanwhile.
        if (player.Get<NetworkTransform>() is { } pose) Weigh(pose.LastKnown);
        for (var i = Math.Min(gear._note, gear._places.Length) - 1; i >= 0; i--) Weigh(gear._places[i]);
        return Clock.Time < gear._strayed.Until ? Maths.MoveTowards(nearest, at, gear._strayed.Metres) : nearest;

        void Weigh(Vector3 place)
        {
            if (Vector3.DistanceSquared(at, place) < Vector3.DistanceSquared(at, nearest)) nearest = place;
        }
    }
}
