import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { SondUserFan } from '@/audience/SondUserFan';
import { useMove } from '@/core/navigation/move';
import { fullName, pictureOf } from '@/core/people/person';
import { PersonRow } from '@/core/people/PersonRow';
import type { UserRowWithRelations } from '@/core/records/profile';
import { useSession } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { radius, type, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { Icon } from '@/core/ui/Icon';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage, useText } from '@/i18n/i18n';
import { ResultCard } from './ResultCard';
import { useBuddyChange } from './useBuddyChange';

type Props = { person: UserRowWithRelations };

/** A person, with whatever can be done next about becoming buddies. */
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

/** A busy button's spinner takes the room of its icon. */
function BuddyButtons({ person }: Props) {
  const text = useText();
  const { accent, danger } = useTheme();
  const { state, goal, change } = useBuddyChange(person);

  switch (state) {
    case 'none':
      return (
        <Button
          text={text('buddyCardSearch:becomeBuddy')}
          icon={goal ? undefined : () => <Icon name="user-plus" size={14} color={color.white} />}
          disabled={!!goal}
          onPress={() => change('asked')}
          style={styles.button}
          buttonTextStyle={styles.words}
        />
      );
    case 'asked':
      return (
        <Button
          look="outlined"
          text={text('buddyCardSearch:cancelBuddy')}
          icon={goal ? undefined : () => <Icon name="user-minus" size={14} color={accent} />}
          disabled={!!goal}
          onPress={() => change('none')}
          style={styles.button}
          buttonTextStyle={styles.words}
        />
      );
    case 'asks':
      return (
        <View>
          <Button
            text={text('buddyCardSearch:acceptBuddy')}
            disabled={goal === 'buddies'}
            faint={goal === 'none'}
            onPress={() => change('buddies')}
            style={styles.button}
          />
          <Button
            look="plain"
            text="Refuser"
            disabled={goal === 'none'}
            faint={goal === 'buddies'}
            onPress={() => change('none')}
            style={styles.button}
            buttonTextStyle={[styles.regular, { color: danger }]}
          />
        </View>
      );
    case 'buddies':
      return <ChatButton person={person} />;
  }
}

function ChatButton({ person }: Props) {
  const inLanguage = useInLanguage();
  const { push } = useMove();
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
  button: { width: wp(110) },
  chat: { borderRadius: radius.round, backgroundColor: color.white },
  regular: { fontFamily: type.body.fontFamily },
  words: { fontSize: wp(10) },
});
