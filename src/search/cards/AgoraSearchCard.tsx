import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { SondUser } from '@/core/people/SondUser';
import type { AgoraRecord } from '@/core/records/agoras';
import { radius, space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { ResultCard } from './ResultCard';

export const AgoraSearchCard = memo(function AgoraSearchCard({ agora }: { agora: AgoraRecord }) {
  const text = useText();
  const { navigate } = useAppNavigation();
  const ago_title = agora.ago_title || 'Agora';
  const members = agora.users_count ?? 0;
  const opinions = agora.current_opinions_count ?? 0;
  const open = () => navigate('DetailAgora', { ago_id: agora.ago_id, ago_title });

  return (
    <ResultCard onPress={open} style={styles.card}>
      <View style={styles.identity}>
        <SondUser
          user_name={ago_title}
          user_username={ago_title.replaceAll(' ', '_')}
          prof_picture={agora.ago_picture}
          onPress={open}
        />
      </View>
      <View style={styles.figures}>
        <Figure
          count={members}
          label={text(members > 1 ? 'agoraSearchCard:participants' : 'agoraSearchCard:participant')}
        />
        <Figure count={opinions} label={text(opinions > 1 ? 'agoraSearchCard:open' : 'agoraSearchCard:oneOpen')} />
      </View>
    </ResultCard>
  );
});

function Figure({ count, label }: { count: number; label: string }) {
  const { fill } = useTheme();
  return (
    <View style={[styles.pill, { backgroundColor: fill }]}>
      <Text type="note" weight="500">
        {count} {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  identity: { flex: 1 },
  figures: { gap: space.xs },
  pill: { alignItems: 'center', paddingHorizontal: space.s, paddingVertical: space.xs, borderRadius: radius.round },
});
