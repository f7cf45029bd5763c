export { Chart, type ChartHandle, Undrawn } from './Chart';
export { DataCard, LineChart, PieChart } from './cards';
export * from './options';
