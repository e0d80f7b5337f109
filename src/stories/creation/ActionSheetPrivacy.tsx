import { StyleSheet, View } from 'react-native';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { RadioCircle } from '@/core/ui/RadioButton';
import { Separator } from '@/core/ui/Separator';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';

type Props = { open: boolean; onClose: () => void };

/** Lets the user choose who may see their stories: this one and all further ones. */
export function ActionSheetPrivacy({ open, onClose }: Props) {
  const inLanguage = useInLanguage();
  const title = inLanguage('Confidentialité du statut', 'Story confidentiality');
  return (
    <Sheet open={open} onClose={onClose} title={title}>
      <View role="radiogroup" aria-label={title}>
        <Choice
          isPrivate
          title={inLanguage('Privée', 'Private')}
          subtitle={inLanguage(
            'Vos potes uniquement peuvent voir vos statuts.',
            'Only your buddies can see your stories.',
          )}
        />
        <Separator />
        <Choice
          isPrivate={false}
          title={inLanguage('Publique', 'Public')}
          subtitle={inLanguage('Tout le monde peut voir vos status.', 'Everyone can see your stories.')}
        />
      </View>
    </Sheet>
  );
}

function Choice({ isPrivate, title, subtitle }: { isPrivate: boolean; title: string; subtitle: string }) {
  const { quiet } = useTheme();
  const isChosen = (useStored(storage.privacyStory) ?? false) === isPrivate;
  return (
    <Touch
      pressEffect="highlight"
      role="radio"
      aria-checked={isChosen}
      onPress={() => storage.privacyStory.set(isPrivate)}
      style={styles.choice}
    >
      <Icon name={isPrivate ? 'users' : 'globe'} size={22} color={quiet} />
      <View style={styles.texts}>
        <Text type="item" weight="500">
          {title}
        </Text>
        <Text type="note" color={quiet}>
          {subtitle}
        </Text>
      </View>
      <RadioCircle isSelected={isChosen} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.l,
    paddingHorizontal: space.overlayEdge,
    paddingVertical: space.l,
  },
  texts: { flex: 1 },
});
