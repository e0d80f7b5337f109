import dayjs from 'dayjs';
import 'dayjs/locale/fr';
import type { ReactElement, ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

export const dateTimeColors = {
  light: { background: '#ffffff', text: '#000000', line: '#b7b6bb', main: '#1880a1' },
  dark: { background: '#323436', text: '#ffffff', line: '#b7b6bb', main: '#5fbcda' },
};

export const dateDialogTexts = {
  fr: { confirm: 'Confirmer', cancel: 'Annuler' },
  en: { confirm: 'Confirm', cancel: 'Cancel' },
};

/** The box of a date beside that of a time. */
export function DateTimeBoxes({ date, time }: { date: ReactElement; time: ReactElement }) {
  return (
    <View style={styles.row}>
      <View style={styles.date}>{date}</View>
      <View style={styles.time}>{time}</View>
    </View>
  );
}

type BoxProps = {
  value: Date;
  format: string;
  language: 'fr' | 'en';
  theme?: 'light' | 'dark';
  onPress?: () => void;
  /** In a browser: the invisible input on top of the text, which opens the browser's picker. */
  children?: ReactNode;
};

export function DateTimeBox({ value, format, language, theme = 'light', onPress, children }: BoxProps) {
  const { text, line } = dateTimeColors[theme];
  return (
    <Pressable role={onPress && 'button'} onPress={onPress} style={[styles.box, { borderColor: line }]}>
      <Text style={[styles.text, { color: text }]}>{dayjs(value).locale(language).format(format)}</Text>
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between' },
  date: { width: '60%' },
  time: { width: '35%' },
  box: { borderWidth: 1, borderRadius: 5, paddingVertical: 12, paddingHorizontal: 10, alignItems: 'center' },
  text: { fontFamily: 'Inter400', fontSize: 15 },
});
