import { StyleSheet } from 'react-native';
import { space, MIN_TOUCH_SIZE, textStyles } from '@/core/theme/size';

/** Shared by the closed input, the open one and the recorder, so that the layout doesn't jump between them. */
export const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: space.xs },
  centredRow: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  wide: { flex: 1, minWidth: 0 },
  slot: { width: MIN_TOUCH_SIZE, height: MIN_TOUCH_SIZE, alignItems: 'center', justifyContent: 'center' },
  small: { width: MIN_TOUCH_SIZE - 2 * space.xs, height: MIN_TOUCH_SIZE - 2 * space.xs },
  box: { minHeight: MIN_TOUCH_SIZE, borderRadius: MIN_TOUCH_SIZE / 2, paddingHorizontal: 12, justifyContent: 'center' },
  pill: { flexDirection: 'row', alignItems: 'center', borderRadius: MIN_TOUCH_SIZE / 2 },
  field: { ...textStyles.body, maxHeight: 4 * MIN_TOUCH_SIZE, borderRadius: MIN_TOUCH_SIZE / 2 },
  belowField: { marginLeft: MIN_TOUCH_SIZE + space.xs, gap: space.xs },
});
