import { type RefObject, useRef, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { wp } from '../theme/size';
import { useTextScale } from '../theme/textScale';
import type { Glyph } from './Icon';
import { IconButton } from './IconButton';
import { Menu } from './Menu';
import { MENU_ITEM_HEIGHT, type MenuItemProps } from './MenuItem';
import { Popover } from './Popover';

type Props = {
  /** The name for screen readers. */
  label: string;
  items: MenuItemProps[];
  icon?: Glyph;
  color?: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
};

/** An icon button that opens a small menu. */
export function MenuButton({ label, items, icon = { name: 'more-horizontal' }, color, size, style }: Props) {
  const anchor = useRef<View>(null);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <View ref={anchor} style={style}>
      <IconButton {...icon} testID="opener" label={label} color={color} size={size} onPress={() => setOpen(true)} />
      {isOpen && <OpenMenu anchor={anchor} label={label} items={items} onClose={close} />}
    </View>
  );
}

type OpenProps = Pick<Props, 'label' | 'items'> & { anchor: RefObject<View | null>; onClose: () => void };

function OpenMenu({ anchor, label, items, onClose }: OpenProps) {
  const height = items.length * MENU_ITEM_HEIGHT * useTextScale();
  return (
    <Popover anchor={anchor} height={height} width={wp(260)} label={label} onClose={onClose}>
      <Menu label={label} items={items} onClose={onClose} />
    </Popover>
  );
}
