export { Chart, type ChartHandle, Pictured } from './Chart';
export * from './options';
