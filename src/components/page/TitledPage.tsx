import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { Header, HeaderBack } from './Header';
import { PageWithHeader } from './SharedHeader';

interface TitledPageProps {
  title: string;
  /** Absent: there is no way back. */
  onBack?: () => void;
  right?: ReactNode;
  /** Stays below the bar, as one piece with it: mostly a search. */
  toolbar?: ReactNode;
  children?: ReactNode;
}
/** The grey page with its white bar: how nearly every screen begins. */
export const TitledPage = ({ title, onBack, right, toolbar, children }: TitledPageProps) => (
  <PageWithHeader
    header={
      <Header bottomBorder={!toolbar} title={title} left={onBack && <HeaderBack onPress={onBack} />} right={right} />
    }
  >
    {toolbar && <View style={styles.toolbar}>{toolbar}</View>}
    {children}
  </PageWithHeader>
);

const styles = StyleSheet.create({
  toolbar: {
    paddingHorizontal: scaleSize(15),
    paddingTop: scaleSize(8),
    paddingBottom: scaleSize(10),
    backgroundColor: white_color,
  },
});
