/*
 * Turns the text of one view file into a tree in a single pass from top to bottom. Parse cuts each
 * line into tokens with Split, has Read make a ViewLine of them, and finds its parent by
 * indentation. Nothing is kept between calls, and the first error ends the parse with a
 * ViewException, so a caller gets a complete tree or none.
 */
using System.Text;

namespace Engine.Views;

/// <summary>Parses view files into trees of lines. Each level is indented by two spaces; "//" begins a comment.</summary>
internal static class ViewParser
{
    private const int IndentWidth = 2;

    public static List<ViewLine> Parse(string file, string text)
    {
        var roots = new List<ViewLine>();
        // Holds the path from a root to the latest line, with indents 0, 1, 2 and so on from
        // bottom to top.
        var open = new Stack<ViewLine>();
        var number = 0;
        foreach (var raw in text.EnumerateLines())
        {
            number++;
            var tokens = Split(file, number, raw);
            if (tokens.Count == 0)
                continue;
            // A line with tokens has a character that isn't white space, so raw[spaces] below
            // exists.
            var spaces = raw.Length - raw.TrimStart(' ').Length;
            if (spaces % IndentWidth != 0 || raw[spaces] == '\t')
                throw new ViewException(file, number, "Lines are indented by two spaces for each level.");
            var indent = spaces / IndentWidth;
            // Closes lines that can't be the parent. After lines at indents 0, 1 and 2, a line at
            // indent 1 removes the last two and leaves the root on top.
            while (open.Count > 0 && open.Peek().Indent >= indent)
                open.Pop();
            if (indent > (open.Count == 0 ? 0 : open.Peek().Indent + 1))
                throw new ViewException(file, number, "This line is indented too far for the line above.");

            var line = Read(file, number, indent, tokens);
            if (line.Kind.Length == 0)
            {
                // A line that only consists of attributes continues the nearest line above that is indented less.
                if (open.Count == 0)
                    throw line.Error($"{line.Attributes[0].Key} needs a line above that it belongs to.");
                // The attributes keep their own Line, so later errors show the number where they
                // are written. The line itself isn't pushed, so it can't have children.
                open.Peek().Attributes.AddRange(line.Attributes);
                continue;
            }
            (open.Count == 0 ? roots : open.Peek().Children).Add(line);
            open.Push(line);
        }
        return roots;
    }

    private static ViewLine Read(string file, int number, int indent, List<Token> tokens)
    {
        var words = 0;
        // Counts the words before the first attribute, stopping at a word that an arrow follows,
        // since that is a key. "Label Title Text <- Name" gives 2.
        while (words < tokens.Count && tokens[words].Value is null && (words + 1 == tokens.Count || !tokens[words + 1].IsArrow))
            words++;
        if (words > 2)
            throw new ViewException(file, number, $"\"{tokens[2].Text}\" is neither a name nor an attribute.");
        var line = new ViewLine(file, number, indent, words > 0 ? tokens[0].Text : "", words > 1 ? tokens[1].Text : "", []);
        for (var i = words; i < tokens.Count; i++)
        {
            var token = tokens[i];
            if (token.Text.Length == 0)
                throw line.Error($"The value \"{token.Value}\" has no key.");
            if (token.Value is not null)
            {
                line.Attributes.Add(new ViewAttribute(line, token.Text, ViewLink.Is, token.Value));
                continue;
            }
            if (i + 2 >= tokens.Count || !tokens[i + 1].IsArrow)
                throw line.Error($"\"{token.Text}\" has no value.");
            // IsArrow lets only three arrows through, so the remaining case is "<->".
            var link = tokens[i + 1].Text switch { "<-" => ViewLink.Reads, "->" => ViewLink.Calls, _ => ViewLink.Shares };
            line.Attributes.Add(new ViewAttribute(line, token.Text, link, tokens[i + 2].Text));
            i += 2;
        }
        return line;
    }

    private static List<Token> Split(string file, int number, ReadOnlySpan<char> text)
    {
        var tokens = new List<Token>();
        var word = new StringBuilder();
        for (var i = 0; i < text.Length;)
        {
            if (char.IsWhiteSpace(text[i]))
            {
                i++;
                continue;
            }
            // Checked only where a token starts, so "Path=a//b" keeps its slashes.
            if (text[i..].StartsWith("//"))
                break;
            word.Clear();
            // Stays null until an equals sign is met, which tells a word from an attribute with an
            // empty value, such as Text="".
            string? key = null;
            var isQuoted = false;
            for (; i < text.Length && (isQuoted || !char.IsWhiteSpace(text[i])); i++)
            {
                if (text[i] == '"')
                {
                    isQuoted = !isQuoted;
                }
                else if (isQuoted && text[i] == '\\' && i + 1 < text.Length)
                {
                    i++;
                    word.Append(text[i] == 'n' ? '\n' : text[i]);
                }
                else if (!isQuoted && key is null && text[i] == '=')
                {
                    // Only the first unquoted equals sign divides: "a=b=c" has the key a and the
                    // value "b=c".
                    key = word.ToString();
                    word.Clear();
                }
                else
                {
                    word.Append(text[i]);
                }
            }
            // Each line is split on its own, so quoted text can't continue on the next one; \n
            // stands for a line break.
            if (isQuoted)
                throw new ViewException(file, number, "A quotation mark is missing.");
            tokens.Add(key is null ? new Token(word.ToString(), null) : new Token(key, word.ToString()));
        }
        return tokens;
    }

    /// <param name="Text">A word or the key of an attribute.</param>
    /// <param name="Value">The value of the attribute; null for words.</param>
    private readonly record struct Token(string Text, string? Value)
    {
        public bool IsArrow => Value is null && Text is "<-" or "->" or "<->";
    }
}
