// From a screen's record to what the drawing library takes. Names come from users: they are only ever text.
import { plainText } from '@/core/plainText';
import type { ChartOption, ChartTheme } from './options';

type Row = Readonly<Record<string, unknown>>;
interface Part {
  name: string;
  value: string;
  share: string;
}
const amount = (value: unknown): number => Number(value) || 0;
/** The parts of a pie with their shares. */
export function partsOf({ dataset, dataSoureNegative }: ChartOption): Part[] {
  const [name = '', value = ''] = dataset?.dimensions ?? [];
  const source = (dataset?.source ?? []) as readonly Row[];
  const sum = source.reduce((all, row) => all + amount(row[value]), 0);
  return source.map((row) => ({
    name: plainText(row[name]),
    value: `${dataSoureNegative && row.positiveNumber ? '-' : ''}${plainText(row[value]) || 0}`,
    share: `${((sum ? amount(row[value]) / sum : 0) * 100).toFixed(2)}%`,
  }));
}
/** The library reads {style|text} in labels: a name has none of its own. */
const plain = (text: string) => text.replace(/[{}|]/g, ' ');
const cut = (text: string, letters: number) => (text.length > letters ? `${text.slice(0, letters - 1)}…` : text);

export function drawnOption(option: ChartOption, theme: ChartTheme): ChartOption {
  const { _tag = [], dataSoureNegative: _signed, tooltipObj: _names, ...rest } = option;
  const tooltip = { ...(rest.tooltip as object), renderMode: 'richText' as const };
  if (theme !== 'pie') return { ...rest, tooltip };
  const parts = partsOf(option);
  const legend = {
    ...(rest.legend as object),
    type: 'scroll' as const,
    height: 120,
    left: 10,
    textStyle: {
      rich: {
        leftText: { width: 110 },
        centerText: { width: 90, align: 'right' as const },
        rightText: { width: 70, align: 'right' as const },
      },
    },
    formatter: (name: string) => {
      const part = parts.find((one) => one.name === name);
      return `{leftText|${cut(plain(name), 9)}}{centerText|${part?.value ?? ''}}{rightText|${part?.share ?? ''}}`;
    },
  };
  return {
    ...rest,
    ...(_tag.includes('percentLegend') && { legend }),
    tooltip: {
      ...tooltip,
      trigger: 'item',
      formatter: (params: { dataIndex: number }) => {
        const part = parts[params.dataIndex];
        return part ? `${plain(part.name)}: ${part.value} (${part.share})` : '';
      },
    },
  };
}
