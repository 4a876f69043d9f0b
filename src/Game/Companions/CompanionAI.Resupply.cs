namespace Quellor;

// Rounds from a crate, once a wave.
public sealed partial class CompanionAI
{
    private const float CrateWithin = 40f, CrateNearLeader = 35f, CrateReach = 2.4f, CratesLast = 15f;

    /// <summary>The crates of the map, looked for now and then.</summary>
    private static readonly List<AmmoCrate> Crates = [];

    private static float _cratesAt = -99f;

    private AmmoCrate? FindCrate()
    {
        if (Clock.Time - _cratesAt > CratesLast || Clock.Time < _cratesAt)
        {
            _cratesAt = Clock.Time;
            Crates.Clear();
            Crates.AddRange(Scenes.FindAll<AmmoCrate>());
        }

        AmmoCrate? nearest = null;
        foreach (var crate in Crates)
        {
            if (!crate.Exists() || !crate.Object.Active) continue;
            var at = PlaceOf(crate);
            if (Maths.FlatDistance(at, Place) > CrateWithin || (HasLeader && Maths.FlatDistance(at, LeaderPlace) > CrateNearLeader)) continue;
            if (!nearest.Exists() || Maths.FlatDistance(at, Place) < Maths.FlatDistance(PlaceOf(nearest), Place)) nearest = crate;
        }

        return nearest;
    }

    private static void ForgetCrates()
    {
        _cratesAt = -99f;
        Crates.Clear();
    }

    /// <summary>What an armory sells lies hidden below it.</summary>
    private static Vector3 PlaceOf(AmmoCrate crate) => crate.menuOwner.Live() is { } shelf ? shelf.Transform.Position + shelf.Transform.Forward : crate.Transform.Position;

    private void DoResupply()
    {
        if (FindCrate() is not { } crate)
        {
            SetGoal(CompanionGoal.Follow);
            return;
        }

        (_inCover, _crouches) = (false, false);
        var at = PlaceOf(crate);
        if (MetresTo(at) >= CrateReach)
        {
            // He has come as near as he can: there is no way to this one. Whoever has only stepped aside goes on.
            if (Walk.FindsOnlyPart && Clock.Time - _goalSince > 1f && Walk.HasArrived)
            {
                _refillsUsed++;
                SetGoal(CompanionGoal.Follow);
                return;
            }

            MoveTo(OnMesh(at, 2.5f, out var beside) ? beside : at, _visible == 0 ? Def.sprintSpeed : Def.runSpeed);
            return;
        }

        RefillAmmo();
        _refillsUsed++;
        Halt();
        Say(CompanionVoice.Line.Resupplied, Place);
        SetGoal(CompanionGoal.Follow);
    }
}
