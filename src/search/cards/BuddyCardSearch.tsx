import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { approveBuddyQuietly } from '@/audience/buddyCalls';
import { RelationButton, type RelationButtonProps } from '@/audience/RelationButton';
import { changeBuddy } from '@/audience/relations';
import { type BuddyState, buddyState } from '@/audience/relationState';
import { SondUserFan } from '@/audience/SondUserFan';
import { useOptimisticRecord } from '@/core/cache/optimisticRecords';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName, pictureOf } from '@/core/people/person';
import { PersonRow } from '@/core/people/PersonRow';
import type { UserRowWithRelations } from '@/core/records/profile';
import { useSession } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { radius, wp } from '@/core/theme/size';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage, useText } from '@/i18n/i18n';
import { ResultCard } from './ResultCard';

type Props = { person: UserRowWithRelations };

/** A person in the search results, with a fan button on the picture and buddy buttons, such as "Accept". */
export const BuddyCardSearch = memo(function BuddyCardSearch({ person }: Props) {
  const isViewer = useSession((state) => state.user.user_id === person.user_id);
  return (
    <ResultCard>
      <PersonRow buttons={!isViewer && <BuddyButtons person={person} />}>
        <SondUserFan {...person} sourceFrom="Search" />
      </PersonRow>
    </ResultCard>
  );
});

function BuddyButtons({ person: record }: Props) {
  const person = useOptimisticRecord(record, 'user_id');
  const text = useText();
  const changeTo = (state: BuddyState) => () => changeBuddy(person, state, { calls: { accept: approveBuddyQuietly } });
  const state = buddyState(person);
  if (state === 'buddies') return <ChatButton person={person} />;
  if (state === 'requestReceived') {
    return (
      <View>
        <RelationButton
          text={text('buddyCardSearch:acceptBuddy')}
          variant="filled"
          onPress={changeTo('buddies')}
          style={styles.button}
        />
        <RelationButton
          text={text('buddyCardSearch:refuse')}
          variant="danger"
          onPress={changeTo('none')}
          style={styles.button}
        />
      </View>
    );
  }
  const buttonProps: RelationButtonProps =
    state === 'none'
      ? { text: text('buddyCardSearch:becomeBuddy'), icon: 'ask', variant: 'filled', onPress: changeTo('requestSent') }
      : { text: text('buddyCardSearch:cancelBuddy'), icon: 'end', onPress: changeTo('none') };
  return <RelationButton {...buttonProps} style={styles.button} />;
}

function ChatButton({ person }: Props) {
  const inLanguage = useInLanguage();
  const { push } = useAppNavigation();
  const { user_id, user_surname, user_name, user_username } = person;
  const name = fullName(person);
  return (
    <IconButton
      set="Ionicons"
      name="chatbubbles"
      size={32}
      color={color.secondary}
      label={inLanguage(`Écrire à ${name}`, `Write to ${name}`)}
      onPress={() =>
        push('OneToOneMessage', {
          user_to_tchat_with_id: user_id,
          user_to_tchat_with: { user_surname, user_name, user_username, prof_picture: pictureOf(person) },
        })
      }
      style={styles.chat}
    />
  );
}

const styles = StyleSheet.create({
  button: { width: wp(120) },
  chat: { borderRadius: radius.round, backgroundColor: color.white },
});
