namespace Quellor;

// Over a bad line a guest has run on for a second or more before his word comes.
public sealed partial class PlayerEquipment
{
    /// <summary>Seconds from one note to the next.</summary>
    private const float NoteEvery = 0.1f;

    /// <summary>On the host: where he was in the last two seconds.</summary>
    private readonly Vector3[] _places = new Vector3[20];

    private float _nextNote;
    private int _note;

    private void NotePlace()
    {
        if (!IsGuest || Clock.Time < _nextNote) return;
        _nextNote = Clock.Time + NoteEvery;
        _places[_note++ % _places.Length] = Transform.Position;
    }

    /// <summary>He stands near enough to this place, or has just been there.</summary>
    private bool IsInReach(Vector3 at)
    {
        if (CoopGuardRules.Within(at - Transform.Position, Reach)) return true;
        for (var i = Math.Min(_note, _places.Length) - 1; i >= 0; i--)
            if (CoopGuardRules.Within(at - _places[i], Reach)) return true;
        return false;
    }
}
