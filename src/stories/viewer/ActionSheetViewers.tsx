import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { PersonName } from '@/core/people/PersonName';
import type { StoryViewer } from '@/core/records/stories';
import { color } from '@/core/theme/color';
import { space, wp } from '@/core/theme/size';
import { ForceLightTheme, useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { withErrorBoundary } from '@/core/ui/ErrorBoundary';
import { Separator } from '@/core/ui/Separator';
import { Sheet } from '@/core/ui/Sheet';
import { SheetList } from '@/core/ui/SheetList';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage, useLanguage } from '@/i18n/i18n';
import { viewedText } from './storyDates';

type Props = { open: boolean; viewers: StoryViewer[]; onClose: () => void };

const ROW_HEIGHT = wp(66);
/** The height of the sheet without its rows: handle, title and bottom padding. */
const HEIGHT_WITHOUT_ROWS = wp(140);
/** The part of the story that stays visible above the sheet. */
const MIN_SPACE_ABOVE = 85;

/** The people who have seen the user's own story. */
export function ActionSheetViewers({ open, viewers, onClose }: Props) {
  const inLanguage = useInLanguage();
  const { height: windowHeight } = useWindowDimensions();
  const { navigate } = useAppNavigation();
  const count = viewers.length;
  const sheetHeight = Math.min(HEIGHT_WITHOUT_ROWS + count * ROW_HEIGHT, windowHeight - MIN_SPACE_ABOVE);
  const title =
    count === 0
      ? inLanguage('Aucune vue', 'No view')
      : `${count} ${count === 1 ? inLanguage('Vue', 'View') : inLanguage('Vues', 'Views')}`;

  const openProfile = (user_id: number) => {
    onClose();
    navigate('Profil', { user_id });
  };
  return (
    <ForceLightTheme>
      <Sheet open={open} onClose={onClose} title={title} height={sheetHeight / windowHeight}>
        <SheetList
          data={viewers}
          keyExtractor={keyOf}
          renderItem={withErrorBoundary<StoryViewer>(({ item }) => (
            <Viewer viewer={item} onPress={() => openProfile(item.user_id)} />
          ))}
          ItemSeparatorComponent={Separator}
          contentContainerStyle={styles.list}
        />
      </Sheet>
    </ForceLightTheme>
  );
}

const keyOf = ({ user_id }: StoryViewer) => String(user_id);

function Viewer({ viewer, onPress }: { viewer: StoryViewer; onPress: () => void }) {
  const language = useLanguage();
  const { quiet } = useTheme();
  return (
    <Touch pressEffect="highlight" onPress={onPress} style={styles.row}>
      <Avatar person={viewer} placeholder={background_opinion} style={styles.picture} />
      <View style={styles.names}>
        <PersonName person={viewer} />
        <Text type="note" color={quiet} numberOfLines={1}>
          @{viewer.user_username}
        </Text>
      </View>
      <Text size={11} color={quiet} style={styles.time}>
        {viewedText(viewer.pivot?.viewed_at, language)}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  list: { paddingBottom: space.xxl },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: ROW_HEIGHT,
    paddingHorizontal: space.overlayEdge,
    paddingVertical: space.s,
  },
  picture: { width: wp(45), borderWidth: 1, borderColor: color.grayArgent },
  names: { flex: 1 },
  time: { maxWidth: '35%', textAlign: 'right' },
});
