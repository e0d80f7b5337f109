import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { color } from '@/core/theme/color';
import { radius, space, textStyles, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { ButtonRow } from '@/core/ui/ButtonRow';
import { Checkbox } from '@/core/ui/Checkbox';
import { Chip } from '@/core/ui/Chip';
import { CountBadge } from '@/core/ui/CountBadge';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { Picture } from '@/core/ui/Picture';
import { PlainBar } from '@/core/ui/PlainBar';
import { RadioButton } from '@/core/ui/RadioButton';
import { Return } from '@/core/ui/Return';
import { Separator } from '@/core/ui/Separator';
import { Spinner } from '@/core/ui/Spinner';
import { Switch } from '@/core/ui/Switch';
import { TabBarLabel } from '@/core/ui/TabBarLabel';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { Section } from './Section';

export function Basics() {
  const inLanguage = useInLanguage();
  const { accent, quiet } = useTheme();
  const [isOn, setOn] = useState(true);
  const flip = () => setOn(!isOn);
  const long = inLanguage('Demander une nouvelle vérification', 'Ask for another verification');

  return (
    <>
      <Section title="Text">
        {(Object.keys(textStyles) as (keyof typeof textStyles)[]).map((name) => (
          <Text key={name} type={name}>
            {name}: {inLanguage('Trois opinions attendent votre vote.', 'Three opinions await your vote.')}
          </Text>
        ))}
      </Section>
      <Section title="Button">
        <View style={styles.row}>
          <Button text={inLanguage('Publier', 'Publish')} />
          <Button text={inLanguage('Publier', 'Publish')} disabled />
          <Button
            text={inLanguage('Inviter', 'Invite')}
            icon={() => <Icon name="user-plus" size={16} color={color.white} />}
          />
          <Button text={inLanguage('Publier', 'Publish')} inactive />
          <Button text={inLanguage('Tu es fan', 'You are a fan')} variant="outlined" />
          <Button text={inLanguage('Plus tard', 'Later')} variant="plain" />
          <Button text={long} />
          <Button text={long} disabled />
          <Button text={inLanguage('Annuler', 'Cancel')} variant="outlined" disabled />
        </View>
      </Section>
      <Section title="ButtonRow">
        <ButtonRow>
          <Button text={inLanguage('Devenir pote', 'Become buddy')} disabled={!isOn} onPress={flip} />
          <Button text={inLanguage('Annuler', 'Cancel')} variant="outlined" onPress={() => setOn(true)} />
        </ButtonRow>
        <ButtonRow>
          <Button text={long} />
          <Button text={inLanguage('Envoyer des cadeaux', 'Send some presents')} variant="outlined" />
        </ButtonRow>
      </Section>
      <Section title="Picture: missing, broken; Spinner">
        <View style={styles.row}>
          <Picture uri={null} label="" style={styles.picture} />
          <Picture uri="/missing.jpg" label="Photo" ratio={16 / 9} style={styles.picture} />
          <Spinner />
        </View>
      </Section>
      <Section title="IconButton, Icon, CountBadge">
        <View style={styles.row}>
          <IconButton name="search" label={inLanguage('Chercher', 'Search')} />
          <IconButton name="send" label={inLanguage('Envoyer', 'Send')} color={accent} />
          <IconButton name="send" label={inLanguage('Envoyer', 'Send')} color={accent} disabled />
          <Icon set="Ionicons" name="chatbubbles-sharp" color={accent} />
          <Icon set="MaterialCommunityIcons" name="thumb-up-outline" />
          <Icon set="FontAwesome" name="sort-amount-desc" size={18} />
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
          <Chip text="Côte d’Ivoire" before={<Icon name="globe" size={16} />} onRemove={() => {}} />
          <Chip text="Mali" before={<Icon name="globe" size={16} />} onRemove={() => {}} />
          <Chip text={`${long}, ${long}`} onRemove={() => {}} />
        </View>
      </Section>
      <Section title="TabBarLabel">
        <View style={styles.row}>
          <TabBarLabel focused color={accent} title={inLanguage('Potes', 'Buddies')} badgeNumber={1234} />
          <TabBarLabel focused={false} color={quiet} title={inLanguage('Fans', 'Fans')} />
        </View>
      </Section>
      <Section title="Return, PlainBar, Separator">
        <Return>
          <Text weight="700">{long}</Text>
        </Return>
        <PlainBar title={long} />
        <Separator />
      </Section>
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m },
  picture: { width: wp(120), borderRadius: radius.card },
});
