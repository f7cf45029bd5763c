// Every picture by its name: for menus, stamps, marks and large pictures. Controls take Icon of @/kit.
// It is a library: pictures that no screen shows yet stay on purpose.
// Screens that are loaded at the start take theirs from the family itself.
export * from './actions';
export * from './arrows';
export * from './badges';
export * from './channels';
export * from './controls';
export * from './help';
export * from './pictures';
export * from './stamps';
export * from './menuTiles';
