import { type ComponentProps, useRef, useState } from 'react';
import { formatDate } from '@/core/format/dates';
import { useTheme } from '@/core/theme/theme';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage, useLanguage } from '@/i18n/i18n';
import { DateDialog } from '@/platform/datePicker';

type Props = ComponentProps<typeof FormTextInput> & { value: string; onChangeText: (day: string) => void };

/** In the phone's time. The calendar opens on today where no date stands. */
function dayOf(text: string) {
  const day = new Date(`${text}T00:00`);
  return Number.isNaN(day.valueOf()) ? new Date() : day;
}

/** Whoever comes to the field gets the calendar; who closes it can type. */
export function BirthdayField({ value, onChangeText, ...field }: Props) {
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { theme, quiet } = useTheme();
  const [isOpen, setOpen] = useState(false);
  // The calendar takes the focus, and gives it back when it closes: that would open it again.
  const hasOffered = useRef(false);

  function offer() {
    if (!hasOffered.current) setOpen(true);
    hasOffered.current = true;
  }

  return (
    <FormTextInput
      {...field}
      value={value}
      onChangeText={onChangeText}
      onFocus={offer}
      onBlur={() => {
        if (!isOpen) hasOffered.current = false;
      }}
    >
      <IconButton
        name="calendar"
        size={16}
        color={quiet}
        label={inLanguage('Choisir la date', 'Choose the date')}
        onPress={() => setOpen(true)}
      />
      <DateDialog
        open={isOpen}
        value={dayOf(value)}
        theme={theme}
        language={language}
        onConfirm={(day) => {
          setOpen(false);
          onChangeText(formatDate(day, 'YYYY-MM-DD', 'en'));
        }}
        onCancel={() => setOpen(false)}
      />
    </FormTextInput>
  );
}
