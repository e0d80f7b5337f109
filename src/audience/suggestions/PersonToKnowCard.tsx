import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOptimisticRecord } from '@/core/cache/optimisticRecords';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { Circle } from '@/core/people/Circle';
import { defaultPicture, pictureOf } from '@/core/people/person';
import { beginningOf, displayText } from '@/core/text/markup';
import { color } from '@/core/theme/color';
import { space, wp } from '@/core/theme/size';
import { vokari } from '@/core/ui/assets';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';
import { carouselCalls } from '../buddyCalls';
import type { PersonToKnow } from '../queries';
import { RelationButton, type RelationButtonProps } from '../RelationButton';
import { changeBuddy, changeFan } from '../relations';
import { type BuddyState, buddyState, isFan } from '../relationState';
import { ITEM_WIDTH } from './geometry';

const MAX_PICTURES = 3;

type Props = { entry: PersonToKnow };

/** One person of the carousel. On a short screen the picture shrinks. */
export const PersonToKnowCard = memo(function PersonToKnowCard({ entry }: Props) {
  // `push`, since `navigate` could return to the profile below, which would close the carousel.
  const { push } = useAppNavigation();
  const { buddy } = entry;
  const name = [buddy.user_name, buddy.user_surname].filter(Boolean).join(' ');
  const description = displayText(beginningOf(buddy.profile?.prof_description ?? ''));
  return (
    <View style={styles.card}>
      <Touch
        pressEffect="dim"
        role="link"
        onPress={() => push('Profil', { user_id: buddy.user_id })}
        style={styles.person}
      >
        <Picture
          uri={pictureOf(buddy)}
          placeholder={defaultPicture(buddy)}
          label=""
          ratio="fromStyle"
          style={styles.picture}
        />
        <Text type="title" numberOfLines={1} style={styles.text}>
          {name}
        </Text>
        {description !== '' && (
          <Text type="note" numberOfLines={3} style={styles.text}>
            {description}
          </Text>
        )}
      </Touch>
      <Buddy entry={entry} />
    </View>
  );
});

/** The buttons and the common buddies of a person who is not a buddy yet. */
function Buddy({ entry }: Props) {
  const text = useText();
  const buddy = useOptimisticRecord(entry.buddy, 'user_id');
  const state = buddyState(buddy);
  if (state === 'buddies') return null;
  const changeTo = (next: BuddyState) => () => changeBuddy(buddy, next, { calls: carouselCalls });
  const buttonProps: Record<typeof state, RelationButtonProps> = {
    requestReceived: { text: text('buddy:approve'), icon: 'ask', variant: 'filled', onPress: changeTo('buddies') },
    requestSent: { text: text('buddy:cancel'), icon: 'end', onPress: changeTo('none') },
    none: { text: text('buddy:buddy'), icon: 'ask', variant: 'filled', onPress: changeTo('requestSent') },
  };
  const fanProps: RelationButtonProps = isFan(buddy)
    ? { text: text('buddy:fanRemove'), icon: 'endFan' }
    : { text: text('buddy:fanAdd'), icon: 'becomeFan', variant: 'filled' };
  return (
    <View style={styles.actions}>
      <RelationButton {...buttonProps[state]} style={styles.button} />
      <RelationButton {...fanProps} onPress={() => changeFan(buddy, !isFan(buddy))} style={styles.button} />
      <CommonBuddies entry={entry} />
    </View>
  );
}

function CommonBuddies({ entry: { common_friends, common_friends_count: count } }: Props) {
  const text = useText();
  const { push } = useAppNavigation();
  if (!count) return null;
  const shown = (common_friends ?? [])
    .filter((friend) => friend?.profile?.prof_user)
    .slice(0, Math.min(count, MAX_PICTURES));
  return (
    <>
      <Text type="label" style={[styles.text, styles.count]}>
        <Text type="label" weight="700" color={color.secondary}>
          {count}
        </Text>{' '}
        {text(count > 1 ? 'buddy:friends' : 'buddy:oneFriend')}
      </Text>
      <View style={styles.friends}>
        {shown.map((friend, index) => (
          <Circle
            key={friend.profile.prof_user}
            label={`${text('buddy:oneFriend')} ${index + 1}`} // the record has no name
            onPress={() => push('Profil', { user_id: friend.profile.prof_user })}
            style={styles.friend}
          >
            <Avatar person={friend} placeholder={vokari} />
          </Circle>
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  card: {
    flexShrink: 1,
    gap: space.s,
    padding: space.m,
    paddingBottom: space.l,
    borderRadius: wp(34),
    backgroundColor: color.white,
    boxShadow: '0 2px 12px rgba(0, 0, 0, 0.15)',
  },
  person: { flexShrink: 1, gap: space.xs },
  picture: { height: ITEM_WIDTH, flexShrink: 1, marginBottom: space.xs, borderRadius: wp(24) },
  text: { flexShrink: 0, textAlign: 'center' },
  actions: { width: wp(185), alignSelf: 'center' },
  button: { width: '100%' },
  count: { marginVertical: space.xs },
  friends: { flexDirection: 'row', justifyContent: 'center', gap: space.xs },
  friend: { width: wp(40) },
});
