namespace Game.Common.Base;

/// <summary>An axis-aligned rectangle. It includes its left and lower edges, but not the other two.</summary>
public struct Rect : IEquatable<Rect>
{
    private float _minX;
    private float _minY;
    private float _width;
    private float _height;

    public Rect(float x, float y, float width, float height)
    {
        _minX = x;
        _minY = y;
        _width = width;
        _height = height;
    }

    public Rect(Vector2 position, Vector2 size)
        : this(position.x, position.y, size.x, size.y)
    {
    }

    public Rect(Rect source) => this = source;

    /// <summary>The left edge. Setting it moves the rectangle.</summary>
    public float x
    {
        readonly get => _minX;
        set => _minX = value;
    }

    /// <summary>The lower edge. Setting it moves the rectangle.</summary>
    public float y
    {
        readonly get => _minY;
        set => _minY = value;
    }

    /// <summary>The lower left corner. Setting it moves the rectangle.</summary>
    public Vector2 position
    {
        readonly get => new(_minX, _minY);
        set => (_minX, _minY) = (value.x, value.y);
    }

    /// <summary>The left edge. Setting it moves only this edge.</summary>
    public float X
    {
        readonly get => _minX;
        set
        {
            _width = _width + _minX - value;
            _minX = value;
        }
    }

    /// <summary>The lower edge. Setting it moves only this edge.</summary>
    public float yMin
    {
        readonly get => _minY;
        set
        {
            _height = _height + _minY - value;
            _minY = value;
        }
    }

    /// <summary>The lower left corner. Setting it moves only the left and the lower edge.</summary>
    public Vector2 min
    {
        readonly get => new(_minX, _minY);
        set => (X, yMin) = (value.x, value.y);
    }

    /// <summary>The right edge. Setting it moves only this edge.</summary>
    public float xMax
    {
        readonly get => _width + _minX;
        set => _width = value - _minX;
    }

    /// <summary>The upper edge. Setting it moves only this edge.</summary>
    public float yMax
    {
        readonly get => _height + _minY;
        set => _height = value - _minY;
    }

    /// <summary>The upper right corner. Setting it moves only the right and the upper edge.</summary>
    public Vector2 max
    {
        readonly get => new(xMax, yMax);
        set => (xMax, yMax) = (value.x, value.y);
    }

    /// <summary>The centre. Setting it moves the rectangle.</summary>
    public Vector2 center
    {
        readonly get => new(_minX + _width * 0.5f, _minY + _height * 0.5f);
        set => (_minX, _minY) = (value.x - _width * 0.5f, value.y - _height * 0.5f);
    }

    public float width
    {
        readonly get => _width;
        set => _width = value;
    }

    public float height
    {
        readonly get => _height;
        set => _height = value;
    }

    public Vector2 size
    {
        readonly get => new(_width, _height);
        set => (_width, _height) = (value.x, value.y);
    }

    public static bool operator ==(Rect a, Rect b) =>
        a._minX == b._minX && a._minY == b._minY && a._width == b._width && a._height == b._height;

    public static bool operator !=(Rect a, Rect b) => !(a == b);

    public static Rect MinMaxRect(float xmin, float ymin, float xmax, float ymax) => new(xmin, ymin, xmax - xmin, ymax - ymin);

    public static Rect FromCenterSize(Vector2 center, Vector2 size) => new(center - size * 0.5f, size);

    public readonly bool Contains(Vector2 point) => point.x >= _minX && point.x < xMax && point.y >= _minY && point.y < yMax;

    /// <summary>Returns the overlap, or null if there is none. If the rectangles only touch, it has no area.</summary>
    public readonly Rect? Intersect(Rect other)
    {
        var left = _minX > other._minX ? _minX : other._minX;
        var right = xMax < other.xMax ? xMax : other.xMax;
        var bottom = _minY > other._minY ? _minY : other._minY;
        var top = yMax < other.yMax ? yMax : other.yMax;
        return left > right || bottom > top ? null : new Rect(left, bottom, right - left, top - bottom);
    }

    public readonly Rect Expand(Vector2 indents) =>
        new(_minX - indents.x, _minY - indents.y, _width + 2f * indents.x, _height + 2f * indents.y);

    public readonly Rect Shrink(Vector2 indents) => Expand(-indents);

    public readonly Rect Shrink(float indent) => Expand(new Vector2(-indent, -indent));

    public readonly bool Equals(Rect other) =>
        _minX.Equals(other._minX) && _minY.Equals(other._minY) && _width.Equals(other._width) && _height.Equals(other._height);

    public override readonly bool Equals(object? obj) => obj is Rect other && Equals(other);

    public override readonly int GetHashCode() =>
        FloatHash.Of(_minX) ^ (FloatHash.Of(_width) << 2) ^ (FloatHash.Of(_minY) >> 2) ^ (FloatHash.Of(_height) >> 1);

    public override readonly string ToString() => $"{min} {max}";
}
