import { useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { FormField } from '@/core/form/FormField';
import { type Form, useFieldValue } from '@/core/form/useForm';
import { formatDate } from '@/core/format/dates';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage, useLanguage } from '@/i18n/i18n';
import { DateDialog } from '@/platform/datePicker';
import type { ProfileForm } from './profileForm';

/** The date at which the calendar opens, in the phone's time zone. Today if the text is not a date. */
function dayOf(text: string) {
  const day = new Date(`${text}T00:00`);
  return Number.isNaN(day.valueOf()) ? new Date() : day;
}

/** Focusing the field opens the calendar. The next focus doesn't, so that the user can also type the date. */
export function BirthdayField({ form }: { form: Form<ProfileForm> }) {
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { theme, quiet } = useTheme();
  const value = useFieldValue(form, 'prof_birthday');
  const [isOpen, setOpen] = useState(false);
  const isNextFocusForTyping = useRef(false);

  function openCalendar() {
    // Also removes the focus: the field could regain it behind the calendar, which would count as the next focus.
    Keyboard.dismiss();
    isNextFocusForTyping.current = true;
    setOpen(true);
  }

  function handleFocus() {
    if (isNextFocusForTyping.current) isNextFocusForTyping.current = false;
    else openCalendar();
  }

  return (
    <FormField form={form} name="prof_birthday" kind="day" title="profilEdit:birthday" isWide onFocus={handleFocus}>
      <IconButton
        name="calendar"
        size={16}
        color={quiet}
        label={inLanguage('Choisir la date', 'Choose the date')}
        onPress={openCalendar}
      />
      <DateDialog
        open={isOpen}
        value={dayOf(value)}
        theme={theme}
        language={language}
        onConfirm={(day) => {
          setOpen(false);
          form.set({ prof_birthday: formatDate(day, 'YYYY-MM-DD', 'en') });
        }}
        onCancel={() => setOpen(false)}
      />
    </FormField>
  );
}
