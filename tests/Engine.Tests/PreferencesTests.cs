namespace Quellor.Engine.Tests;

public sealed class PreferencesTests : EngineTest
{
    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-test-").FullName;

    public override void Dispose()
    {
        Preferences.Close();
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
    }

    [Fact]
    public void Values_survive_a_restart_exactly_and_by_kind()
    {
        var large = new string('ä', 9_000) + "\tend\n";
        Preferences.Open(_folder);
        Preferences.Set("volume", 0.1f);
        Preferences.Set("rank", -7);
        Preferences.Set("name", "A\tB\\n\nC");
        Preferences.Set("build", large);
        Preferences.Set("gone", 1);
        Preferences.Delete("gone");
        Preferences.Close();
        Preferences.Open(_folder);
        Assert.Equal(0.1f, Preferences.GetFloat("volume"));
        Assert.Equal(-7, Preferences.GetInt("rank"));
        Assert.Equal("A\tB\\n\nC", Preferences.GetString("name"));
        Assert.Equal(large, Preferences.GetString("build"));
        Assert.False(Preferences.Has("gone"));
        Assert.Equal("none", Preferences.GetString("rank", "none"));
    }

    [Fact]
    public void A_journal_cut_off_anywhere_keeps_every_whole_value_and_the_damaged_file()
    {
        Preferences.Open(_folder);
        for (var i = 0; i < 6; i++)
        {
            Preferences.Set("key" + i, i + 100);
            Preferences.Flush();
        }

        Preferences.Close();
        var path = Path.Combine(_folder, "preferences.journal");
        var whole = File.ReadAllBytes(path);
        for (var length = 0; length <= whole.Length; length++)
        {
            File.WriteAllBytes(path, whole[..length]);
            var lines = whole.AsSpan(0, length).Count((byte)'\n');
            Preferences.Open(_folder);
            for (var i = 0; i < lines; i++) Assert.Equal(i + 100, Preferences.GetInt("key" + i));
            Preferences.Close();
        }

        Assert.NotEmpty(Directory.GetFiles(_folder, "*.damaged-*"));
    }
}
