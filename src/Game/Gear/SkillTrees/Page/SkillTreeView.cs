/*
 * Lays out a skill tree along a winding river and passes taps on to whoever listens. A new model,
 * or a changed height, makes the view lay everything out afresh: two new adapters, one for stones
 * and one for fish, are filled and handed to the container together. A tap goes from the element
 * through the view's SkillClicked to the controller, which changes the model first, then has the
 * skills notify, and last invokes SelectionChanged.
 */
using Tarnhook.Ui.Shared;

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
        Model.Select(skill);
        // Those that open it light up.
        foreach (var each in Model.AllSkills)
            each.NotifyChanged();
        SelectionChanged.Invoke(skill);
    }
}

/// <summary>
/// The skills of a water along a river, from its source on in the order of the tree: those for every fish are stones, and
/// those for a single one swim.
/// </summary>
public sealed class SkillTreeView : BaseView<SkillTreeModel>
{
    /// <summary>More have no room in one reach.</summary>
    const int Most = 5;

    const float Margin = 46;

    public required ViewContainer container;
    public required RiverFace river;

    float meadow;

    public OrderedDelegate<SkillModel> SkillClicked { get; } = new();

    protected override void OnModelChanged(SkillTreeModel? oldModel, SkillTreeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Lay(newModel);
    }

    protected override void WhenResized()
    {
        base.WhenResized();
        // Only the height counts here, as Lay remembers the one it worked with; a change of width
        // alone lays nothing out again.
        if (Model is not null && Node.Size.Y != meadow)
            Lay(Model);
    }

    void Lay(SkillTreeModel newModel)
    {
        meadow = Node.Size.Y;
        TkUniformListAdapter<SkillModel> Skills(Template<SkillElement> template) =>
            new TkUniformListAdapter<SkillModel>(template, []).WithAction(
                skill => ((SkillElement)skill).SkillClicked.Add(SkillClicked.Invoke),
                skill => ((SkillElement)skill).SkillClicked.Remove(SkillClicked.Invoke)
            );
        var (stones, fish) = (Skills(SkillElement.Stone), Skills(SkillElement.Fish));
        // Each sector is cut up by itself, so two sectors never share a reach: sectors of 7 and 2
        // skills give reaches of 5, 2 and 2.
        var reaches = newModel
            .Sectors.SelectMany(sector => sector.RegularSkills.Concat(sector.FishSkills).Chunk(Most))
            .ToList();
        river.Wind(reaches.Count, meadow - GearWaters.Height);
        foreach (var (number, skills) in reaches.Index())
        foreach (var (i, skill) in skills.Index())
        {
            // Skills stand in the middle of equal slots, and odd reaches run backwards so that the
            // order follows the bends. With five skills, the first is at half a slot past the
            // margin in reach 0, but at 4.5 slots in reach 1.
            float width = (SkillElement.RiverWidth - 2 * Margin) / skills.Length,
                at = Margin + width * ((number % 2 == 0 ? i : skills.Length - 1 - i) + .5f);
            var adapter = skill.Fish is null ? stones : fish;
            adapter.AddElementWithoutReorder(skill);
            // Count - 1 is the skill just added to this adapter, so the adding has to come first.
            adapter.SetElementValue(
                adapter.Count - 1,
                ManualViewLayoutGenerator.RECT,
                new Rect(
                    at - SkillElement.Width / 2,
                    RiverFace.Source + number * river.Pitch - SkillElement.Height / 2,
                    SkillElement.Width,
                    SkillElement.Height
                )
            );
        }
        container.Setup(CompoundAdapter.Concatenate(stones, fish));
    }
}
