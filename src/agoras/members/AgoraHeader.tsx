import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { Avatar } from '@/core/people/Avatar';
import { Circle } from '@/core/people/Circle';
import type { AgoraRecord } from '@/core/records/agoras';
import { space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { background_opinion } from '@/core/ui/assets';
import { Return } from '@/core/ui/Return';
import { Text } from '@/core/ui/Text';
import { ThemedTopBar } from '@/core/ui/ThemedTopBar';
import { Touch } from '@/core/ui/Touch';

type Props = Pick<AgoraRecord, 'ago_title' | 'ago_picture'> & {
  /** Makes the picture and the title a link. */
  onPress?: () => void;
};

/** The back button with the agora's picture and title. */
export function AgoraHeader({ ago_title, ago_picture, onPress }: Props) {
  const { goBack } = useAppNavigation();
  const { quiet } = useTheme();
  const Wrapper = onPress ? Touch : View;
  const nickname = ago_title.replaceAll(' ', '_'); // agoras have no nickname of their own
  return (
    <>
      <ThemedTopBar />
      <Return onPress={goBack} style={styles.header}>
        <Wrapper {...(onPress && { role: 'link', onPress })} style={styles.agora}>
          <Circle style={styles.circle}>
            <Avatar person={{ prof_picture: ago_picture }} placeholder={background_opinion} />
          </Circle>
          <View style={styles.names}>
            <Text role="heading" weight="700" numberOfLines={1}>
              {ago_title}
            </Text>
            <Text type="note" weight="500" color={quiet} numberOfLines={1}>
              @{nickname}
            </Text>
          </View>
        </Wrapper>
      </Return>
    </>
  );
}

const styles = StyleSheet.create({
  header: { paddingVertical: space.s, paddingRight: space.screenEdge },
  agora: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: space.s },
  circle: { width: wp(50) },
  names: { flex: 1 },
});
