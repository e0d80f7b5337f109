import { ScrollView } from 'react-native';
import { MenuItem, type MenuItemProps } from './MenuItem';

type Props = { label: string; items: MenuItemProps[]; onClose: () => void };

/** The lines of a menu. Each closes it before it acts. */
export function Menu({ label, items, onClose }: Props) {
  return (
    <ScrollView role="menu" aria-label={label}>
      {items.map((item) => (
        <MenuItem
          key={item.text}
          {...item}
          role="menuitem"
          onPress={() => {
            onClose();
            item.onPress();
          }}
        />
      ))}
    </ScrollView>
  );
}
