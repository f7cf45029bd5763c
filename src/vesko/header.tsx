import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/core/texts';
import { Touchable } from '@/kit';
import * as kit from '@/kit/constants';
import { Dots } from '@/kit/Dots';
import { scaleSize } from '@/kit/units';
import { IconFont, isIconName } from './IconFont';
import { Popover } from './Popover';
import { DefaultText } from './Text';
import * as theme from './theme';

const styles = StyleSheet.create({
  last: {
    paddingVertical: theme.whitespace,
    paddingRight: theme.whitespace_lg,
    paddingLeft: theme.whitespace_xs,
  },
  row: { flexDirection: 'row', alignItems: 'center' },
  right: {
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: scaleSize(20),
    paddingRight: scaleSize(30),
    paddingLeft: scaleSize(10),
  },
  badge: {
    position: 'absolute',
    right: 5,
    top: -5,
    minWidth: 16,
    height: 16,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#ff5b05',
  },
  dot: { position: 'absolute', right: 5, top: -2, width: 8, height: 8, borderRadius: 4, backgroundColor: '#ff5b05' },
});

export interface HeaderAction {
  title: ReactNode;
  /** A name of the icon font, or an element. */
  icon?: ReactNode;
  onPress?: () => void;
  disabled?: boolean;
}
const key = ({ title }: HeaderAction, at: number) => (typeof title === 'string' ? title : at);

/** The actions of a header: side by side, or behind three dots. */
export function HeaderOperators({ actions, collapsed }: { actions: readonly HeaderAction[]; collapsed?: boolean }) {
  if (!actions.length) return null;
  if (collapsed ?? actions.length > 1)
    return (
      <Popover
        label={t('more')}
        overlay={actions.map((action, at) => (
          <Popover.Item
            key={key(action, at)}
            noBorder={at === actions.length - 1}
            onPress={action.disabled ? undefined : () => action.onPress?.()}
          >
            {typeof action.title === 'string' ? (
              <DefaultText size="h3" color={action.disabled ? 'light' : 'dark'}>
                {action.title}
              </DefaultText>
            ) : (
              action.title
            )}
          </Popover.Item>
        ))}
      >
        <Dots color={theme.dark_color} style={styles.last} />
      </Popover>
    );
  return (
    <View style={styles.row}>
      {actions.map(
        (action, at) =>
          !action.disabled && (
            <Touchable
              key={key(action, at)}
              aria-label={typeof action.title === 'string' ? action.title : undefined}
              hitSlop={10}
              onPress={action.onPress}
              style={at === actions.length - 1 ? styles.last : { padding: theme.whitespace_xs }}
            >
              <InlineContent {...action} />
            </Touchable>
          ),
      )}
    </View>
  );
}
function InlineContent({ title, icon }: HeaderAction): ReactNode {
  if (typeof icon === 'string' && isIconName(icon)) return <IconFont name={icon} size={scaleSize(20)} color="#fff" />;
  if (!icon && typeof title !== 'string') return title;
  return (
    <DefaultText size="h3" color="#fff">
      {icon || title}
    </DefaultText>
  );
}

interface HeaderRightProps {
  onPress?: () => void;
  children?: ReactNode;
  /** In the badge; 0: none. */
  amount?: number | string;
  /** False: a dot in place of the number. */
  showAmount?: boolean;
}
/** A button of a header with a count. */
export function HeaderRight({ onPress, children, amount, showAmount = true }: HeaderRightProps) {
  const content = (
    <View>
      {children}
      {Boolean(Number(amount ?? 0)) &&
        (showAmount ? (
          <View style={styles.badge}>
            <DefaultText size={kit.font_size_xxxs} color="#fff">
              {amount}
            </DefaultText>
          </View>
        ) : (
          <View style={styles.dot} />
        ))}
    </View>
  );
  return onPress ? (
    <Touchable onPress={onPress} style={styles.right}>
      {content}
    </Touchable>
  ) : (
    <View style={styles.right}>{content}</View>
  );
}
