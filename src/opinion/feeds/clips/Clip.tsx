import { LinearGradient } from 'expo-linear-gradient';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { ClipMedia } from './ClipMedia';
import { ComponantClips } from './ComponantClips';
import { DescriptionClips } from './DescriptionClips';

type Props = { opinion: OpinionRecord; width: number; height: number };

/** One page of the pager. */
export const Clip = memo(function Clip({ opinion, width, height }: Props) {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.page, { height, paddingTop: top, paddingBottom: bottom }]}>
      <ClipMedia key={opinion.sond_picture} opinion={opinion} width={width} maxHeight={height - top - bottom} />
      <LinearGradient colors={['#00000000', '#00000066', '#000000B3']} style={styles.fade} />
      <View style={[styles.overlay, { bottom: bottom + space.xl }]}>
        <DescriptionClips opinion={opinion} />
        <ComponantClips opinion={opinion} />
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  page: { justifyContent: 'center', overflow: 'hidden' },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: '60%', pointerEvents: 'none' },
  overlay: {
    position: 'absolute',
    left: space.screenEdge,
    right: space.s,
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: space.m,
    pointerEvents: 'box-none',
  },
});
