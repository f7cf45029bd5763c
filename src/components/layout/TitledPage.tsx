import type { ReactNode } from 'react';
import { Page } from '@/kit';
import { Header, HeaderBack } from './Header';

interface TitledPageProps {
  title: string;
  /** Absent: there is no way back. */
  onBack?: () => void;
  right?: ReactNode;
  children?: ReactNode;
}
/** The grey page with its white bar: how nearly every screen begins. */
export const TitledPage = ({ title, onBack, right, children }: TitledPageProps) => (
  <Page>
    <Header bottomBorder title={title} left={onBack && <HeaderBack onPress={onBack} />} right={right} />
    {children}
  </Page>
);
