import { Ionicons, MaterialIcons } from '@expo/vector-icons';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useShareIntentContext } from '@/core/media/ShareIntentProvider';
import { color } from '@/core/theme/color';
import { hp, wp } from '@/core/theme/size';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { navigationRef } from './deepLinks';

const CLOSING_MS = 500;

/** Asks where to put what another app has shared into this one. */
export function ShareSheet() {
  const inLanguage = useInLanguage();
  const { shareIntent } = useShareIntentContext();
  const [dismissed, setDismissed] = useState<typeof shareIntent>(null);
  const [chosen, choose] = useState<'opinion' | 'chat' | null>(null);

  // The sheet goes down before the next screen comes up.
  useEffect(() => {
    if (!chosen) return;
    const opening = setTimeout(() => {
      if (chosen === 'opinion') navigationRef.navigate('Opinion');
      else navigationRef.reset({ index: 0, routes: [{ name: 'OneToOneStack', params: { reload: true } }] });
      choose(null);
    }, CLOSING_MS);
    return () => clearTimeout(opening);
  }, [chosen]);

  const close = () => setDismissed(shareIntent);
  const share = (where: typeof chosen) => () => {
    close();
    choose(where);
  };

  return (
    <Sheet
      open={shareIntent !== null && shareIntent !== dismissed}
      onClose={close}
      title={inLanguage('Partage avec', 'Share with')}
    >
      <Text style={styles.hint}>{inLanguage('Sélectionnez une option de partage.', 'Select a sharing option.')}</Text>
      <Pressable accessibilityRole="button" style={styles.option} onPress={share('opinion')}>
        <Text>{inLanguage('Publier opinion', 'Publish opinion')}</Text>
        <MaterialIcons name="add-box" size={wp(24)} color={color.primary} />
      </Pressable>
      <Pressable accessibilityRole="button" style={styles.option} onPress={share('chat')}>
        <Text>One-to-One</Text>
        <Ionicons name="chatbubbles-sharp" size={wp(24)} color={color.primary} />
      </Pressable>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  hint: { color: color.grayDark, textAlign: 'center', marginBottom: hp(10) },
  option: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
    minHeight: 48,
    paddingHorizontal: wp(20),
  },
});
