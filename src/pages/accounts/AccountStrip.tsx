import type { ReactElement, ReactNode } from 'react';
import { FlatList, type ListRenderItem, StyleSheet, View } from 'react-native';
import { Avatar } from '@/core/people/Avatar';
import { fullName, type Person } from '@/core/people/person';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { picture_men } from '@/core/ui/assets';
import { Icon } from '@/core/ui/Icon';
import { withErrorBoundary } from '@/core/ui/ErrorBoundary';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';

type Props<Row> = {
  title: string;
  /** The accessibility label of the "add" button. */
  addLabel: string;
  onAdd: () => void;
  rows: Row[];
  idOf: (row: Row) => number;
  renderItem: ListRenderItem<Row>;
  onEndReached?: () => void;
  /** Shown after the last row. */
  footer?: ReactElement;
};

/** A horizontal list of accounts or pages. It starts with an "add" button. */
export function AccountStrip<Row>({
  title,
  addLabel,
  onAdd,
  rows,
  idOf,
  renderItem,
  onEndReached,
  footer,
}: Props<Row>) {
  const { accent, fill } = useTheme();
  return (
    <View>
      <Text role="heading" type="heading" style={styles.title}>
        {title}
      </Text>
      <FlatList
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        data={rows}
        keyExtractor={(row) => String(idOf(row))}
        renderItem={withErrorBoundary(renderItem)}
        onEndReached={onEndReached}
        onEndReachedThreshold={0.5}
        ListHeaderComponent={
          <View style={styles.cell}>
            <Touch
              pressEffect="dim"
              aria-label={addLabel}
              onPress={onAdd}
              style={[styles.add, { backgroundColor: fill }]}
            >
              <Icon name="plus-circle" color={accent} />
            </Touch>
          </View>
        }
        ListFooterComponent={footer}
        ListFooterComponentStyle={styles.footer}
        contentContainerStyle={styles.content}
      />
    </View>
  );
}

type TileProps = {
  account: Person;
  label?: string;
  onPress: () => void;
  /** Drawn beside the tile, such as its "remove" button. */
  children?: ReactNode;
};

/** The picture and name of one account or page in the strip. */
export function AccountTile({ account, label = fullName(account), onPress, children }: TileProps) {
  const { line } = useTheme();
  return (
    <View style={styles.cell}>
      <Touch pressEffect="dim" aria-label={label} onPress={onPress} style={styles.tile}>
        <Avatar person={account} placeholder={picture_men} style={[styles.picture, { borderColor: line }]} />
        <Text type="note" weight="500" numberOfLines={1} style={styles.name}>
          {fullName(account)}
        </Text>
      </Touch>
      {children}
    </View>
  );
}

const SIDE = wp(70);

const styles = StyleSheet.create({
  title: { paddingHorizontal: space.screenEdge },
  content: { paddingLeft: space.screenEdge },
  cell: { paddingTop: space.l, paddingRight: space.l },
  add: { width: SIDE, height: SIDE, alignItems: 'center', justifyContent: 'center', borderRadius: radius.card },
  tile: { width: SIDE, gap: space.xs },
  picture: { borderRadius: radius.card, borderWidth: 1 },
  name: { textAlign: 'center' },
  footer: { height: space.l + SIDE, paddingTop: space.l, justifyContent: 'center' },
});
