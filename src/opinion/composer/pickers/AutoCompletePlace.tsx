import { useEffect, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { useIsBlurred } from '@/core/text/useIsBlurred';
import { space, MIN_TOUCH_SIZE, textStyles } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { inputTextStyle } from '@/core/ui/FormTextInput';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { suggestPlaces } from './suggestPlaces';

const DEBOUNCE_MS = 300;
const HIDE_AFTER_BLUR_MS = 2000;
const MARKER_SIZE = 25;

/** Old opinions contain one of these words instead of an empty place. */
const EMPTY_PLACES = ['null', 'undefined'];

type Props = { value: string | null; onChange: (place: string) => void };

/**
 * The user may type any text or choose a suggestion. The surrounding scroll view needs
 * `keyboardShouldPersistTaps="handled"`, or the first tap on a suggestion only closes the keyboard.
 */
export function AutoCompletePlace({ value, onChange }: Props) {
  const inLanguage = useInLanguage();
  const { colors, accent, quiet, line } = useTheme();
  const [search, setSearch] = useState('');
  const [places, setPlaces] = useState<string[]>([]);
  const { isBlurred, onFocus, onBlur } = useIsBlurred(HIDE_AFTER_BLUR_MS);
  const placeholder = inLanguage('Rechercher un lieu', 'Search a place');

  useEffect(() => {
    if (!search) return;
    const request = new AbortController();
    const timer = setTimeout(async () => {
      const found = await suggestPlaces(search, request.signal);
      if (!request.signal.aborted) setPlaces(found);
    }, DEBOUNCE_MS);
    return () => {
      clearTimeout(timer);
      request.abort();
    };
  }, [search]);

  function handleText(typed: string) {
    const nextSearch = typed.trim();
    onChange(typed);
    setSearch(nextSearch);
    if (!nextSearch) setPlaces([]);
  }

  function choose(place: string) {
    onChange(place);
    setSearch('');
    setPlaces([]);
  }

  const isTyped = search !== '';
  const isEmpty = !value || (!isTyped && EMPTY_PLACES.includes(value));

  return (
    <View>
      <View style={styles.field}>
        <Icon name="map-pin" size={MARKER_SIZE} color={accent} />
        <TextInput
          aria-label={placeholder}
          placeholder={placeholder}
          placeholderTextColor={quiet}
          value={isEmpty ? '' : value}
          onChangeText={handleText}
          onFocus={onFocus}
          onBlur={onBlur}
          autoComplete="off"
          returnKeyType="done"
          maxFontSizeMultiplier={1.5}
          style={[styles.input, { color: colors.primaryTextColor }]}
        />
      </View>
      {!isBlurred &&
        !!value &&
        places.map((suggestion) => (
          <Touch
            key={suggestion}
            pressEffect="highlight"
            onPress={() => choose(suggestion)}
            style={[styles.row, { borderColor: line }]}
          >
            <Text numberOfLines={2}>{suggestion}</Text>
          </Touch>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  input: {
    ...inputTextStyle,
    flex: 1,
    minWidth: 0,
    minHeight: MIN_TOUCH_SIZE,
    padding: 0,
    fontSize: textStyles.lead.fontSize,
  },
  row: { justifyContent: 'center', paddingLeft: MARKER_SIZE + space.s, borderTopWidth: StyleSheet.hairlineWidth },
});
