// Keeps a room without sources buildable.
