// Merchants and places of work are chosen on white pages, with a search above the rows.
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Header, HeaderBack } from '@/components';
import { PageWithHeader } from '@/components/page/SharedHeader';
import { Search } from '@/components/search';
import { t, type TextKey } from '@/core/texts';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

export const ChoicePage = ({
  title,
  onBack,
  children,
}: {
  title: TextKey;
  onBack: () => void;
  children: ReactNode;
}) => (
  <PageWithHeader header={<Header title={t(title)} left={<HeaderBack onPress={onBack} />} />}>
    <View style={{ flex: 1, backgroundColor: white_color }}>{children}</View>
  </PageWithHeader>
);
export const SearchAbove = ({ hint, ...box }: { hint: TextKey; value: string; onChange: (text: string) => void }) => (
  <View style={{ padding: scaleSize(15), paddingTop: scaleSize(5) }}>
    <Search {...box} placeholder={t(hint)} />
  </View>
);
