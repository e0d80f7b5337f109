import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useOptimisticRecord } from '@/core/cache/optimisticRecords';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { BadgeBuddies } from '@/core/people/Badge';
import { defaultPicture, fullName, pictureOf, nameIconsLabel } from '@/core/people/person';
import { PersonName } from '@/core/people/PersonName';
import type { BuddySuggestion } from '@/core/records/audience';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useIsTextLarge } from '@/core/theme/textScale';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Picture } from '@/core/ui/Picture';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage, useText } from '@/i18n/i18n';
import { RelationButton, type RelationButtonProps } from '../RelationButton';
import { changeBuddy, changeFan } from '../relations';
import { type BuddyState, buddyState, isFan } from '../relationState';
import { muetBuddyToKnow } from './matchingPeople';

export const CARD_WIDTH = wp(160);
export const CARD_HEIGHT = wp(275);

export const idOfPerson = ({ user_id }: BuddySuggestion) => user_id;

type Props = { item: BuddySuggestion; style?: StyleProp<ViewStyle> };

/** The card of a suggested person, who matches the viewer, in the strip of the Home feed and in the grid. */
export const RenderItem = memo(function RenderItem({ item, style }: Props) {
  const inLanguage = useInLanguage();
  const navigation = useAppNavigation();
  const { byTheme } = useTheme();
  const { user_id, user_surname, user_name } = item;
  const name = fullName(item);
  return (
    <View style={[styles.card, { borderColor: byTheme('#c0c0c0', '#717171') }, style]}>
      <Touch
        pressEffect="dim"
        role="link"
        aria-label={name + nameIconsLabel(item, inLanguage)}
        onPress={() => navigation.navigate('Profil', { user_id, user_surname, user_name })}
      >
        <Picture
          uri={pictureOf(item)}
          placeholder={defaultPicture(item)}
          label=""
          ratio="fromStyle"
          style={styles.picture}
        />
        <PersonName person={item} style={styles.name} />
      </Touch>
      <Touch
        pressEffect="dim"
        aria-label={inLanguage(`Retirer ${name} de la liste`, `Remove ${name} from the list`)}
        onPress={() => muetBuddyToKnow(item)}
        style={styles.remove}
      >
        <View style={styles.disc}>
          <Icon name="x" size={18} color={color.white} />
        </View>
      </Touch>
      <BadgeBuddies user={item} />
      <Buttons item={item} />
    </View>
  );
});

function Buttons({ item: record }: { item: BuddySuggestion }) {
  const item = useOptimisticRecord(record, 'user_id');
  const text = useText();
  const isTextLarge = useIsTextLarge();
  const changeTo = (state: BuddyState) => () => changeBuddy(item, state);
  const buttonProps: Record<BuddyState, RelationButtonProps> = {
    none: { text: text('profil:buddy'), icon: 'ask', onPress: changeTo('requestSent') },
    requestSent: { text: text('profil:cancelBuddy'), icon: 'end', onPress: changeTo('none') },
    requestReceived: { text: text('profil:acceptBuddy'), icon: 'ask', onPress: changeTo('buddies') },
    buddies: { text: text('profil:buddy'), icon: 'done' },
  };
  return (
    <View style={[styles.buttons, isTextLarge && styles.stacked]}>
      <RelationButton {...buttonProps[buddyState(item)]} style={isTextLarge ? styles.wide : styles.buddy} />
      <RelationButton
        text={text('profil:fan')}
        label={text(isFan(item) ? 'profil:areFan' : 'profil:becomeFan')}
        icon={isFan(item) ? 'endFan' : 'becomeFan'}
        onPress={() => changeFan(item, !isFan(item))}
        style={isTextLarge ? styles.wide : styles.fan}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { width: CARD_WIDTH, minHeight: CARD_HEIGHT, borderWidth: 1, borderRadius: radius.card, overflow: 'hidden' },
  picture: { height: wp(150) },
  name: { justifyContent: 'center', paddingHorizontal: space.s, paddingVertical: space.xs },
  remove: { position: 'absolute', top: 0, right: 0, alignItems: 'center', justifyContent: 'center' },
  disc: {
    width: wp(26),
    height: wp(26),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: color.primary,
  },
  buttons: {
    flexDirection: 'row',
    gap: space.xs,
    marginTop: 'auto',
    paddingTop: space.xs,
    paddingHorizontal: space.xs,
  },
  stacked: { flexDirection: 'column', gap: 0 },
  buddy: { width: 'auto', flex: 3 },
  wide: { width: '100%' },
  fan: { width: 'auto', flex: 2 },
});
