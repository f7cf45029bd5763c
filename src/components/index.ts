// The white kit and the shared widgets. What is large (charts, scanner, pictures) is taken from its own folder.
export * from './badges';
export * from './bars';
export * from './blocks';
export * from './dates';
export * from './figures';
export * from './filters';
export * from './fields';
export * from './layout';
export * from './search';
export * from './sheets';
export * from './tabs';
