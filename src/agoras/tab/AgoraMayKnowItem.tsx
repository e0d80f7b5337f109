import { useMutation } from '@tanstack/react-query';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { RelationButton } from '@/audience/RelationButton';
import { useOptimisticRecord } from '@/core/cache/optimisticRecords';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { fullName } from '@/core/people/person';
import type { PushText } from '@/core/push/sendPushToUser';
import type { UserRow } from '@/core/records/profile';
import { session } from '@/core/session/session';
import { color } from '@/core/theme/color';
import { radius, space, MIN_TOUCH_SIZE, textStyles, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { Button } from '@/core/ui/Button';
import { Picture } from '@/core/ui/Picture';
import { isRemoved } from '@/core/ui/removedRows';
import { RowButtons } from '@/core/ui/RowButtons';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage, useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import type { SuggestedAgora } from '../api';
import { deleteJoin, joinAnAgora } from '../membership';
import { hasAsked } from '../membershipState';
import { mutedAgora } from './suggestions';

const MAX_AVATARS = 3;

/** The push for a request from the suggestions. The agora's own screen sends one with a link, in both languages. */
const joinRequestPush = (): PushText => ({
  title: `${fullName(session.state().user)} a demandé à rejoindre votre agora.`,
  body: "Rendez-vous dans la liste des membres de votre agora pour l'accepter.",
});

/** A suggested agora that the user can join, remove or open. */
export const AgoraMayKnowItem = memo(function AgoraMayKnowItem({ agora: row }: { agora: SuggestedAgora }) {
  const agora = useOptimisticRecord(row, 'ago_id');
  const text = useText();
  const { navigate } = useAppNavigation();
  const { line } = useTheme();
  const { mutate: removeSuggestion } = useMutation(mutedAgora);
  const { ago_id, ago_title, ago_picture, users_count, users = [] } = agora;
  const members = users_count ?? 0;
  const buttonText = (key: TextKey) => ({ text: text(key), label: `${text(key)}, ${ago_title}` });
  return (
    <View style={[styles.card, { borderColor: line }]}>
      <Touch pressEffect="dim" role="link" onPress={() => navigate('DetailAgora', { ago_id, ago_title })}>
        <Picture uri={ago_picture} placeholder={background_opinion} label="" ratio="fromStyle" style={styles.picture} />
        <View style={styles.names}>
          <Text weight="700" numberOfLines={1}>
            {ago_title}
          </Text>
          <Text type="note">
            {members} {text(members > 1 ? 'detailAgora:participants' : 'detailAgora:participant')}
          </Text>
        </View>
      </Touch>
      <RowButtons isHidden={isRemoved(row)}>
        {hasAsked(agora.membership_status) ? (
          <RelationButton
            {...buttonText('agora:cancelTheRequest')}
            onPress={() => deleteJoin(ago_id)}
            style={styles.button}
          />
        ) : (
          <RelationButton
            {...buttonText('detailAgora:participate')}
            variant="filled"
            onPress={() => joinAnAgora(agora, joinRequestPush)}
            style={styles.button}
          />
        )}
      </RowButtons>
      <View style={styles.avatars}>
        {users.slice(0, MAX_AVATARS).map((user) => (
          <MemberAvatar key={user.user_id} user={user} />
        ))}
      </View>
      <RowButtons isHidden={isRemoved(row)}>
        <Button
          {...buttonText('membersListAgora:remove')}
          variant="outlined"
          onPress={() => removeSuggestion(ago_id)}
          style={styles.button}
          buttonTextStyle={styles.small}
        />
      </RowButtons>
    </View>
  );
});

function MemberAvatar({ user }: { user: UserRow }) {
  const inLanguage = useInLanguage();
  const { navigate } = useAppNavigation();
  const { user_id, user_surname, user_name } = user;
  return (
    <Touch
      pressEffect="dim"
      role="link"
      aria-label={inLanguage(`Profil de ${fullName(user)}`, `Profile of ${fullName(user)}`)}
      onPress={() => navigate('Profil', { user_id, user_surname, user_name })}
      style={styles.face}
    >
      <Avatar person={user} style={styles.avatar} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  card: {
    // Never too narrow for the faces.
    width: Math.max(wp(150), MAX_AVATARS * MIN_TOUCH_SIZE + 2 * space.xs),
    borderWidth: 1,
    borderRadius: radius.card,
    overflow: 'hidden',
  },
  picture: { height: wp(120) },
  names: { alignItems: 'center', paddingHorizontal: space.s, paddingTop: space.s },
  button: { width: 'auto', marginHorizontal: space.s },
  avatars: { flexDirection: 'row', justifyContent: 'center', minHeight: MIN_TOUCH_SIZE },
  face: { alignItems: 'center', justifyContent: 'center' },
  avatar: { width: wp(40), borderWidth: 2, borderColor: color.white },
  small: { fontSize: textStyles.note.fontSize },
});
