import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { askForMedia } from '@/core/media/askPermission';
import { column, space } from '@/core/theme/size';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { PublishStoryState } from '@/publishing/PublishStoryState';
import { MyStories } from './MyStories';
import { StoryMaker } from './StoryMaker';

/** The screen that creates stories, with a list of the user's own. */
export function CreateStory() {
  const inLanguage = useInLanguage();
  useEffect(() => void askForMedia(), []);
  return (
    <Screen title={inLanguage('Créer un status', 'Create a story')} style={column}>
      <StoryMaker />
      <Text role="heading" type="heading" style={styles.heading}>
        {inLanguage('Mes Stories', 'My Stories')}
      </Text>
      <Separator />
      <PublishStoryState />
      <MyStories />
    </Screen>
  );
}

const styles = StyleSheet.create({ heading: { paddingHorizontal: space.screenEdge, paddingBottom: space.s } });
