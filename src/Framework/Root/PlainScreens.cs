/*
 * Builds a template for a view type by reflection, so that a window can run without a drawn
 * layout. For finds the view type of a state, ForView closes Template over it, and the template's
 * builder makes the view, fills its empty fields and adds a close cross. Fill walks the fields,
 * Set picks a part by the field's type, and Put makes components and calls Fill again for their
 * own fields. One Rows object is passed through the whole recursion, so nested parts get their
 * lines below their owner.
 */
using System.Reflection;
using Tarnhook.Engine;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Looks;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>
/// A plain screen for a window that nobody has drawn yet: every part that the view names, one below the other, so that
/// its controller runs and can be tried.
/// </summary>
public static class PlainScreens
{
    /// <summary>
    /// Ends the recursion, also for a type that holds a field of its own type. The view's own parts
    /// have depth 0; parts at depth 3 are still made, but their own fields stay as they are.
    /// </summary>
    const int DeepestPart = 3;
    /// <summary>
    /// Includes a gap of 6, so a single row is 50 high and a list of five rows is 5 * 56 - 6 = 274.
    /// </summary>
    const float Row = 56;
    const int ListRows = 5;

    static readonly Colour ground = new(0.13f, 0.2f, 0.24f);
    static readonly Colour part = new(0.2f, 0.3f, 0.35f);
    static readonly TextStyle caption = new()
    {
        Size = 22,
        Align = new(0, 0.5f),
        Wrap = false,
    };

    /// <summary>For the window of a state; null when the state has no view that could be made.</summary>
    public static ITemplate? For(Type state)
    {
        // A state may derive from the window base through several classes, so the walk goes up
        // until it meets that generic type. Its third argument is the view.
        for (var type = state; type is not null; type = type.BaseType)
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(BaseWindowState<,,,,,>))
                return ForView(type.GetGenericArguments()[2]);
        return null;
    }

    /// <summary>
    /// The view is known only at run time, hence the call by reflection. The checks come first
    /// because an abstract or open type could not be made, and one that is no Component would break
    /// the constraint of Template. That method is found by name, so an overload would make the
    /// search ambiguous.
    /// </summary>
    public static ITemplate? ForView(Type view) =>
        typeof(Component).IsAssignableFrom(view) && view is { IsAbstract: false, ContainsGenericParameters: false }
            ? (ITemplate)
                typeof(PlainScreens)
                    .GetMethod(nameof(Template), BindingFlags.Static | BindingFlags.NonPublic)!
                    .MakeGenericMethod(view)
                    .Invoke(null, [])!
            : null;

    static Template<T> Template<T>()
        where T : Component =>
        new(
            "plain/" + typeof(T).FullName,
            ui =>
            {
                // For elements of lists; a window fills the screen.
                ui.Place(At.Centre(900, 240));
                ui.Add(new Box { Tint = ground });
                var scroll = ui.Scroll(At.Fill.Inset(40, 40, 40, 40));
                scroll.Content.Place(At.Top(Row).Turn(0.5f, 1));
                var rows = new Rows(scroll.Content);
                rows.Add(typeof(T).Name);
                var view = (T)Make(typeof(T));
                Fill(view, rows, 0);
                // The height is known only once Fill has added its rows: the title and three
                // single parts give 4 * 56 = 224.
                scroll.Content.SetSize(null, rows.Height);
                // Read after Fill, by name and among public properties. Without such a property,
                // or with null in it, there is no cross.
                if (typeof(T).GetProperty("CloseButtonClicked")?.GetValue(view) is OrderedDelegate close)
                    ui.Child(At.Spot(1, 1, 80, 80), "Close").Add(new CloseCross(close));
                return view;
            }
        );

    sealed class CloseCross(OrderedDelegate clicked) : Box, IPointerClick
    {
        protected override void WhenBuilt()
        {
            Tint = part;
            Node.Text(At.Fill, new() { Size = 48 }, "×");
        }

        void IPointerClick.PointerClick(PointerEvent e) => clicked.Invoke();
    }

    /// <summary>One line for each part, in turn.</summary>
    sealed class Rows(Node content)
    {
        /// <summary>
        /// The sum of the rows so far, and so also the offset of the next one.
        /// </summary>
        public float Height { get; private set; }

        /// <summary>
        /// Returns the space right of the name, where the part goes. With Height at 112, a row of
        /// height 5 starts 112 down and leaves Height at 392. Each depth indents by 40.
        /// </summary>
        public Node Add(string name, int depth = 0, int height = 1)
        {
            var row = content.Child(At.Top(height * Row - 6).Up(-Height).Inset(depth * 40, 0, 0, 0), name);
            Height += height * Row;
            row.Text(At.Left(400), caption, Label.Escape(name));
            var place = row.Child(At.Fill.Inset(420, 0, 0, 0), name);
            return place;
        }
    }

    /// <summary>
    /// Also runs a private constructor, but throws when there is none without parameters, so Set
    /// checks for one first.
    /// </summary>
    static Component Make(Type type) => (Component)Activator.CreateInstance(type, nonPublic: true)!;

    static void Fill(object view, Rows rows, int depth)
    {
        // Goes class by class because a base's private fields are not listed on the derived type.
        // It stops at the first class of the engine's assembly.
        for (
            var type = view.GetType();
            type is not null && type.Assembly != typeof(Component).Assembly;
            type = type.BaseType
        )
        {
            // What the framework's own classes hold is theirs.
            if (type.Assembly == typeof(PlainScreens).Assembly)
                break;
            // What the constructor has already set is kept. An ordinary readonly field is left
            // alone, even when null.
            foreach (var field in type.GetFields(Everything))
                if (field.GetValue(view) is null && !field.IsInitOnly || IsInitOnlyPart(field, view))
                    Set(field.FieldType, NameOf(field), StatesOf(field), v => field.SetValue(view, v), rows, depth);
        }
    }

    const BindingFlags Everything =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    // The field behind a property that is only set while the view is made.
    static bool IsInitOnlyPart(FieldInfo field, object view) =>
        field.IsInitOnly && field.Name[0] == '<' && field.GetValue(view) is null;

    /// <summary>
    /// Turns "&lt;Title&gt;k__BackingField" into "Title"; other names stay as they are.
    /// </summary>
    static string NameOf(FieldInfo field) => field.Name[0] == '<' ? field.Name[1..field.Name.IndexOf('>')] : field.Name;

    /// <summary>
    /// The attribute may stand on the field or on the property it backs. Without one the array is
    /// empty.
    /// </summary>
    static string[] StatesOf(FieldInfo field) =>
        [
            .. (
                field.GetCustomAttribute<StatesAttribute>()
                ?? field.DeclaringType!.GetProperty(NameOf(field), Everything)?.GetCustomAttribute<StatesAttribute>()
            )?.Names
                ?? [],
        ];

    /// <summary>
    /// The first match wins, so special types come before the general case for components. A type
    /// that fits none leaves its field null and takes no row; templates and arrays are set without
    /// a row too.
    /// </summary>
    static void Set(Type type, string name, string[] states, Action<object?> set, Rows rows, int depth)
    {
        if (type == typeof(Node))
            set(rows.Add(name, depth));
        else if (typeof(StateSwitchPro).IsAssignableFrom(type))
        {
            // Only a field that can hold a TarnhookStateSwitch is set; another kind of switch
            // stays null.
            if (type.IsAssignableFrom(typeof(TarnhookStateSwitch)))
                set(rows.Add(name, depth).Add(new TarnhookStateSwitch(states) { TakesAnyState = true }));
        }
        else if (type == typeof(ScrollArea))
            set(rows.Add(name, depth, ListRows).Scroll(At.Fill));
        else if (type != typeof(Component) && type.IsAssignableFrom(typeof(RecycleViewContainer)))
            set(rows.Add(name, depth, ListRows).List(At.Fill, Flow.Down(6)));
        else if (typeof(ITemplate).IsAssignableFrom(type))
        {
            // The element's view is the first type argument. When ForView cannot make it, the
            // field stays null.
            if (type.IsGenericType && ForView(type.GetGenericArguments()[0]) is { } template)
                set(template);
        }
        else if (type.IsArray)
            set(Array.CreateInstance(type.GetElementType()!, 0));
        else if (
            typeof(Component).IsAssignableFrom(type)
            && type is { IsAbstract: false, ContainsGenericParameters: false }
            && type.GetConstructor(Everything & ~BindingFlags.DeclaredOnly, Type.EmptyTypes) is not null
        )
            Put(type, rows.Add(name, depth), name, set, rows, depth);
    }

    static void Put(Type type, Node place, string name, Action<object?> set, Rows rows, int depth)
    {
        // Set has already added this part's row, so the rows of its own parts follow below. A
        // label shows its field's name, and a component that is no Visual gets a box so that there
        // is something to see.
        var component = Make(type);
        if (component is Label label)
        {
            label.Style = caption;
            label.Text = name;
        }
        else if (component is not Visual)
            place.Add(new Box { Tint = part, Radius = 8 });
        // Comes before the component is added to its node, so its fields are filled by then.
        if (depth < DeepestPart)
            Fill(component, rows, depth + 1);
        place.Add(component);
        set(component);
    }
}
