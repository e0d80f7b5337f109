import { StyleSheet } from 'react-native';
import { space } from '@/core/theme/size';
import { Checkbox } from '@/core/ui/Checkbox';
import { Sheet } from '@/core/ui/Sheet';
import { useText } from '@/i18n/i18n';
import type { SortOrder } from './findPeople';

type Props = { open: boolean; onClose: () => void; sort: SortOrder; onSort: (sort: SortOrder) => void };

const SORTS: SortOrder[] = ['name', 'match'];

export function SortSheet({ open, onClose, sort, onSort }: Props) {
  const text = useText();
  return (
    <Sheet open={open} onClose={onClose} title={text('audienceBuddyCard:sortBy')}>
      {SORTS.map((option) => (
        <Checkbox
          key={option}
          text={text(`audienceBuddyCard:${option}`)}
          checked={option === sort}
          onChange={() => {
            onClose();
            onSort(option);
          }}
          style={styles.option}
        />
      ))}
    </Sheet>
  );
}

const styles = StyleSheet.create({ option: { paddingHorizontal: space.overlayEdge } });
