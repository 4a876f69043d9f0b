namespace Quellor.Engine.Tests;

public sealed class OpusFileTests : EngineTest
{
    /// <summary>Longer than a page, so that packets and counts go on over several.</summary>
    [Fact]
    public void A_packed_voice_sounds_and_lasts_as_it_did()
    {
        const int rate = 24_000;
        var hum = new float[(int)(2.345f * rate)];
        // Each half second has its own pitch, so that what is shifted or out of order shows.
        for (var i = 0; i < hum.Length; i++) hum[i] = 0.5f * MathF.Sin(MathF.Tau * (200f + 100f * (i * 2 / rate)) * i / rate);
        var file = OpusFile.Pack(hum, rate, 24_000, "Hm. Жёлтый.");
        Assert.Equal("Hm. Жёлтый.", OpusFile.TitleOf(file));
        Assert.InRange(file.Length, 1_000, 12_000);

        var clip = OpusFile.Open("Hum", file);
        Assert.Equal(2.345f, clip.Length, 0.0001f);
        var (same, power) = (0f, 0f);
        for (var i = 0; i < hum.Length; i++)
        {
            same += hum[i] * clip.Samples[i * (clip.Rate / rate)];
            power += hum[i] * hum[i];
        }

        Assert.InRange(same / power, 0.9f, 1.1f);
    }

    [Fact]
    public void What_is_no_recording_is_refused()
    {
        Assert.Throws<InvalidDataException>(() => OpusFile.Open("Nothing", []));
        Assert.Throws<InvalidDataException>(() => OpusFile.Open("Text", new byte[500]));
    }
}
