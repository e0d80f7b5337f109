import { StyleSheet } from 'react-native';
import { LabelledField } from '@/core/form/LabelledField';
import { type Form, useFieldValue } from '@/core/form/useForm';
import { MentionneInput } from '@/core/text/MentionneInput';
import { radius, textStyles } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { FIELD_BORDER } from '@/core/ui/FormTextInput';
import { useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { BuddySuggestions } from './BuddySuggestions';
import type { ProfileForm } from './profileForm';

type Props = { form: Form<ProfileForm>; name: 'prof_title' | 'prof_description'; title: TextKey };

/** A text field in which buddies can be mentioned. */
export function MentionField({ form, name, title }: Props) {
  const text = useText();
  const { field } = useTheme();
  return (
    <LabelledField label={text(title)}>
      <MentionneInput
        value={useFieldValue(form, name)}
        setValue={(value) => form.set({ [name]: value })}
        placeholder={text(title)}
        Suggestions={BuddySuggestions}
        linkStyle={styles.link}
        style={[styles.text, { backgroundColor: field }]}
      />
    </LabelledField>
  );
}

const styles = StyleSheet.create({
  text: { ...textStyles.body, borderWidth: 1, borderColor: FIELD_BORDER, borderRadius: radius.control },
  link: { fontFamily: 'Inter700', textDecorationLine: 'underline' },
});
