import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { BuddyCard } from '@/audience/lists/BuddyCard';
import { fullName } from '@/core/people/person';
import type { AgoraMember } from '@/core/records/agoras';
import { useSession } from '@/core/session/session';
import { space, type, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { useText } from '@/i18n/i18n';
import { useMember } from './changeMember';
import { type MemberAction, memberActionsFor } from './memberActions';
import { useMemberActions } from './useMemberActions';

type Props = {
  member: AgoraMember;
  ago_title: string;
  /** The viewer administers the agora. */
  isAdministrator: boolean;
};

/** Somebody who belongs to an agora or has asked to, with what the viewer can do about it. */
export const MemberCard = memo(function MemberCard({ member, ago_title, isAdministrator }: Props) {
  const text = useText();
  const { accent, danger } = useTheme();
  const me = useSession((state) => state.user.user_id);
  const { shown, isChanging } = useMember(member);
  const actions = useMemberActions(member, ago_title);
  if (!shown) return null;

  const words: Record<MemberAction, string> = {
    approve: text('membersListAgora:approve'),
    remove: text('membersListAgora:remove'),
    leave: text('membersListAgora:leave'),
    // These two name the role that the press will change.
    removeUserAdmin: 'Admin',
    addUserAdmin: 'Membre',
  };

  return (
    <BuddyCard person={shown} sourceFrom="Agora">
      {memberActionsFor(shown.pivot, me, isAdministrator).map((offer, index) => {
        const tint = offer === 'leave' ? danger : accent;
        return (
          <Button
            key={offer}
            text={words[offer]}
            label={`${words[offer]}, ${fullName(shown)}`}
            look="outlined"
            // Only a role and the leaving change in sight, and they stand first.
            disabled={isChanging && index === 0}
            faint={isChanging && index > 0}
            onPress={actions[offer]}
            style={[styles.button, { borderColor: tint }, offer === 'approve' && styles.wide]}
            buttonTextStyle={[styles.text, { color: tint }]}
          />
        );
      })}
    </BuddyCard>
  );
});

const styles = StyleSheet.create({
  button: { width: wp(68), paddingHorizontal: space.xs / 2 },
  wide: { width: wp(80) },
  text: { fontSize: type.note.fontSize },
});
