# Behind a level, a park's ground has no attractions: away with their plots, the light on them and the paths to them.
/^(<g>)?<ellipse cx="(780\.|320\.|555\.8|269|837)/d
/^<ellipse cx="(312|772|545|258|826)" /d
/^(<g [^>]*>)?<path d="M545 (852C470 770|852C620 760|880C480 980|880C620 980)/d
