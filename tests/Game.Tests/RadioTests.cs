namespace Quellor.Game.Tests;

public sealed class RadioTests : GameTest
{
    private readonly List<string> _heard = [];

    [Fact]
    public void The_most_urgent_speaks_first_and_old_news_is_dropped()
    {
        RadioVoice.Boot();
        RadioVoice.Say(RadioLine.TangoDown);
        RadioVoice.Say(RadioLine.TangoDown);
        RadioVoice.Say(RadioLine.LosingGround);
        Assert.True(RadioVoice.Talk(40, 0.5f, 8f, () => _heard.Add("companion"), () => _heard.Add("dropped")));
        Loop.Step(0.05f);
        Assert.True(RadioVoice.Speaking);
        Assert.Empty(_heard);
        Loop.StepFor(1f);
        Assert.Equal(0.63f, RadioVoice.MusicDuck, 0.01f);
        Loop.StepFor(5f);
        Assert.Equal(["companion"], _heard);
        Assert.False(RadioVoice.Speaking);
        Assert.Equal(1f, RadioVoice.MusicDuck);
        RadioVoice.Say(RadioLine.LosingGround);
        Loop.Step(0.05f);
        Assert.False(RadioVoice.Speaking);
    }

    [Fact]
    public void Music_follows_the_fight_and_keeps_its_place_while_silent()
    {
        var host = new SceneObject("Host");
        var music = new MusicDirector();
        music.Init(host);
        var sources = new List<SoundSource>();
        host.GetInChildren(sources);
        Play(new MusicState(false, WavePhase.Intermission, 20f, 0, 0f, false), 3f);
        Assert.Equal(0.18f, sources[0].Volume, 0.005f);
        Assert.Equal(0f, sources[1].Volume);
        Play(new MusicState(false, WavePhase.Active, 0f, 10, 0f, false), 5f);
        Assert.Equal(0f, sources[0].Volume);
        Assert.Equal(0.27f, sources[1].Volume, 0.005f);
        var place = sources[0].Time;
        Assert.InRange(place, 3f, 7f);
        Play(new MusicState(true, WavePhase.Halted, 0f, 0, 0f, false), 3f);
        Assert.Equal(0f, sources[1].Volume);
        Assert.Equal(place, sources[0].Time);

        void Play(MusicState state, float seconds)
        {
            for (var left = seconds; left > 0f; left -= 0.05f)
            {
                music.Tick(state);
                Loop.Step(0.05f);
            }
        }
    }
}
