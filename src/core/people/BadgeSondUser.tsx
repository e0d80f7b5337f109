import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useText } from '@/i18n/i18n';
import { useMove } from '../navigation/move';
import { useSession } from '../session/session';
import { color } from '../theme/color';
import { space, tight } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from '../ui/Text';
import { Touch } from '../ui/Touch';
import { AddBadges } from './AddBadges';
import { BadgeIcon } from './BadgeIcon';
import { badgeFamilies } from './badges';
import { DialogBadgeMatch } from './DialogBadgeMatch';
import { matchText } from './match';
import type { Person } from './person';

type Props = Person & {
  /** On "Audience" nobody is asked to choose badges. */
  sourceFrom?: string;
  /** How the badge editor is opened. */
  editBy?: 'replace' | 'push';
};

/** The badges of a person, and how well they match the viewer's. In their place the viewer may be asked for some. */
export const BadgeSondUser = memo(function BadgeSondUser({ sourceFrom, editBy = 'replace', ...person }: Props) {
  const { user_id, user_badge_goal } = person;
  const isViewer = useSession((state) => state.user.user_id === user_id);
  const text = useText();
  const move = useMove();
  const { accent } = useTheme();
  const [isOpen, setOpen] = useState(false);

  if (!user_badge_goal) {
    if (!isViewer || !user_id || sourceFrom === 'Audience') return null;
    const { user_surname, user_name, user_username } = person;
    const chosen = Object.fromEntries(badgeFamilies.map(({ field }) => [field, person[field]]));
    return (
      <AddBadges
        onPress={() => move[editBy]('ProfileBadge', { user_id, user_surname, user_name, user_username, ...chosen })}
      />
    );
  }

  const match = matchText(person);
  return (
    <View style={styles.strip}>
      <View style={styles.badges}>
        {badgeFamilies.map(({ field }) => (
          <BadgeIcon
            key={field}
            family={field}
            value={person[field]}
            size={field === 'user_badge_color' ? 18 : 20}
            edge={color.dark}
          />
        ))}
      </View>
      {!isViewer && (
        <Touch
          aria-label={`${text('opinionHeader:compatibility')} ${match}`}
          onPress={() => setOpen(true)}
          style={tight}
        >
          <Text type="label" weight="700" color={accent}>
            {match}
          </Text>
        </Touch>
      )}
      {isOpen && <DialogBadgeMatch user={person} visible setVisible={setOpen} />}
    </View>
  );
});

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  // In a narrow row they give way to the match.
  badges: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: space.s },
});
