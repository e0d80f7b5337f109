import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SondUserFan } from '@/audience/SondUserFan';
import { fullName } from '@/core/people/person';
import type { PageModerationRequest } from '@/core/records/pages';
import { space } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { ButtonRow } from '@/core/ui/ButtonRow';
import { isRemoved } from '@/core/ui/removedRows';
import { RowButtons } from '@/core/ui/RowButtons';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { useSending } from '@/core/ui/useSending';
import { useText } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { ConfirmSheet } from './ConfirmSheet';
import { answerAdminRequest } from './requests';

/** An invitation to administer a page, which the user can accept or delete. */
export function AdminRequestCard({ request }: { request: PageModerationRequest }) {
  const { up_id, page } = request;
  const text = useText();
  const [isOpen, setOpen] = useState(false);
  const { isSending: isAccepting, send: sendAcceptance } = useSending();
  const { isSending: isDeleting, send: sendDeletion } = useSending();

  async function accept() {
    await answerAdminRequest('accept', up_id);
    setOpen(false);
    showAlert(text('profilParam:moderationRequestAccepted'), text('profilParam:moderationRequestAcceptedDesc'));
  }

  const handleConfirm = () => void sendAcceptance(() => accept().catch(showDefaultFailure));
  const handleDelete = () => void sendDeletion(() => answerAdminRequest('revoke', up_id).catch(showDefaultFailure));

  /** Asks the user before the request is deleted. */
  const handleDeleteConfirm = () =>
    showAlert(text('profilParam:deleteRequest'), text('profilParam:deleteRequestDesc'), {
      buttons: [
        { text: text('profilParam:cancel'), style: 'cancel' },
        { text: text('profilParam:delete'), style: 'destructive', onPress: handleDelete },
      ],
    });

  return (
    <View style={styles.card}>
      <SondUserFan {...page} />
      <RowButtons isHidden={isRemoved(request)}>
        <ButtonRow>
          <Button text={text('profilParam:confirm')} inactive={isDeleting} onPress={() => setOpen(true)} />
          <Button
            text={text('profilParam:delete')}
            variant="outlined"
            disabled={isDeleting} // with a spinner
            inactive={isAccepting}
            onPress={handleDeleteConfirm}
          />
        </ButtonRow>
      </RowButtons>
      <ConfirmSheet
        open={isOpen}
        onClose={() => setOpen(false)}
        account={page}
        question={`${fullName(page)} ${text('profilParam:moderationConfirmMessage')}`}
        isSending={isAccepting}
        onConfirm={handleConfirm}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.m, paddingHorizontal: space.screenEdge, paddingTop: space.m, paddingBottom: space.s },
});
