import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { perSession } from '@/core/session/perSession';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { Sheet } from '@/core/ui/Sheet';
import { SheetList } from '@/core/ui/SheetList';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import type { ComposerStore } from './composerStore';
import { categories, type EmojiCategory, skinTones, withSkinTone } from './emojis';

type Props = { open: boolean; onClose: () => void; composer: ComposerStore };

const MAX_RECENT = 40;
const MIN_COLUMN_WIDTH = 50;

const emojiPreferences = perSession(() => ({ recent: [] as string[], tone: '' }));

/** Stays open, so that the user can pick several emojis. */
export function EmojiSheet({ open, onClose, composer }: Props) {
  const inLanguage = useInLanguage();
  return (
    <Sheet open={open} onClose={onClose} label="Emoji" height={0.5}>
      <View style={styles.head}>
        <DraftText composer={composer} />
        <IconButton name="x" size={22} label={inLanguage('Fermer', 'Close')} onPress={onClose} />
      </View>
      <Emojis composer={composer} />
    </Sheet>
  );
}

/** Shows the draft, since the sheet covers the text field. */
function DraftText({ composer }: Pick<Props, 'composer'>) {
  const text = useStore(composer.store, (state) => state.text);
  return (
    <Text type="item" numberOfLines={1} ellipsizeMode="head" style={styles.draft}>
      {text?.replaceAll('\n', ' ')}
    </Text>
  );
}

function Emojis({ composer }: Pick<Props, 'composer'>) {
  const { width } = useSafeAreaFrame();
  // Read once: an update at each pick would move the emoji that the user is about to tap.
  const [recent] = useState(() => emojiPreferences().recent);
  const [tone, setTone] = useState(() => emojiPreferences().tone);
  const all = recent.length > 0 ? [recentlyUsed(recent), ...categories] : categories;
  const [shownCategory, setShownCategory] = useState(all[0]!);
  const columns = Math.floor(width / MIN_COLUMN_WIDTH);

  const pick = (emoji: string) => {
    composer.addText(emoji);
    const others = emojiPreferences().recent.filter((other) => other !== emoji);
    emojiPreferences().recent = [emoji, ...others].slice(0, MAX_RECENT);
  };
  const changeTone = (chosen: string) => {
    setTone(chosen);
    emojiPreferences().tone = chosen;
  };

  return (
    <>
      <Categories all={all} shown={shownCategory} onShow={setShownCategory} />
      <SheetList
        key={`${shownCategory.english} ${columns}`} // scrolls to the top for another category
        data={shownCategory.emojis.split(' ')}
        extraData={tone}
        numColumns={columns}
        keyExtractor={(emoji) => emoji}
        ListHeaderComponent={shownCategory.hasTones ? <Tones tone={tone} onChange={changeTone} /> : null}
        renderItem={({ item }) => {
          const emoji = shownCategory.hasTones ? withSkinTone(item, tone) : item;
          return (
            <Touch
              aria-label={emoji}
              onPress={() => pick(emoji)}
              style={[styles.emoji, { width: `${100 / columns}%` }]}
            >
              <Text size={26}>{emoji}</Text>
            </Touch>
          );
        }}
      />
    </>
  );
}

const recentlyUsed = (recent: string[]): EmojiCategory => ({
  icon: { set: 'Ionicons', name: 'time-outline' },
  french: 'Utilisés récemment',
  english: 'Recently used',
  emojis: recent.join(' '),
});

type CategoriesProps = { all: EmojiCategory[]; shown: EmojiCategory; onShow: (category: EmojiCategory) => void };

function Categories({ all, shown, onShow }: CategoriesProps) {
  const inLanguage = useInLanguage();
  const { accent, quiet, line } = useTheme();
  return (
    <View style={[styles.categories, { borderColor: line }]}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} role="tablist" contentContainerStyle={styles.row}>
        {all.map((category) => {
          const isShown = category.english === shown.english;
          return (
            <Touch
              key={category.english}
              role="tab"
              aria-selected={isShown}
              aria-label={inLanguage(category.french, category.english)}
              onPress={() => onShow(category)}
              style={[styles.category, isShown && { borderColor: accent }]}
            >
              <Icon {...category.icon} size={22} color={isShown ? accent : quiet} />
            </Touch>
          );
        })}
      </ScrollView>
    </View>
  );
}

function Tones({ tone, onChange }: { tone: string; onChange: (tone: string) => void }) {
  const inLanguage = useInLanguage();
  const { fill } = useTheme();
  return (
    <View role="radiogroup" aria-label={inLanguage('Couleur de peau', 'Skin tone')} style={styles.tones}>
      {skinTones.map((other) => (
        <Touch
          key={other}
          role="radio"
          aria-checked={other === tone}
          aria-label={withSkinTone('✋', other)}
          onPress={() => onChange(other)}
          style={[styles.tone, other === tone && { backgroundColor: fill }]}
        >
          <Text size={22}>{withSkinTone('✋', other)}</Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', paddingLeft: space.overlayEdge, paddingRight: space.xs },
  draft: { flex: 1 },
  categories: { borderBottomWidth: StyleSheet.hairlineWidth },
  row: { flexGrow: 1, justifyContent: 'space-between', paddingHorizontal: space.s },
  category: { alignItems: 'center', justifyContent: 'center', borderBottomWidth: 2, borderColor: 'transparent' },
  tones: { flexDirection: 'row', justifyContent: 'center', paddingVertical: space.s },
  tone: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.round },
  emoji: { alignItems: 'center', justifyContent: 'center' },
});
