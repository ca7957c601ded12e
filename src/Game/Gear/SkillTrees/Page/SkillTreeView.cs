using System.Numerics;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A tap on a skill chooses it.</summary>
public sealed class SkillTreeController : BaseController<SkillTreeView, SkillTreeModel, GearContext>
{
    public OrderedDelegate<SkillModel> SelectionChanged { get; } = new();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.SkillClicked, Select);
    }

    void Select(SkillModel skill)
    {
        if (Model.SelectedSkill == skill)
            return;
        Model.SelectedSkill?.UpdateSelection(false);
        skill.UpdateSelection(true);
        SelectionChanged.Invoke(skill);
    }
}

/// <summary>
/// Draws the skills of a water: from top to bottom those for every fish, three side by side, and beside them a comb of those
/// for a single one.
/// </summary>
public sealed class SkillTreeView : BaseView<SkillTreeModel>
{
    /// <summary>Lines of the comb reach into one another.</summary>
    const float DISTANCE_BETWEEN_FISH_SKILLS_Y = .74f;
    const float topPadding = 16;
    const float leftPaddingFishSkills = 440;

    /// <summary>From the edge of a skill to the tip of an arrow.</summary>
    const float distanceArrowToSkill = 4;
    const float regularSkillSize = 96;

    static readonly float[] regularSkillsColumnPositions = [40, 176, 304, 304];
    static readonly Vector2 fishSkillSize = new(112, 126);

    public required ViewContainer container;

    readonly Dictionary<SkillModel, SkillPlacement> skillToPlacement = [];
    readonly Dictionary<SkillModel, Rect> places = [];
    float currentRegularY;
    int previousSectorsLinesSum;
    int fishSkillsGlobalShift;

    TkUniformListAdapter<HexSkillElementModel> fishAdapter = null!;
    TkUniformListAdapter<SkillModel> skillAdapter = null!;
    TkUniformListAdapter<SimpleArrowModel> simpleArrowAdapter = null!;
    TkUniformListAdapter<TwoChildrenArrowModel> twoChildrenArrowAdapter = null!;
    TkUniformListAdapter<TwoParentsArrowModel> twoParentsArrowAdapter = null!;

    public OrderedDelegate<SkillModel> SkillClicked { get; } = new();

    protected override void OnModelChanged(SkillTreeModel? oldModel, SkillTreeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        (previousSectorsLinesSum, fishSkillsGlobalShift) = (0, 0);
        skillToPlacement.Clear();
        places.Clear();
        fishAdapter = new TkUniformListAdapter<HexSkillElementModel>(HexSkillElement.Cell, []).WithAction(
            cell => ((HexSkillElement)cell).SkillClicked.Add(SkillClicked.Invoke),
            cell => ((HexSkillElement)cell).SkillClicked.Remove(SkillClicked.Invoke)
        );
        skillAdapter = new TkUniformListAdapter<SkillModel>(SkillElement.Round, []).WithAction(
            skill => ((SkillElement)skill).SkillClicked.Add(SkillClicked.Invoke),
            skill => ((SkillElement)skill).SkillClicked.Remove(SkillClicked.Invoke)
        );
        simpleArrowAdapter = new(SimpleArrowElement.Arrow, []);
        twoChildrenArrowAdapter = new(TwoChildrenArrowElement.Arrow, []);
        twoParentsArrowAdapter = new(TwoParentsArrowElement.Arrow, []);
        foreach (var sector in newModel.Sectors)
        {
            PlaceFish(sector);
            PlaceSkills(sector);
        }
        AddStraightArrows(newModel);
        AddForksAndJoins(newModel);
        container.Setup(
            CompoundAdapter.Concatenate(
                skillAdapter,
                fishAdapter,
                simpleArrowAdapter,
                twoChildrenArrowAdapter,
                twoParentsArrowAdapter
            )
        );
    }

    /// <summary>Three, four, three, four.</summary>
    static int CountIn(int line) => line % 2 == 0 ? 3 : 4;

    static int LinesFor(int skills)
    {
        int lines = 0;
        for (; skills > 0; skills -= CountIn(lines++)) { }
        return lines;
    }

    /// <summary>The one beside which the other skills stand.</summary>
    static int RepresentativeLine(int skills) => Math.Min(LinesFor(skills) - 1, 1);

    float LineY(int line) => topPadding + fishSkillSize.Y * line * DISTANCE_BETWEEN_FISH_SKILLS_Y;

    void PlaceFish(SkillTreeSectorModel sector)
    {
        int count = sector.FishSkills.Count;
        if (count == 0)
        {
            currentRegularY = LineY(previousSectorsLinesSum);
            previousSectorsLinesSum += 2;
            return;
        }
        int lines = LinesFor(count),
            next = 0;
        for (int line = 0; line < lines; line++)
        for (int i = 0; i < CountIn(line) && next < count; i++)
        {
            float shift = (fishSkillsGlobalShift + (line % 2 == 0 ? 1 : 0)) * .5f;
            var skill = sector.FishSkills[next++];
            places[skill] = new(
                leftPaddingFishSkills + fishSkillSize.X * (i + shift),
                LineY(previousSectorsLinesSum + line),
                fishSkillSize.X,
                fishSkillSize.Y
            );
            Add(fishAdapter, new(skill), places[skill]);
        }
        currentRegularY = LineY(previousSectorsLinesSum + RepresentativeLine(count));
        previousSectorsLinesSum += lines + 1;
        if (lines % 2 == 0)
            fishSkillsGlobalShift = (fishSkillsGlobalShift - 1) % 2;
    }

    void PlaceSkills(SkillTreeSectorModel sector)
    {
        foreach (
            var placement in (SkillPlacement[])
                [
                    SkillPlacement.External,
                    SkillPlacement.Root,
                    SkillPlacement.Left,
                    SkillPlacement.Center,
                    SkillPlacement.Right,
                ]
        )
        {
            if (
                sector.GetRegularSkillForPlacement(placement) is not { } skill
                || !skillToPlacement.TryAdd(skill, placement)
            )
                continue;
            float column =
                placement == SkillPlacement.External ? 3
                : placement == SkillPlacement.Root || skill.Parents.Count > 1 ? 1.5f
                : placement == SkillPlacement.Left ? 0
                : placement == SkillPlacement.Center ? 1
                : 2;
            float left = regularSkillsColumnPositions[(int)MathF.Floor(column)],
                right = regularSkillsColumnPositions[(int)MathF.Ceiling(column)];
            places[skill] = new(
                (left + right) / 2,
                // In the middle of the line beside it.
                currentRegularY + (fishSkillSize.Y - regularSkillSize) / 2,
                regularSkillSize,
                regularSkillSize
            );
            Add(skillAdapter, skill, places[skill]);
        }
    }

    static void Add<T>(TkUniformListAdapter<T> adapter, T model, Rect place)
    {
        adapter.AddElementWithoutReorder(model);
        adapter.SetElementValue(adapter.Count - 1, ManualViewLayoutGenerator.RECT, place);
    }

    SkillPlacement PlacementOf(SkillModel skill) => skillToPlacement.GetValueOrDefault(skill, SkillPlacement.Fish);

    Vector3 CentreOf(SkillModel? skill) =>
        skill is not null && places.TryGetValue(skill, out var place)
            ? new(place.X + place.Width / 2, place.Y + place.Height / 2, 0)
            : default;

    static Vector3 Right(float by) => new(by, 0, 0);

    static Vector3 Down(float by) => new(0, by, 0);

    const float distanceArrowToSkillCenter = distanceArrowToSkill + regularSkillSize / 2;
    float DistanceArrowToFishSkillCenter => distanceArrowToSkill + fishSkillSize.X / 2;

    void AddStraightArrows(SkillTreeModel tree)
    {
        const float d = distanceArrowToSkillCenter;
        foreach (var sector in tree.Sectors)
            if (sector.GetRegularSkillForPlacement(SkillPlacement.Left) is { Parents: [var parent, ..] } left)
                // It hangs to the left of what opens it.
                Connect(CentreOf(parent) - Right(d), CentreOf(left) + Right(d), parent);
        foreach (var sector in tree.Sectors)
        {
            if (sector.FishSkills.Count == 0)
                continue;
            var beside =
                sector.GetRegularSkillForPlacement(SkillPlacement.Right)
                ?? sector.GetRegularSkillForPlacement(SkillPlacement.Root)
                ?? sector.GetRegularSkillForPlacement(SkillPlacement.Center);
            var fish = sector.FishSkills[RepresentativeLine(sector.FishSkills.Count) == 0 ? 0 : CountIn(0)];
            if (beside is not null)
                Connect(CentreOf(beside) + Right(d), CentreOf(fish) - Right(DistanceArrowToFishSkillCenter), beside);
        }
        foreach (var skill in tree.Sectors.SelectMany(sector => sector.RegularSkills))
            if (
                PlacementOf(skill) != SkillPlacement.Left
                && skill.Parents is [var only]
                && only.Children.Count(child => child.Fish is null && PlacementOf(child) != SkillPlacement.Left) == 1
            )
                Connect(CentreOf(only) + Down(d), CentreOf(skill) - Down(d), only);
    }

    void Connect(Vector3 from, Vector3 to, SkillModel parent)
    {
        var model = new SimpleArrowModel(from, to, parent);
        var size = SimpleArrowElement.CalculateSize(model);
        var middle = (from + to) / 2;
        Add(simpleArrowAdapter, model, new(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y));
    }

    void AddForksAndJoins(SkillTreeModel tree)
    {
        const float d = distanceArrowToSkillCenter;
        foreach (var skill in tree.Sectors.SelectMany(sector => sector.RegularSkills))
        {
            if (
                skill
                    .Children.Where(child => PlacementOf(child) is SkillPlacement.Center or SkillPlacement.Right)
                    .ToList()
                    is { Count: 2 } children
                && children.Find(child => PlacementOf(child) == SkillPlacement.Center) is { } centre
                && children.Find(child => PlacementOf(child) == SkillPlacement.Right) is { } right
            )
            {
                var from = CentreOf(skill) + Down(d);
                var fork = new TwoChildrenArrowModel(
                    from,
                    CentreOf(centre) - Down(d),
                    CentreOf(right) - Down(d),
                    skill
                );
                var size = TwoChildrenArrowElement.CalculateSize(fork);
                Add(twoChildrenArrowAdapter, fork, new(from.X - size.X / 2, from.Y, size.X, size.Y));
            }
            if (skill.Parents is not [var one, var other])
                continue;
            var (first, second) = PlacementOf(one) == SkillPlacement.Right ? (other, one) : (one, other);
            var to = CentreOf(skill) - Down(d);
            var join = new TwoParentsArrowModel(
                CentreOf(first) + Down(d),
                CentreOf(second) + Down(d),
                to,
                first,
                second,
                skill
            );
            var room = TwoParentsArrowElement.CalculateSize(join);
            Add(twoParentsArrowAdapter, join, new(to.X - room.X / 2, to.Y - room.Y, room.X, room.Y));
        }
    }
}
