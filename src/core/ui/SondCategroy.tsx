import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '../navigation/useAppNavigation';
import { color } from '../theme/color';
import { radius, wp } from '../theme/size';
import { Icon } from './Icon';
import { icons } from './icons';
import { Text } from './Text';
import { Touch } from './Touch';

type Props = { agora: { ago_id: number; ago_title: string } | null | undefined };

/** Shows the agora of an opinion. A press opens it. */
export function SondCategroy({ agora }: Props) {
  const { push } = useAppNavigation();
  if (!agora) return null;
  const { ago_id, ago_title } = agora;
  return (
    <Touch
      pressEffect="dim"
      role="link"
      aria-label={`Agora ${ago_title}`}
      onPress={() => push('DetailAgora', { ago_id, ago_title })}
      style={styles.target}
    >
      <View style={styles.pill}>
        <Icon {...icons.agora} size={18} color={color.white} />
        <Text type="note" color={color.white} numberOfLines={1} style={styles.title}>
          {ago_title}
        </Text>
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  target: { alignSelf: 'flex-start', justifyContent: 'center', flexShrink: 1, maxWidth: wp(250) },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: wp(10),
    paddingVertical: wp(5),
    paddingHorizontal: wp(20),
    borderRadius: radius.round,
    backgroundColor: color.primary,
  },
  title: { flexShrink: 1 },
});
