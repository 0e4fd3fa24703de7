s(){ xdotool mousemove $1 $2 mousedown 1; sleep $3; xdotool mouseup 1; }
