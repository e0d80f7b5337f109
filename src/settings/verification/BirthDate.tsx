import { useState } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { formatDate } from '@/core/format/dates';
import { radius, space, MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FIELD_BORDER } from '@/core/ui/FormTextInput';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useLanguage, useText } from '@/i18n/i18n';
import { DateDialog } from '@/platform/datePicker';

/** The date as it is shown and sent: digits, so the language doesn't matter. An empty text if there is none. */
export const dayText = (day: Date | null) => formatDate(day, 'DD-MM-YYYY', 'en');

export function BirthDate({ day, onChange }: { day: Date | null; onChange: (day: Date) => void }) {
  const text = useText();
  const language = useLanguage();
  const { theme, field, quiet } = useTheme();
  /** The date on which the dialog opens. Null while the dialog is closed. */
  const [dialogDate, setDialogDate] = useState<Date | null>(null);
  const placeholder = text('profil:yourBirthdate');

  return (
    <>
      <Touch
        aria-label={`${placeholder} ${dayText(day)}`.trim()}
        onPress={() => {
          Keyboard.dismiss();
          setDialogDate(day ?? new Date());
        }}
        style={[styles.box, { backgroundColor: field }]}
      >
        <Text color={day ? undefined : quiet} style={styles.text}>
          {dayText(day) || placeholder}
        </Text>
        <Icon name="calendar" size={16} color={quiet} />
      </Touch>
      {dialogDate && (
        <DateDialog
          open
          value={dialogDate}
          theme={theme}
          language={language}
          onConfirm={(chosen) => {
            setDialogDate(null);
            onChange(chosen);
          }}
          onCancel={() => setDialogDate(null)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: Math.max(wp(45), MIN_TOUCH_SIZE),
    paddingHorizontal: space.m,
    borderWidth: 1,
    borderColor: FIELD_BORDER,
    borderRadius: radius.control,
  },
  text: { flex: 1 },
});
