import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import type { DimensionValue } from 'react-native';
import { OptionRows, Sheet, type SheetOption } from '@/kit';

interface AddContentPickerModalProps<V> {
  title: string;
  dataSource: readonly SheetOption<V>[];
  /** The screen closes the sheet itself, by `modalOpen`. */
  onConfirm: (value: V) => void;
  modalOpen: boolean;
  onClose: () => void;
  maxHeight?: DimensionValue;
}

/** Lists options at the bottom edge. `onClose` comes once after each closing, whoever closed it. */
export function AddContentPickerModal<V>({
  title,
  dataSource,
  onConfirm,
  modalOpen,
  onClose,
  maxHeight = '40%',
}: AddContentPickerModalProps<V>) {
  const told = useRef(true);
  const follow = useEffectEvent((open: boolean) => {
    if (!open && !told.current) onClose();
    told.current = !open;
  });
  useEffect(() => follow(modalOpen), [modalOpen]);
  const close = () => {
    told.current = true;
    onClose();
  };
  return (
    modalOpen && (
      <Sheet fixed title={title} onClose={close} maxHeight={maxHeight}>
        <OptionRows options={dataSource} onChoose={({ value }) => onConfirm(value)} />
      </Sheet>
    )
  );
}

/** Any content at the bottom edge. */
export const BottomModal = ({
  isVisible,
  onClose,
  children,
}: {
  isVisible: boolean;
  onClose: () => void;
  children: ReactNode;
}) => isVisible && <Sheet onClose={onClose}>{children}</Sheet>;
export { AddContentPickerModal as AddModalContentPicker };
