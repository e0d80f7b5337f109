import { useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { useText } from '@/i18n/i18n';
import { useAppNavigation } from '../navigation/useAppNavigation';
import { color } from '../theme/color';
import { compactTarget } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from '../ui/Text';
import { Touch } from '../ui/Touch';
import { BadgeIcon } from './BadgeIcon';
import { badgeFamilies } from './badges';
import { DialogBadgeMatch } from './DialogBadgeMatch';
import { matchText } from './match';
import type { Person } from './person';

// The parts that all rows of badges share.

/** The five badges of a person. The colour badge is a square, which is smaller than the pictures. */
export function BadgeIcons({ person, size }: { person: Person; size: number }) {
  return badgeFamilies.map(({ field }) => (
    <BadgeIcon
      key={field}
      family={field}
      value={person[field]}
      size={field === 'user_badge_color' ? 18 : size}
      borderColor={color.dark}
    />
  ));
}

type MatchProps = { person: Person; type: 'label' | 'lead'; style?: StyleProp<ViewStyle> };

/** The match percentage. A press compares the person's badges with the user's. */
export function Match({ person, type, style }: MatchProps) {
  const text = useText();
  const { accent } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const match = matchText(person);
  return (
    <>
      <Touch
        aria-label={`${text('opinionHeader:compatibility')} ${match}`}
        onPress={() => setOpen(true)}
        style={[compactTarget, style]}
      >
        <Text type={type} weight="700" color={accent}>
          {match}
        </Text>
      </Touch>
      {isOpen && <DialogBadgeMatch user={person} visible setVisible={setOpen} />}
    </>
  );
}

/** Returns a function that opens the editor of the user's own badges. With `replace`, "back" skips this screen. */
export function useBadgeEditor(by: 'replace' | 'push') {
  const { push, replaceUnlessFirst } = useAppNavigation();
  return () => (by === 'push' ? push : replaceUnlessFirst)('ProfileBadge', undefined);
}
