import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { useIsBlocked } from '@/core/people/blocked';
import { pictureOf } from '@/core/people/person';
import { UserInfo } from '@/core/people/UserInfo';
import type { Conversation } from '@/core/records/chat';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { TouchArea } from '@/core/ui/TouchArea';
import { useInLanguage } from '@/i18n/i18n';

/** A conversation, or a buddy without one. */
export type ListedPartner = Partial<Conversation> & { user_id: number; prof_picture?: string | null };

/** A row of the conversation list, with the number of unread messages. */
export const OneToOneCard = memo(function OneToOneCard({ row }: { row: ListedPartner }) {
  const { user_last_activity, sent_messages_count, connection_status, ...person } = row;
  const isBlocked = useIsBlocked();
  const unread = isBlocked(row.user_id) ? 0 : sent_messages_count; // the badge of the tab doesn't count them either
  const inLanguage = useInLanguage();
  const { fill } = useTheme();
  const { navigate, push } = useAppNavigation();
  const partner = { ...person, prof_picture: pictureOf(row), connection_status: connection_status ?? [] };

  const goToTchat = () =>
    navigate('OneToOneMessage', {
      user_to_tchat_with_id: row.user_id,
      user_to_tchat_with: partner,
      user_last_activity,
    });
  const goToOneToOneProfil = () => push('OneToOneProfil', { user_to_tchat_with_id: row.user_id, ...partner });

  return (
    <TouchArea onPress={goToTchat} style={({ pressed }) => [styles.row, pressed && { backgroundColor: fill }]}>
      <UserInfo
        person={row}
        connectionStatus={partner.connection_status}
        onPress={goToOneToOneProfil}
        onPressName={goToTchat}
      />
      {!!unread && (
        <View
          accessible
          role="img"
          aria-label={inLanguage(`Messages non lus, ${unread}`, `Unread messages, ${unread}`)}
          style={styles.pill}
        >
          <Text type="note" weight="700" color={color.white} style={styles.count}>
            {unread}
          </Text>
        </View>
      )}
    </TouchArea>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: wp(80),
    paddingHorizontal: space.screenEdge,
    paddingVertical: space.s,
  },
  pill: {
    minWidth: wp(22),
    minHeight: wp(22),
    paddingHorizontal: space.xs,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: '#f00020',
  },
  count: { fontVariant: ['tabular-nums'] },
});
