import { StyleSheet } from 'react-native';
import { PersonRow } from '@/core/people/PersonRow';
import { SondUser } from '@/core/people/SondUser';
import type { MentionBuddy } from '@/core/records/profile';
import { space, wp } from '@/core/theme/size';
import { Button } from '@/core/ui/Button';
import { useText } from '@/i18n/i18n';

type Props = { buddy: MentionBuddy; isSelected: boolean; onToggle: () => void };

/** A buddy in the share dialog. A press selects the buddy, or removes the selection. */
export function BuddyCard({ buddy, isSelected, onToggle }: Props) {
  const text = useText();
  const { user_name, user_surname, user_username, user_civility, prof_picture } = buddy;
  return (
    <PersonRow
      style={styles.row}
      buttons={
        <Button
          text={text(isSelected ? 'sharedOpinion:remove' : 'sharedOpinion:select')}
          variant={isSelected ? 'outlined' : 'filled'}
          onPress={onToggle}
          style={styles.button}
        />
      }
    >
      {/* No id: a press must select the buddy. Opening the profile would close the dialog and lose the selection. */}
      <SondUser {...{ user_name, user_surname, user_username, user_civility, prof_picture }} onPress={onToggle} />
    </PersonRow>
  );
}

const styles = StyleSheet.create({
  row: { paddingVertical: space.xs },
  button: { width: wp(106) },
});
