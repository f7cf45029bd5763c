export { Chart, type ChartHandle, chartsDrawn } from './Chart';
export { DataCard, LineChart, PieChart } from './cards';
export * from './options';
