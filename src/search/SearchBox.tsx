import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { useOnScreenLeft } from '@/core/navigation/useOnScreenLeft';
import { storage } from '@/core/storage/storage';
import { useStored } from '@/core/storage/useStored';
import { radius, space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { inputTextStyle } from '@/core/ui/FormTextInput';
import { IconButton } from '@/core/ui/IconButton';
import { onBack } from '@/core/ui/onBack';
import { Spinner } from '@/core/ui/Spinner';
import { useInLanguage, useText } from '@/i18n/i18n';
import { offeredTexts, removeFromHistory } from './history';
import { HistoryList } from './HistoryList';
import { isSearchable } from './useSearch';

type Props = {
  value: string;
  onChangeText: (text: string) => void;
  onSearch: (text: string) => void;
  isLoading: boolean;
  /** The content below the search field. The history opens over it. */
  children: ReactNode;
};

/**
 * The search field with its history. The magnifier and the history start a search. The submit key, labelled "done", only
 * closes the history.
 */
export function SearchBox({ value, onChangeText, onSearch, isLoading, children }: Props) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { colors, accent, quiet, fill } = useTheme();
  const input = useRef<TextInput>(null);
  const [isHistoryOpen, setHistoryOpen] = useState(false);
  /** The history entry chosen last. Until the field is cleared, only entries that contain this text are offered. */
  const [chosenText, setChosenText] = useState('');
  const offered = offeredTexts(useStored(storage.search), chosenText);
  const showsHistory = isHistoryOpen && offered.length > 0;

  function closeHistory() {
    setHistoryOpen(false);
    input.current?.blur();
  }
  useOnScreenLeft(closeHistory);
  useEffect(() => (showsHistory ? onBack(closeHistory) : undefined), [showsHistory]);

  function changeText(next: string) {
    onChangeText(next);
    if (!next) setChosenText('');
  }

  function search(searched: string) {
    if (!isSearchable(searched)) return;
    closeHistory();
    onSearch(searched);
  }

  return (
    <>
      <View style={styles.row}>
        <View style={[styles.box, { backgroundColor: fill }]}>
          <TextInput
            ref={input}
            autoFocus={!value}
            aria-label={text('searchFriendInput:search')}
            placeholder={text('searchFriendInput:search')}
            placeholderTextColor={quiet}
            value={value}
            onChangeText={changeText}
            // A touch opens the history, not the focus: the field has the focus from the start, and the history would
            // hide the buttons of the other searches.
            onStartShouldSetResponderCapture={() => {
              setHistoryOpen(true);
              return false;
            }}
            onSubmitEditing={closeHistory}
            autoCorrect={false}
            autoCapitalize="none"
            autoComplete="off"
            returnKeyType="done"
            maxFontSizeMultiplier={1.5}
            style={[styles.input, { color: colors.primaryTextColor }]}
          />
          {isLoading && <Spinner label={inLanguage('Recherche en cours', 'Searching')} style={styles.spinner} />}
          {!isLoading && value !== '' && (
            <IconButton
              name="x-circle"
              size={18}
              color={quiet}
              label={inLanguage('Effacer le texte', 'Clear the text')}
              onPress={() => {
                changeText('');
                closeHistory();
              }}
            />
          )}
          <IconButton
            name={isHistoryOpen ? 'chevron-up' : 'chevron-down'}
            size={18}
            color={quiet}
            label={
              isHistoryOpen
                ? inLanguage("Masquer l'historique", 'Hide the history')
                : inLanguage("Afficher l'historique", 'Show the history')
            }
            onPress={() => {
              input.current?.blur();
              setHistoryOpen(!isHistoryOpen);
            }}
          />
        </View>
        <IconButton
          name="search"
          size={32}
          color={accent}
          label={inLanguage('Lancer la recherche', 'Start the search')}
          onPress={() => search(value)}
        />
      </View>
      <View style={styles.below}>
        {children}
        {showsHistory && (
          <HistoryList
            texts={offered}
            onChoose={(title) => {
              setChosenText(title);
              search(title);
            }}
            onRemove={removeFromHistory}
            onClose={closeHistory}
          />
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingLeft: space.screenEdge,
    paddingRight: space.s,
    paddingBottom: space.xs,
  },
  box: { flex: 1, flexDirection: 'row', alignItems: 'center', borderRadius: radius.round },
  input: {
    ...inputTextStyle,
    flex: 1,
    minWidth: 0,
    minHeight: MIN_TOUCH_SIZE,
    paddingVertical: 0,
    paddingLeft: space.l,
  },
  spinner: { width: MIN_TOUCH_SIZE },
  below: { flex: 1 },
});
