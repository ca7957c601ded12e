/*
 * Applies textual patches to a content tree by reflection and builds a diff from what they
 * touched. Patch parses each text into nodes and gives them to a Walk, which goes down from the
 * root, compares or assigns values, and notes the record below the root while it unwinds.
 * CreateProtoDiff then puts the collected records under the same property names in an empty
 * GameModelProto. The diff refers to the content's own records and does not copy them.
 */
using System.Collections;
using Tarnhook.Protocol;

namespace Tarnhook.Content.Patches;

/// <summary>Changes single fields of the content, as the server asks for the trial that the player takes part in.</summary>
static class QuenbyPatcher
{
    /// <param name="strict">A patch that finds nothing to change is an error.</param>
    public static List<QuenbyPatchedPropertyData> Patch(GameModelProto content, List<QuenbyPatch> patches, bool strict)
    {
        // Two patches to one record give one entry: PropertyValue is an object, so == below
        // compares references.
        var patched = new List<QuenbyPatchedPropertyData>();
        foreach (var variation in patches)
        foreach (var text in variation.patches)
        {
            try
            {
                // Parsing happens inside the try as well, so a malformed text is reported with its
                // variation like any other failure.
                if (ApplyPatch(content, new(text), strict) is not { } change)
                    Log.Info(
                        $"Variation '{variation.variationId}', Patch '{text}' has not been applied! "
                            + "Skipping in non-strict mode...",
                        LogTags.AB_PATCH
                    );
                else if (
                    !patched.Exists(p =>
                        p.PropertyName == change.PropertyName && p.PropertyValue == change.PropertyValue
                    )
                )
                    patched.Add(change);
            }
            catch (Exception e)
            {
                throw new InvalidDataException(
                    $"QuenbyPatcher: {e.Message}, variationId: '{variation.variationId}' patch: '{text}'",
                    e
                );
            }
        }
        return patched;
    }

    /// <summary>A record that holds the patched parts alone, to compare with the server's.</summary>
    public static GameModelProto CreateProtoDiff(IEnumerable<QuenbyPatchedPropertyData> patched)
    {
        var diff = new GameModelProto();
        foreach (var (name, value) in patched)
        {
            var field = typeof(GameModelProto).GetProperty(name)!;
            if (field.GetValue(diff) is IList list)
                list.Add(value);
            else
                field.SetValue(diff, value);
        }
        return diff;
    }

    /// <summary>
    /// Null means that there is no change to report, which only non-strict mode allows.
    /// </summary>
    static QuenbyPatchedPropertyData? ApplyPatch(GameModelProto content, QuenbyPatchInstruction patch, bool strict)
    {
        var walk = new Walk(patch.Nodes, strict);
        if (walk.Find(content, 0) && walk.Topmost is { } record)
            return new(patch.Nodes[0].Name, record);
        return strict
            ? throw new InvalidDataException(
                $"Could not apply patch '{patch.FullPatch}', instruction patch result is false"
            )
            : null;
    }

    /// <summary>The way of one patch through the records.</summary>
    sealed class Walk(IReadOnlyList<QuenbyPatchNode> nodes, bool strict)
    {
        /// <summary>Written last by the outermost step: the record right below the root.</summary>
        public object? Topmost { get; private set; }

        /// <returns>The assignment was made.</returns>
        public bool Find(object? source, int at)
        {
            if (source is null)
                return strict ? throw new InvalidDataException("There is no record on the patch's way") : false;
            // The nodes run out without an assignment when the last one has its @ before the =,
            // because the first mark decides the operation.
            if (at >= nodes.Count || source.GetType().GetProperty(nodes[at].Name) is not { } field)
                return false;
            var value = field.GetValue(source);
            // The node that names a list only leads to it; the next node chooses the element.
            // Arrays are handled as plain values.
            if (value is IList list and not Array)
                return FindInList(list, at + 1);
            // A search stays on the same source: id@perch compares this record's id, and the next
            // node looks for its field in this record too.
            bool done = nodes[at].Operation switch
            {
                QuenbyNodeOperationType.NONE => Find(value, at + 1),
                QuenbyNodeOperationType.FIND_VALUE => Equals(Converted(), value) && Find(source, at + 1),
                _ => Assign(),
            };
            // Set after the recursion, so outer steps overwrite inner ones. For
            // fishTable:id@perch:hp=120 it becomes 120, then "perch", and at last FindInList makes
            // it the perch's record.
            Topmost = value;
            return done;

            object Converted() => QuenbyPatchConverter.Convert(field.PropertyType, nodes[at].Value);

            bool Assign()
            {
                // Replaces the captured local, so that Topmost gets the new value when the field
                // belongs to the root itself.
                value = Converted();
                field.SetValue(source, value);
                return true;
            }
        }

        /// <summary>One element by its place, or the first that the rest of the way fits.</summary>
        bool FindInList(IList list, int at)
        {
            if (at >= nodes.Count)
                throw new InvalidDataException("A patch cannot end at a list");
            // A bare number is a place counted from 0: fishTable:2:hp=5 changes the third element.
            if (nodes[at].Operation == QuenbyNodeOperationType.NONE && int.TryParse(nodes[at].Name, out int index))
            {
                var element = list[index];
                bool done = Find(element, at + 1);
                Topmost = element;
                return done;
            }
            foreach (var element in list)
            {
                // Passes at and not at + 1, because this node names a property of the element.
                bool done = Find(element, at);
                Topmost = element;
                if (done)
                    return true;
            }
            return false;
        }
    }
}
