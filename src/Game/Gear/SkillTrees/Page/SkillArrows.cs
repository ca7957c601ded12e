using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Leads from skills to those that they open, and follows all of them while it is shown.</summary>
public abstract class SkillArrowModel(params SkillModel?[] skills) : UpdatableModel, IModelListener
{
    void IModelListener.Register()
    {
        foreach (var skill in skills)
            skill?.Register(NotifyChanged);
    }

    void IModelListener.Unregister()
    {
        foreach (var skill in skills)
            skill?.Unregister(NotifyChanged);
    }
}

public sealed class SimpleArrowModel(Vector3 parent, Vector3 child, SkillModel? parentModel)
    : SkillArrowModel(parentModel)
{
    public Vector3 Parent => parent;
    public Vector3 Child => child;
    public SkillModel? ParentModel => parentModel;
}

public sealed class TwoChildrenArrowModel(Vector3 parent, Vector3 child1, Vector3 child2, SkillModel parentModel)
    : SkillArrowModel(parentModel)
{
    public Vector3 Parent => parent;
    public Vector3 Child1 => child1;
    public Vector3 Child2 => child2;
    public SkillModel ParentModel => parentModel;
}

public sealed class TwoParentsArrowModel(
    Vector3 parent1,
    Vector3 parent2,
    Vector3 child,
    SkillModel parent1Model,
    SkillModel parent2Model,
    SkillModel childModel
) : SkillArrowModel(parent1Model, parent2Model, childModel)
{
    public Vector3 Parent1 => parent1;
    public Vector3 Parent2 => parent2;
    public Vector3 Child => child;
    public SkillModel Parent1Model => parent1Model;
    public SkillModel Parent2Model => parent2Model;
    public SkillModel ChildModel => childModel;
}

/// <summary>Lines with a head, bright where the way is open.</summary>
public sealed class ArrowFace : Visual
{
    const float Width = 8;
    const float Head = 15;

    /// <summary>As far as a line goes from the middle of its box, which is small.</summary>
    const float Reach = 110;

    static readonly Colour open = Colour.Hex("#FFC23C");
    static readonly Colour closed = Colour.Hex("#3E6472");

    readonly List<(Vector2[] Points, bool IsOpen, bool HasHead)> lines = [];

    public ArrowFace() => (Keep, CatchesPointer, Spill) = (true, false, Reach);

    public void Clear()
    {
        lines.Clear();
        Changed();
    }

    /// <param name="points">From the middle of the box.</param>
    public void Add(bool isOpen, bool hasHead, params Vector2[] points) => lines.Add((points, isOpen, hasHead));

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        foreach (var (points, isOpen, hasHead) in lines.OrderBy(line => line.IsOpen))
        {
            paint.Color = isOpen ? open : closed;
            var way = points[^1] - points[^2];
            var along = way.Length() > 0 ? Vector2.Normalize(way) : Vector2.UnitY;
            var tip = size / 2 + points[^1];
            using var line = new SKPathBuilder();
            for (int i = 0; i < points.Length; i++)
            {
                var at = size / 2 + points[i];
                if (i == points.Length - 1 && hasHead)
                    at -= along * Head;
                if (i == 0)
                    line.MoveTo(at.X, at.Y);
                else
                    line.LineTo(at.X, at.Y);
            }
            using var path = line.Detach();
            using var round = SKPathEffect.CreateCorner(14);
            (paint.Style, paint.StrokeWidth, paint.PathEffect) = (SKPaintStyle.Stroke, Width, round);
            c.DrawPath(path, paint);
            paint.PathEffect = null;
            if (!hasHead)
                continue;
            var across = new Vector2(-along.Y, along.X) * Head * .85f;
            using var head = new SKPathBuilder();
            head.MoveTo(tip.X, tip.Y);
            var back = tip - along * Head * 1.2f;
            head.LineTo(back.X + across.X, back.Y + across.Y);
            head.LineTo(back.X - across.X, back.Y - across.Y);
            head.Close();
            using var arrow = head.Detach();
            paint.Style = SKPaintStyle.Fill;
            c.DrawPath(arrow, paint);
        }
    }
}

/// <summary>What the kinds of arrows share.</summary>
public abstract class SkillArrowElement<T> : BaseElement<T>
    where T : SkillArrowModel
{
    public required ArrowFace face;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                face.Clear();
                Draw(face);
            }
        );
    }

    protected abstract void Draw(ArrowFace face);

    protected static Vector2 Flat(Vector3 way) => new(way.X, way.Y);

    protected static ArrowFace Face(Node ui)
    {
        ui.Place(Centre(30, 30));
        return ui.Child(Fill, "Lines").Add(new ArrowFace());
    }
}

/// <summary>Straight on, from the middle of its box.</summary>
public sealed class SimpleArrowElement : SkillArrowElement<SimpleArrowModel>
{
    protected override void Draw(ArrowFace face)
    {
        var half = Flat(Model.Child - Model.Parent) / 2;
        face.Add(Model.ParentModel is { IsUnlocked: true }, true, -half, half);
    }

    public static Vector2 CalculateSize(SimpleArrowModel model) =>
        Vector2.Max(new(30), Vector2.Abs(Flat(model.Child - model.Parent)));

    public static readonly Template<SimpleArrowElement> Arrow = new("skills/arrow", ui => new() { face = Face(ui) });
}

/// <summary>Down, apart, and down again.</summary>
public sealed class TwoChildrenArrowElement : SkillArrowElement<TwoChildrenArrowModel>
{
    protected override void Draw(ArrowFace face)
    {
        float height = CalculateSize(Model).Y;
        foreach (var child in (Vector3[])[Model.Child1, Model.Child2])
        {
            float x = child.X - Model.Parent.X;
            face.Add(
                Model.ParentModel.IsUnlocked,
                true,
                new(0, -height / 2),
                new(0, -height * .1f),
                new(x, -height * .1f),
                new(x, height / 2)
            );
        }
    }

    public static Vector2 CalculateSize(TwoChildrenArrowModel model) =>
        new(MathF.Abs(model.Child1.X - model.Child2.X), MathF.Abs(model.Child1.Y - model.Parent.Y));

    public static readonly Template<TwoChildrenArrowElement> Arrow = new(
        "skills/fork",
        ui => new() { face = Face(ui) }
    );
}

/// <summary>From two sides to one.</summary>
public sealed class TwoParentsArrowElement : SkillArrowElement<TwoParentsArrowModel>
{
    protected override void Draw(ArrowFace face)
    {
        float height = CalculateSize(Model).Y,
            joint = -height * .1f;
        foreach (
            var (parent, skill) in ((Vector3, SkillModel)[])
                [(Model.Parent1, Model.Parent1Model), (Model.Parent2, Model.Parent2Model)]
        )
        {
            float x = parent.X - Model.Child.X;
            face.Add(skill.IsUnlocked, false, new(x, -height / 2), new(x, joint), new(0, joint));
        }
        face.Add(Model.ChildModel.IsReachable, true, new(0, joint), new(0, height / 2));
    }

    public static Vector2 CalculateSize(TwoParentsArrowModel model) =>
        new(MathF.Abs(model.Parent1.X - model.Parent2.X), MathF.Abs(model.Child.Y - model.Parent1.Y));

    public static readonly Template<TwoParentsArrowElement> Arrow = new("skills/join", ui => new() { face = Face(ui) });
}
