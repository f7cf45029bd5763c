import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Card, Search, TitledPage } from '@/components';
import { EmptyState } from '@/components/feedback/EmptyState';
import { t, type TextKey } from '@/core/texts';
import { Text, Touchable } from '@/kit';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { RefreshControl } from '@/platform/RefreshControl';
import { appWindow } from '@/platform/windowSize';
import { renewMerchantSettings } from '../merchantSettings';
import { useApplication } from './application';
import type { Section } from './menu';
import { Tiles } from './Tiles';
import { useOpenEntry } from './useOpenEntry';

const styles = StyleSheet.create({
  strip: { paddingVertical: scaleSize(8), gap: scaleSize(10), backgroundColor: white_color },
  search: { marginHorizontal: scaleSize(15) },
  chips: { flexDirection: 'row', gap: 8, paddingHorizontal: scaleSize(15) },
  chip: {
    height: scaleSize(30),
    paddingHorizontal: scaleSize(13),
    borderRadius: 99,
    justifyContent: 'center',
    backgroundColor: '#f0f0f0',
  },
  content: { flexGrow: 1, padding: scaleSize(10) },
  hidden: { display: 'none' }, // the sections keep their place
});
interface Props {
  title: TextKey;
  hint: TextKey;
  sections: readonly Section[];
  wide: boolean;
}
/** All that somebody may open, in sections; a search looks through the titles. */
function MenuTab({ title, hint, sections, wide }: Props) {
  const open = useOpenEntry();
  const [search, setSearch] = useState('');
  const [chosenIndex, setChosenIndex] = useState(0);
  const page = useRef<ScrollView>(null);
  const chips = useRef<ScrollView>(null);
  const tops = useRef<Record<string, number>>({});
  const middles = useRef<Record<string, number>>({});
  const openSection = ({ id }: Section, at: number) => {
    setChosenIndex(at);
    page.current?.scrollTo({ y: tops.current[id] ?? 0, animated: true });
    chips.current?.scrollTo({ x: Math.max((middles.current[id] ?? 0) - appWindow.width / 2, 0), animated: true });
  };
  const matches = sections.flatMap(({ entries }) => entries).filter((entry) => t(entry.title).includes(search));
  return (
    <TitledPage title={t(title)}>
      <View style={styles.strip}>
        <Search value={search} onChange={setSearch} placeholder={t(hint)} style={styles.search} />
        {sections.length > 0 && (
          <ScrollView
            ref={chips}
            horizontal
            scrollsToTop={false}
            keyboardShouldPersistTaps="handled"
            showsHorizontalScrollIndicator={false}
            style={search ? styles.hidden : { flexGrow: 0 }}
          >
            <View role="tablist" style={styles.chips}>
              {sections.map((section, at) => (
                <Touchable
                  key={section.id}
                  role="tab"
                  aria-selected={at === chosenIndex}
                  hitSlop={{ top: 7, bottom: 7 }}
                  onPress={() => openSection(section, at)}
                  onLayout={({ nativeEvent: { layout } }) =>
                    void (middles.current[section.id] = layout.x + layout.width / 2)
                  }
                  style={styles.chip}
                >
                  <Text
                    size="xs"
                    color={at === chosenIndex ? '#3262ff' : 'dark'}
                    fontWeight={at === chosenIndex ? '500' : undefined}
                  >
                    {t(section.title)}
                  </Text>
                </Touchable>
              ))}
            </View>
          </ScrollView>
        )}
      </View>
      {search !== '' && (
        <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
          <Card title={t('搜索结果')} titleBold={!wide}>
            {matches.length ? (
              <Tiles entries={matches} onPress={open} wide={wide} />
            ) : (
              <Text size="xs" color="light_gray">
                {t('menu_nothing_found')}
              </Text>
            )}
          </Card>
        </ScrollView>
      )}
      <View style={search ? styles.hidden : { flex: 1 }}>
        <ScrollView
          ref={page}
          contentContainerStyle={styles.content}
          keyboardShouldPersistTaps="handled"
          refreshControl={<RefreshControl refreshing={false} onRefresh={() => void renewMerchantSettings()} />}
        >
          {!sections.length ? (
            <EmptyState title={t('no_related_rights')} />
          ) : (
            sections.map(({ id, title: name, entries }) => (
              <View key={id} onLayout={({ nativeEvent }) => void (tops.current[id] = nativeEvent.layout.y)}>
                <Card title={t(name)}>
                  <Tiles entries={entries} onPress={open} wide={wide} />
                </Card>
              </View>
            ))
          )}
        </ScrollView>
      </View>
    </TitledPage>
  );
}
export const ApplicationsTab = () => (
  <MenuTab title="application_page" hint="menu_search" sections={useApplication().applications} wide={false} />
);
export const ReportsTab = () => (
  <MenuTab title="report" hint="report_search" sections={useApplication().reports} wide />
);
