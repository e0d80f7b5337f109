/*
 * Draws a development page of the small building blocks: text, buttons, icons, choices, chips, tab
 * labels and separators. They appear side by side in their variants, such as disabled, outlined or
 * with an icon, so that differences show at a glance. Nothing is loaded, and the one piece of
 * state is a boolean that the choice controls share. Labels go through useInLanguage, French first
 * and English second, because their length differs between the languages.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { Checkbox } from '@/core/ui/Checkbox';
import { Chip } from '@/core/ui/Chip';
import { CountBadge } from '@/core/ui/CountBadge';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { RadioButton } from '@/core/ui/RadioButton';
import { Return } from '@/core/ui/Return';
import { Separator } from '@/core/ui/Separator';
import { Switch } from '@/core/ui/Switch';
import { TabBarLabel } from '@/core/ui/TabBarLabel';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { Section } from './Section';

/**
 * Several samples are there for their extremes. The long label appears in an enabled and a
 * disabled button, twice over in one chip, and inside Return, which shows how each copes with
 * little room. The counts run from one digit to two in CountBadge and up to 1234 in the tab label.
 * Buttons without onPress and chips with an empty onRemove are there for their looks alone.
 */
export function Pieces() {
  const inLanguage = useInLanguage();
  // Drives the radio buttons, the switch and two checkboxes, so changing one moves the others. It
  // starts as true: the first radio button is selected, the switch is on, the first checkbox is
  // ticked and the second is not. After a change all of these are reversed. The third checkbox is
  // disabled and stays unticked whatever the value.
  const [isOn, setOn] = useState(true);
  // For controls that show the opposite value or ignore the one they are handed. The switch and
  // the first checkbox show `isOn` itself, so they can pass their new value straight to setOn.
  const flip = () => setOn(!isOn);
  // Long in both languages on purpose, so that wrapping or shortening can be checked in either.
  const long = inLanguage('Demander une nouvelle vérification', 'Ask for another verification');

  return (
    <>
      <Section title="Text">
        <Text weight="700" size={24}>
          Aïssatou Konaté-Ouédraogo
        </Text>
        <Text weight="500">
          {inLanguage('Trois opinions attendent votre vote.', 'Three opinions await your vote.')}
        </Text>
        <Text>
          {inLanguage(
            'Publiez ce que vous pensez, votez chez les autres et voyez ce que disent vos potes.',
            'Publish what you think, vote on what others say and see what your buddies make of it.',
          )}
        </Text>
      </Section>
      <Section title="Button">
        <View style={styles.row}>
          <Button text={inLanguage('Publier', 'Publish')} />
          <Button text={inLanguage('Publier', 'Publish')} disabled />
          <Button
            text={inLanguage('Inviter', 'Invite')}
            icon={() => <Icon name="user-plus" size={16} color={color.white} />}
          />
          <Button text={inLanguage('Publier', 'Publish')} faint />
          <Button text={inLanguage('Tu es fan', 'You are a fan')} look="outlined" />
          <Button text={inLanguage('Plus tard', 'Later')} look="plain" />
          <Button text={long} />
          <Button text={long} disabled />
          <Button
            text={inLanguage('Annuler', 'Cancel')}
            style={styles.light}
            buttonTextStyle={styles.lightText}
            disabeldStyle={color.primary}
            disabled
          />
        </View>
      </Section>
      <Section title="IconButton, Icon, CountBadge">
        <View style={styles.row}>
          <IconButton name="search" label={inLanguage('Chercher', 'Search')} />
          <IconButton name="send" label={inLanguage('Envoyer', 'Send')} color={color.primary} />
          <IconButton name="send" label={inLanguage('Envoyer', 'Send')} color={color.primary} disabled />
          <Icon set="Ionicons" name="chatbubbles-sharp" color={color.primary} />
          <Icon set="MaterialCommunityIcons" name="thumb-up-outline" />
          <Icon set="FontAwesome5" name="sort-amount-down" size={18} />
          <CountBadge count={3} />
          <CountBadge count={12} />
        </View>
      </Section>
      <Section title="RadioButton, Checkbox, Switch">
        <View style={styles.row}>
          <RadioButton text={inLanguage('Publique', 'Public')} radioSelected={isOn} onChange={flip} />
          <RadioButton text={inLanguage('Potes', 'Buddies')} radioSelected={!isOn} onChange={flip} />
          <Switch label={inLanguage('Sondage', 'Poll')} value={isOn} onValueChange={setOn} />
        </View>
        <Checkbox text={inLanguage('Propos haineux', 'Hate speech')} checked={isOn} onChange={setOn} />
        <Checkbox text={inLanguage('Autre', 'Other')} checked={!isOn} onChange={flip} tint={color.success} />
        <Checkbox text={inLanguage('Pas maintenant', 'Not now')} checked={false} onChange={flip} disabled />
      </Section>
      <Section title="Chip">
        <View style={styles.row}>
          <Chip text="Côte d’Ivoire" before={<Icon name="globe" size={14} />} onRemove={() => {}} />
          <Chip text="Mali" before={<Icon name="globe" size={14} />} onRemove={() => {}} />
          <Chip text={`${long}, ${long}`} onRemove={() => {}} />
        </View>
      </Section>
      <Section title="TabBarLabel">
        <View style={styles.row}>
          <TabBarLabel focused color={color.primary} title={inLanguage('Potes', 'Buddies')} badgeNumber={1234} />
          <TabBarLabel focused={false} color={color.grayDark} title={inLanguage('Fans', 'Fans')} />
        </View>
      </Section>
      <Section title="Return, Separator">
        <Return>
          <Text weight="700">{long}</Text>
        </Return>
        <Separator />
      </Section>
    </>
  );
}

/**
 * `row` wraps, so the samples move to further lines on a narrow screen instead of running off it.
 * `light` and `lightText` belong together: they replace the background and the text colour of the
 * same button, and changing just one could leave its label hard to read.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: wp(10) },
  light: { backgroundColor: color.gray },
  lightText: { color: color.primary },
});
