import { StyleSheet } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { fullName } from '@/core/people/person';
import { PersonRow } from '@/core/people/PersonRow';
import { UserInfo } from '@/core/people/UserInfo';
import type { AgoraRecord } from '@/core/records/agoras';
import type { UserRow } from '@/core/records/profile';
import { space, wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { showBanner } from '@/core/ui/showBanner';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { useSending } from '@/core/ui/useSending';
import { useText } from '@/i18n/i18n';
import { inviteUserToJoin } from './inviteUserToJoin';

type Props = {
  agora: AgoraRecord;
  user: UserRow;
  /** Since the sheet was first opened: the row may be younger. */
  wasInvited: boolean;
  onInvited: () => void;
  onClose: () => void;
};

/** Somebody who was found, to be invited. */
export function InviteUser({ agora, user, wasInvited, onInvited, onClose }: Props) {
  const text = useText();
  const { push } = useAppNavigation();
  const { isSending, send } = useSending();
  const { user_id, user_surname, user_name } = user;

  async function invite() {
    const outcome = await inviteUserToJoin(agora, user_id);
    onInvited();
    if (outcome === 'sent') return;
    const words = [
      text('inviteUserAgora:invitationAlreadySendPartOne'),
      fullName(user),
      text('inviteUserAgora:invitationAlreadySendPartTwo'),
    ];
    showBanner(text('inviteUserAgora:invitationAlreadySend'), words.map((part) => part.trim()).join(' '), {
      durationMs: 10_000,
    });
  }

  function goToProfil() {
    push('Profil', { user_id, user_surname, user_name }); // one beneath would close the agora
    onClose();
  }

  const words = text(wasInvited ? 'inviteUserAgora:sent' : 'inviteUserAgora:invite');
  return (
    <PersonRow
      style={styles.row}
      buttons={
        <Button
          text={words}
          label={`${words}, ${fullName(user)}`}
          disabled={isSending}
          onPress={() => void send(() => invite().catch(showDefaultFailure))}
          style={styles.button}
          buttonTextStyle={styles.words}
        />
      }
    >
      <UserInfo person={user} onPress={goToProfil} />
    </PersonRow>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: space.overlayEdge, paddingVertical: space.m },
  button: { width: wp(100), backgroundColor: '#DEDEDE' },
  words: { color: '#3A3A3A' },
});
