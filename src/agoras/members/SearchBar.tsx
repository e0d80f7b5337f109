import { useState } from 'react';
import { ActivityIndicator, Keyboard, StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space, TARGET } from '@/core/theme/size';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { Icon } from '@/core/ui/Icon';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage, useText } from '@/i18n/i18n';

type Props = { onSearch: (text: string) => void; isSearching: boolean };

/** Searches at the press of its button or of the keyboard's. Without a text, everybody is back. */
export function SearchBar({ onSearch, isSearching }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const [typed, setTyped] = useState('');

  const change = (next: string) => {
    setTyped(next);
    if (!next && typed) onSearch('');
  };
  const search = () => {
    Keyboard.dismiss();
    onSearch(typed.trim());
  };

  return (
    <View style={styles.row}>
      <FormTextInput
        value={typed}
        onChangeText={change}
        onSubmitEditing={search}
        placeholder={text('searchFriendInput:search')}
        autoCorrect={false}
        autoCapitalize="none"
        returnKeyType="search"
        containerStyle={styles.field}
        textInputViewStyle={styles.frame}
        separatorStyle={styles.noSpace}
      />
      <Touch
        kind="solid"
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
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.screenEdge,
    paddingTop: space.m,
    paddingBottom: space.xs,
  },
  field: { flex: 1 },
  frame: { width: '100%' },
  noSpace: { height: 0 },
  button: {
    width: TARGET,
    height: TARGET,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: color.primary,
  },
});
