import { useEffect, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { useIsLeft } from '@/core/text/useIsLeft';
import { space, TARGET, type } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { typed } from '@/core/ui/FormTextInput';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { suggestPlaces } from './suggestPlaces';

const TYPING_PAUSE_MS = 300;
const LINGER_MS = 2000;
const MARKER = 25;

type Props = { value: string | null; onChange: (place: string) => void };

/** Any text is a place; suggestions only help. What scrolls around it needs `keyboardShouldPersistTaps="handled"`. */
export function AutoCompletePlace({ value, onChange }: Props) {
  const inLanguage = useInLanguage();
  const { colors, accent, quiet, line } = useTheme();
  const [search, setSearch] = useState('');
  const [places, setPlaces] = useState<string[]>([]);
  const { isLeft, onFocus, onBlur } = useIsLeft(LINGER_MS);
  const placeholder = inLanguage('Rechercher un lieu', 'Search a place');

  useEffect(() => {
    if (!search) return;
    const asked = new AbortController();
    const pause = setTimeout(async () => {
      const found = await suggestPlaces(search, asked.signal);
      if (!asked.signal.aborted) setPlaces(found);
    }, TYPING_PAUSE_MS);
    return () => {
      clearTimeout(pause);
      asked.abort();
    };
  }, [search]);

  function change(place: string, nextSearch: string) {
    onChange(place);
    setSearch(nextSearch);
    if (!nextSearch) setPlaces([]);
  }

  return (
    <View>
      <View style={styles.field}>
        <Icon name="map-pin" size={MARKER} color={accent} />
        <TextInput
          aria-label={placeholder}
          placeholder={placeholder}
          placeholderTextColor={quiet}
          // Old opinions hold these two words for "none".
          value={!search && (value === 'null' || value === 'undefined') ? '' : (value ?? '')}
          onChangeText={(place) => change(place, place.trim())}
          onFocus={onFocus}
          onBlur={onBlur}
          autoComplete="off"
          returnKeyType="done"
          maxFontSizeMultiplier={1.5}
          style={[styles.input, { color: colors.primaryTextColor }]}
        />
      </View>
      {!isLeft &&
        !!value &&
        places.map((place) => (
          <Touch key={place} kind="row" onPress={() => change(place, '')} style={[styles.row, { borderColor: line }]}>
            <Text numberOfLines={2}>{place}</Text>
          </Touch>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  input: { ...typed, flex: 1, minWidth: 0, minHeight: TARGET, padding: 0, fontSize: type.lead.fontSize },
  row: { justifyContent: 'center', paddingLeft: MARKER + space.s, borderTopWidth: StyleSheet.hairlineWidth },
});
