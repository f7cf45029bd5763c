import type { Decimal } from '@/core/numbers';
import { NumberInput } from '@/kit/NumberInput';

interface StepperProps {
  /** Whose quantity it is. */
  name: string;
  value: Decimal;
  /** What is typed, while the field has the focus; "" when it was emptied. */
  typed?: Decimal;
  onType(count: Decimal): void;
  /** The field was left, or a button pressed. */
  onDone(count: Decimal): void;
  disabled?: boolean;
  /** Only a plus until there is a quantity. */
  short?: boolean;
}
/** The quantity of a line: a typed one counts when its field is left. */
export const Stepper = ({ name, value, typed, onType, onDone, disabled = false, short }: StepperProps) => (
  <NumberInput
    label={name}
    value={typed ?? value}
    precision={8}
    width={108}
    suitableLayout={short}
    editable={!disabled}
    onValueChangeByType={(count, by, emptied) => !disabled && (by === 'press' ? onDone : onType)(emptied ? '' : count)}
    onInputBlur={() => typed !== undefined && onDone(typed)}
  />
);
