/*
 * Shows the form fields and dropdowns in two ways of use. The first section is driven by useForm,
 * which holds the values and checks them against `rules`. The dropdowns further down are
 * controlled by plain state in this component. One list of countries supplies the choices for
 * both.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChoiceField } from '@/core/form/ChoiceField';
import { FormField } from '@/core/form/FormField';
import { isEmailAddress, rule } from '@/core/form/rules';
import { useForm } from '@/core/form/useForm';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Chip } from '@/core/ui/Chip';
import { Dropdown } from '@/core/ui/Dropdown';
import { FormTextInput } from '@/core/ui/FormTextInput';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage, useText } from '@/i18n/i18n';
import { Section } from './Section';

const countries = ['Bénin', 'Burkina Faso', 'Côte d’Ivoire', 'France', 'Ghana', 'Guinée', 'Mali', 'Niger', 'Sénégal'];
/**
 * Gives 83 ages, from 18 (index 0) to 100 (index 82). The value is a number, the label its text.
 */
const ages = Array.from({ length: 83 }, (_, index) => ({ value: index + 18, label: String(index + 18) }));

/**
 * The keys are names of form fields. Country and note have no rule here.
 */
const rules = {
  email: rule(isEmailAddress, 'login:error.email.default'),
  password: rule(Boolean, 'login:error.front'),
};

export function Fields() {
  const inLanguage = useInLanguage();
  const text = useText();
  const { accent } = useTheme();
  // The keys set the names that FormField and ChoiceField refer to, so a new field needs its
  // starting value here. Country starts as null, which stands for no choice yet, while the text
  // fields start empty.
  const form = useForm({ email: '', password: '', country: null, note: '' }, () => rules);
  // Has to be one of the values in `ages` for the dropdown to have a matching choice.
  const [age, setAge] = useState(60);
  // Separate from the form's country: choosing in one doesn't change the other.
  const [country, setCountry] = useState<string | null>(null);
  // An array, because this dropdown allows several choices. It starts with one, so a chip is
  // visible from the beginning.
  const [chosen, setChosen] = useState<string[]>(['Mali']);
  // Removes a name that is present and appends one that isn't. From ['Mali'], toggling 'Niger'
  // gives ['Mali', 'Niger'], and toggling 'Mali' then leaves ['Niger']. Chips therefore stand in
  // the order of choosing, not in that of the list. The cross on a chip uses the same function,
  // which there always removes, since a chip exists only for a chosen name.
  const toggle = (name: string) =>
    setChosen(chosen.includes(name) ? chosen.filter((other) => other !== name) : [...chosen, name]);
  // Value and label are both the name, so the state holds readable names and the chips can print
  // them without a lookup.
  const choices = countries.map((name) => ({ value: name, label: name, before: <Icon name="globe" size={16} /> }));

  // The dropdown with several choices gets its box text from here: the number of chosen countries,
  // or an ellipsis once the last one has been removed.
  return (
    <>
      <Section title="useForm, FormField, ChoiceField">
        <View>
          <FormField form={form} name="email" kind="email" placeholder="login:placeholder.user_email" next="password" />
          <FormField
            form={form}
            name="password"
            kind="password"
            placeholder="login:placeholder.user_password"
            canShowPassword
            onSubmit={form.validate}
          />
          <ChoiceField
            form={form}
            name="country"
            placeholder={inLanguage('Choisissez un pays', 'Select a country')}
            choices={choices}
          />
          <FormField form={form} name="note" kind="lines" label="profilEdit:bio" placeholder="profilEdit:bio" />
        </View>
      </Section>
      <Section title="FormTextInput">
        <View>
          <FormTextInput
            title={inLanguage('Nom de l’agora', 'Name of the agora')}
            defaultValue="Les cinéphiles d’Abidjan"
            iconLeft={() => <Icon name="users" size={22} color={accent} />}
          />
          <FormTextInput
            placeholder={inLanguage('Racontez-nous ce qui s’est passé', 'Tell us what happened')}
            multiline
            textInputViewStyle={styles.tall}
          />
          <FormTextInput placeholder={text('searchFriendInput:search')} editable={false}>
            <IconButton name="search" color={accent} label={text('searchFriendInput:search')} />
          </FormTextInput>
        </View>
      </Section>
      <Section title="Dropdown">
        <Dropdown choices={ages} value={age} onChange={setAge} label={inLanguage('Âge minimum', 'Minimum age')} />
        <Dropdown
          choices={choices}
          value={country}
          onChange={setCountry}
          placeholder={inLanguage('Choisissez un pays', 'Select a country')}
          search={inLanguage('Rechercher...', 'Search...')}
        />
        <Dropdown
          choices={choices}
          value={chosen}
          onChange={toggle}
          label={inLanguage('Pays', 'Countries')}
          boxText={chosen.length ? inLanguage(`Actif dans ${chosen.length} pays`, `Active in ${chosen.length}`) : '…'}
        />
        <View style={styles.chips}>
          {chosen.map((name) => (
            <Chip key={name} text={name} before={<Icon name="globe" size={16} />} onRemove={() => toggle(name)} />
          ))}
        </View>
      </Section>
    </>
  );
}

const styles = StyleSheet.create({
  tall: { minHeight: wp(110), alignItems: 'flex-start' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.s },
});
