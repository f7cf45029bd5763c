export { Chart, type ChartHandle, Pictured } from './Chart';
export { DataCard, LineChart, PieChart } from './cards';
export * from './options';
