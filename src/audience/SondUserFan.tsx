import { memo, useEffect, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { useMove } from '@/core/navigation/move';
import { BadgeSondUser } from '@/core/people/BadgeSondUser';
import { fullName, type Person } from '@/core/people/person';
import { type ConnectionStatus, PersonLine } from '@/core/people/PersonLine';
import { useStories } from '@/core/people/personStories';
import { color } from '@/core/theme/color';
import { wp } from '@/core/theme/size';
import { Icon } from '@/core/ui/Icon';
import { useInLanguage } from '@/i18n/i18n';
import { buddyState, isFan } from './relationState';
import { changeFan } from './relations';
import { useRelation } from './useRelation';

type Props = Person & {
  connection_status?: ConnectionStatus;
  /** "Home": nobody is offered to become a fan. "Audience": the profile takes the place of the screen. */
  sourceFrom?: string;
  /** For somebody without a profile. */
  onPress?: () => void;
  userInfoDescriptionStyle?: StyleProp<TextStyle>;
};

/** A person in a list. Strangers carry a plus, which makes the viewer a fan. */
export const SondUserFan = memo(function SondUserFan(props: Props) {
  const { connection_status, sourceFrom, onPress, userInfoDescriptionStyle, ...person } = props;
  const { user_id, user_surname, user_name } = person;
  const move = useMove();
  const stories = useStories(user_id);
  const hasNewStories = stories.state === 'unseen';

  const openPerson = () => {
    if (!user_id) return onPress?.();
    const open = sourceFrom === 'Audience' ? move.replace : move.push;
    open('Profil', { user_id, user_surname, user_name });
  };

  return (
    <View style={styles.row}>
      <PersonLine
        person={person}
        connectionStatus={connection_status}
        hasNewStories={hasNewStories}
        onPressAvatar={hasNewStories ? stories.open : openPerson}
        onPressName={openPerson}
        overAvatar={!!user_id && sourceFrom !== 'Home' && <BecomeFan user_id={user_id} name={fullName(person)} />}
        nameStyle={userInfoDescriptionStyle}
      >
        <BadgeSondUser {...person} sourceFrom={sourceFrom} editBy="push" />
      </PersonLine>
    </View>
  );
});

function BecomeFan({ user_id, name }: { user_id: number; name: string }) {
  const inLanguage = useInLanguage();
  const { relation, isCertain } = useRelation(user_id);
  const [isThanking, setThanking] = useState(false);
  useEffect(() => {
    if (!isThanking) return;
    const timer = setTimeout(() => setThanking(false), 1000);
    return () => clearTimeout(timer);
  }, [isThanking]);

  if (!relation) return null;
  if (isFan(relation)) {
    return (
      isThanking && (
        <View style={[styles.disc, styles.done]}>
          <Icon name="check" size={14} color={color.white} />
        </View>
      )
    );
  }
  if (!isCertain || buddyState(relation) === 'buddies') return null;
  const becomeFan = () => {
    setThanking(true);
    void changeFan(relation, true, () => setThanking(false));
  };
  return (
    <Pressable
      role="button"
      aria-label={inLanguage(`Devenir fan de ${name}`, `Become a fan of ${name}`)}
      hitSlop={{ top: 4, bottom: 12, left: 12, right: 12 }}
      onPress={becomeFan}
      style={({ pressed }) => [styles.disc, pressed && styles.pressed]}
    >
      <Icon name="plus" size={14} color={color.white} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(8) },
  disc: {
    position: 'absolute',
    alignSelf: 'center',
    bottom: -wp(8),
    width: wp(20),
    height: wp(20),
    borderRadius: wp(10),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.primary,
  },
  done: { backgroundColor: '#00cc66' },
  pressed: { opacity: 0.6 },
});
