import { type ReactElement, useEffect, useEffectEvent, useState } from 'react';
import { processError } from '@/core/logging/logger';
import { useAppNavigation } from '@/core/navigation';
import { type ApiResult, fail, success, withData } from '@/core/server/http';
import { PreLoading } from '@/kit';
import { reasonOf } from '../calls';
import { ErrorState } from '../feedback/EmptyState';
import { TitledPage } from './TitledPage';

interface Props<T> {
  id: string;
  load: () => Promise<ApiResult<T>>;
  initialData?: T;
  /**
   * The data where a success has none: some services send nothing for an empty record. Absent: it counts as a failure.
   */
  emptyData?: NonNullable<T>;
  /** Title of the crash report. */
  crashTitle?: string;
  /** Goes around the loading sign or the error, for example a page with its way back. */
  renderFrame?: (waiting: ReactElement) => ReactElement;
  children: (data: T) => ReactElement;
}
/**
 * Loads what a screen needs before it can be drawn. After a failure the user can try again. Another "id" is loaded at once.
 */
export const Loaded = <T,>(props: Props<T>) => <Loader key={props.id} {...props} />;

/** For a page with a title bar of its own: until that can be drawn, a bar with this title and the way back is shown. */
export function LoadedPage<T>({ title, ...props }: Omit<Props<T>, 'renderFrame'> & { title: string }) {
  const { goBack } = useAppNavigation();
  const frame = (waiting: ReactElement) => (
    <TitledPage title={title} onBack={goBack}>
      {waiting}
    </TitledPage>
  );
  return <Loaded {...props} renderFrame={frame} />;
}

function Loader<T>({
  load,
  initialData,
  emptyData,
  crashTitle = 'load',
  renderFrame = (waiting) => waiting,
  children,
}: Props<T>) {
  const [response, setResponse] = useState<ApiResult<T> | undefined>(initialData && success<T>({ data: initialData }));
  const request = () =>
    load().then(setResponse, (error: unknown) => {
      processError(error, crashTitle);
      setResponse(fail());
    });
  const requestFirst = useEffectEvent(() => response ?? request());
  useEffect(() => void requestFirst(), []);
  const retry = () => {
    setResponse(undefined);
    void request();
  };
  if (!response) return renderFrame(<PreLoading loading />);
  const content = response.isSuccess() ? (response.success().data ?? emptyData) : undefined;
  if (content !== undefined) return children(content);
  return renderFrame(<ErrorState why={reasonOf(withData(response).fail())} onRetry={retry} />);
}
