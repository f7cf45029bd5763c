import { Image, StyleSheet, View } from 'react-native';
import { HIDDEN_TEXT } from '@/core/constants/limits';
import { Icon, Text } from '@/kit';
import { disable_color, error_color, light_primary_color, primary_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { FormCard } from '../cards/FormCard';
import { Money } from '../figures';
import { FieldRow, FieldText } from '../rows/FieldRow';

const styles = StyleSheet.create({
  picture: { width: '100%', height: scaleSize(200), alignItems: 'center', justifyContent: 'center' },
  none: { borderRadius: scaleSize(5), backgroundColor: '#F5F6F8' },
  identity: {
    width: scaleSize(158),
    height: scaleSize(100),
    borderRadius: scaleSize(5),
    borderWidth: 1,
    borderColor: '#C9DBFC',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    backgroundColor: light_primary_color,
  },
  text: { paddingVertical: scaleSize(12), gap: 4 },
});

interface ProductMediaCardProps {
  imageSource?: string;
  title: string;
  categoryText?: string;
  money?: string;
  spec?: string;
  hiddenMoney?: boolean;
}
/** What a line of a document is about: its picture, price and name. */
export const ProductMediaCard = ({
  imageSource,
  title,
  categoryText = '',
  money,
  spec = '',
  hiddenMoney = false,
}: ProductMediaCardProps) => (
  <FormCard wrapperStyle={{ paddingTop: scaleSize(15) }}>
    {imageSource ? (
      <Image source={{ uri: imageSource }} resizeMode="contain" accessibilityLabel={title} style={styles.picture} />
    ) : (
      <View style={[styles.picture, styles.none]}>
        <Icon name="picture" size={56} weight={1.2} color={disable_color} />
      </View>
    )}
    <View style={styles.text}>
      {Boolean(money) && (
        <Money size="h4" fontWeight="700">
          {hiddenMoney ? HIDDEN_TEXT : money}
        </Money>
      )}
      <Text size="sm" color="dark" fontWeight="700" numberOfLines={1}>
        {title}
      </Text>
      {spec !== '' && (
        <Text size="xs" numberOfLines={1}>
          {spec}
        </Text>
      )}
      {categoryText !== '' && categoryText !== title && <Text size="xs">{categoryText}</Text>}
    </View>
  </FormCard>
);

/** Facts about an item, each in a row of its own. */
export const ProductCategoryCard = ({ infos }: { infos: readonly { key: string; value?: string }[] }) => (
  <FormCard>
    {infos.map(({ key, value }, at) => (
      <FieldRow key={key} label={key} labelWidth={scaleSize(90)} fixed divider={at < infos.length - 1}>
        <FieldText text={value} lines={1} />
      </FieldRow>
    ))}
  </FormCard>
);

const sides = { ID_CARD_POSITIVE: 'person', ID_CARD_NEGATIVE: 'emblem' } as const;
/** The empty place for a picture of an identity card. */
export const UploadDefaultImage = ({
  type,
  tip = '',
  isRequired = false,
}: {
  type?: keyof typeof sides | (string & {});
  tip?: string;
  isRequired?: boolean;
}) => (
  <View style={styles.identity}>
    <Icon name={sides[type as keyof typeof sides] ?? 'picture'} size={36} weight={1.4} color={primary_color} />
    {tip !== '' && (
      <Text size="xs" color="primary">
        {isRequired && (
          <Text size="inherit" color={error_color}>
            *
          </Text>
        )}
        {tip}
      </Text>
    )}
  </View>
);
