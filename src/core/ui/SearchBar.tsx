import { useState } from 'react';
import { ActivityIndicator, Keyboard, StyleSheet, View } from 'react-native';
import { useInLanguage, useText } from '@/i18n/i18n';
import { withoutAtSign } from '../text/matchesSearch';
import { color } from '../theme/color';
import { column, radius, space, MIN_TOUCH_SIZE } from '../theme/size';
import { FormTextInput } from './FormTextInput';
import { Icon } from './Icon';
import { Touch } from './Touch';

type Props = {
  /** Called by the search button, by the keyboard's search key, and with "" when the field is cleared. */
  onSearch: (text: string) => void;
  isSearching: boolean;
  placeholder?: string;
  /** For callers that keep the text while the bar is unmounted. */
  initialText?: string;
  onChangeText?: (text: string) => void;
  /** Adapts the padding to a sheet. */
  isInSheet?: boolean;
};

/** Searches for people on the server, at the press of a button. `SearchField` filters a list while the user types. */
export function SearchBar(props: Props) {
  const { onSearch, isSearching, placeholder, initialText = '', onChangeText, isInSheet = false } = props;
  const text = useText();
  const inLanguage = useInLanguage();
  const [typed, setTyped] = useState(initialText);

  const change = (next: string) => {
    setTyped(next);
    onChangeText?.(next);
    if (!next && typed) onSearch('');
  };
  const search = () => {
    Keyboard.dismiss();
    onSearch(withoutAtSign(typed));
  };

  return (
    <View style={[styles.row, isInSheet && styles.inSheet]}>
      <FormTextInput
        value={typed}
        onChangeText={change}
        onSubmitEditing={search}
        placeholder={placeholder ?? text('searchFriendInput:search')}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
        isWide
        containerStyle={styles.field}
        textInputViewStyle={styles.frame}
      />
      <Touch
        pressEffect="dim"
        aria-label={inLanguage('Lancer la recherche', 'Start the search')}
        aria-busy={isSearching}
        onPress={search}
        style={styles.button}
      >
        {isSearching ? (
          <ActivityIndicator aria-hidden color={color.white} />
        ) : (
          <Icon name="search" size={18} color={color.white} />
        )}
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    ...column,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.screenEdge,
    paddingTop: space.m,
    paddingBottom: space.xs,
  },
  inSheet: { paddingHorizontal: space.overlayEdge, paddingTop: 0 },
  field: { flex: 1 },
  frame: { borderRadius: radius.round },
  button: {
    width: MIN_TOUCH_SIZE,
    height: MIN_TOUCH_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: color.primary,
  },
});
