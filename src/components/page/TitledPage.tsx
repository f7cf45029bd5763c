import { createContext, type ReactNode, useState } from 'react';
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
  /** What can open over the content, such as a filter panel. */
  overlay?: ReactNode;
  children?: ReactNode;
}
/** For an overlay: screen readers must not read the page's content below it. */
export const HideContent = createContext<(isHidden: boolean) => void>(() => undefined);
/** The grey page with its white bar: how nearly every screen begins. */
export function TitledPage({ title, onBack, right, toolbar, overlay, children }: TitledPageProps) {
  const [isHidden, hideContent] = useState(false);
  const content = (
    <>
      {toolbar && <View style={styles.toolbar}>{toolbar}</View>}
      {children}
    </>
  );
  return (
    <PageWithHeader
      header={
        <Header bottomBorder={!toolbar} title={title} left={onBack && <HeaderBack onPress={onBack} />} right={right} />
      }
    >
      {overlay ? (
        <>
          <View collapsable={false} aria-hidden={isHidden} style={{ flex: 1 }}>
            {content}
          </View>
          <HideContent value={hideContent}>{overlay}</HideContent>
        </>
      ) : (
        content
      )}
    </PageWithHeader>
  );
}

const styles = StyleSheet.create({
  toolbar: {
    paddingHorizontal: scaleSize(15),
    paddingTop: scaleSize(8),
    paddingBottom: scaleSize(10),
    backgroundColor: white_color,
  },
});
