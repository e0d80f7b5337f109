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
  /** Whether the user was invited since the sheet was first opened. The row may have been mounted later. */
  wasInvited: boolean;
  onInvited: () => void;
  onClose: () => void;
};

/** A search result with the "invite" button. */
export function InviteUser({ agora, user, wasInvited, onInvited, onClose }: Props) {
  const text = useText();
  const { push } = useAppNavigation();
  const { isSending, send } = useSending();
  const { user_id, user_surname, user_name } = user;

  async function invite() {
    const outcome = await inviteUserToJoin(agora, user_id);
    onInvited();
    if (outcome === 'sent') return;
    const message = [
      text('inviteUserAgora:invitationAlreadySendPartOne'),
      fullName(user),
      text('inviteUserAgora:invitationAlreadySendPartTwo'),
    ];
    showBanner(text('inviteUserAgora:invitationAlreadySend'), message.map((part) => part.trim()).join(' '), {
      durationMs: 10_000,
    });
  }

  function goToProfil() {
    // `navigate` could return to an earlier profile, and close the agora.
    push('Profil', { user_id, user_surname, user_name });
    onClose();
  }

  const label = text(wasInvited ? 'inviteUserAgora:sent' : 'inviteUserAgora:invite');
  return (
    <PersonRow
      style={styles.row}
      buttons={
        <Button
          text={label}
          label={`${label}, ${fullName(user)}`}
          disabled={isSending} // not after an invitation: the user may decline it and be invited again
          onPress={() => void send(() => invite().catch(showDefaultFailure))}
          style={styles.button}
          buttonTextStyle={styles.text}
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
  text: { color: '#3A3A3A' },
});
