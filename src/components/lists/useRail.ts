import { useState } from 'react';
import { reasonOf } from '@/components/calls';
import type { ColumnNode } from '@/components/pickers/CategoryColumn';
import type { User } from '@/core/rights/user';
import { type ApiResult, fail } from '@/core/server/http';
import { useAsyncEffect } from '@/core/useAsyncEffect';
import type { ListFilter, RecordList } from './list';

interface Loaded {
  of: string;
  roots?: readonly ColumnNode[];
  why?: string;
}
/** The categories beside a list. Until they are there nobody knows which rows to ask for. */
export function useRail<F extends ListFilter>(rail: RecordList<never, F>['rail'], filter: F, user: User) {
  const [round, setRound] = useState(0);
  const of = `${round} ${rail?.of?.(filter) ?? ''}`;
  const [loaded, setLoaded] = useState<Loaded>({ of: '' });
  useAsyncEffect(
    async (token) => {
      const found = await rail?.load(filter, user);
      if (!found || token.cancelled) return;
      setLoaded(found.isSuccess() ? { of, roots: found.success().data ?? [] } : { of, why: reasonOf(found.fail()) });
    },
    [of],
  );
  const { roots, why } = loaded.of === of ? loaded : {};
  const nodes = roots?.flatMap((root) => [root, ...root.children]);
  /** The first one until somebody chooses. */
  const shown = rail && (nodes?.find(({ id }) => id === filter[rail.key]) ?? nodes?.[0]);
  return {
    roots,
    shown,
    failed: why !== undefined,
    retry: () => setRound(round + 1),
    /** What is asked for. */
    within: rail && shown ? { ...filter, [rail.key]: shown.id } : filter,
    /** Another text asks anew. */
    state: rail ? `${of} ${Boolean(roots)} ${why}` : '',
    /** Waits for the categories. */
    ask<R>(find: () => Promise<ApiResult<R[]>>): Promise<ApiResult<R[]>> {
      if (!rail || roots) return find();
      return why === undefined ? new Promise(() => undefined) : Promise.resolve(fail({ errors: why }));
    },
  };
}
