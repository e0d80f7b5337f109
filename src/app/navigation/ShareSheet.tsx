import { StackActions, TabActions } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useShareIntentContext } from '@/core/media/ShareIntentProvider';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { MenuItem } from '@/core/ui/MenuItem';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { addShared, openDrafts } from '@/opinion/composer/composerDrafts';
import { navigationRef } from './deepLinks';

const CLOSING_MS = 500;

/** Opens the composer, which adds the shared content when it mounts. */
function openComposer() {
  // Switches the tab: `navigate('Opinion')` would open the composer in the current stack.
  navigationRef.dispatch(TabActions.jumpTo('OpinionStack'));
  // A tab that isn't mounted has no routes yet. It will start with the composer.
  const isJustOpened = navigationRef.getCurrentRoute()?.name === 'OpinionStack';
  if (!isJustOpened) navigationRef.dispatch(StackActions.push('Opinion')); // another screen covers the composer
}

/** Asks where to put the content that another app has shared. */
export function ShareSheet() {
  const inLanguage = useInLanguage();
  const { quiet, accent } = useTheme();
  const { shareIntent, resetShareIntent } = useShareIntentContext();
  const [dismissed, setDismissed] = useState<typeof shareIntent>(null);
  const [chosen, choose] = useState<'opinion' | 'chat' | null>(null);

  const openChosen = useEffectEvent(() => {
    if (chosen === 'opinion') {
      // Undefined unless the current screen is a composer for a new opinion.
      const openDraft = openDrafts().get(navigationRef.getCurrentRoute()?.key ?? '');
      if (!openDraft) openComposer();
      else if (shareIntent) {
        addShared(shareIntent, openDraft);
        resetShareIntent();
      }
    } else {
      navigationRef.reset({ index: 0, routes: [{ name: 'OneToOneStack', params: { reload: true } }] });
    }
    choose(null);
  });

  // The sheet closes before the next screen opens.
  useEffect(() => {
    if (!chosen) return;
    const opening = setTimeout(() => openChosen(), CLOSING_MS);
    return () => clearTimeout(opening);
  }, [chosen]);

  const close = () => setDismissed(shareIntent);
  const share = (target: typeof chosen) => () => {
    close();
    choose(target);
  };

  return (
    <Sheet
      open={shareIntent !== null && shareIntent !== dismissed}
      onClose={close}
      title={inLanguage('Partage avec', 'Share with')}
    >
      <Text color={quiet} style={styles.hint}>
        {inLanguage('Sélectionnez une option de partage.', 'Select a sharing option.')}
      </Text>
      <MenuItem
        text={inLanguage('Publier opinion', 'Publish opinion')}
        icon={{ set: 'MaterialIcons', name: 'add-box' }}
        iconColor={accent}
        isIconLast
        onPress={share('opinion')}
      />
      <MenuItem
        text="One-to-One"
        icon={{ set: 'Ionicons', name: 'chatbubbles-sharp' }}
        iconColor={accent}
        isIconLast
        onPress={share('chat')}
      />
    </Sheet>
  );
}

const styles = StyleSheet.create({
  hint: { textAlign: 'center', marginBottom: space.s },
});
