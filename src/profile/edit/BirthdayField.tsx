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

/** The date at which the calendar opens, in the phone's time zone. Today if the text is no date. */
function dayOf(text: string) {
  const day = new Date(`${text}T00:00`);
  return Number.isNaN(day.valueOf()) ? new Date() : day;
}

/** The first focus opens the calendar. If the user then focuses the field again, the date can be typed. */
export function BirthdayField({ form }: { form: Form<ProfileForm> }) {
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { theme, quiet } = useTheme();
  const value = useFieldValue(form, 'prof_birthday');
  const [isOpen, setOpen] = useState(false);
  const wasCalendarOpened = useRef(false);

  function openCalendar() {
    Keyboard.dismiss(); // also removes the focus: regaining it behind the calendar would count as a second focus
    wasCalendarOpened.current = true;
    setOpen(true);
  }

  function handleFocus() {
    if (wasCalendarOpened.current) wasCalendarOpened.current = false;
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
