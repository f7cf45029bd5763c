export { Chart, type ChartHandle } from './Chart';
export { DataCard, LineChart, PieChart } from './cards';
export * from './options';
