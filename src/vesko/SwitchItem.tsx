import { Platform, Switch, type SwitchProps } from 'react-native';
import { primary_color } from '@/kit/constants';
import { ListItem, type ListItemProps } from './ListItem';

/** The platform's switch in the kit's colours. */
export const SwitchBtn = (props: SwitchProps) => (
  <Switch
    trackColor={{ true: primary_color, false: '#bbb' }}
    thumbColor={Platform.OS === 'ios' ? undefined : '#fff'}
    ios_backgroundColor={props.value ? primary_color : '#bbb'}
    {...props}
    style={[{ alignSelf: 'flex-start' }, props.style]}
  />
);
/** A row with a switch. */
export const SwitchItem = ({
  title,
  children,
  ...settings
}: Pick<ListItemProps, 'title' | 'children'> & SwitchProps) => (
  <ListItem
    title={title}
    extra={<SwitchBtn aria-label={typeof title === 'string' ? title : undefined} {...settings} />}
  >
    {children}
  </ListItem>
);
SwitchItem.Swtich = SwitchBtn;
