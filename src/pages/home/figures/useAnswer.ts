import { useCallback, useState } from 'react';
import type { ApiResult } from '@/core/server/http';
import { processError } from '@/core/journal/report';
import { useAsyncEffect } from '@/core/useAsyncEffect';
import { showErrors } from '@/components/calls';

export interface Asked<T> {
  data?: T;
  phase: 'loading' | 'ready' | 'failed';
  again: () => void;
}
/**
 * What one card of the page shows. It asks when an input changes; without a question it waits. A later failure keeps
 * what is shown and says so in a toast; the first one is the card's to tell.
 */
export function useAnswer<T>(
  question: (() => Promise<ApiResult<T>>) | undefined,
  title: string,
  inputs: readonly unknown[],
): Asked<T> {
  const [state, setState] = useState<Omit<Asked<T>, 'again'>>({ phase: 'loading' });
  const [round, setRound] = useState(0);
  const again = useCallback(() => setRound((was) => was + 1), []);
  useAsyncEffect(
    async (token) => {
      if (!question) return;
      setState(({ data }) => ({ data, phase: 'loading' }));
      const result = await question().catch((error: unknown) => {
        processError(error, title);
        return undefined;
      });
      if (token.cancelled) return;
      if (result?.isSuccess()) return setState({ data: result.success().data, phase: 'ready' });
      if (state.data !== undefined) showErrors(result?.fail() ?? {});
      setState(({ data }) => ({ data, phase: 'failed' }));
    },
    [Boolean(question), round, ...inputs],
  );
  return { ...state, again };
}
