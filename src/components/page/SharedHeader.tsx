import { createContext, type ReactElement, type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import { Page } from '@/kit';

const SetHeader = createContext<((header?: ReactElement) => void) | undefined>(undefined);

/**
 * Pages that follow one another in a `SharedHeader`, such as a loading page and the loaded one, have the same header. So
 * "back" stays the same button, and a press counts also if the next page comes before the finger is lifted. Pages that
 * stay open side by side, such as tabs, need one each.
 */
export function SharedHeader({ children }: { children: ReactNode }) {
  const [header, setHeader] = useState<ReactElement>();
  return (
    <Page>
      {header}
      <SetHeader value={setHeader}>{children}</SetHeader>
    </Page>
  );
}

/**
 * The grey page with its header. Within a `SharedHeader`, the header is drawn outside this component, so contexts that the
 * page provides don't reach it.
 */
export function PageWithHeader({ header, children }: { header: ReactElement; children?: ReactNode }) {
  const setHeader = useContext(SetHeader);
  useLayoutEffect(() => {
    setHeader?.(header);
    return () => setHeader?.();
  }, [setHeader, header]);
  if (setHeader) return children;
  return (
    <Page>
      {header}
      {children}
    </Page>
  );
}
