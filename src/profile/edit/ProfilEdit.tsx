import { useQuery } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { faultsOf } from '@/core/form/rules';
import { useMove } from '@/core/navigation/move';
import { useSession } from '@/core/session/session';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { ButtonRow } from '@/core/ui/ButtonRow';
import { Dropdown } from '@/core/ui/Dropdown';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { SelectMultiCategoryPage } from '@/core/ui/pickers/SelectMultiCategoryPage';
import { RadioRow } from '@/core/ui/RadioRow';
import { Screen } from '@/core/ui/Screen';
import { Separator } from '@/core/ui/Separator';
import { useText } from '@/i18n/i18n';
import { countriesQuery } from '../countries';
import { editedQuery } from './api';
import { CountryField } from './CountryField';
import { FailedLoad } from './FailedLoad';
import { fieldOrder, type Inputs, ProfileField } from './ProfileField';
import { profileFormOf, type ProfileForm, profileRules, type WrittenField } from './profileForm';
import { MentionField, Titled } from './Titled';
import { useSaving } from './useSaving';

export function ProfilEdit() {
  const text = useText();
  const { fill, quiet } = useTheme();
  const { goBack } = useMove();
  const user = useSession((state) => state.user);
  const isPage = user.user_type === 'PAGE';

  const stored = useQuery(editedQuery);
  const countries = useQuery({ ...countriesQuery, enabled: !isPage });
  const loads = [stored, countries];
  // What was changed holds, whenever the stored profile arrives.
  const [changed, setChanged] = useState<Partial<ProfileForm>>({});
  const form = { ...profileFormOf(stored.data ?? user), ...changed };
  const faults = faultsOf(form, profileRules);
  const inputs = useRef<Inputs>({});
  const { isSending, save } = useSaving();

  const set = <Name extends keyof ProfileForm>(name: Name, value: ProfileForm[Name]) =>
    setChanged((before) => ({ ...before, [name]: value }));

  function handleSave() {
    const wrong = fieldOrder.find((name) => faults[name]);
    if (wrong) inputs.current[wrong]?.focus();
    else save(form);
  }

  const field = (name: WrittenField) => (
    <ProfileField name={name} value={form[name]} fault={faults[name]} setValue={set} inputsRef={inputs} />
  );

  return (
    <Screen title={text('profilEdit:editTitle')} scroll>
      <View style={styles.form}>
        {loads.some(({ isError }) => isError) && (
          <FailedLoad onRetry={() => loads.forEach(({ isError, refetch }) => isError && void refetch())} />
        )}
        <MentionField
          title={text('profilEdit:title')}
          value={form.prof_title}
          setValue={(value) => set('prof_title', value)}
        />
        <MentionField
          title={text('profilEdit:bio')}
          value={form.prof_description}
          setValue={(value) => set('prof_description', value)}
        />
        {field('prof_email')}
        {field('prof_site_web')}
        {isPage && (
          <>
            <Titled title="Visible page">
              <Dropdown
                label="Visible page"
                choices={[
                  { value: 1, label: 'Visible' },
                  { value: 0, label: 'Invisible' },
                ]}
                value={form.user_visible}
                onChange={(value) => set('user_visible', value)}
              />
            </Titled>
            <Titled title={text('profilParam:categories')}>
              <SelectMultiCategoryPage
                isSearchable
                value={form.categories}
                setValue={(value) => set('categories', value)}
              />
            </Titled>
          </>
        )}
        <Separator />
        <RadioRow
          label={text('register:placeholder.user_civility')}
          content={[
            { key: 'M', text: text('profilEdit:male') },
            { key: 'F', text: text('profilEdit:female') },
            { key: 'A', text: text('profilEdit:other') },
          ]}
          radioButtonSelected={form.user_civility}
          onChange={(value) => set('user_civility', value)}
          radioWrapperStyle={styles.civility}
        />
        {field('user_surname')}
        {field('user_name')}
        {field('user_username')}
        <CountryField isPage={isPage} value={form.user_pays} onChange={(value) => set('user_pays', value)} />
        {field('user_ville')}
        {field('prof_phone')}
        {field('prof_birthday')}
        <FormTextInput
          title={text('profilEdit:email')}
          value={form.user_email}
          editable={false}
          textInputViewStyle={{ backgroundColor: fill }}
          textInputStyle={{ color: quiet }}
          separatorStyle={styles.noGap}
        />
        <ButtonRow align="end">
          <Button look="outlined" text={text('profilEdit:cancel')} onPress={goBack} />
          <Button text={text('profilEdit:save')} faint={!stored.data} disabled={isSending} onPress={handleSave} />
        </ButtonRow>
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  form: { alignSelf: 'center', width: wp(344), maxWidth: '100%', gap: space.l, paddingVertical: space.l },
  civility: { flexGrow: 1 },
  noGap: { height: 0 },
});
