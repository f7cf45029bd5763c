// Group buying: activities, and the groups that customers open.
export {};
