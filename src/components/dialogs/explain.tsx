import { ScrollView, StyleSheet, View } from 'react-native';
import { Portal } from '@/core/overlay';
import { t } from '@/core/texts';
import { SheetPanel, Text } from '@/kit';
import { scaleSize } from '@/kit/units';

/** Explains what the figures of a page mean: each with its name, or "" for what is true of all. */
export function explain(entries: readonly (readonly [name: string, text: string])[]): void {
  const close = () => Portal.remove(key);
  const key = Portal.add(
    <SheetPanel fixed title={t('explained_figures')} maxHeight="60%" onClose={close}>
      <ScrollView contentContainerStyle={styles.help}>
        {entries.map(([head, text], at) => (
          <View key={head + text}>
            {head !== '' && (
              <Text size="xs" color="dark" fontWeight="500">
                {entries.length > 1 ? t('explained_number', { n: at + 1, name: head }) : head}
              </Text>
            )}
            <Text size="xs" color="grey">
              {text}
            </Text>
          </View>
        ))}
      </ScrollView>
    </SheetPanel>,
    close,
  );
}
const styles = StyleSheet.create({ help: { padding: scaleSize(15), gap: scaleSize(15) } });
