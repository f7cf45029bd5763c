// Group solitaire: activities, and what customers order in them.
export {};
