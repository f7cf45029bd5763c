import { type ReactNode, useState } from 'react';
import { Portal } from '@/core/overlay';
import { t } from '@/core/texts';
import { SheetPanel } from './Sheet';
import { Wheels } from './Wheels';

export interface WheelOption<V> {
  label: string;
  value: V;
}
interface OneWheelProps<V> {
  title?: string;
  options: readonly WheelOption<V>[];
  value?: V;
  end: (value?: V) => void;
}
function OneWheel<V>({ title, options, value, end }: OneWheelProps<V>) {
  const [at, setAt] = useState(
    Math.max(
      0,
      options.findIndex((option) => option.value === value),
    ),
  );
  return (
    <SheetPanel
      title={title}
      onClose={() => end()}
      confirm={{ text: t('confirm'), onPress: () => end(options[at]?.value) }}
    >
      <Wheels wheels={[{ options: options.map(({ label }) => label), at }]} onTurn={(_, next) => setAt(next)} />
    </SheetPanel>
  );
}

interface WheelPickerProps<V> {
  title?: string;
  data: readonly WheelOption<V>[];
  /** The chosen one. */
  value?: V;
  disabled?: boolean;
  onChange?: (value: V) => void;
  /** Draws the control: "extra" is the chosen option's label, or undefined. */
  children: (trigger: { extra: string | undefined; onPress: (() => void) | undefined }) => ReactNode;
}
/** A control that opens one wheel. */
export function WheelPicker<V>({ title, data, value, disabled = false, onChange, children }: WheelPickerProps<V>) {
  const open = () => {
    const close = (selected?: V) => {
      Portal.remove(key);
      if (selected !== undefined) onChange?.(selected);
    };
    const key = Portal.add(<OneWheel title={title} options={data} value={value} end={close} />, () => close());
  };
  const extra = data.find((option) => option.value === value)?.label;
  return children({ extra, onPress: disabled || !data.length ? undefined : open });
}
