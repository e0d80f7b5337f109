import { StyleSheet, View } from 'react-native';
import { EmojiKeyboard, en, fr, useRecentPicksPersistence } from 'rn-emoji-keyboard';
import { useStore } from 'zustand';
import { perSession } from '@/core/session/perSession';
import { color } from '@/core/theme/color';
import { space, type } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useLanguage } from '@/i18n/i18n';
import type { ComposerStore } from './composerStore';

type Props = { open: boolean; onClose: () => void; composer: ComposerStore };

type Picks = Parameters<Parameters<typeof useRecentPicksPersistence>[0]['onStateChange']>[0];

/** The library would keep them for whoever signs in next. */
const recent = perSession(() => new Map<'picks', Picks>());

/** Stays open for several picks. */
export function EmojiSheet({ open, onClose, composer }: Props) {
  const inLanguage = useInLanguage();
  return (
    <Sheet open={open} onClose={onClose} label="Emoji" height={0.5} isDraggedByHandle>
      <View style={styles.head}>
        <Written composer={composer} />
        <IconButton name="x" size={22} label={inLanguage('Fermer', 'Close')} onPress={onClose} />
      </View>
      <Emojis composer={composer} />
    </Sheet>
  );
}

/** The sheet covers the field. */
function Written({ composer }: Pick<Props, 'composer'>) {
  const text = useStore(composer.store, (state) => state.text);
  return (
    <Text type="item" numberOfLines={1} ellipsizeMode="head" style={styles.written}>
      {text?.replaceAll('\n', ' ')}
    </Text>
  );
}

function Emojis({ composer }: Pick<Props, 'composer'>) {
  const language = useLanguage();
  const { colors, fill, quiet } = useTheme();
  useRecentPicksPersistence({
    initialization: async () => [...(recent().get('picks') ?? [])],
    onStateChange: async (picks) => void recent().set('picks', picks),
  });
  return (
    <EmojiKeyboard
      onEmojiSelected={({ emoji }) => composer.addText(emoji)}
      categoryPosition="top"
      enableRecentlyUsed
      allowMultipleSelections
      disableSafeArea
      translation={language === 'fr' ? fr : en}
      styles={{ container: styles.keyboard, header: type.label, category: { container: styles.categories } }}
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
  head: { flexDirection: 'row', alignItems: 'center', paddingLeft: space.overlayEdge, paddingRight: space.xs },
  categories: { alignItems: 'stretch', paddingHorizontal: space.m }, // on a narrow phone they scroll
  written: { flex: 1 },
});
