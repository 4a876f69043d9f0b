namespace Quellor;

/// <summary>Whoever joins waves of every kind takes the place of as many riflemen as he is worth.</summary>
internal static class JoiningWaves
{
    public static WaveDef Apply(int wave, WaveDef source)
    {
        var joining = ClimbTuning.LateSpecials.Where(slot => slot.Active(wave, ClimbSlotWhen.EveryWave)).ToArray();
        if (joining.Length == 0 || source.pushes.Length == 0) return source;
        var def = source.Copy();
        foreach (var slot in joining)
        {
            var group = slot.GroupAt(wave);
            for (var due = group.count * WaveDefinitions.Cost(slot.role); due > 0f && VeteranMix.TakeOne(def.pushes) is { } taken;) due -= WaveDefinitions.Cost(taken);
            ClimbTuning.AddGroup(def.pushes, slot.push, group);
        }

        return def;
    }
}
