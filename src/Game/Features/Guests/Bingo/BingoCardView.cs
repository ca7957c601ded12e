/*
 * Draws a bingo card as a grid of fields with the rewards of its lines beside them, and plays what
 * is seen of a draw. The card view makes one field view per field model and keeps them until
 * another card is shown. Show has to come first, since the effects look up their views in that
 * list. Search lets a light wander while the draw is pending, Mark puts a float on a field, and
 * FinishLine and Finish celebrate a full line or the end.
 */
using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A field, or the reward at the end of a line. A float lies on what has been won.</summary>
public sealed class BingoCardFieldView : BaseElement<BingoCardFieldModel>
{
    public const float Size = 124;

    public required SimpleRewardElement reward;
    public required Node mark;
    public required CanvasGroup light;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // The button is taken as present, which holds for the fields that Make builds. The
        // reward's model is read at the click, so it is the one shown by then.
        Listen(
            reward.button!.OnClick,
            () => Game.Instance.RewardManager.OnRewardClick(new(reward, reward.Model), ControlAccess)
        );
    }

    protected override void OnModelChanged(BingoCardFieldModel? oldModel, BingoCardFieldModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Without a pack element the reward keeps what it had, while the mark is still brought up
        // to date below.
        if (newModel.Reward?.FirstPackElement is { } won)
            reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(won));
        Show();
    }

    public void Show()
    {
        // Sets the resting look from the model at once, without animation. Scale and light are
        // reset too, because an effect that was cut short may have left them halfway.
        mark.Active = Model.RewardGiven;
        mark.Scale = Vector3.One;
        light.Alpha = 0;
    }

    /// <summary>The light runs over it.</summary>
    public void Flash(float seconds) =>
        Sequence.Run(this, Step.Value(1, 0, seconds, alpha => light.Alpha = alpha, Curve.EaseIn));

    public Task Mark(CancellationToken token)
    {
        // The model is told before the animation starts, so if the token ends it early, Show still
        // draws the field as won and Search no longer counts it as open.
        Model.Update(true);
        mark.Active = true;
        mark.Scale = Vector3.Zero;
        // Both steps start together: the light fades over .6 seconds while the float springs up
        // from nothing in .35, so the task lasts .6.
        return Sequence.RunAsync(
            this,
            token,
            Step.Value(1, 0, .6f, alpha => light.Alpha = alpha, Curve.EaseIn),
            Step.Join(Step.Scale(mark, 1, .35f, Curve.OutBack))
        );
    }

    public void Jump() => Sequence.Run(this, Step.Punch(Node, .18f, .5f));

    public static readonly Template<BingoCardFieldView> Field = new(
        "guests/bingo-field",
        ui => Make(ui, isLine: false)
    );

    public static readonly Template<BingoCardFieldView> Line = new("guests/bingo-line", ui => Make(ui, isLine: true));

    /// <summary>What lines bring stands beside them, without a field.</summary>
    static BingoCardFieldView Make(Node ui, bool isLine)
    {
        ui.Place(Centre(Size, Size));
        var look = Skin.Paper with
        {
            Top = Colour.White,
            Bottom = Colour.White,
            Radius = 10,
            Edge = 3,
            EdgeColour = Skin.Ink,
            Shadow = 0,
        };
        // A line's reward stands on a bare node over the full 124, while a field gets a white
        // panel inset by 5, which leaves 10 between neighbours.
        var plate = isLine ? ui.Child(Fill, "Line") : ui.Panel(Fill.Inset(5, 5, 5, 5), look).Node;
        var light = plate.Panel(Fill, look with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body });
        var thing = plate.Child(Fill.Inset(15, 10, 15, 20), "Reward");
        thing.Add(new HitBox());
        var mark = plate.Child(Centre(72, 102), "Mark");
        mark.Add(new FloatFace(Skin.Red) { HasStem = true });
        // The light lies over the whole plate and therefore must not block the pointer, or it
        // could catch clicks meant for the reward.
        return new()
        {
            reward = thing.Add(
                new WheelRewardElement
                {
                    icon = thing.IconElement(Fill),
                    amountText = thing.Text(Bottom(34).Wide(100).Up(-12), Skin.Text.Value.Sized(28).Edged()),
                    button = thing.Add(new TkButton { ClickSound = null }),
                }
            ),
            mark = mark,
            light = light.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false }),
        };
    }
}

/// <summary>The card, and what is seen of a draw.</summary>
public sealed class BingoCardView : Component
{
    /// <summary>For so many there is room; on cards with fewer or more rows the fields are larger or smaller.</summary>
    const float RoomyRows = 7;

    /// <summary>The light visits so many fields before it stays: nobody knows which is the last.</summary>
    const int MinFields = 5,
        MaxFields = 7;
    /// <summary>
    /// Seconds for the first field and the factor for each one after it. Five fields take about .54
    /// seconds together, seven about .96.
    /// </summary>
    const float FirstStep = .07f,
        Slower = 1.22f;

    public required Node grid;

    readonly List<BingoCardFieldView> fields = [];
    BingoCardModel? card;
    int columns,
        rows;

    public void Show(BingoCardModel shown)
    {
        // The same card again keeps its views and only refreshes them; another card rebuilds the
        // grid from nothing.
        if (shown != card)
        {
            fields.ForEach(field => field.Node.Destroy());
            fields.Clear();
            // Positions count from 0, so the highest plus one is the size, with the rewards of the
            // lines included. Max throws on a card without fields. Both sizes must be known before
            // Make runs, as it centres the grid with them.
            columns = 1 + shown.AllFields.Max(field => field.ColumnPosition);
            rows = 1 + shown.AllFields.Max(field => field.RowPosition);
            // Seven rows give a scale of 1, five give 1.4. Only the rows count here, not the
            // columns.
            grid.Scale = new(RoomyRows / rows);
            fields.AddRange(shown.AllFields.Select(Make));
            card = shown;
        }
        fields.ForEach(field => field.Show());
    }

    BingoCardFieldView Make(BingoCardFieldModel field)
    {
        // The middle of the grid is the origin. With 5 columns, column 0 lies (0 - 2) * 124 = -248
        // along and column 2 at 0. Rows count downwards while Up counts upwards, so the row is
        // subtracted.
        var at = Centre(BingoCardFieldView.Size, BingoCardFieldView.Size)
            .Along((field.ColumnPosition - (columns - 1) / 2f) * BingoCardFieldView.Size)
            .Up(((rows - 1) / 2f - field.RowPosition) * BingoCardFieldView.Size);
        var view = grid.Put(
            field.FieldType == BingoCardFieldType.Reward ? BingoCardFieldView.Field : BingoCardFieldView.Line,
            at
        );
        view.Setup(field);
        return view;
    }

    /// <summary>
    /// The field must belong to the card shown last; for another one this returns null despite the
    /// mark, and the caller fails.
    /// </summary>
    public BingoCardFieldView ViewOf(BingoCardFieldModel field) => fields.Find(view => view.Model == field)!;

    /// <summary>The light jumps from field to field until the draw is known, and grows slower.</summary>
    public async Task Search(Task draw, CancellationToken token)
    {
        // The light visits fields with rewards of their own and passes over those of lines. There
        // must be at least one, or the choice below fails.
        var matrix = fields.FindAll(view => view.Model.FieldType == BingoCardFieldType.Reward);
        BingoCardFieldView? last = null;
        float step = FirstStep;
        int count = Random.Shared.Next(MinFields, MaxFields + 1);
        // Visits at least count fields, and goes on as long as the draw is pending. A draw that
        // failed counts as completed too, so the caller has to await it to learn of the error.
        for (int i = 0; i < count || !draw.IsCompleted; i++)
        {
            // The field just lit is left out, so the light visibly moves. When no other open field
            // remains, any field will do, even the same or a won one.
            var open = matrix.FindAll(view => view != last && !view.Model.RewardGiven);
            last = open.Count > 0 ? open[Random.Shared.Next(open.Count)] : matrix[Random.Shared.Next(matrix.Count)];
            // The light lasts twice as long as the step, so it still fades on one field while the
            // next lights up.
            last.Flash(step * 2);
            Sound.PlaySoundEffect(SoundName.BINGO_HIGHLIGHT_WITHOUT_CONFIRMATION);
            await Frames.Seconds(step, ct: token);
            // Growth stops after count steps, at about .19 to .28 seconds, so a slow server does
            // not make the light crawl.
            if (i < count)
                step *= Slower;
        }
    }

    public async Task Mark(BingoCardFieldModel field, CancellationToken token)
    {
        Sound.PlaySoundEffect(SoundName.BINGO_HIGHLIGHT_WITH_CONFIRMATION);
        await ViewOf(field).Mark(token);
    }

    /// <summary>The light runs along a line that has become full, up to its reward.</summary>
    public async Task FinishLine(BingoCardFieldModel line, CancellationToken token)
    {
        Sound.PlaySoundEffect(SoundName.BINGO_LINE_FINISHED);
        // FieldsOf reads the card last shown, so Show must have run before. Fields start .08
        // seconds apart while each light lasts .5, so the lights overlap into a wave. The reward
        // is marked after the last one.
        foreach (var field in card!.FieldsOf(line))
        {
            var view = ViewOf(field);
            view.Flash(.5f);
            view.Jump();
            await Frames.Seconds(.08f, ct: token);
        }
        await ViewOf(line).Mark(token);
    }

    public async Task Finish(CancellationToken token)
    {
        Sound.PlaySoundEffect(SoundName.BINGO_FINISHED);
        foreach (var view in fields)
        {
            view.Flash(1);
            view.Jump();
        }
        // The jumps take .5 seconds and are over by then, while the lights, which take 1 second,
        // are still fading when the caller goes on.
        await Frames.Seconds(.7f, ct: token);
    }
}
