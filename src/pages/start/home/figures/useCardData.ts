import { useCallback, useState } from 'react';
import { showErrors } from '@/components/calls';
import { useForeground } from '@/core/foreground';
import { processError } from '@/core/logging/logger';
import type { ApiResult } from '@/core/server/http';
import { useAsyncEffect } from '@/core/useAsyncEffect';

export interface CardData<T> {
  data?: T;
  phase: 'loading' | 'ready' | 'failed';
  reload: () => void;
}
interface Options<T> {
  /** Absent: something that the call needs isn't known yet. */
  load?: () => Promise<ApiResult<T>>;
  /** When one of them changes, the data is read again. */
  inputs: readonly unknown[];
  /** Which stores the data is about. When others are chosen, it disappears at once. */
  stores?: unknown;
  crashTitle: string;
  /** A failure shows no toast. */
  isSilent?: true;
}
/**
 * Reads what one card of the home page shows. A toast tells why a call has failed, and the card keeps its data. What has
 * failed is read again when the app comes to the front or the network is back.
 */
export function useCardData<T>({ load, inputs, stores, crashTitle, isSilent }: Options<T>): CardData<T> {
  type CardState = Pick<CardData<T>, 'data' | 'phase'> & { stores?: unknown };
  const [state, setState] = useState<CardState>({ phase: 'loading', stores });
  const { data, phase }: CardState = state.stores === stores ? state : { phase: 'loading' };
  const [reloads, setReloads] = useState(0);
  const reload = useCallback(() => setReloads((count) => count + 1), []);
  useAsyncEffect(
    async (token) => {
      if (!load) return;
      setState((current) => ({
        data: current.stores === stores ? current.data : undefined,
        phase: 'loading',
        stores,
      }));
      const response = await load().catch((error: unknown) => {
        processError(error, crashTitle);
        return undefined;
      });
      if (token.cancelled) return;
      if (response?.isSuccess()) return setState({ data: response.success().data, phase: 'ready', stores });
      if (!isSilent) showErrors(response?.fail() ?? {});
      setState((current) => ({ ...current, phase: 'failed' }));
    },
    [Boolean(load), reloads, stores, ...inputs],
  );
  useForeground(() => phase === 'failed' && reload());
  return { data, phase, reload };
}
