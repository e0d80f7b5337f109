import { StyleSheet } from 'react-native';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { ProgressStrip } from './ProgressStrip';
import { useStoryContext } from './useStoryContext';

/** Shows the progress above the user's own stories while a new one is being sent. */
export function PublishStoryState() {
  const { byTheme } = useTheme();
  const storyUpload = useStoryContext((operation) => operation);
  const borderColor = byTheme(color.grayLight, '#515151');
  return storyUpload ? <ProgressStrip operation={storyUpload} style={[styles.frame, { borderColor }]} /> : null;
}

const styles = StyleSheet.create({
  frame: {
    borderWidth: 1,
    borderTopWidth: 0,
    borderBottomLeftRadius: 3,
    borderBottomRightRadius: 3,
    marginBottom: wp(10),
  },
});
