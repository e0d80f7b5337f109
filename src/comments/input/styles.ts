import { StyleSheet } from 'react-native';
import { space, TARGET, type } from '@/core/theme/size';

/** Shared by the closed input, the open one and the recorder, so that the layout doesn't jump between them. */
export const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: space.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  wide: { flex: 1, minWidth: 0 },
  slot: { width: TARGET, height: TARGET, alignItems: 'center', justifyContent: 'center' },
  small: { width: TARGET - 2 * space.xs, height: TARGET - 2 * space.xs },
  box: { minHeight: TARGET, borderRadius: TARGET / 2, paddingHorizontal: 12, justifyContent: 'center' },
  pill: { flexDirection: 'row', alignItems: 'center', borderRadius: TARGET / 2 },
  field: { ...type.body, maxHeight: 4 * TARGET, borderRadius: TARGET / 2 },
  belowField: { marginLeft: TARGET + space.xs, gap: space.xs },
});
