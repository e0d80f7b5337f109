import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { useSession } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { color } from '@/core/theme/color';
import { radius, wp } from '@/core/theme/size';
import { Icon } from '@/core/ui/Icon';
import { useInLanguage } from '@/i18n/i18n';
import { useUserStories } from '../useStories';
import { StoryTile } from './StoryTile';

/** The user's own tile. A tap opens the screen that creates stories and lists the own ones. */
export function OwnTile() {
  const inLanguage = useInLanguage();
  const { navigate } = useAppNavigation();
  const user = useSession((state) => state.user);
  const { data: own = [] } = useUserStories();
  const opened = useStored(storage.userStoriesView) ?? [];
  const hasUnseen = own.some(({ story_id }) => !opened.some((story) => story.story_id === story_id));
  return (
    <StoryTile
      person={user}
      name={inLanguage('Mon statut', 'My story')}
      hasUnseen={hasUnseen}
      onPress={() => navigate('CreateStory')}
      size={55}
      badge={
        own.length === 0 && (
          <View style={styles.add}>
            <Icon name="plus" size={14} color={color.white} />
          </View>
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  add: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: wp(20),
    height: wp(20),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: color.primary,
  },
});
