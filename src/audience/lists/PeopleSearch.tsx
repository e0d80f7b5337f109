import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/core/theme/size';
import { SearchField } from '@/core/ui/SearchField';
import { useText } from '@/i18n/i18n';

type Props = {
  search: string;
  onSearch: (search: string) => void;
  /** Shown at the right of the field. */
  children?: ReactNode;
};

/** The search field above a list of people. */
export function PeopleSearch({ search, onSearch, children }: Props) {
  const text = useText();
  return (
    <View style={styles.row}>
      <SearchField
        value={search}
        onChangeText={onSearch}
        placeholder={text('searchFriendInput:search')}
        containerStyle={styles.field}
        separatorStyle={styles.noSpace}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.screenEdge,
    paddingTop: space.m,
    paddingBottom: space.xs,
  },
  field: { flex: 1 },
  noSpace: { minHeight: 0 },
});
