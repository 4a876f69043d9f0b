/*
 * Lays out posed dogs as still figures and yields a name for each page: four sides, a close group,
 * then all clips, one to a shelf. Stand places a single dog frozen at a given time of a clip, and
 * Strip fills a shelf with nine of them. Clear has to come before each new page, or the old dogs
 * would stay in it.
 */
namespace Quellor.Content;

/// <summary>The dog from four sides, and each of his movements as a strip of poses with what was measured of it.</summary>
public sealed class Hounds() : PoseStrips(Shelf, Step, Poses)
{
    private const float Shelf = 1.25f, Step = 1.35f;
    private const int Poses = 9;

    public override string Name => "hounds";

    public override int Height => 1000;

    public override IEnumerable<string> Play()
    {
        var idle = HoundClips.All[0];
        for (var side = 0; side < 4; side++) Stand(new Vector3(side * 1.2f, 0f, 0f), 205f + side * 90f, idle, 0.3f);
        Floor(0);
        Frame(1, 4, 1.2f);
        Run(0.1f);
        yield return "sides";

        Clear();
        Stand(Vector3.Zero, 140f, idle, 0.4f);
        Stand(new Vector3(1.7f, 0f, 0f), 60f, idle, 0.4f, bomb: true);
        Stand(new Vector3(0.9f, 0f, 0f), 200f, Array.Find(HoundClips.All, clip => clip.Name == "lunge_crouch")!, 0.5f);
        Floor(0);
        // A very narrow angle from 30 away flattens the perspective; 2.4 degrees span about 1.26
        // at that distance.
        Eyes.FieldOfView = 2.4f;
        Eyes.Transform.SetPose(new Vector3(0.85f, 0.45f, -30f), Quaternion.Identity);
        Run(0.1f);
        yield return "close";

        var page = 0;
        foreach (var clips in HoundClips.All.Chunk(Rows))
        {
            Clear();
            // Shelves count upwards, so the first clip of a page goes on the top one.
            for (var row = 0; row < clips.Length; row++) Strip(clips[row], Rows - 1 - row);
            Frame(Rows, Poses, Step);
            Run(0.1f);
            yield return $"clips-{++page}";
        }
    }

    private void Strip(Clip clip, int shelf)
    {
        Floor(shelf);
        Label(shelf, $"{clip.Name}   {clip.Length:0.00} s   {ClipMeter.Measure(clip, Figures.Hounds)}");
        // A loop ends where it began, so its length is divided by nine and the last pose stops
        // short of the end: 0.8 for a clip of 0.9 seconds. Other clips are divided by eight, and
        // their last pose is the end itself.
        for (var i = 0; i < Poses; i++) Stand(new Vector3(i * Step, shelf * Shelf, 0f), 100f, clip, clip.Length * i / (clip.Loop ? Poses : Poses - 1));
    }

    private void Stand(Vector3 at, float yaw, Clip clip, float time, bool bomb = false)
    {
        var dog = Show(HoundModels.Hound, at, yaw);
        var pose = new Pose(HoundLayout.Hound);
        clip.Show(time, pose);
        dog.Get<Skeleton>()!.Take(pose);
        // The bomb is part of the model and stays hidden unless asked for.
        if (bomb) dog.Transform.Find("Bomb")!.Object.Get<Renderer>()!.Hidden = false;
    }
}
