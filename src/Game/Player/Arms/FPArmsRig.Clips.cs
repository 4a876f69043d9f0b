using System.Runtime.InteropServices;

namespace Quellor;

// Which clip answers a request, how clips blend, and when their events happen.
public sealed partial class FPArmsRig
{
    private const float DefaultFade = 0.12f, FollowUpFade = 0.05f;

    /// <summary>Ends of the clips' names, in the order in which one set goes before another.</summary>
    private static readonly string[] Suffixes = ["_shieldgun", "_akimbo", "_pistol", "_rifle"];

    private readonly List<Slot> _slots = [];
    private readonly Dictionary<string, int> _index = [];

    /// <summary>For each set what its clips are asked for by.</summary>
    private readonly Dictionary<string, int>[] _sets = [.. Suffixes.Select(_ => new Dictionary<string, int>())];

    private readonly Dictionary<string, int> _gunClips = [];
    private int _action = -1;
    private string? _then;
    private float _speed = 1f, _drivenTime, _fade = DefaultFade, _heardUntil = -1f;
    private bool _driven;

    private enum Set { ShieldGun, Akimbo, Pistol, Rifle }

    private struct Slot
    {
        public Clip Clip;
        public float Time, Weight;
    }

    /// <summary>A moment of a clip has come, such as "swap_done".</summary>
    public Signal<string> ClipEvent { get; } = new();

    /// <summary>The gun in hand is a sidearm.</summary>
    public bool PistolSet { get; private set; }

    /// <summary>What the hands are doing, as it was asked for; null while they just hold the gun.</summary>
    public string? Action { get; private set; }

    public float ActionTime => _action >= 0 ? _slots[_action].Time : 0f;

    /// <summary>0 beside the shield, 1 behind it.</summary>
    public float GuardBlend { get; set; }

    private Set Now => ShieldGunSet ? Set.ShieldGun : AkimboSet ? Set.Akimbo : PistolSet ? Set.Pistol : Set.Rifle;

    private Span<Slot> Slots => CollectionsMarshal.AsSpan(_slots);

    public bool IsPlaying(string name) => Action == name;

    public bool HasClipNamed(string name) => _index.ContainsKey(name);

    /// <summary>Seconds; 0 without such a clip.</summary>
    public float ClipLength(string name) => SetIndex(name) is >= 0 and var slot ? _slots[slot].Clip.Length : 0f;

    /// <summary>Starts what the hands should do.</summary>
    /// <param name="name">Without the end that tells the set.</param>
    /// <param name="then">What follows by itself.</param>
    /// <returns>False when they can't do that.</returns>
    public bool Play(string name, float start = 0f, float speed = 1f, float fadeIn = DefaultFade, string? then = null)
    {
        var slot = SetIndex(name);
        if (slot < 0) return false;
        Begin(slot, name, fadeIn);
        (_then, _driven, _speed) = (then, false, Math.Max(speed, 0.01f));
        GoTo(start);
        return true;
    }

    /// <summary>Holds a clip at a moment that the caller chooses anew each frame.</summary>
    public void Drive(string name, float time, float fadeIn = DefaultFade)
    {
        var slot = SetIndex(name);
        if (slot < 0) return;
        if (slot != _action) Begin(slot, name, fadeIn);
        (_driven, _drivenTime) = (true, Math.Clamp(time, 0f, _slots[slot].Clip.Length));
    }

    /// <param name="name">Ends only this; null ends anything.</param>
    public void Stop(string? name = null, float fadeOut = DefaultFade)
    {
        if (_action < 0 || (name is not null && name != Action)) return;
        (_action, Action, _then, _driven, _fade) = (-1, null, null, false, Math.Max(fadeOut, 0.001f));
        ResetItems();
    }

    /// <summary>Takes the clips on, and finds where the gun is carried; <see cref="Place"/> then moves the arms.</summary>
    /// <param name="sprint">0 to 1.</param>
    public void Tick(float delta, float sprint)
    {
        var slots = Slots;
        for (var i = 0; i < slots.Length; i++)
            if (i != _action && slots[i].Clip.Loop) slots[i].Time = Maths.Repeat(slots[i].Time + delta, slots[i].Clip.Length);
        if (_action >= 0) TickAction(delta);

        var set = _sets[(int)Now];
        int idle = BaseSlot("idle", set), run = BaseSlot("sprint", set), guard = set.GetValueOrDefault("guard", -1);
        var guarded = guard >= 0 ? Maths.Clamp01(GuardBlend) : 0f;
        sprint = Maths.Clamp01(sprint);
        var sum = 0f;
        slots = Slots;
        for (var i = 0; i < slots.Length; i++)
        {
            var target = _action >= 0 ? i == _action ? 1f : 0f : i == idle ? (1f - sprint) * (1f - guarded) : i == guard ? (1f - sprint) * guarded : i == run ? sprint : 0f;
            slots[i].Weight = Maths.MoveTowards(slots[i].Weight, target, delta / _fade);
            sum += slots[i].Weight;
        }

        if (sum < 0.0001f && idle >= 0) slots[idle].Weight = 1f;
        for (var i = 0; i < slots.Length; i++)
        {
            _mixer.SetWeight(i, slots[i].Weight);
            if (slots[i].Weight > 0f) _mixer.SetTime(i, slots[i].Time);
        }

        _mixer.Evaluate();
        ReadClips();
        WorkSlide(delta);
    }

    /// <summary>When something happens in the present clip; -1 when it doesn't.</summary>
    private float EventTime(string name)
    {
        if (_action >= 0)
            foreach (var happening in _slots[_action].Clip.Events)
                if (happening.Text == name) return happening.Time;
        return -1f;
    }

    private void Connect(Clip[] clips)
    {
        foreach (var clip in clips)
        {
            var slot = _mixer.Add(clip);
            _slots.Add(new Slot { Clip = clip });
            _index[clip.Name] = slot;
            var set = Array.FindIndex(Suffixes, end => clip.Name.EndsWith(end, StringComparison.Ordinal));
            if (set >= 0) _sets[set][clip.Name[..^Suffixes[set].Length]] = slot;
        }
    }

    /// <summary>The gun's own clip, that of the set, or for a pair of guns that of one pistol.</summary>
    private int SetIndex(string name)
    {
        if (GunClipsOn && _gunClips.TryGetValue(name, out var own)) return own;
        if (_sets[(int)Now].TryGetValue(name, out var found)) return found;
        return AkimboSet ? _sets[(int)Set.Pistol].GetValueOrDefault(name, -1) : -1;
    }

    private int BaseSlot(string name, Dictionary<string, int> set) => GunClipsOn && _gunClips.TryGetValue(name, out var own) ? own : set.GetValueOrDefault(name, -1);

    private bool GunClipsOn => !ShieldGunSet && !AkimboSet;

    private void SetGunClips(FPArmsConfig.MapGun? gun)
    {
        _gunClips.Clear();
        if (gun is null) return;
        foreach (var (asked, clip) in gun.takes)
            if (_index.TryGetValue(clip, out var slot)) _gunClips[asked] = slot;
    }

    private void Begin(int slot, string name, float fadeIn)
    {
        // Whatever comes next needs the hand that was putting it away.
        if (Action == "put_away") SetDetonator(false);
        if (_action >= 0) ResetItems();
        (_action, Action, _then, _fade, _heardUntil) = (slot, name, null, Math.Max(fadeIn, 0.001f), -1f);
        Slots[slot].Time = 0f;
        ReadMarks();
    }

    private void GoTo(float start)
    {
        ref var slot = ref Slots[_action];
        slot.Time = Math.Clamp(start, 0f, slot.Clip.Length);
        Happen(slot.Time);
    }

    private void TickAction(float delta)
    {
        ref var slot = ref Slots[_action];
        var (action, clip) = (_action, slot.Clip);
        var time = _driven ? _drivenTime : slot.Time + _speed * delta;
        if (clip.Loop)
        {
            slot.Time = Maths.Repeat(time, clip.Length);
            return;
        }

        slot.Time = Math.Min(time, clip.Length);
        Happen(slot.Time);
        if (_driven || time < clip.Length || _action != action) return;
        if (_then is { } next) Play(next, 0f, 1f, FollowUpFade);
        else Stop();
    }

    /// <summary>Whatever lies between the last time and this one. A listener that starts another clip ends the row.</summary>
    private void Happen(float until)
    {
        var (action, from) = (_action, _heardUntil);
        _heardUntil = until;
        foreach (var happening in _slots[action].Clip.Events)
        {
            if (happening.Time <= from || happening.Time > until + 0.00001f) continue;
            Handle(happening.Text);
            ClipEvent.Raise(happening.Text);
            if (_action != action) return;
        }
    }
}
