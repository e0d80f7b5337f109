import { useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { formatDate } from '@/core/format/dates';
import { FormField } from '@/core/form/FormField';
import { type Form, useValue } from '@/core/form/useForm';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage, useLanguage } from '@/i18n/i18n';
import { DateDialog } from '@/platform/datePicker';
import type { ProfileForm } from './profileForm';

/** In the phone's time. The calendar opens on today where no date stands. */
function dayOf(text: string) {
  const day = new Date(`${text}T00:00`);
  return Number.isNaN(day.valueOf()) ? new Date() : day;
}

/** Whoever comes to the field gets the calendar; who then comes again can type. */
export function BirthdayField({ form }: { form: Form<ProfileForm> }) {
  const inLanguage = useInLanguage();
  const language = useLanguage();
  const { theme, quiet } = useTheme();
  const value = useValue(form, 'prof_birthday');
  const [isOpen, setOpen] = useState(false);
  const hasOffered = useRef(false);

  function offer() {
    Keyboard.dismiss(); // with the focus: a field that gets it back behind the calendar would ask for it again
    hasOffered.current = true;
    setOpen(true);
  }

  function handleFocus() {
    if (hasOffered.current) hasOffered.current = false;
    else offer();
  }

  return (
    <FormField form={form} name="prof_birthday" kind="day" title="profilEdit:birthday" isWide onFocus={handleFocus}>
      <IconButton
        name="calendar"
        size={16}
        color={quiet}
        label={inLanguage('Choisir la date', 'Choose the date')}
        onPress={offer}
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
