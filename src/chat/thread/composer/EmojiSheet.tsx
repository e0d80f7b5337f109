import { StyleSheet, View } from 'react-native';
import { EmojiKeyboard, en, fr, useRecentPicksPersistence } from 'rn-emoji-keyboard';
import { perSession } from '@/core/session/perSession';
import { color } from '@/core/theme/color';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Sheet } from '@/core/ui/Sheet';
import { useInLanguage, useLanguage } from '@/i18n/i18n';

type Props = { open: boolean; onClose: () => void; onPick: (emoji: string) => void };

type Picks = Parameters<Parameters<typeof useRecentPicksPersistence>[0]['onStateChange']>[0];

/** The library would keep them for whoever signs in next. */
const recent = perSession(() => new Map<'picks', Picks>());

/** Stays open for several picks. */
export function EmojiSheet({ open, onClose, onPick }: Props) {
  const inLanguage = useInLanguage();
  return (
    <Sheet open={open} onClose={onClose} label="Emoji" height={0.45} isDraggedByHandle>
      <Emojis onPick={onPick} />
      <View style={styles.close}>
        <IconButton name="x" size={22} label={inLanguage('Fermer', 'Close')} onPress={onClose} />
      </View>
    </Sheet>
  );
}

function Emojis({ onPick }: Pick<Props, 'onPick'>) {
  const language = useLanguage();
  const { colors, fill, quiet } = useTheme();
  useRecentPicksPersistence({
    initialization: async () => [...(recent().get('picks') ?? [])],
    onStateChange: async (picks) => void recent().set('picks', picks),
  });
  return (
    <EmojiKeyboard
      onEmojiSelected={({ emoji }) => onPick(emoji)}
      categoryPosition="top"
      enableRecentlyUsed
      allowMultipleSelections
      disableSafeArea
      translation={language === 'fr' ? fr : en}
      styles={{ container: styles.keyboard }}
      theme={{
        container: colors.backgroundColor,
        header: quiet,
        skinTonesContainer: fill,
        category: {
          icon: quiet,
          iconActive: color.white,
          container: colors.backgroundColor,
          containerActive: color.primary,
        },
      }}
    />
  );
}

const styles = StyleSheet.create({
  keyboard: { borderRadius: 0, shadowOpacity: 0, elevation: 0 },
  close: { position: 'absolute', top: 48, right: space.xs }, // on the line of the category's name
});
