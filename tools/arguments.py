"""For tools that can be told by name what to make."""
import sys


def chosen(known):
    """Returns the names on the command line or, if there are none, all known names. An unknown name ends the program."""
    names = sys.argv[1:]
    unknown = [name for name in names if name not in known]
    if unknown:
        sys.exit(f"There is no {', '.join(unknown)}. These exist: {', '.join(known)}")
    return names or list(known)
