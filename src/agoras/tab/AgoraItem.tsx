import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Circle } from '@/core/people/Circle';
import type { AgoraRecord } from '@/core/records/agoras';
import { color } from '@/core/theme/color';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { icons } from '@/core/ui/icons';
import { Picture } from '@/core/ui/Picture';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useText } from '@/i18n/i18n';

/** A row of the agora tab, with the number of open opinions. */
export const AgoraItem = memo(function AgoraItem({ agora }: { agora: AgoraRecord }) {
  const text = useText();
  const { navigate } = useAppNavigation();
  const { quiet } = useTheme();
  const { ago_id, ago_title, ago_picture } = agora;
  const count = agora.current_opinions_count ?? 0;
  return (
    <Touch
      pressEffect="highlight"
      role="link"
      onPress={() => navigate('DetailAgora', { ago_id, ago_title })}
      style={styles.row}
    >
      <Circle style={styles.circle}>
        {ago_picture ? (
          <Picture uri={ago_picture} label="" ratio={1} style={styles.picture} />
        ) : (
          <View style={[styles.picture, styles.placeholder]}>
            <Icon {...icons.agora} size={22} color={color.white} />
          </View>
        )}
      </Circle>
      <Text weight="700" numberOfLines={2} style={styles.title}>
        {ago_title}
      </Text>
      <Text type="note" color={quiet}>
        {count} {text(count > 1 ? 'agora:open' : 'agora:oneOpen')}
      </Text>
      <Icon name="chevron-right" size={16} color={quiet} />
    </Touch>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.screenEdge,
    paddingVertical: space.s,
  },
  circle: { width: wp(50) },
  picture: { borderRadius: radius.round },
  placeholder: {
    width: '100%',
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.primary,
  },
  title: { flex: 1, minWidth: 0 },
});
