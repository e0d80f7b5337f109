import { useNavigation } from '@react-navigation/native';
import { type ComponentProps, type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { fieldKinds } from '@/core/form/fieldKinds';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { SelectMultiCategoryPage } from '@/core/ui/pickers/SelectMultiCategoryPage';
import { Screen } from '@/core/ui/Screen';
import { showFailure } from '@/core/ui/showFailure';
import { Text } from '@/core/ui/Text';
import { useSending } from '@/core/ui/useSending';
import { useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { showAlert } from '@/platform/dialogs';
import { Field } from '../Field';
import { createPage, emptyForm, firstWrongField, refusalText, requests, type TextField, typedInto } from './pageForm';
import { SelectCountry } from './SelectCountry';

type Fault = { field: TextField; says: TextKey };

const asTyped = { autoCapitalize: 'none', autoCorrect: false } as const;

export function CreatePage() {
  const text = useText();
  const navigation = useNavigation();
  const [form, setForm] = useState(emptyForm);
  const [fault, setFault] = useState<Fault>();
  const { isSending, send } = useSending();

  async function create() {
    await createPage(form);
    showAlert(text('profilParam:pageCreated'), text('profilParam:pageCreatedSuccessfully'));
    if (navigation.isFocused()) navigation.goBack();
  }

  const showRefusal = (failure: unknown) => showFailure(failure, text('profilEdit:sorry'), refusalText(failure));

  function handleCreatePage() {
    const wrong = firstWrongField(form);
    setFault(wrong && { field: wrong, says: requests[wrong] });
    if (!wrong) void send(() => create().catch(showRefusal));
  }

  const field = (name: TextField, placeholder: TextKey) => ({
    placeholder: text(placeholder),
    fault: fault?.field === name ? fault : undefined,
    value: form[name],
    onChangeText: (typed: string) => setForm((before) => typedInto(before, name, typed)),
  });

  return (
    <Screen title={text('profilParam:createPage')} scroll>
      <View style={styles.form}>
        <TitledField title="profilParam:pageName" {...field('user_name', requests.user_name)} />
        <TitledField
          title="profilParam:pageNickname"
          {...field('user_username', requests.user_username)}
          {...asTyped}
        />
        <TitledField
          title="profilParam:descriptionOfThePage"
          {...field('prof_description', requests.prof_description)}
          multiline
          returnKeyType="default"
          textInputStyle={styles.description}
        />
        <Titled title="profilParam:categories">
          <SelectMultiCategoryPage
            isSearchable
            value={form.categories}
            setValue={(categories) => setForm((before) => ({ ...before, categories }))}
          />
        </Titled>
        <TitledField
          title="profilParam:emailOfThePage"
          {...field('user_email', requests.user_email)}
          {...fieldKinds.email}
        />
        <Titled title="profilParam:country">
          <SelectCountry
            value={form.user_pays}
            setValue={(user_pays) => setForm((before) => ({ ...before, user_pays }))}
          />
        </Titled>
        <TitledField title="profilParam:phone" {...field('prof_phone', 'profilParam:phone')} keyboardType="phone-pad" />
        <TitledField title="profilParam:webSite" {...field('prof_site_web', 'profilParam:webSite')} {...asTyped} />
        <Button
          text={text('profilParam:createPage')}
          disabled={isSending}
          onPress={handleCreatePage}
          style={styles.button}
        />
      </View>
    </Screen>
  );
}

function Titled({ title, children }: { title: TextKey; children: ReactNode }) {
  const text = useText();
  const { accent } = useTheme();
  return (
    <View style={styles.titled}>
      <Text weight="700" color={accent}>
        {text(title)}
      </Text>
      {children}
    </View>
  );
}

type FieldProps = ComponentProps<typeof Field> & { title: TextKey; fault: Fault | undefined };

function TitledField({ title, fault, ...input }: FieldProps) {
  const text = useText();
  const ref = useRef<TextInput>(null);
  // The button lies far below: each press that fails here brings the field into view.
  useEffect(() => {
    if (fault) ref.current?.focus();
  }, [fault]);
  return (
    <Titled title={title}>
      <Field aria-label={text(title)} ref={ref} error={fault && text(fault.says)} returnKeyType="done" {...input} />
    </Titled>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.l, paddingHorizontal: space.screenEdge, paddingVertical: space.l },
  titled: { gap: space.xs },
  description: { minHeight: wp(100), textAlignVertical: 'top' },
  button: { width: '100%' },
});
