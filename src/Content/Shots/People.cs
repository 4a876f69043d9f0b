/*
 * Lays out bodies on shelves for a series of pictures: all models from four sides, a close view,
 * silhouettes, scripted movements and every clip of the clip book. Each page begins with Clear,
 * fills its shelves and sets the camera with Frame before its name is yielded. Most bodies are
 * frozen, with a pose sampled from a clip and handed to the skeleton. Only Follow runs an
 * animator, stepping it by hand so that each body in a row stops at a later moment of the same
 * script.
 */
namespace Quellor.Content;

/// <summary>Every body from four sides, and every clip as a strip of poses with what was measured of it.</summary>
public sealed class People() : PoseStrips(Shelf, Step, Poses)
{
    private const float Shelf = 2.5f, Step = 1.2f;
    private const int Poses = 12;

    /// <summary>What the game may ask of a body, step by step.</summary>
    private static readonly (string Name, float Length, (float At, Action<Animator> Do)[] Steps)[] Scripts =
    [
        ("starts to run", 1.2f, [(0.1f, body => body.Set(Hash("VelZ"), 3.6f, 0.1f, 1f / 60f))]),
        ("is hit while he runs", 0.8f, [(0f, body => body.Set(Hash("VelZ"), 3.6f)), (0.1f, body => Once(body, "HitFront", LocomotionConfig.HitLayer))]),
        ("reloads while he walks to the right", 2.6f, [(0f, body => body.Set(Hash("VelX"), 1.5f)), (0.1f, body => Once(body, "Reload", LocomotionConfig.UpperLayer))]),
        ("crouches and aims", 1.2f, [(0.1f, body => body.Set(Hash("Crouch"), true)), (0.3f, body => body.Set(Hash("Aim"), 1f, 0.2f, 1f / 60f))]),
        ("lies down", 1.6f, [(0.1f, body => body.Set(Hash("Crouch"), true)), (0.3f, body => body.Set(Hash("Prone"), true))]),
    ];

    public override string Name => "people";

    public override int Height => 1500;

    public override IEnumerable<string> Play()
    {
        // Two models a page, the first on the upper shelf. With an odd number of models the last
        // page holds one.
        for (var first = 0; first < BodyModels.Names.Length; first += 2)
        {
            Clear();
            for (var i = 0; i < 2 && first + i < BodyModels.Names.Length; i++) Sides(BodyModels.Names[first + i], 1 - i);
            Frame(2, 4, 1.3f);
            Run(0.1f);
            yield return $"bodies-{first / 2 + 1}";
        }

        Clear();
        // Takes models 0, 2 and 4, so the list needs at least five names.
        for (var side = 0; side < 3; side++) TrainingRifle.Give(Stand(BodyModels.Names[side * 2], new Vector3(side * 1.1f, 0f, 0f), 90f + side * 80f, "idle aiming"));
        Eyes.FieldOfView = 5f;
        Eyes.Transform.SetPose(new Vector3(1.1f, 0.95f, -30f), Quaternion.Identity);
        Run(0.1f);
        yield return "close";

        Clear();
        for (var i = 0; i < BodyModels.Names.Length; i++) TrainingRifle.Give(Stand(BodyModels.Names[i], new Vector3(i * 1.5f, 0f, 0f), 150f + i * 10f, "walk forward"));
        Floor(0);
        Frame(2, 5, 1.5f);
        Run(0.1f);
        yield return "silhouettes";

        Clear();
        // Shelves count from the bottom, so this puts the first script at the top. There must be
        // no more scripts than Rows.
        for (var i = 0; i < Scripts.Length; i++) Follow(Scripts[i], Rows - 1 - i);
        Frame(Rows, Poses, Step);
        Run(0.1f);
        yield return "played";

        foreach (var (kind, armed, movements) in ClipBook.Kinds)
        {
            var page = 0;
            // Page numbers start again at 1 for each kind, and the last page may have fewer strips
            // than Rows.
            foreach (var strips in movements().Chunk(Rows))
            {
                Clear();
                for (var row = 0; row < strips.Length; row++) Strip(strips[row].Clip, Rows - 1 - row, armed);
                Frame(Rows, Poses, Step);
                Run(0.1f);
                yield return $"{kind}-{++page}";
            }
        }
    }

    private void Sides(string model, int shelf)
    {
        Floor(shelf);
        for (var side = 0; side < 4; side++) TrainingRifle.Give(Stand(model, new Vector3(side * 1.3f, shelf * Shelf, 0f), 180f + 25f + side * 90f, "idle"));
    }

    /// <summary>
    /// Freezes the body in the first moment of the named clip.
    /// </summary>
    private Skeleton Stand(string model, Vector3 at, float yaw, string clip)
    {
        var pose = new Pose(HumanLayout.Human);
        ClipBook.Find(clip).Show(0f, pose);
        return Stand(model, at, yaw, pose);
    }

    private Skeleton Stand(string model, Vector3 at, float yaw, Pose pose)
    {
        var skeleton = Show(model, at, yaw).Get<Skeleton>()!;
        skeleton.Take(pose);
        return skeleton;
    }

    private void Strip(Clip clip, int shelf, bool armed)
    {
        Floor(shelf);
        Label(shelf, $"{clip.Name}   {clip.Length:0.00} s   {ClipMeter.Measure(clip)}");
        var pose = new Pose(HumanLayout.Human);
        // Those who lie down need twice the room.
        clip.Show(clip.Length, pose);
        // Judged by the height of the first position in the clip's last pose: above 0.4 he is
        // taken as upright. Otherwise a looping clip gets 2 steps for each pose and any other 1.5,
        // which leaves 6 or 8 poses in place of 12. The row stays 14.4 long in each case.
        var room = pose.Positions[0].Y > 0.4f ? 1f : clip.Loop ? 2f : 1.5f;
        var poses = (int)(Poses / room);
        for (var i = 0; i < poses; i++)
        {
            // A loop ends where it begins, so its end is left out: 12 poses of a 1.2 s loop stand
            // 0.1 s apart, up to 1.1 s. Other clips divide by one less, so that the last pose is
            // the very end.
            clip.Show(clip.Length * i / (clip.Loop ? poses : poses - 1), pose);
            var body = Stand(BodyModels.Names[0], new Vector3((i + (room - 1) * 0.3f) * Step * room, shelf * Shelf, 0f), 115f, pose);
            if (armed) TrainingRifle.Give(body);
        }
    }

    /// <summary>The same script for every body in the row, each stopped a little later.</summary>
    private void Follow((string Name, float Length, (float At, Action<Animator> Do)[] Steps) script, int shelf)
    {
        Floor(shelf);
        Label(shelf, $"{script.Name}   {script.Length:0.0} s");
        for (var i = 0; i < Poses; i++)
        {
            var body = Stand(BodyModels.Names[0], new Vector3(i * Step, shelf * Shelf, 0f), 115f, "idle");
            TrainingRifle.Give(body);
            // The animator is advanced by hand, so a body goes only as far as the loop below takes
            // it. Advancing by 0 first applies the controller before any step.
            var animator = body.Object.Get<Animator>()!;
            (animator.ByHand, animator.Controller) = (true, ClipBook.Controller);
            animator.Advance(0f);
            // Body 0 stays at the start and body 11 plays the whole script. Of a 1.2 s script,
            // body 5 plays about 0.55 s.
            for (var time = 0f; time < script.Length * i / (Poses - 1); time += 1f / 60f)
            {
                // A step is repeated in every frame from its time on, not done once. The damped
                // Set calls need this to approach their value, and whatever may happen only once
                // must guard itself, as Once does.
                foreach (var (at, step) in script.Steps)
                    if (time >= at) step(animator);
                animator.Advance(1f / 60f);
            }
        }
    }

    private static int Hash(string name) => Animator.Hash(name);

    private static void Once(Animator body, string state, int layer)
    {
        // A weight above 0 means that the state was started in an earlier frame. Without this
        // check the cross-fade would begin again in each frame and never get on.
        if (body.LayerWeight(layer) > 0f) return;
        body.SetLayerWeight(layer, 1f);
        body.CrossFade(Hash(state), 0.05f, layer);
    }
}
