import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { PersonRow } from '@/core/people/PersonRow';
import { SondUser } from '@/core/people/SondUser';
import type { PageAdminCandidate } from '@/core/records/search';
import { space, wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { useText } from '@/i18n/i18n';
import { InviteSheet } from './InviteSheet';

type Props = {
  page_id: number;
  user: PageAdminCandidate;
  /** Whether the user was invited after the search: `user` doesn't contain that invitation. */
  wasInvited: boolean;
  onInvited: () => void;
};

/** A person in the search results, whom the user can invite to administer the page. */
export function AdminCard({ page_id, user, wasInvited, onInvited }: Props) {
  const text = useText();
  const [isOpen, setOpen] = useState(false);
  const hasNoRequest = user.page_moderation_requests?.length === 0; // false if unknown
  const mayBeInvited = !wasInvited && hasNoRequest;
  return (
    <PersonRow
      style={styles.row}
      buttons={
        mayBeInvited ? (
          <Button text={text('profilParam:invite')} onPress={() => setOpen(true)} style={styles.button} />
        ) : (
          <Button text={text('profilParam:invited')} variant="outlined" style={styles.button} />
        )
      }
    >
      <SondUser {...user} />
      <InviteSheet page_id={page_id} user={user} open={isOpen} onClose={() => setOpen(false)} onInvited={onInvited} />
    </PersonRow>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: space.screenEdge, paddingVertical: space.m },
  button: { width: 'auto', minWidth: wp(104) },
});
